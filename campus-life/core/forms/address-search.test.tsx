// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { MemoryRouter, type NavigateFunction, useLocation, useNavigate } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AddressSearch } from './address-search'

beforeEach(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  // Only the timers behind the typing pause are faked; everything else keeps running for real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
})
afterEach(() => {
  vi.useRealTimers()
})

/**
 * Filled on every render of `Page`, so the test can read the address and navigate from outside the
 * components.
 */
let address = ''
let go: NavigateFunction
function Page() {
  address = useLocation().search
  go = useNavigate()
  return <AddressSearch label="搜索" restarts={['page']} />
}

test('words reach the address whole, and come back from it', () => {
  const root = createRoot(document.body)
  act(() =>
    root.render(
      <MemoryRouter initialEntries={['/v2/shops?kind=cafe&page=2']}>
        <Page />
      </MemoryRouter>,
    ),
  )
  const input = document.querySelector('input')!
  // React remembers the last value set through the input's own property and would take the event
  // for no change. The prototype's setter goes round that memory, so `onChange` fires.
  const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!
  const type = (words: string, isComposing = false) =>
    act(() => {
      setValue.call(input, words)
      input.dispatchEvent(new InputEvent('input', { bubbles: true, isComposing }))
    })
  const press = (init: KeyboardEventInit) =>
    act(
      () => void input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, ...init })),
    )
  // 300 ms is just past the 250 ms pause.
  const wait = () => act(() => void vi.advanceTimersByTime(300))

  type('k', true)
  type('kafei', true)
  // Neither the typing nor this Enter may write: both belong to a word still being composed.
  press({ isComposing: true })
  wait()
  expect([input.value, address]).toEqual(['kafei', '?kind=cafe&page=2'])

  type('咖啡')
  expect(address).toBe('?kind=cafe&page=2')
  wait()
  // `page` is gone because the words changed, while `kind` stays.
  expect([...new URLSearchParams(address).values()]).toEqual(['cafe', '咖啡'])
  type('咖啡馆')
  // Enter writes at once, without the pause.
  press({})
  expect(new URLSearchParams(address).get('q')).toBe('咖啡馆')

  // An address that the field did not write itself replaces the text in it.
  act(() => void go('/v2/shops?q=书店'))
  expect(input.value).toBe('书店')
  act(() => document.querySelector('button')!.click())
  expect([input.value, address]).toEqual(['', ''])
  act(() => root.unmount())
})
