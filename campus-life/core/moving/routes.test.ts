/*
 * Pins down what the app reads from an address alone: the page above it, the whole chain of pages
 * above, whether it may be followed, and the key of its shared picture.
 */
import { expect, test } from 'vitest'
import { ancestorChain, parentRoute, routeTransitionKey, safeAppPath } from './routes'

// The first row loses only `edit`, because one rule answers per call; `item` would go with the
// next call. An undefined parent marks a top-level page.
test.each([
  ['/v2/community?person=wen&item=p1&edit=1', '/v2/community?person=wen&item=p1'],
  ['/v2/messages?person=wen', '/v2/messages'],
  ['/v2/messages?interaction=comments&kind=post', '/v2/messages'],
  ['/v2/messages?view=notifications', '/v2/messages'],
  ['/v2/settings?section=privacy', '/v2/settings'],
  ['/v2/settings', '/v2/me'],
  ['/v2/teacher/settings', '/v2/teacher/profile'],
  ['/v2/admin/settings', '/v2/admin'],
  ['/v2/me?tab=timetable&kind=exam', '/v2/me'],
  ['/v2/me?tab=overview', undefined],
  ['/v2/activities/42', '/v2/activities?section=activities'],
  ['/v2/campus/explore?returnTo=/v2/shops?id=7', '/v2/shops?id=7'],
  ['/v2/campus/explore?returnTo=/v2/login', '/v2/campus'],
  ['/v2/campus/explore?returnTo=//elsewhere.example', '/v2/campus'],
  ['/v2/coffee?view=mine', '/v2/me'],
  ['/v2/exams', '/v2/me'],
  ['/v2/organizations', '/v2/activities?section=organizations'],
  ['/v2/shops?id=7&from=hub', '/v2/shops?from=hub'],
  ['/v2/shops?id=7&page=2', '/v2/shops'],
  ['/v2/admin/shops?scope=campus&id=7', '/v2/admin/shops?scope=campus'],
  ['/v2/ai', '/v2/campus'],
  ['/v2/activities?section=community', undefined],
  ['/v2/teacher/coffee', undefined],
])('%s belongs to %s', (address, parent) => {
  expect(parentRoute(address)).toBe(parent)
})

// The chain runs from the outermost page inwards and leaves out the address itself.
test('a note opened from a profile has the community and the profile above it', () => {
  expect(ancestorChain('/v2/community?person=wen&item=p1')).toEqual([
    '/v2/activities?section=community',
    '/v2/community?person=wen',
  ])
  expect(ancestorChain('/v2/settings?section=privacy')).toEqual(['/v2/me', '/v2/settings'])
})

// `/v2/../api` becomes `/api` when parsed and so falls outside the app. `/v2x` shares the first
// letters but not the path segment.
test.each([
  ['/v2/me?tab=a#b', '/v2/me?tab=a#b'],
  ['/v2/terms', '/v2/terms'],
  ['/v2/identity', undefined],
  ['/v2/../api', undefined],
  ['/v2x', undefined],
  ['/v2\\evil', undefined],
  [undefined, undefined],
])('%s is safe as %s', (value, expected) => expect(safeAppPath(value)).toBe(expected))

// With both `item` and `person` the post wins, since its entry comes before the avatar's.
test.each([
  ['/v2/activities/a%20b', 'activity:a b'],
  ['/v2/activities/%E0%A4%A', 'activity:%E0%A4%A'], // broken, but somebody may type it
  ['/v2/community?person=wen&item=p1', 'post:p1'],
  ['/v2/community?person=wen', 'avatar:wen'],
  ['/v2/campus', undefined],
])('%s shares the picture %s', (address, key) => expect(routeTransitionKey(address)).toBe(key))
