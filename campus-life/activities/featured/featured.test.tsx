// @vitest-environment happy-dom
import { act, type ReactNode } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { LiveWorkspace } from '../../core'
import { CreateActivityDialog } from './create-activity-dialog'
import { FlexCarousel } from './flex-carousel'
import { chipsOf, everything } from './use-discover'

let root: Root
beforeEach(() => {
  // Tells React that updates here are wrapped in act; without the flag it warns about the test
  // environment.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  const page = document.createElement('div')
  document.body.append(page)
  root = createRoot(page)
})
afterEach(() => {
  // Unmounting comes before the page is emptied, so effect cleanups run while their elements are
  // still in the document.
  act(() => root.unmount())
  document.body.innerHTML = ''
})
/**
 * The router wrapper lets tested components use links and navigation.
 */
const show = (content: ReactNode) => act(() => root.render(<MemoryRouter>{content}</MemoryRouter>))

test('without WebGL the carousel still says which picture is the current one', () => {
  // The second item has no title on purpose of the fixture only; the first is current, hence "1 of
  // 2".
  show(<FlexCarousel items={[{ src: '/a.webp', title: '湖边合唱' }, { src: '/b.webp' }]} />)
  expect(document.querySelector('canvas')).toBeNull()
  expect(document.querySelector('[aria-live]')!.textContent).toBe('湖边合唱, 1 of 2')
})

test('chips say what was filtered, each in its place', () => {
  // The sort is set before the period here, yet the chips come out as query, period, sort: their
  // order does not follow the object. The query also loses its surrounding spaces.
  const filter = { ...everything, query: '  湖 ', sort: '时间最近', period: '本周' }
  expect(chipsOf(filter).map(({ part, value }) => [part, value])).toEqual([
    ['query', '湖'],
    ['period', '本周'],
    ['sort', '时间最近'],
  ])
})

test('a new activity meets in its building, at the point that was typed', async () => {
  // Resolves to true because the dialog clears and closes only after a successful mutation.
  const mutate = vi.fn(async () => true)
  const certification = { kind: 'certification', ownerId: 'a', data: { kind: 'club', status: 'approved' } }
  const data = { account: { id: 'a', roles: ['student'] }, entities: [certification] }
  const live = { data, error: '', busy: false, mutate } as unknown as LiveWorkspace
  const onBuilding = vi.fn()
  const onClose = vi.fn()
  show(<CreateActivityDialog live={live} building="T3" onBuilding={onBuilding} onClose={onClose} />)
  const form = document.querySelector('form')!
  const entries = { title: '夜跑', description: '绕湖', startAt: '2027-03-01T18:00', meeting: ' 大门口 ' }
  // The inputs are uncontrolled and read through FormData, so writing to the DOM values is enough.
  // Capacity is left alone and arrives as its default, 20.
  for (const [name, value] of Object.entries(entries)) {
    form.querySelector<HTMLInputElement>(`[name=${name}]`)!.value = value
  }
  // Submitting the form directly does not go through the publish button or its disabled state. The
  // async act lets the awaited mutation and the callbacks after it finish before the checks.
  await act(async () => form.dispatchEvent(new Event('submit', { bubbles: true, cancelable: true })))
  expect(mutate).toHaveBeenCalledWith(
    'activity.create',
    {
      title: '夜跑',
      description: '绕湖',
      startAt: new Date('2027-03-01T18:00').toISOString(),
      location: 'T3 · 大门口',
      capacity: 20,
    },
    expect.any(String),
  )
  // No arguments: the building is forgotten, not replaced.
  expect(onBuilding).toHaveBeenCalledWith()
  expect(onClose).toHaveBeenCalled()
})
