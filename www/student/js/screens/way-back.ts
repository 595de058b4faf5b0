import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import type { App } from '../shell/contract'

export const backButton = (action = 'root.back', disabled = false, label = tx('返回', 'Back')) =>
  html`<button type="button" class="text-btn back-btn" data-action="${action}"${disabled ? ' disabled' : ''}>${icon('chevron-left', 20)}${label}</button>`

/** To the shell a list and its detail are one screen: who opens the detail begins at its title. */
export function beginAtTitle({ _viewport }: App, selector = '.tab-page h1') {
  const title = _viewport?.querySelector<HTMLElement>(selector)
  if (!title) return
  title.closest('[data-scroll-key]')!.scrollTop = 0
  title.tabIndex = -1
  title.focus({ preventScroll: true })
}

/** Whoever comes back is where he left the list. */
export const returnTo = ({ _viewport }: App, selector: string) =>
  _viewport?.querySelector<HTMLElement>(selector)?.focus({ preventScroll: true })
