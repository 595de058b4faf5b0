/*
 * Checks three helpers against fixed inputs: the address a picture is shown from, the days of a
 * week, and the order in which clubs are offered.
 */
import { expect, test } from 'vitest'
import { activityImageUrl } from '../activities/activity-image'
import { currentWeek } from '../time/week-days'
import { organizationsToMeet } from './organization-order'

// An existing width is replaced in place, while other parameters and the fragment stay. '/images',
// a static file and an empty address come back unchanged.
test.each([
  ['/api/activity/a/image', '/api/activity/a/image?width=640'],
  ['/api/activity/a/image?width=100&v=2#top', '/api/activity/a/image?width=640&v=2#top'],
  ['/api/activity/a/images', '/api/activity/a/images'],
  ['/campus-life/note-01.jpg', '/campus-life/note-01.jpg'],
  ['', ''],
])('%s is shown from %s', (address, expected) => {
  expect(activityImageUrl(address)).toBe(expected)
})

test('on a Sunday the week is the one that ends', () => {
  // A week that began on Sunday would start at the 18th here.
  const week = currentWeek(Date.parse('2026-10-18T00:30:00+08:00'))
  expect([week[0], week[6]]).toEqual([
    { key: '2026-10-12', number: 12, label: '一' },
    { key: '2026-10-18', number: 18, label: '日' },
  ])
})

test('clubs with a picture come first, hidden ones never', () => {
  const club = (id: string, more = {}) => ({
    id,
    kind: 'organization',
    version: 1,
    createdAt: '',
    updatedAt: '',
    data: { status: 'approved', visibility: 'visible', ...more },
  })
  const data = {
    account: { id: 'me', roles: [] },
    entities: [
      club('a'),
      club('b', { image: '/b.jpg' }),
      club('c', { status: 'pending' }),
      club('d', { visibility: 'hidden' }),
    ],
  }
  // c is pending and d is hidden, so both drop out; b has a picture and passes a, though listed
  // later.
  expect(organizationsToMeet(data, 0.3).map(({ id }) => id)).toEqual(['b', 'a'])
})
