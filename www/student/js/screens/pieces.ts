/*
 * Builds small pieces of markup for the screens, such as the top bar, the progress bar, message
 * and error panels and the submit button. The functions keep no state; a button carries an action
 * name and leaves the answer to an action table elsewhere. revealError is the one that works on
 * the page itself, so it must run after the render that draws the panel.
 */
import { settings } from '../../../../settings'
import type { UserFacingError } from '../api'
import { wholePercent } from '../courses/progress'
import { t } from '../i18n'
import { icon } from '../icons'
import { html, type Markup } from '../markup'
import { data } from '../shell/attributes'
import type { App } from '../shell/contract'
import { spinner, userFacingErrorPanel, validationPanel } from '../ui'

/** The lanes that sweep through a coloured ground. */
export const lanes = () =>
  html`<svg class="ui-lanes" viewBox="0 0 640 640" aria-hidden="true">${[312, 274, 236, 198, 160].map(
    (radius) => html`<circle cx="320" cy="320" r="${radius}"/>`,
  )}</svg>`

interface TopBar {
  /**
   * The name of the action that the back button sends; without it there is no button.
   */
  back?: string
  title?: string
  disabled?: boolean
}

export const topBar = ({ back, title = '', disabled }: TopBar) =>
  html`<header class="top-bar">${
    back
      ? html`<button type="button" class="ui-icon-btn" aria-label="${t('common_back')}" ${data({ action: back })}${disabled ? ' disabled' : ''}>${icon('arrow-back')}</button>`
      : ''
  }${title && html`<span class="title-medium ellipsis">${title}</span>`}</header>`

export const makerCredit = () =>
  html`<a class="maker" href="${settings.maker.link}" target="_blank" rel="noopener noreferrer" aria-label="Powered by ${settings.maker.name}">Powered by <span>${settings.maker.name}</span></a>`

/**
 * The ratio is a share from 0 to 1: 0.25 puts the bar at 25%. The bar takes the exact value, while
 * the announced number goes through wholePercent.
 */
export const progressBar = (ratio: number, label: string) =>
  html`<span class="ui-bar" style="--at:${ratio * 100}%" role="progressbar" aria-label="${label}" aria-valuenow="${wholePercent(ratio)}" aria-valuemin="0" aria-valuemax="100"><i></i></span>`

export const infoLine = (text: string) =>
  html`<p class="info-line">${icon('info-outline', 18)}<span>${text}</span></p>`

/**
 * Null and an empty text both draw nothing, so callers can pass their message without checking it.
 */
export const messagePanel = (text: string | null) =>
  text ? html`<div class="message-panel" role="status">${icon('check', 20)}<span>${text}</span></div>` : ''

interface PressOptions {
  label: string | Markup
  action: string
  /**
   * Turns the button off as disabled does, and also puts the spinner in place of the icon and sets
   * aria-busy.
   */
  busy?: boolean
  disabled?: boolean
  iconName?: string
}

/** The step that a form is about; Enter in one of its fields presses it. */
export const submitButton = ({ label, action, busy, disabled, iconName }: PressOptions) =>
  html`<button type="submit" class="primary-btn wide" ${data({ action })}${busy || disabled ? ' disabled' : ''}${busy ? html` aria-busy="true"` : ''}>${
    busy ? spinner(20, 'on-primary') : iconName ? icon(iconName, 20) : ''
  }<span>${label}</span></button>`

/** A sentence of our own, or a failure as it was mapped. */
export const errorPanel = (error: string | UserFacingError | null) =>
  typeof error === 'string' ? validationPanel(error) : userFacingErrorPanel(error, { compact: true })

/** What stands in the way may be told above or below what the window shows. */
export const revealError = ({ _viewport }: Pick<App, '_viewport'>) =>
  [...(_viewport?.querySelectorAll('.user-facing-error-panel, .validation-panel') ?? [])]
    .at(-1)
    ?.scrollIntoView({ block: 'nearest' })
