// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import type { LiveWorkspace } from '../../core'
import { summarizeCertifications } from './certification-summary'
import { pickCoverInk } from './cover-tone'
import { OwnFrame } from './frame'

// The tests share one document, so what one of them appended must be gone before the next.
afterEach(() => {
  document.body.innerHTML = ''
})

const grey = (value: number): [number, number, number] => [value, value, value]
// Greys 117 and 118 sit on either side of the turning point. By the WCAG contrast formula, 117 has
// about 4.61 against white and 4.56 against black, while 118 has about 4.54 and 4.62. No samples
// at all must still give an ink.
test.each([
  ['nothing', [], '#000000'],
  ['grey 117', [grey(117)], '#ffffff'],
  ['grey 118', [grey(118)], '#000000'],
  ['half black, half white', [grey(0), grey(255)], '#000000'],
] as const)('over %s words are written in %s', (_, samples, ink) => {
  // The spread turns the readonly tuple from `as const` into a plain array.
  expect(pickCoverInk([...samples])).toBe(ink)
})

/**
 * The outer `kind` names the entity, the inner one what is being certified. The owner matches the
 * account below.
 */
const certification = (id: string, createdAt: string, kind: string, status: string) => ({
  id,
  kind: 'certification',
  ownerId: 'a',
  createdAt,
  data: { kind, status },
})
/**
 * Records 2 and 3 share a date, so the expected order also pins how a tie is settled.
 */
const data = {
  account: { id: 'a', roles: ['student'], name: '阿汀' },
  relations: [],
  entities: [
    certification('1', '2026-10-01', 'club', 'rejected'),
    certification('2', '2026-10-02', 'student', 'approved'),
    certification('3', '2026-10-02', 'club', 'pending'),
  ],
} as unknown as WorkspaceSnapshot

test('the latest application stands first, and only an approved club lets somebody start activities', () => {
  const { records, hasApprovedCertification, canPublishActivity } = summarizeCertifications(data)
  expect(records.map(({ id }) => id)).toEqual(['3', '2', '1'])
  // The approved record is for a student, which satisfies the first flag; the club record is only
  // pending, so the second stays false.
  expect([hasApprovedCertification, canPublishActivity]).toEqual([true, false])
})

/**
 * `MemoryRouter` leaves the window's address alone, so the query is rendered where the test can
 * read it.
 */
const Address = () => <output>{useLocation().search}</output>

test('the frame of the personal records changes its picture and opens its tabs', () => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  const mutate = vi.fn(async () => true)
  const live = { data, error: '', busy: false, mutate } as unknown as LiveWorkspace
  const page = document.body.appendChild(document.createElement('div'))
  const root = createRoot(page)
  act(() =>
    root.render(
      <MemoryRouter>
        <OwnFrame live={live} tab="teams" />
        <Address />
      </MemoryRouter>,
    ),
  )
  // Matches the whole text of a button; a missing one fails at the click.
  const press = (name: string) =>
    act(() => [...page.querySelectorAll('button')].find((one) => one.textContent === name)!.click())
  // The presets are rendered only after this press.
  press('更换背景')
  press('夜间步道')
  expect(mutate).toHaveBeenCalledWith('preferences.profilebackground', { choice: 'walkway' })
  press('收藏')
  expect(page.querySelector('output')!.textContent).toBe('?tab=saved')
  act(() => root.unmount())
})
