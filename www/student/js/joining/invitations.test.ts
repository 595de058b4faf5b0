/*
 * Tests what counts as an invitation code, where one is found in a scanned QR code, and how the
 * time left is worded.
 */
import { expect, test } from 'vitest'
import { inviteCodeFromQr, inviteExpiryCopy, isInviteCode } from './invitations'

/**
 * The dot matters: bare text without one is refused, though a link may carry such a code.
 */
const code = 'pe1040-02.Open-invitation'

// Join links count on any host over https, with exactly two path pieces; empty pieces from doubled
// slashes are dropped. The invite parameter counts only on our own host.
test.each([
  { what: 'a bare code', content: ` ${code}\n`, expected: code },
  { what: 'a bare word without a dot', content: 'pe1040-02-open-invitation', expected: null },
  { what: 'a join link', content: `https://any.example/join/${code}?from=board#x`, expected: code },
  {
    what: 'a join link with doubled slashes',
    content: `https://any.example//join//${code}/`,
    expected: code,
  },
  { what: 'an insecure link', content: `http://any.example/join/${code}`, expected: null },
  { what: 'a deeper link', content: `https://any.example/a/join/${code}`, expected: null },
  { what: 'our page', content: `https://sports.kolu.example/student/?invite=${code}`, expected: code },
  { what: 'our page without a code', content: 'https://sports.kolu.example/student/', expected: null },
  { what: 'our host by the other form', content: `https://sports.kolu.example/join/${code}`, expected: code },
  { what: 'another page', content: `https://any.example/student/?invite=${code}`, expected: null },
  { what: 'another scheme', content: `javascript:${code}`, expected: null },
])('$what', ({ content, expected }) => {
  expect(inviteCodeFromQr(content)).toBe(expected)
})

test('a code has 16 to 200 characters and starts with a letter or digit', () => {
  const codes = [
    'a'.repeat(15),
    'a'.repeat(16),
    'a'.repeat(200),
    'a'.repeat(201),
    `.${'a'.repeat(16)}`,
    `a b${code}`,
  ]
  // The last code fails for the space inside it, which trimming doesn't remove.
  expect(codes.map(isInviteCode)).toEqual([false, true, true, false, false, false])
})

const now = Date.parse('2026-10-12T08:00:00Z')
const after = (seconds: number) => new Date(now + seconds * 1000).toISOString()

// Minutes are rounded up: 20 seconds read as 1 minute and 130 as 3. One second past the end
// already counts as expired, and an unreadable grace time reads as 0.
test.each([
  { course: { expiresAt: after(20), durationMinutes: 30 }, says: '还剩约 1 分钟（本次 30 分钟）' },
  { course: { expiresAt: after(-1) }, says: '邀请已到期' },
  { course: { expiresAt: null }, says: '以服务端 expiresAt 为准' },
  { course: { inGrace: true, graceExpiresAt: after(130) }, says: '大约还剩 3 分钟' },
  { course: { inGrace: true, graceExpiresAt: 'soon' }, says: '大约还剩 0 分钟' },
])('the time left: $says', ({ course, says }) => {
  expect(inviteExpiryCopy(course, now)).toContain(says)
})
