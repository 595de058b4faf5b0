// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { choosePrimary } from './reason-selection'

// The first tag is the primary one. B replaces A and keeps C and D; C is promoted without
// appearing twice; an empty choice clears the whole list.
test.each([
  { tags: 'ACD', next: 'B', expected: 'BCD' },
  { tags: 'ACD', next: 'C', expected: 'CD' },
  { tags: 'ACD', next: '', expected: '' },
])('choosing "$next" over $tags leaves "$expected"', ({ tags, next, expected }) => {
  const before = {
    primaryReasonTag: tags[0]!,
    reasonTags: [...tags],
    reasonDetail: '',
    reasonTaxonomyVersion: '1',
  }
  // The new version is taken over in all three cases, even when nothing stays chosen.
  const { reasonTags, reasonTaxonomyVersion } = choosePrimary(before, next, '2')
  expect([reasonTags.join(''), reasonTaxonomyVersion]).toEqual([expected, '2'])
})
