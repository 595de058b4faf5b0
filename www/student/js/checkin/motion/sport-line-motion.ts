/*
 * Animates the line drawings of sports by computing each frame itself, while `play` supplies the
 * clock. animateLineSports compares the page with its previous snapshot and picks a cue;
 * lineSportClip turns the cue into keyframes, compileLineClip turns those into tracks of plain
 * numbers, and playLineSport samples them and writes to the svg. The latest job of each slot is
 * kept in context.linePlayback, so that after a redraw a gesture can resume on the new svg, or
 * another can set out from its last frame.
 */
import { REFERENCE_SPORT_GLYPHS } from '../sport-reference-glyphs'
import type { CheckinLayoutSnapshot } from './checkin-layout'
import type { MotionContext, MotionEffect, Play } from './motion-effects'
import { SPORT_POSES } from './sport-poses'

/** A short gesture for each sport. It begins and ends on the drawing as it rests. */

type LineCue = 'select' | 'active' | 'pause' | 'finish' | 'head'
type Target = 'svg' | 'path' | 'circle' | 'ellipse' | 'second-circle' | 'head'
type Property = 'd' | 'translateX' | 'translateY' | 'scaleY' | 'rotate'
/**
 * A fixed point in view box units, about which a part turns and scales.
 */
type Origin = readonly [x: number, y: number]

interface PlanItem {
  target: Target
  duration: number
  delay?: number
  origin?: Origin
  properties: { d?: string[] } & { [Name in Exclude<Property, 'd'>]?: number[] }
}

/**
 * 'sport-table-tennis' becomes 'table_tennis', the form in which the tables below and SPORT_POSES
 * are looked up.
 */
const sportOf = (name: string) => name.replace(/^sport-/, '').replaceAll('-', '_')
const slowSports = ['stretch_flex', 'yoga', 'pilates', 'health_qigong', 'fitness']

type Gesture = Omit<PlanItem, 'duration'>
/**
 * Keyframes are spread evenly over the duration: seven of them in 1500 ms stand 250 ms apart. Each
 * list begins and ends at its resting value, 0 or for scaleY 1; otherwise the drawing would jump
 * when its styles are restored.
 */
const gestures: Record<string, Gesture[]> = {
  basketball: [
    {
      target: 'svg',
      origin: [12, 20],
      properties: {
        translateY: [0, -1, 2, -1, 2, -0.5, 0],
        scaleY: [1, 1, 0.93, 1, 0.93, 1, 1],
        rotate: [0, -8, 10, -7, 8, -2, 0],
      },
    },
  ],
  football: [
    {
      target: 'svg',
      origin: [12, 12],
      properties: { translateY: [0, 0, -3, -1, 0, -0.5, 0], rotate: [0, -8, 18, 30, 12, -3, 0] },
    },
  ],
  badminton: [
    {
      target: 'svg',
      origin: [8, 18],
      properties: {
        rotate: [0, -12, -22, 15, 6, -3, 0],
        translateX: [0, -0.5, -1, 1.5, 0.5, -0.3, 0],
        translateY: [0, 0.5, 1, -2, -1, 0, 0],
      },
    },
  ],
  table_tennis: [
    { target: 'path', origin: [6, 17], properties: { rotate: [0, 2, -7, 2, -7, 1, 0] } },
    {
      target: 'circle',
      properties: { translateY: [0, 0, -4, 0, -3, 0, 0], translateX: [0, 0, -1, 0, -1, 0, 0] },
    },
  ],
  frisbee: [
    {
      target: 'ellipse',
      properties: { translateX: [0, -1, -1, 1.8, 1, 0.3, 0], translateY: [0, 0, 0, -0.5, -0.2, 0, 0] },
    },
  ],
  tennis: [
    { target: 'ellipse', origin: [7, 10], properties: { rotate: [0, -7, 15, -4, 0] } },
    { target: 'second-circle', properties: { translateY: [0, 0, 2, -1, 0], translateX: [0, 0, -1, 0, 0] } },
  ],
  cheerleading: [{ target: 'path', origin: [12, 16], properties: { rotate: [0, -4, 4, -4, 4, -1, 0] } }],
  dragon_lion_dance: [{ target: 'path', origin: [12, 10], properties: { rotate: [0, -4, 4, -4, 2, 0] } }],
  other: [{ target: 'path', origin: [12, 15], properties: { rotate: [0, -3, 3, -3, 2, 0] } }],
}

