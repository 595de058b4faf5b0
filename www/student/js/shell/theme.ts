import { localStore } from '../store'

export const prefersDark = () => matchMedia('(prefers-color-scheme: dark)')
export const prefersStillness = () => matchMedia('(prefers-reduced-motion: reduce)')

/** The page looks as the student chose on this device. */
export function applyTheme() {
  const mode = localStore.getThemeMode()
  const dark = mode === 'dark' || (mode === 'system' && prefersDark().matches)
  const root = document.documentElement
  root.dataset.theme = dark ? 'dark' : 'light'
  root.dataset.motion = prefersStillness().matches ? 'reduce' : 'normal'
  // With the next frame, which works out the styles anyway.
  requestAnimationFrame(() =>
    document
      .querySelector('meta[name="theme-color"]')
      ?.setAttribute('content', getComputedStyle(root).getPropertyValue('--page')),
  )
}
