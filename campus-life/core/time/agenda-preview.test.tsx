// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, expect, test, vi } from 'vitest'
import { AgendaPreview } from './agenda-preview'

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
afterEach(() => {
  vi.useRealTimers()
})

test('an open calendar turns to the new day, and its week, at the midnight of the campus', () => {
  // 15:59 UTC is 23:59 on Sunday 27 December on campus. The clock is faked before rendering
  // because the component reads the time as it mounts.
  vi.useFakeTimers({ now: Date.parse('2026-12-27T15:59:00Z') })
  const root = createRoot(document.body)
  act(() => root.render(<AgendaPreview calendar />))
  const chosen = () => document.querySelector('[aria-pressed="true"]')?.textContent
  expect(chosen()).toBe('日27')
  act(() => document.querySelector('button')!.click())
  expect(chosen()).toBe('一21')
  // Ninety seconds cover three half-minute ticks. The Monday 21 picked on the 27th lapses and
  // Monday 28 becomes the chosen day.
  act(() => vi.advanceTimersByTime(90_000))
  expect(chosen()).toBe('一28')
  act(() => root.unmount())
})
