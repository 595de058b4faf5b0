/*
 * Checks which stored sidebars are accepted and which entry lights up for an address, in the
 * sidebar and in the bottom bar.
 */
import { expect, test } from 'vitest'
import {
  activeBottomEntry,
  activeSidebarItem,
  DEFAULT_SIDEBAR_IDS,
  STUDENT_BOTTOM_NAV,
  validSidebarItems,
} from './navigation'

const core = ['home', 'discover', 'campus', 'conversations', 'me']

// Each rejected list breaks one rule: the one without home still has six entries, so its length is
// not the reason, and toString is a name that plain objects inherit.
test.each([
  ['the core entries', core, true],
  ['another order', [...core, 'sports'].reverse(), true],
  ['one core entry missing', [...core.slice(1), 'sports', 'ai'], false],
  ['an entry twice', [...core, 'ai', 'ai'], false],
  ['an unknown entry', [...core, 'toString'], false],
  ['no list', 'home', false],
])('a stored sidebar with %s', (_, items, valid) =>
  expect(validSidebarItems(items) !== undefined).toBe(valid),
)

test.each([
  ['/v2', '', 'home', '首页'],
  ['/v2/community', '', 'community', '发现'],
  ['/v2/community', '?person=me', 'community', '我的'],
  ['/v2/messages', '', 'conversations', '消息'],
  ['/v2/messages', '?view=notifications', undefined, '我的'],
  ['/v2/shops', '', 'campus', '校园'],
  ['/v2/campus/faculty', '', undefined, '校园'],
  ['/v2/partners/teams', '', 'partners', '校园'],
  ['/v2/help', '', undefined, undefined],
])('%s%s lights %s beside and %s below', (path, search, beside, below) => {
  expect(activeSidebarItem(DEFAULT_SIDEBAR_IDS, path, search)).toBe(beside)
  // With no match the index is -1, which reads as undefined from the array and so gives no label.
  expect(STUDENT_BOTTOM_NAV[activeBottomEntry(STUDENT_BOTTOM_NAV, path, search)]?.label).toBe(below)
})
