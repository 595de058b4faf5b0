import { expect, test } from 'vitest'
import { withLatest } from './with-latest'

const opened = { place: '北门', day: 1 }

test.each([
  {
    name: 'nobody else changed it',
    entered: { place: '南门', day: 1 },
    stored: opened,
    expected: ['南门', 1],
  },
  {
    name: 'another window changed the rest',
    entered: { place: '南门', day: 1 },
    stored: { place: '北门', day: 2 },
    expected: ['南门', 2],
  },
  {
    name: 'both changed the same',
    entered: { place: '南门', day: 1 },
    stored: { place: '东门', day: 1 },
    expected: ['南门', 1],
  },
  {
    name: 'another window emptied a field',
    entered: { place: '北门', day: 3 },
    stored: { place: '', day: 1 },
    expected: ['', 3],
  },
  {
    name: 'it was emptied here',
    entered: { place: '', day: 1 },
    stored: { place: '东门', day: 1 },
    expected: ['', 1],
  },
  {
    name: 'the record has gone',
    entered: { place: '北门', day: 3 },
    stored: undefined,
    expected: ['北门', 3],
  },
])('a form sends $expected when $name', ({ entered, stored, expected }) => {
  expect(Object.values(withLatest(entered, opened, stored))).toEqual(expected)
})

test('a start that another window has moved doesn’t meet the end that was typed here', () => {
  const opened = { startAt: '10:00', endAt: '11:00', place: '北门' }
  const stored = { startAt: '14:00', endAt: '15:00', place: '南门' }
  const sent = withLatest({ ...opened, endAt: '12:00' }, opened, stored)
  expect(sent).toEqual({ startAt: '10:00', endAt: '12:00', place: '南门' })
})
