// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { commandInput, localDateTime, pictureFault } from './command-input'
import type { ShownField } from './console-form'

const megabytes5 = 5 * 1024 * 1024
/**
 * A browser enters a nameless file of zero bytes for a file field left empty, so `picture(0, '')`
 * stands for no choice.
 */
const picture = (size: number, name = 'lake.png') =>
  new File([new Uint8Array(size)], name, { type: 'image/png' })

/**
 * An array becomes several entries under one key, as a field for many files gives them. A key that
 * is left out has no entry, like a box without a tick.
 */
function entriesOf(values: Record<string, string | File | File[]>) {
  const entries = new FormData()
  for (const [key, value] of Object.entries(values)) {
    for (const one of [value].flat()) entries.append(key, one)
  }
  return entries
}
const send = (
  action: string,
  field: Omit<ShownField, 'label'>,
  entered: Record<string, string | File>,
  fixed = {},
) => commandInput({ title: '', action, fields: [{ label: '', ...field }], fixed }, entriesOf(entered))

/**
 * Has 30 seconds, which `localDateTime` cuts off with everything behind the minute. They come back
 * only because an unchanged entry is swapped for the stored value.
 */
const stored = '2026-10-14T08:00:30.000Z'

// Months count from zero, so 9 is October, and `new Date` with parts reads the local clock, as the
// field does: the row holds in every time zone. `picture(1)` is a single zero byte, hence `AA==`.
test.each<[Omit<ShownField, 'label'>, Record<string, string | File>, object]>([
  [{ key: 'stars', type: 'number' }, { stars: '5' }, { stars: 5 }],
  [{ key: 'enabled', type: 'checkbox' }, {}, { enabled: false }],
  [{ key: 'at', type: 'datetime-local' }, { at: '' }, { at: '' }],
  [
    { key: 'at', type: 'datetime-local' },
    { at: '2026-10-14T16:00' },
    { at: new Date(2026, 9, 14, 16).toISOString() },
  ],
  [{ key: 'at', type: 'datetime-local', value: stored }, { at: localDateTime(stored) }, { at: stored }],
  [{ key: 'avatar', type: 'image', value: '/old' }, { avatar: picture(0, '') }, { avatar: '/old' }],
  [{ key: 'cover', type: 'image' }, { cover: picture(0, '') }, { cover: '' }],
  [
    { key: 'cover', type: 'image' },
    { cover: picture(1) },
    { cover: 'data:image/png;base64,AA==', coverName: 'lake.png' },
  ],
])('%j with %j', async (field, entered, expected) => {
  expect(await send('any', field, entered, { id: 'a' })).toEqual({ id: 'a', ...expected })
})

test('ticked duties become the roles; without a tick there are none', async () => {
  const duty: ShownField = { key: 'role_operator', label: '', type: 'checkbox' }
  // These roles are replaced by the ticked ones, not added to them.
  const fixed = { roles: ['student'] }
  expect(await send('account.update', duty, { role_operator: 'on' }, fixed)).toMatchObject({
    roles: ['operator'],
  })
  expect(await send('account.update', duty, {}, fixed)).toEqual({ role_operator: false, roles: [] })
  const state = { key: 'status', type: 'select' } as const
  // No field here starts with `role_`, so the fixed roles go out untouched.
  expect(await send('account.update', state, { status: 'muted' }, fixed)).toEqual({
    status: 'muted',
    ...fixed,
  })
})

test('a new team says its start to the app, and in words to people', async () => {
  const team = await send(
    'room.create',
    { key: 'time', type: 'datetime-local' },
    { time: '2026-10-14T16:00' },
  )
  // The hour in UTC depends on the machine's zone, so only the day and the closing Z are checked.
  expect(team).toMatchObject({
    time: expect.stringMatching(/^10月14日/),
    details: { startsAt: expect.stringMatching(/Z$/) },
  })
})

// Both limits are inclusive: nine pictures and exactly 5 MB pass, one picture or one byte more
// doesn't.
test.each([
  ['images', Array.from({ length: 9 }, () => picture(1)), ''],
  ['images', Array.from({ length: 10 }, () => picture(1)), '最多九张图片'],
  ['image', [picture(megabytes5)], ''],
  ['image', [picture(megabytes5 + 1)], '图片不能超过 5MB'],
] as const)('%s: %#', (type, files, fault) => {
  expect(pictureFault({ key: 'p', label: '', type }, entriesOf({ p: [...files] }))).toBe(fault)
})
