// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { REFERENCE_SPORT_GLYPHS } from '../sport-reference-glyphs'
import { compileLineClip, lineSportCue, outlineCommands, sample } from './sport-line-motion'
import { SPORT_POSES } from './sport-poses'

test('every pose has the commands and the count of numbers of its body', () => {
  const body = (sport: string) => /<path d="([^"]+)"/.exec(REFERENCE_SPORT_GLYPHS[`sport-${sport}`]!)![1]!
  const poses = Object.entries(SPORT_POSES).flatMap(([sport, all]) =>
    all.map((pose) => [sport, pose] as const),
  )
  expect(poses).toHaveLength(22)
  for (const [sport, pose] of poses) {
    // outlineCommands writes 0 for each number, so equal strings mean equal letters and equally
    // many numbers; without that a pose couldn't be blended with its body.
    expect(outlineCommands(pose), sport).toBe(outlineCommands(body(sport)))
    expect(pose).not.toBe(body(sport))
  }
})

// The length includes the late nod of the head: 800 + 440 = 1240 for running, 1080 + 440 = 1520
// for yoga. Basketball has no track for the head and ends with its body at 1100.
test.each([
  ['sport-running', 'select', 1500],
  ['sport-yoga', 'active', 1800],
  ['sport-running', 'finish', 1240],
  ['sport-yoga', 'finish', 1520],
  ['sport-basketball', 'finish', 1100],
  ['sport-yoga', 'pause', 260],
] as const)('%s moves for %s during %i ms, from rest to rest', (name, cue, duration) => {
  const clip = compileLineClip(name, cue)
  expect(clip.duration).toBe(duration)
  for (const keyframes of clip.tracks.flatMap(({ series }) => series.flatMap(([, numbers]) => numbers))) {
    expect(sample(keyframes, 1)).toBeCloseTo(sample(keyframes, 0))
  }
})

// Owner, session and sport stay equal, so the phase alone decides; null stands for a page with no
// moment before it.
test.each([
  [null, 'idle', 'select'],
  ['idle', 'idle', null],
  ['idle', 'active', 'active'],
  ['active', 'paused', 'pause'],
  ['paused', 'finished', 'finish'],
])('from %s to %s the figure plays %s', (before, phase, cue) => {
  const at = (moment: string) => ({ owner: 'lin', session: '1', sport: 'running', phase: moment })
  expect(lineSportCue(before === null ? null : at(before), at(phase))).toBe(cue)
})
