// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { Organization } from '../../../contracts/organizations'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { categoriesOf, findOrganizations, galleryOf, pageOf, readOrganizations } from './organizations'

/**
 * The defaults describe a club that passes the filter. The given data is spread last, so a test
 * names only what differs.
 */
const club = (id: string, data: Partial<Organization> = {}) => ({
  id,
  kind: 'organization',
  data: { name: id, category: '学术', description: '', status: 'approved', visibility: 'visible', ...data },
})
/**
 * The cast lets a snapshot consist of entities alone.
 */
const read = (...entities: ReturnType<typeof club>[]) =>
  readOrganizations({ entities } as unknown as WorkspaceSnapshot)
const ids = (organizations: { id: string }[]) => organizations.map(({ id }) => id)

test('only approved and visible clubs are listed, those with a photograph first', () => {
  // Two clubs fail the filter, one by status and one by visibility. The two plain ones show that
  // clubs of equal rank keep their stored order.
  const clubs = read(
    club('plain'),
    club('pending', { status: 'pending' }),
    club('hidden', { visibility: 'hidden' }),
    club('pictured', { image: 'a.jpg', category: '桌游' }),
    club('plain too'),
  )
  expect(ids(clubs)).toEqual(['pictured', 'plain', 'plain too'])
  // The categories follow the sorted list, so that of the pictured club comes right after "all".
  expect(categoriesOf(clubs)).toEqual(['全部', '桌游', '学术'])
})

// The cases cover blanks and capitals, a match in the activity types alone, empty words that match
// everything, and words and category that must both fit.
test.each([
  { words: '  LAKE ', found: ['walk'] },
  { words: '夜间观星', found: ['stars'] },
  { words: '', category: '体育运动', found: ['walk'] },
  { words: '夜间观星', category: '体育运动', found: [] },
])('"$words" in $category finds $found', ({ words, category = '全部', found }) => {
  const clubs = read(
    club('walk', { englishName: 'Lake Walkers', category: '体育运动' }),
    club('stars', { profileSupplement: { activityTypes: ['夜间观星'] } }),
  )
  expect(ids(findOrganizations(clubs, category, words))).toEqual(found)
})

test('25 clubs fill three pages, and a page that is gone becomes the last', () => {
  const clubs = Array.from({ length: 25 }, (_, index) => index)
  // Two full pages of 12 leave one club for the third.
  expect([1, 2, 3].map((page) => pageOf(clubs, page).items.length)).toEqual([12, 12, 1])
  // 13 clubs make two pages, so the third that was asked for becomes the second.
  expect(pageOf(clubs.slice(0, 13), 3)).toMatchObject({ page: 2, count: 2 })
  // Even an empty list has one page, so the pager never counts to zero.
  expect(pageOf([], 1)).toEqual({ page: 1, count: 1, items: [] })
})

test('a photograph that stands in the gallery too is shown once', () => {
  // The main image comes back as the second of the gallery; it has to keep its first place.
  const [pictured] = read(
    club('pictured', { image: 'a', profileSupplement: { gallery: [{ image: 'b' }, { image: 'a' }] } }),
  )
  expect(galleryOf(pictured!).map(({ image }) => image)).toEqual(['a', 'b'])
})
