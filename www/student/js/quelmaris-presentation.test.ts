/*
 * Checks the two guards of the simulation: which preview sources turn into a media element, and
 * how the list of simulated records is cut and read back. The list test runs without a browser, on
 * a Map that stands in for localStorage.
 */
import { expect, test } from 'vitest'
import { safePreviewHtml } from './quelmaris-presentation'
import { keepSimulatedRecord, readSimulatedRecords, type SimulatedCheckinRecord } from './simulated-records'

test.each([
  ['blob:here', 'image', '<img'],
  ['data:video/mp4;base64,AA', 'video', '<video'],
  ['/student/quelmaris-demo-campus.jpg', '', '<img'],
  ['data:text/html,<script>', 'image', '<p>'],
  ['https://elsewhere.example/a.jpg', 'image', '<p>'],
  ['/student/quelmaris-demo-campus.jpg?x', 'image', '<p>'],
  ['', 'video', '<p>'],
])('%s as %s is shown by %s', (source, type, element) => {
  // The pattern is tied to the start of the markup, so a row with '<p>' passes only if the source
  // was refused and the message is shown instead.
  expect(String(safePreviewHtml(source, type))).toMatch(new RegExp(`^${element}`))
})

test('the browser keeps the latest twenty records, and a damaged list is none', () => {
  const store = new Map<string, string>()
  const storage = {
    getItem: (key: string) => store.get(key) ?? null,
    setItem: (key: string, value: string) => void store.set(key, value),
  }
  // Set before the first record is kept, because the record helpers work on the global
  // localStorage.
  Object.assign(globalThis, { localStorage: storage })
  let records: SimulatedCheckinRecord[] = []
  for (let number = 1; number <= 21; number += 1) {
    const record = { id: String(number), sportType: '', proofFiles: [] } as unknown as SimulatedCheckinRecord
    records = keepSimulatedRecord(record, records)
  }
  expect(readSimulatedRecords().map(({ id }) => id)).toEqual(records.map(({ id }) => id))
  // After 21 records the newest, '21', comes first and the oldest, '1', has dropped out.
  expect([records.length, records[0]!.id]).toEqual([20, '21'])
  // Three kinds of damage: text that isn't JSON, JSON that isn't a list, and a list whose entries
  // aren't records.
  for (const damaged of ['{', '{}', '[null, 1]']) {
    store.set('quelmaris.sports.demo.records.v1', damaged)
    expect(readSimulatedRecords()).toEqual([])
  }
})
