/*
 * Checks the exercise clock, the launch address and the invitation parser as plain functions, with
 * no browser page or network. Tables of cases hold the edges: pauses, clock differences, lengths
 * just over and under the limit, and foreign origins.
 */
import { expect, test } from 'vitest'
import type { PersonalExerciseSession } from '../../../contracts/movement'
import { elapsedOf, formatElapsed } from './exercise'
import { checkSportsLaunchUrl, parseInviteCode } from './sports-addresses'

/**
 * Sixty seconds are already saved, and the present stretch began 30 seconds before the serverNow
 * used below, which makes 90 seconds, or 00:01:30.
 */
const run: PersonalExerciseSession = {
  id: 'run',
  version: 1,
  sport: '健走',
  status: 'active',
  elapsedMs: 60_000,
  runningSince: 970_000,
  startedAt: '2026-12-23T10:00:00Z',
}

// In 'begun after the answer' the stretch comes to minus 1,000 seconds; it is held at zero, so the
// saved minute remains.
test.each([
  { name: 'at once', session: run, later: 0, expected: '00:01:30' },
  { name: 'ten seconds later', session: run, later: 10_000, expected: '00:01:40' },
  { name: 'paused', session: { ...run, status: 'paused' as const }, later: 10_000, expected: '00:01:00' },
  {
    name: 'begun after the answer',
    session: { ...run, runningSince: 2_000_000 },
    later: 0,
    expected: '00:01:00',
  },
  { name: 'finished', session: { ...run, status: 'finished' as const }, later: 10_000, expected: '00:00:00' },
])('the exercise clock, $name: $expected', ({ session, later, expected }) => {
  // The two clocks have unrelated zero points on purpose: only the difference between now and
  // arrivedAt may count.
  const known = { sessions: [session], serverNow: 1_000_000, arrivedAt: 500 }
  expect(formatElapsed(elapsedOf(known, 500 + later))).toBe(expected)
})

test('a hundred hours have three figures, and nothing is below zero', () => {
  // 360,000,000 ms are 360,000 seconds, or 100 hours; padding fills up to two figures but never
  // cuts.
  expect([360_000_000, -5000].map(formatElapsed)).toEqual(['100:00:00', '00:00:00'])
})

const sports = 'https://sports.example'
/**
 * Exactly the length the fragment must have; the cases below try 44 and 42 characters too.
 */
const ticket = 'a'.repeat(43)

test('only the page of the sports platform is framed', () => {
  const good = `${sports}/student/companion.html#${ticket}`
  expect(checkSportsLaunchUrl(good, sports)).toBe(good)
  const local = `http://localhost:8080/student/companion.html#${ticket}`
  expect(checkSportsLaunchUrl(local, 'http://localhost:8080')).toBe(local)
  // The plain http pair has matching origins and still fails, because only local hosts may go
  // without https.
  for (const [address, origin] of [
    [good.replace('#', '?a=1#'), sports],
    [good.replace('sports.', 'other.'), sports],
    [good.replace('https://', 'https://me:secret@'), sports],
    [good.replace('https', 'http'), sports.replace('https', 'http')],
    [good.replace('companion', 'index'), sports],
    [`${good}a`, sports],
    [good.slice(0, -1), sports],
    ['/student/companion.html', sports],
    ['', ''],
  ] as const) {
    expect(() => checkSportsLaunchUrl(address, origin), address).toThrow('体育入口地址无效')
  }
})

/**
 * Seventeen characters, with each kind of punctuation but the tilde. The shortest code allowed has
 * 16, hence the cases with 16 and 15.
 */
const code = 'Spring-2026_run.7'
test.each([
  [` ${code} `, code],
  ['a'.repeat(16), 'a'.repeat(16)],
  ['a'.repeat(15), '无法识别邀请码'],
  [`-${code}`, '无法识别邀请码'],
  ['  ', '请输入邀请码'],
  [`${sports}/anywhere?invite=${code}`, code],
  [`${sports}/course-invitations/${code}/join/`, code],
  [`${sports}/join/${code}`, code],
  [`${sports}/other/${code}`, '二维码中没有有效邀请码'],
  [`${sports}/join/${code}?invite=short`, '二维码中没有有效邀请码'],
  [`https://other.example/?invite=${code}`, '请使用原体育平台'],
])('the invitation in %j', (text, expected) => {
  const read = () => parseInviteCode(text, sports)
  // One column holds both codes and messages: a long text that starts with a Latin letter or digit
  // is a code, and the Chinese texts are expected errors. In the case with 'short', the query wins
  // over the good code in the path.
  if (/^\w/.test(expected) && expected.length > 15) expect(read()).toBe(expected)
  else expect(read).toThrow(expected)
})
