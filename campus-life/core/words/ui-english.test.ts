/*
 * Checks the English tables of all subjects together, because they are merged into one, where a
 * later duplicate would silently replace an earlier one.
 */
import { expect, test } from 'vitest'

const subjects = import.meta.glob<Record<string, string>>('../../**/english.ts', {
  eager: true,
  import: 'default',
})
const rows = Object.entries(subjects).flatMap(([file, table]) =>
  Object.entries(table).map(([chinese, english]) => ({ file, chinese, english })),
)
/**
 * Sorted, because a translation may reorder its placeholders but must keep the same ones.
 */
const placeholders = (text: string) => (text.match(/\{\d+\}/g) ?? []).sort().join()

test('every row can be found and filled, and says one thing in all subjects', () => {
  const first = new Map<string, string>()
  const faults = rows.filter(({ chinese, english }) => {
    // The first English seen for a text sets the standard; a later row that differs is the fault.
    const before = first.get(chinese) ?? english
    first.set(chinese, before)
    return chinese !== chinese.trim() || placeholders(chinese) !== placeholders(english) || before !== english
  })
  expect(faults).toEqual([])
})
