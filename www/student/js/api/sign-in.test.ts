/*
 * Checks how the sign-in is kept in storage and in memory, and which of the two counts when they
 * differ. Each test gets a fresh storage and a freshly loaded module, then either goes through the
 * module's functions or changes the storage behind its back, as another tab would.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createStorage } from './local-backend'

const key = 'kolu.student.web.apiTokens'
const grant = {
  sessionId: 's1',
  accessToken: 'a1',
  refreshToken: 'r1',
  accessTokenExpiresAt: '2020-01-01T00:00:00Z',
  refreshTokenExpiresAt: '2999-01-01T00:00:00Z',
  user: { id: 'u1' },
}

let storage: Storage
let session: typeof import('./sign-in')

beforeEach(async () => {
  storage = createStorage()
  vi.stubGlobal('localStorage', storage)
  // The module keeps tokens and epoch in variables, which would otherwise carry over into the next
  // test.
  vi.resetModules()
  session = await import('./sign-in')
})

// JSON drops an undefined end, which is then read as null and accepted; an empty one is no date
// and refuses the record.
test.each([
  { name: 'an access token that ran out', change: {}, signedIn: true },
  { name: 'no end of the refresh token', change: { refreshTokenExpiresAt: undefined }, signedIn: true },
  { name: 'an empty end of the refresh token', change: { refreshTokenExpiresAt: '' }, signedIn: false },
  {
    name: 'a refresh token that ran out',
    change: { refreshTokenExpiresAt: '2020-01-01T00:00:00Z' },
    signedIn: true,
  },
  { name: 'no refresh token', change: { refreshToken: ' ' }, signedIn: false },
])('a stored sign-in with $name', ({ change, signedIn }) => {
  storage.setItem(key, JSON.stringify({ ...grant, ...change }))
  expect(session.hasApiSession()).toBe(signedIn)
  expect(storage.getItem(key) !== null).toBe(signedIn)
})

test('on a full device the sign-in lasts as long as the page', () => {
  session.storeAuthSession({ ...grant, user: { id: 'before' } })
  storage.setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  session.storeAuthSession(grant)
  // Asked twice because reading also rewrites the copy in memory, so the first read could lose it.
  expect([session.currentApiUserId(), session.currentApiUserId()]).toEqual(['u1', 'u1'])
  session.clearApiSession()
  expect(session.hasApiSession()).toBe(false)
})

test('another tab that signed out or in is followed', () => {
  session.storeAuthSession(grant)
  storage.setItem(key, JSON.stringify({ ...grant, refreshToken: 'r2', userId: 'u2' }))
  expect(session.currentApiUserId()).toBe('u2')
  // The epoch still fits, but the stored token is now r2, so a grant obtained with r1 must not
  // replace it.
  expect(session.rotateAuthSession(grant, session.currentApiSessionEpoch(), 'r1')).toBe(false)
  storage.removeItem(key)
  expect(session.hasApiSession()).toBe(false)
})

test('a refused storage leaves the sign-in in memory', () => {
  vi.stubGlobal('localStorage', undefined)
  session.storeAuthSession(grant)
  expect(session.hasApiSession()).toBe(true)
})

test('the organisation of the address is remembered in capitals once it was taken', () => {
  vi.stubGlobal('location', { search: '?org=abc' })
  expect(session.organizationCode()).toBe('ABC')
  session.rememberOrganization()
  vi.stubGlobal('location', { search: '' })
  expect(session.organizationCode()).toBe('ABC')
})
