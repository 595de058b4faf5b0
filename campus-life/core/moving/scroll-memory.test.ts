import { expect, test } from 'vitest'
import { scrollMemoryKey } from './scroll-memory'

test.each([
  ['/v2/community', '?item=p1', '', true],
  ['/v2/messages', '?person=wen', '', true],
  ['/v2/messages', '?view=notifications&person=wen', '?view=notifications', false],
  ['/v2/activities', '?section=community', '?section=activities', false],
  ['/v2/shops', '?id=7', '', false],
  ['/v2/shops', '?q=cafe', '', true],
])('%s%s stands where %s stood: %s', (path, one, other, same) => {
  expect(scrollMemoryKey(path, one) === scrollMemoryKey(path, other)).toBe(same)
})
