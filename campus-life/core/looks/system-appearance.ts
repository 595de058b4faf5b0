import type { SystemAppearance } from './device-preferences'

declare global {
  interface Window {
    /** Set by the Android shell, whose web view may not pass the system's dark setting on. */
    __androidSystemDark?: boolean | null
  }
}

const MEDIA = ['(prefers-color-scheme:dark)', '(prefers-reduced-motion:reduce)'] as const

const matches = (query: string) => window.matchMedia?.(query).matches ?? false

export function readSystemAppearance(): SystemAppearance {
  return {
    systemDark: window.__androidSystemDark ?? matches(MEDIA[0]),
    systemReduced: matches(MEDIA[1]),
    systemEnglish: (navigator.language ?? '').toLowerCase().startsWith('en'),
  }
}

/** Calls back when any of the three may have changed; the function returned ends it. */
export function watchSystemAppearance(onChange: () => void) {
  const sources: EventTarget[] = MEDIA.flatMap((query) => window.matchMedia?.(query) ?? [])
  for (const source of sources) source.addEventListener('change', onChange)
  window.addEventListener('android-appearance', onChange)
  window.addEventListener('languagechange', onChange)
  return () => {
    for (const source of sources) source.removeEventListener('change', onChange)
    window.removeEventListener('android-appearance', onChange)
    window.removeEventListener('languagechange', onChange)
  }
}
