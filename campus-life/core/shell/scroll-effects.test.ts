// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { attachScrollEffects } from './scroll-effects'

afterEach(() => void vi.useRealTimers())

test('a page gives back what it wrote, and a scrolled sheet changes only itself', async () => {
  // Frames and the clock are faked together, so that advancing by 2000 ms runs the booked frame
  // and lets the spring settle.
  vi.useFakeTimers({ toFake: ['requestAnimationFrame', 'cancelAnimationFrame', 'performance'] })
  document.body.innerHTML = `
    <div class="v2-app-student">
      <header class="v2-topbar" style="--student-toolbar-progress: 0.5"></header>
      <nav class="v2-mobile-nav"></nav>
    </div>
    <div class="v2-modal"><div class="body"></div></div>`
  const find = (selector: string) => document.querySelector<HTMLElement>(selector)!
  const bar = find('.v2-topbar').style
  const glass = (selector: string) => find(selector).style.getPropertyValue('--student-liquid-progress')
  const stop = attachScrollEffects(find('.v2-app-student'), '/v2', false)

  // The toolbar is full at 140 pixels, so 140 / 140 gives '1'.
  Object.defineProperty(window, 'scrollY', { value: 140, configurable: true })
  window.dispatchEvent(new Event('scroll'))
  vi.advanceTimersByTime(2000)
  expect(bar.getPropertyValue('--student-toolbar-progress')).toBe('1')
  const before = glass('.v2-mobile-nav')

  // The sheet gets 90 / 180 = 0.5, while the navigation keeps its share of the page's own scroll.
  find('.body').scrollTop = 90
  find('.body').dispatchEvent(new Event('scroll'))
  vi.advanceTimersByTime(2000)
  expect([glass('.v2-modal'), glass('.v2-mobile-nav')]).toEqual(['0.5', before])
  // The float is -2 * 140 / 240, which is -1.167 to three places.
  expect(find('.v2-mobile-nav').style.getPropertyValue('--student-float-offset')).toBe('-1.167px')

  stop()
  // The inline 0.5 from the markup returns; the navigation had no style, so nothing may be left on
  // it.
  expect(bar.getPropertyValue('--student-toolbar-progress')).toBe('0.5')
  expect(find('.v2-mobile-nav').getAttribute('style')).toBeFalsy()
})
