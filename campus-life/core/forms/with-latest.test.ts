/*
 * Checks how `withLatest` merges what was entered, what the form opened with and what is stored by
 * now. The first table takes fields one by one, the second a start and an end that must fit
 * together. The last test covers entries that were sent before.
 */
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
  // Compares by position, place before day, so each `entered` has to name them in that order.
  expect(Object.values(withLatest(entered, opened, stored))).toEqual(expected)
})

// In the second case the end was touched and the start wasn't: 12:00 from here comes before 14:00
// from there, so both go out as entered. In the third neither was touched, so the stored pair
// stays, though its end sorts before its start.
test.each([
  {
    other: 'has prolonged it',
    stored: ['10:00', '12:00'],
    here: ['09:30', '11:00'],
    sent: ['09:30', '12:00'],
  },
  { other: 'has moved it', stored: ['14:00', '15:00'], here: ['10:00', '12:00'], sent: ['10:00', '12:00'] },
  {
    other: 'lets it last until the end of its day',
    stored: ['2026-10-23T19:00', '2026-10-23'],
    here: ['10:00', '11:00'],
    sent: ['2026-10-23T19:00', '2026-10-23'],
  },
])('times that fit go out when another window $other', ({ stored, here, sent }) => {
  const plan = ([startAt, endAt]: string[], place: string) => ({ startAt, endAt, place })
  // The place is untouched and comes from the store even where the times fall back.
  const entries = withLatest(plan(here, '北门'), plan(['10:00', '11:00'], '北门'), plan(stored, '南门'))
  expect(entries).toEqual(plan(sent, '南门'))
})

test('what is typed back after an answer got lost goes out as typed', () => {
  // 北门 equals `opened` but not the 南门 sent before, so it counts as touched; the day was 1
  // throughout and becomes 2.
  const sent = [{ place: '南门', day: 1 }, opened]
  expect(withLatest(opened, opened, { place: '南门', day: 2 }, sent)).toEqual({ place: '北门', day: 2 })
})
