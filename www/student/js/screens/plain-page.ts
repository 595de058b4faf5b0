import { tx } from '../i18n'
import { icon } from '../icons'
import { html, type Markup } from '../markup'

interface PlainPage {
  key: string
  title: string
  text: string
  /** The action of the way back; a tab has none. */
  back?: string
  actions?: Markup
}

/** A title, a sentence and the way back: the least that a screen is. */
export const plainPage = ({ key, title, text, back, actions }: PlainPage) =>
  html`<div class="${back ? 'service-page' : 'tab-page'}" data-scroll-key="${key}">
    ${back ? backButton(back) : ''}
    <h1 class="headline-small">${title}</h1>
    <p class="muted">${text}</p>
    ${actions}
  </div>`

export const backButton = (action = 'root.back', disabled = false, label = tx('返回', 'Back')) =>
  html`<button type="button" class="text-btn back-btn" data-action="${action}"${disabled ? ' disabled' : ''}>${icon('chevron-left', 20)}${label}</button>`
