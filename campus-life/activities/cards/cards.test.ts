// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { DEMO_ACTIVITIES, type LocalState } from '../../core'
import { activityCoverAspect } from './cover-aspect'
import { toggleLocalActivityMark } from './local-marks'

test.each([
  ['a panorama', 3, false, 1.8, 'wide'],
  ['a strip', 1 / 3, false, 0.55, 'long'],
  ['an ordinary picture', 1.5, false, 1.5, 'natural'],
  ['a picture that has not come', undefined, false, 0.75, 'pending'],
  ['a cover made of words', 3, true, 10 / 13, 'natural'],
])('%s keeps its words in sight', (_, ratio, isDefault, expected, format) => {
  expect(activityCoverAspect(ratio, isDefault)).toEqual({ ratio: expected, format })
})

test('this browser marks only what is shown, and always takes a mark back', () => {
  // The id "gone" is marked yet belongs to no event here, so only taking it back can change the
  // list.
  const state = {
    role: 'student',
    localEvents: [{ id: 'own-draft', title: '', status: 'draft' }],
    likedActivities: ['gone'],
  } as unknown as LocalState
  // Each call starts from the same state.
  const marked = (id: string, wanted: boolean) =>
    toggleLocalActivityMark(state, id, 'likedActivities', wanted).likedActivities
  const demo = DEMO_ACTIVITIES[0]!.id
  expect(marked(demo, true)).toEqual(['gone', demo])
  expect(marked('own-draft', true)).toEqual(['gone'])
  expect(marked('unknown', true)).toEqual(['gone'])
  expect(marked('gone', false)).toEqual([])
})
