// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { CampusReferenceHome } from './reference-home'

/**
 * Starts the given number of hours from now, so the order of the activities does not depend on
 * when the test runs. There is no `endAt`, so the start also decides whether one is over.
 */
const activity = (id: string, hours: number, status = 'published') => ({
  id,
  kind: 'activity',
  data: {
    title: id,
    location: '体育馆',
    status,
    visibility: 'visible',
    startAt: new Date(Date.now() + hours * 3_600_000).toISOString(),
  },
})
const account = { id: 'lin', name: '林雨时', roles: ['student'] }
/**
 * The entities are out of order on purpose, and one is a draft, to exercise both sorting and
 * filtering. The percentage lies above 100 to reach the upper limit.
 */
const workspace = {
  account,
  sportsStatus: 'available',
  sports: { role: 'student', progress: { percent: 141.7 } },
  relations: [{ kind: 'participate', entityId: 'third' }],
  entities: [
    { id: 'p', kind: 'profile', ownerId: 'lin', data: { nickname: '雨时' } },
    activity('third', 72),
    activity('first', 24),
    activity('draft', 12, 'draft'),
    activity('second', 48),
  ],
}

test('the other first page greets by name and shows what comes', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  // Answers the account request with the account alone and every other address with the workspace.
  vi.stubGlobal('fetch', async (address: string) =>
    Response.json(String(address).includes('/auth/me') ? { account } : workspace),
  )
  const page = document.createElement('div')
  const root = createRoot(page)
  await act(async () => {
    root.render(
      <MemoryRouter>
        <CampusReferenceHome />
      </MemoryRouter>,
    )
  })
  // The workspace arrives asynchronously. The nickname in the greeting shows that it is there, so
  // the checks below do not read the loading state.
  await vi.waitFor(() => expect(page.textContent).toContain('，雨时'))
  const textsOf = (selector: string) => [...page.querySelectorAll(selector)].map((one) => one.textContent)
  // No lesson falls on today, 141.7 is capped at 100%, and the workspace has no notifications.
  expect(textsOf('.reference-figures b')).toEqual(['0', '100%', '0'])
  expect(textsOf('.reference-step b')).toEqual(['third'])
  // The draft is dropped although it starts soonest, and the limit of two leaves no room for
  // 'third'.
  expect(textsOf('.activity-card h3')).toEqual(['first', 'second'])
  await act(async () => root.unmount())
})
