// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SchoolMailRecord } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { MailResolution } from './mail-resolution'

/**
 * Only the title varies, so the tests can tell activities apart by it. The end lies two hours
 * after the start, which keeps the check for early ends out of the way.
 */
const fields = (title: string) => ({
  title,
  description: '第一段\n第二段',
  startAt: '2027-01-01T10:00:00+08:00',
  endAt: '2027-01-01T12:00:00+08:00',
  location: '湖心亭',
  host: '',
  conditions: '',
})
/**
 * `data` is spread last and replaces whole keys: a case with record { status: 'hidden' } has no
 * source or fields left, which is enough because nothing is drawn then.
 */
const mail = (id: string, data: object, version = 1) =>
  ({
    id,
    kind: 'mail',
    version,
    data: { record: { status: 'pending', source: { body: '原文' }, fields: fields(id) }, ...data },
  }) as unknown as WorkspaceEntity<SchoolMailRecord>

let root: ReturnType<typeof createRoot>
let sent: { action: string; input: Record<string, unknown> }[]
beforeEach(() => {
  sent = []
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
    sent.push(JSON.parse(String(body)))
    // The request is recorded before this line, so the first one of each test sees a length of 1
    // and is refused with 409; later ones succeed.
    return Response.json({ message: '内容已被更新。' }, { status: sent.length === 1 ? 409 : 200 })
  })
  root = createRoot(document.body.appendChild(document.createElement('div')))
})
afterEach(() => {
  act(() => root.unmount())
  document.body.replaceChildren()
  vi.unstubAllGlobals()
})

/**
 * Shared by the whole file and not reset here. Only the split test submits, so its calls can be
 * counted from zero.
 */
const onSaved = vi.fn(async () => {})
const show = (source: WorkspaceEntity<SchoolMailRecord>, mails = [source]) =>
  act(async () =>
    root.render(
      <MemoryRouter>
        <MailResolution source={source} mails={mails} onSaved={onSaved} />
      </MemoryRouter>,
    ),
  )
const buttons = () => [...document.querySelectorAll('button')].map(({ textContent }) => textContent)
const press = (words: string) =>
  act(async () => [...document.querySelectorAll('button')].find((one) => one.textContent === words)!.click())
const submit = () =>
  act(async () => {
    // An event sent straight to the form skips the browser's validation, so the required reason
    // and checkbox may stay empty.
    document.querySelector('form')!.dispatchEvent(new Event('submit', { bubbles: true, cancelable: true }))
    // Gives the stubbed request time to settle while act is still open, so the resulting render is
    // done before the test looks.
    await new Promise((resolve) => setTimeout(resolve, 10))
  })

test.each([
  [{}, ['拆分多场活动', '关联更正原活动']],
  [{ purpose: 'revision' }, ['关联更正原活动']],
  [{ purpose: 'screenshot' }, ['拆分多场活动']],
  [{ parentMailId: 'a' }, []],
  [{ record: { status: 'hidden' } }, []],
  [{ resolvedAs: 'split' }, []],
])('a mail with %j offers %j', async (data, offered) => {
  await show(mail('a', data))
  expect(buttons()).toEqual(offered)
})

test('a split sends the version from when it began, and a refusal keeps what was entered', async () => {
  const candidates = ['诗会', '画展', '放灯'].map(fields)
  await show(mail('a', { candidates }))
  await press('拆分多场活动')
  // Presses the first match, which removes 诗会. Two activities remain, the fewest for a split, so
  // the remove buttons go away.
  await press('移除此活动')
  expect(buttons()).not.toContain('移除此活动')
  // The mail arrives in version 2 while the dialog is open; the request must still say version 1.
  await show(mail('a', { candidates }, 2))
  await submit()
  expect(document.querySelector('[role=alert]')!.textContent).toBe('内容已被更新。')
  expect(onSaved).not.toHaveBeenCalled()
  await submit()
  expect(onSaved).toHaveBeenCalledOnce()
  expect(document.querySelector('form')).toBeNull()
  expect(sent[1]).toMatchObject({
    action: 'mail.split',
    input: { id: 'a', expectedVersion: 1, activities: [fields('画展'), fields('放灯')] },
  })
})

// One candidate is below the minimum of two, so it isn't carried over into the forms.
test('without several activities in the mail a split begins with two empty ones', async () => {
  await show(mail('a', { candidates: [fields('诗会')] }))
  await press('拆分多场活动')
  const titles = [...document.querySelectorAll<HTMLInputElement>('.is-title input')]
  expect(titles.map(({ value }) => value)).toEqual(['', ''])
})
