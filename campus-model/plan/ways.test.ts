/*
 * Checks that the inner points of each road and footpath lie outside the outer ring of each
 * building, except those whose look is gate.
 */
import { expect, test } from 'vitest'
import { buildings } from './campus'
import { inside } from './curves'
import { footpaths, roads } from './grounds'

test('no way leads through a house', () => {
  const houses = buildings.filter(({ look }) => look !== 'gate')
  const blocked = [...roads, ...footpaths].flatMap(({ line }) =>
    houses
      // A path may end on a doorstep.
      .filter(({ outline }) => line.slice(1, -1).some((at) => inside(at, outline.outer)))
      .map(({ key }) => key),
  )
  expect(blocked).toEqual([])
})