const withoutHead = ['basketball', 'football', 'badminton']

/**
 * Undefined for an unknown glyph, which then gets no track for its outline.
 */
const restingOutline = (name: string) => /<path d="([^"]+)"/.exec(REFERENCE_SPORT_GLYPHS[name] ?? '')?.[1]

export function lineSportClip(name: string, cue: LineCue = 'select'): PlanItem[] {
  if (cue === 'pause') {
    const settling = { translateY: [0, 0.6, 0], scaleY: [1, 0.98, 1] }
    return [{ target: 'svg', origin: [12, 20], duration: 260, properties: settling }]
  }
  if (cue === 'head') return [{ target: 'head', duration: 320, properties: { translateY: [0, 0.65, 0] } }]

  const sport = sportOf(name)
  const isSlow = slowSports.includes(sport)
  const isFinish = cue === 'finish'
  // The second number is for the slow sports: running takes 1100 ms to finish, yoga 1400.
  const durations = { active: [1200, 1800], finish: [1100, 1400], select: [1500, 2100] }
  const duration = durations[cue][Number(isSlow)]!

  const rest = restingOutline(name)
  const poses = SPORT_POSES[sport]
  const plan: PlanItem[] = []
  if (rest && poses) {
    // The outline passes through rest after each pose: two poses give rest, pose, rest, pose,
    // rest.
    plan.push({
      target: 'path',
      duration,
      properties: { d: [rest, ...poses.flatMap((pose) => [pose, rest])] },
    })
  }
  for (const gesture of gestures[sport] ?? []) plan.push({ ...gesture, duration })
  if (withoutHead.includes(sport)) return plan
  // At a finish the head nods late and outlasts the body: until 800 + 440 = 1240 ms against 1100,
  // or for slow sports 1080 + 440 = 1520 against 1400.
  plan.push(
    isFinish
      ? { target: 'head', duration: 440, delay: isSlow ? 1080 : 800, properties: { translateY: [0, 0.6, 0] } }
      : { target: 'head', duration, properties: { translateY: [0, -0.2, 0.35, -0.2, 0.2, 0] } },
  )
  return plan
}

// From a plan to numbers

interface Track {
  target: Target
  origin?: Origin
  duration: number
  delay: number
  /** For each property its numbers, each with its way through the keyframes. */
  series: [Property, number[][]][]
  /**
   * Tokens of the resting outline, for a track with 'd' only; their letters stay while the numbers
   * are replaced.
   */
  outline?: string[]
}

interface CompiledClip {
  tracks: Track[]
  duration: number
}

/**
 * Numbers are split even where nothing stands between them: 'M1.5-2' gives M, 1.5 and -2.
 */
const tokensOf = (outline: string) => outline.match(/[a-z]|[-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?/gi) ?? []
const isNumber = (token: string) => !/^[a-z]$/i.test(token)
const outlineNumbers = (outline: string) => tokensOf(outline).filter(isNumber).map(Number)
export const outlineCommands = (outline: string) =>
  tokensOf(outline)
    .map((token) => (isNumber(token) ? '0' : token))
    .join('')

const compiled = new Map<string, CompiledClip>()

/**
 * A clip is cached by name and cue and shared by the jobs that play it, so it must not be changed.
 */
export function compileLineClip(name: string, cue: LineCue): CompiledClip {
  const key = `${name} ${cue}`
  const known = compiled.get(key)
  if (known) return known
  const tracks = lineSportClip(name, cue).map(({ properties, delay = 0, ...item }): Track => {
    const series = Object.entries(properties).map(([property, keyframes]): [Property, number[][]] => {
      const frames = keyframes.map((frame) => (typeof frame === 'string' ? outlineNumbers(frame) : [frame]))
      // Turns frames of numbers into one list for each number: translateY [0, 0.6, 0] becomes [[0,
      // 0.6, 0]], and an outline gets as many lists as it has numbers. The first frame sets the
      // count, so a pose with fewer numbers would leave undefined in the lists.
      return [property as Property, frames[0]!.map((_, index) => frames.map((numbers) => numbers[index]!))]
    })
    return { ...item, delay, series, outline: properties.d && tokensOf(properties.d[0]!) }
  })
  const duration = Math.max(0, ...tracks.map((track) => track.duration + track.delay))
  const clip = { tracks, duration }
  compiled.set(key, clip)
  return clip
}

/** A smooth curve through the keyframes that comes to rest at both ends. */
export function sample(keyframes: number[], progress: number) {
  const last = keyframes.length - 1
  const place = Math.min(1, Math.max(0, progress)) * last
  // Progress 1 falls at the end of the last segment, with t = 1, and not in one beyond it.
  const index = Math.min(last - 1, Math.floor(place))
  const at = (position: number) => keyframes[Math.min(last, Math.max(0, position))]!
  // Between the ends the slope is half the difference of both neighbours. For [0, 0.6, 0] at 0.25,
  // index is 0, t is 0.5 and both slopes are 0, so the result is 0.6 * 0.5 = 0.3.
  const slope = (position: number) =>
    position <= 0 || position >= last ? 0 : (at(position + 1) - at(position - 1)) / 2
  const [from, to] = [at(index), at(index + 1)]
  const t = place - index
  const [t2, t3] = [t * t, t * t * t]
  return (
    from * (2 * t3 - 3 * t2 + 1) +
    slope(index) * (t3 - 2 * t2 + t) +
    to * (3 * t2 - 2 * t3) +
    slope(index + 1) * (t3 - t2)
  )
}

function outlineOf(tokens: string[], numbers: number[]) {
  let index = 0
  return tokens.map((token) => (isNumber(token) ? Number(numbers[index++]!.toFixed(4)) : token)).join(' ')
}

// Playing

type Values = Map<Property, number[]>
type Frame = Map<Target, { track: Track; values: Values }>

/** One gesture on its way. It outlives the drawing of the page, and goes on in the new one. */
export interface LineJob {
  cue: LineCue
  glyph: string
  identity: string | null
  clip: CompiledClip
  /**
   * Wall-clock time, kept when the job resumes on another svg, so that a redraw doesn't set the
   * gesture back.
   */
  start: number
  /**
   * The frame at which an earlier gesture was cut off; null when this one starts from rest.
   */
  carried: Frame | null
  last: Frame
  elapsed: number
  handle: MotionEffect | null
}

/**
 * For this long a new gesture blends away from the carried frame.
 */
const CARRY_MS = 180
const live = new WeakMap<SVGSVGElement, LineJob>()

/**
 * Tells whether a job still belongs to what the page shows. It is null without a root, and then
 * nothing is carried over.
 */
function identityOf({ root }: MotionContext) {
  if (!root) return null
  const { checkinOwner, checkinSession } = root.dataset
  const sport = root.querySelector<HTMLElement>('[data-checkin-sport-key]')?.dataset.checkinSportKey
  return JSON.stringify([checkinOwner, checkinSession, sport])
}

const selectors: Record<Exclude<Target, 'svg' | 'second-circle'>, string> = {
  path: 'path',
  circle: 'circle',
  ellipse: 'ellipse',
  head: '[data-line-head]',
}

function partOf(svg: SVGSVGElement, target: Target): SVGElement | null {
  if (target === 'svg') return svg
  if (target === 'second-circle') return svg.querySelectorAll('circle')[1] ?? null
  return svg.querySelector<SVGElement>(selectors[target])
}

/** A style replaces the transform that the drawing itself has, so that one has to be said in it too. */
function ownTransform(element: SVGElement, [x, y]: Origin) {
  const [, angle, cx, cy] =
    /^rotate\((\S+) (\S+) (\S+)\)$/.exec(element.getAttribute('transform') ?? '') ?? []
  if (angle === undefined) return ''
  // CSS turns about transform-origin, so the drawing's own centre is given relative to it:
  // rotate(45 10 8) with the origin [12, 20] gives translate(-2px, -12px) rotate(45deg)
  // translate(2px, 12px).
  const [dx, dy] = [Number(cx) - x, Number(cy) - y]
  return ` translate(${dx}px, ${dy}px) rotate(${angle}deg) translate(${-dx}px, ${-dy}px)`
}

const written: Record<Exclude<Property, 'd'>, (value: number) => string> = {
  translateX: (value) => `translateX(${value}px)`,
  translateY: (value) => `translateY(${value}px)`,
  scaleY: (value) => `scaleY(${value})`,
  rotate: (value) => `rotate(${value}deg)`,
}

const styles = ['transform', 'transform-box', 'transform-origin'] as const

function prepare(svg: SVGSVGElement, track: Track, isReturning: boolean) {
  const element = partOf(svg, track.target)
  // A drawing may lack this part; the empty list lets flatMap leave the track out.
  if (!element) return []
  // Taken before the first write, so that restore can put back what was there and remove what
  // wasn't.
  const before = styles.map((name) => element.style.getPropertyValue(name))
  const outline = element.getAttribute('d')
  const own = ownTransform(element, track.origin ?? [0, 0])
  if (track.origin) {
    element.style.setProperty('transform-box', 'view-box')
    element.style.setProperty('transform-origin', track.origin.map((place) => `${place}px`).join(' '))
  }
  return [
    {
      track,
      isReturning,
      show(values: Values) {
        const moves: string[] = []
        for (const [property, numbers] of values) {
          if (property === 'd') element.setAttribute('d', outlineOf(track.outline!, numbers))
          else moves.push(written[property](numbers[0]!))
        }
        // The drawing's own rotation stands last, so it is applied to the shape first and the
        // gesture moves the turned shape.
        if (moves.length > 0) element.style.transform = moves.join(' ') + own
      },
      restore() {
        for (const [index, name] of styles.entries()) {
          if (before[index]) element.style.setProperty(name, before[index]!)
          else element.style.removeProperty(name)
        }
        if (element.getAttribute('style') === '') element.removeAttribute('style')
        if (outline !== null && track.outline) element.setAttribute('d', outline)
      },
    },
  ]
}

function valuesAt(track: Track, elapsed: number, isReturning: boolean): Values {
  // During a delay progress is negative and sample clamps it to 0, so the part waits at its first
  // keyframe; a returning part is held there throughout.
  const progress = isReturning ? 0 : (elapsed - track.delay) / track.duration
  return new Map(
    track.series.map(([property, series]) => [
      property,
      series.map((keyframes) => sample(keyframes, progress)),
    ]),
  )
}

export function playLineSport(
  svg: SVGSVGElement | null | undefined,
  cue: LineCue,
  context: MotionContext,
  play: Play,
  resume?: LineJob,
) {
  if (!svg) return
  const current = live.get(svg)
  // Asking again for the gesture under way doesn't start it over.
  if (current?.cue === cue && !resume) return
  const glyph = svg.dataset.lineSport ?? ''
  const slot = svg.closest('.sport-btn') ? 'picker' : 'hero'
  const identity = identityOf(context)
  const last = context.linePlayback.get(slot)
  // The glyph has to agree because outlines are blended number by number and need equally many of
  // them.
  const continues = last && last.glyph === glyph && identity !== null && last.identity === identity
  const job: LineJob = resume ?? {
    cue,
    glyph,
    identity,
    clip: compileLineClip(glyph, cue),
    start: Date.now(),
    carried: continues ? last.last : null,
    last: new Map(),
    elapsed: 0,
    handle: null,
  }
  const { clip, carried } = job
  const begin = Math.max(0, Date.now() - job.start)
  // The time of a resumed job may have run out before this drawing.
  if (begin >= clip.duration) return
  // Cancelling restores the svg and has to come before prepare, which would otherwise take a pose
  // in mid-gesture for the resting state.
  current?.handle?.cancel()

  const moved = new Set(clip.tracks.map(({ target }) => target))
  // Parts that the old gesture alone moved: a pause moves just the svg, so the path and head of an
  // 'active' have to be led back to rest.
  const returning = [...(carried?.values() ?? [])].filter(({ track }) => !moved.has(track.target))
  const parts = [
    ...clip.tracks.flatMap((track) => prepare(svg, track, false)),
    ...returning.flatMap(({ track }) => prepare(svg, track, true)),
  ]

  function draw(elapsed: number) {
    const blend = Math.min(1, elapsed / CARRY_MS)
    // Eases the blend at both ends: after 45 of 180 ms blend is 0.25 and amount about 0.16, after
    // 90 ms both are 0.5.
    const amount = blend * blend * (3 - 2 * blend)
    for (const { track, isReturning, show } of parts) {
      const values = valuesAt(track, elapsed, isReturning)
      const from = amount < 1 ? carried?.get(track.target)?.values : undefined
      for (const [property, numbers] of values) {
        const start = from?.get(property)
        if (!start) continue
        values.set(
          property,
          numbers.map((value, index) => start[index]! + (value - start[index]!) * amount),
        )
      }
      show(values)
      job.last.set(track.target, { track, values })
    }
    job.elapsed = elapsed
  }

  context.linePlayback.set(slot, job)
  live.set(svg, job)
  // Drawn before the clock runs, so that a resumed gesture doesn't show its resting pose first.
  draw(begin)
  svg.dataset.linePlaying = cue
  const clock = { elapsed: begin }
  // A resumed job plays just the remainder: 500 ms into 1500, it counts from 500 to 1500 in 1000
  // ms.
  const timing = { elapsed: [begin, clip.duration], duration: clip.duration - begin, ease: 'linear' }
  job.handle = play(clock, { ...timing, onFrame: () => draw(clock.elapsed) }, context, () => {
    for (const { restore } of parts) restore()
    if (live.get(svg) === job) {
      live.delete(svg)
      delete svg.dataset.linePlaying
    }
    // Within 1 ms of its end a job is done and forgotten. One cut short stays in its slot, since
    // the next drawing may resume it or start from its last frame.
    if (job.elapsed >= clip.duration - 1 && context.linePlayback.get(slot) === job) {
      context.linePlayback.delete(slot)
    }
  })
}

// What a drawing of the page asks for

interface Moment {
  owner?: string
  session?: string
  sport?: string
  phase?: string
}

/**
 * A change of owner, session, sport or phase gives a cue, chosen by the new phase alone; having no
 * previous moment counts as a change.
 */
export function lineSportCue(previous: Moment | null | undefined, next: Moment): LineCue | null {
  const isSame =
    previous &&
    (['owner', 'session', 'sport', 'phase'] as const).every((name) => previous[name] === next[name])
  if (isSame) return null
  if (next.phase === 'finished') return 'finish'
  if (next.phase === 'paused') return 'pause'
  return next.phase === 'active' ? 'active' : 'select'
}

export function animateLineSports(
  context: MotionContext,
  previous: CheckinLayoutSnapshot | null,
  play: Play,
) {
  const root = context.root!
  const button = root.querySelector<HTMLElement>('[data-checkin-glyph]')
  const hero = button?.querySelector<SVGSVGElement>(':scope > svg')
  const { checkinOwner: owner, checkinSession: session, checkinPhase: phase } = root.dataset
  const cue = lineSportCue(previous, { owner, session, phase, sport: button?.dataset.checkinSportKey })
  const identity = identityOf(context)
  // Hands the same job, with its start time, to the svg now on the page, if glyph and identity
  // still agree.
  const goOn = (slot: 'hero' | 'picker', svg: SVGSVGElement | null | undefined) => {
    const job = context.linePlayback.get(slot)
    if (job && job.identity === identity && svg?.dataset.lineSport === job.glyph) {
      playLineSport(svg, job.cue, context, play, job)
    }
  }

  const sheet = root.querySelector('[data-sport-sheet]')
  if (!sheet) {
    // Closing the sheet is an occasion of its own: the hero then plays 'select' even if nothing
    // else changed.
    if (cue || previous?.sheet) playLineSport(hero, cue ?? 'select', context, play)
    else goOn('hero', hero)
    return
  }
  const chosen = sheet.querySelector<HTMLElement>('.sport-btn.selected')
  const glyph = chosen?.querySelector<SVGSVGElement>('[data-line-sport]')
  // While the sheet is open just the picker moves: anew when the sheet has opened or the choice
  // differs, otherwise its job goes on.
  const isNew = !previous?.sheet || previous.selections.get('checkin.sport')?.value !== chosen?.dataset.value
  if (isNew) playLineSport(glyph, 'select', context, play)
  else goOn('picker', glyph)
}
