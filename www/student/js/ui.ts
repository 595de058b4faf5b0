/*
 * Builds the shared pieces of the screens as markup: brand marks, buttons, choice rows, field
 * parts and message panels. The builders only return markup and keep no state;
 * focusFirstInvalidField alone touches the page. Controls carry the name of their command in
 * data-action and attach no listener, so a click does nothing until a listener acts on that name.
 * Optional parts are written as a condition followed by a template, which relies on html leaving
 * out false, null and undefined.
 */
import { settings } from '../../../settings'
import type { UserFacingError } from './api/errors'
import { tx } from './i18n'
import { icon } from './icons'
import { html, type Markup } from './markup'

export { esc } from './markup'

/**
 * The shape is drawn by reference, so the page must contain an element with the id
 * kolu-emblem-path, or the emblem stays blank. It takes the text colour of its surroundings.
 */
export const emblemSvg = (size: number, cls = '') =>
  html`<svg class="${cls}" width="${size}" height="${size}" viewBox="0 0 83 83" fill="currentColor" aria-hidden="true"><use href="#kolu-emblem-path"/></svg>`

export function brandMark(compact = false) {
  // The emblem gets what the padding leaves on both sides: 44 - 2 * 5 = 34 when compact, otherwise
  // 64 - 2 * 7 = 50.
  const [size, inset] = compact ? [44, 5] : [64, 7]
  return html`<span class="brand-mark" style="width:${size}px;height:${size}px;padding:${inset}px">${emblemSvg(size - 2 * inset, 'brand-official')}</span>`
}

/**
 * The icon is 18 pixels smaller than the seal, 16 at the default size, so size has to stay above
 * 18.
 */
export const sportsSeal = (size = 34) =>
  html`<span class="sports-seal" style="width:${size}px;height:${size}px"><span class="sports-seal-inner">${icon('directions-run', size - 18)}</span></span>`

export const brandLockup = (emblemSize = 84, sealSize = 34) =>
  html`<div class="brand-lockup">${emblemSvg(emblemSize, 'brand-official')}<div class="brand-lockup-name display-small">KOLU</div><div style="display:flex;align-items:center;gap:10px">${sportsSeal(sealSize)}<span class="brand-lockup-sports label-large">SPORTS</span></div></div>`

export const universityLockup = () =>
  html`<div style="display:flex;align-items:center;gap:12px">${brandMark(true)}<div class="ui-grow" style="display:grid;gap:2px"><div class="title-medium ellipsis">${tx(settings.institution.zh, settings.institution.en)}</div><div class="label-small ui-soft ellipsis" style="letter-spacing:0.6px">${tx('KOLU · 学生体育', 'KOLU · STUDENT SPORTS')}</div></div></div>`

export const sectionTitle = (title: string) =>
  html`<div class="headline-small" style="width:100%">${title}</div>`

export const statusBadge = (text: string, filled = false) =>
  html`<span class="status-badge${filled ? ' filled' : ''}">${text}</span>`

/**
 * The default size 32 adds no class. Another size becomes a class such as s18, so it needs a
 * matching style rule to have an effect.
 */
export const spinner = (size = 32, variant: 'on-primary' | 'on-error-container' | '' = '') =>
  html`<span class="${['spinner', size === 32 ? '' : `s${size}`, variant].filter(Boolean).join(' ')}" role="progressbar"></span>`

interface ButtonOptions {
  label: string
  iconName?: string | null
  action: string
  disabled?: boolean
  /** Further attributes. */
  extra?: Markup
}

export const tonalButton = ({ label, iconName, action, disabled, extra }: ButtonOptions) =>
  html`<button type="button" class="tonal-btn pressable" data-action="${action}"${disabled ? ' disabled' : ''}${extra && html` ${extra}`}>${iconName ? icon(iconName, 18) : ''}<span>${label}</span></button>`

/**
 * Takes filled out of the options and hands the rest to tonalButton unless it is set. The filled
 * form also cuts off a label that is too long.
 */
export function actionButton({ filled, ...button }: ButtonOptions & { filled?: boolean }) {
  if (!filled) return tonalButton(button)
  const { label, iconName, action, disabled, extra } = button
  return html`<button type="button" class="primary-btn pressable" data-action="${action}"${disabled ? ' disabled' : ''}${extra && html` ${extra}`}>${iconName ? icon(iconName, 18) : ''}<span class="ellipsis">${label}</span></button>`
}

/**
 * Value ties selected and busy to the type of the items, because they are compared strictly: the
 * text "1" would never match the number 1.
 */
interface SegmentedOptions<Value extends string | number> {
  items: readonly { value: Value; label: string }[]
  selected: Value | null | undefined
  action: string
  cls?: string
  /** Pressed, and not taken yet. */
  busy?: Value | null
}

/**
 * With selected null or undefined no segment is checked. A busy segment shows a spinner but stays
 * enabled, so whoever handles the action must cope with a second press. Numbers come back from
 * data-value as text.
 */
export const segmented = <Value extends string | number>({
  items,
  selected,
  action,
  cls,
  busy,
}: SegmentedOptions<Value>) =>
  html`<div class="segmented${cls ? ` ${cls}` : ''}" role="radiogroup">${items.map(
    ({ value, label }) =>
      html`<button type="button" class="segment pressable" role="radio" aria-checked="${String(value === selected)}" data-action="${action}" data-value="${value}"${value === busy && html` aria-busy="true"`}>${value === busy && spinner(18)}${label}</button>`,
  )}</div>`

export const emptyPlaceholder = (title: string, message: string) =>
  html`<div class="empty-placeholder"><div class="title-medium">${title}</div><div class="body-medium ui-soft" style="margin-top:8px">${message}</div></div>`

export const validationPanel = (message: string) =>
  html`<div class="validation-panel" role="alert">${icon('error', 20)}<span>${message}</span></div>`

/**
 * The id must be the one given to fieldControlAttrs, or the label points at no control. Screen
 * readers skip the star and read the hidden word instead.
 */
export const fieldLabel = ({ id, label, required }: { id: string; label: string; required?: boolean }) =>
  html`<label class="field-label" for="${id}">${label}${
    required
      ? html`<span class="field-required" aria-hidden="true">&nbsp;*</span><span class="sr-only">${tx('必填', 'Required')}</span>`
      : ''
  }</label>`

/**
 * Give fieldControlAttrs and fieldSupport the same id, error and helper, since the first refers to
 * the element that the second makes.
 */
interface FieldOptions {
  id: string
  error?: string | null
  helper?: string | null
  /** Names a hint that follows the typing. */
  counter?: string
}

/**
 * The description is referred to under the same condition as fieldSupport renders one, so the
 * reference doesn't point at a missing element.
 */
export const fieldControlAttrs = ({ id, error, helper, required }: FieldOptions & { required?: boolean }) =>
  html`id="${id}"${required && html` aria-required="true"`} aria-invalid="${String(Boolean(error))}"${
    (error || helper) && html` aria-describedby="${id}-support"`
  }`

/**
 * An error takes the place of the helper. The counter name sits on the helper's span, so it needs
 * a helper and is gone while an error shows.
 */
export function fieldSupport({ id, error, helper, counter }: FieldOptions) {
  if (!error && !helper) return ''
  if (!error) {
    return html`<div id="${id}-support" class="field-supporting"><span${counter && html` data-counter="${counter}"`}>${helper}</span></div>`
  }
  return html`<div id="${id}-support" class="field-supporting error" role="alert">${icon('error-outline', 15)}<span class="sr-only">${tx('错误：', 'Error:')}</span><span>${error}</span></div>`
}

/** Gives the focus to the first of the controls that can take it. */
export function focusFirstInvalidField(
  viewport: ParentNode | null | undefined,
  selectors: readonly string[] = [],
) {
  // The order of the selectors decides, not the order on the page, so list them as the fields
  // should be visited. Without a viewport nothing matches and the result is false.
  for (const selector of selectors) {
    const control = viewport?.querySelector<HTMLElement>(selector)
    if (typeof control?.focus !== 'function') continue
    control.focus()
    return true
  }
  return false
}

/**
 * Drops one final Chinese or Latin full stop for comparing only: "Failed." and "Failed" count as
 * equal, and the panel then leaves out the message that would repeat its title.
 */
const withoutStop = (text: string) => text.replace(/[。.]$/, '')

/** What the error panel reads of a mapped failure; screens also make records of this shape themselves. */
type ShownError = Pick<UserFacingError, 'title' | 'message'> & Partial<UserFacingError>

/** A plain text isn't shown: it may be a failure's own words. */
export function userFacingErrorPanel(
  error: ShownError | string | null | undefined,
  { compact = false }: { compact?: boolean } = {},
) {
  if (!error) return ''
  const shown: ShownError =
    typeof error === 'string'
      ? {
          title: tx('操作未完成', 'Action not completed'),
          message: tx('暂时无法完成此操作。', 'This action cannot be completed right now.'),
          action: tx('请检查输入后重试。', 'Check your input and try again.'),
        }
      : error
  const { title, message, action, code, requestId } = shown
  // Anything but an array counts as no field errors, and a long list is cut to its first 20
  // entries to keep the panel short.
  const fieldErrors = Array.isArray(shown.fieldErrors) ? shown.fieldErrors.slice(0, 20) : []

  return html`<section class="user-facing-error-panel${compact ? ' compact' : ''}" role="alert" aria-live="assertive">${[
    html`<div class="user-facing-error-heading">${icon('error-outline', 20)}<strong>${title}</strong></div>`,
    withoutStop(message) !== withoutStop(title) && html`<p>${message}</p>`,
    action && html`<p class="user-facing-error-action">${action}</p>`,
    code && html`<p>${tx('错误码', 'Error code')}：<code>${code}</code></p>`,
    fieldErrors.length > 0 &&
      html`<ul>${fieldErrors.map((one) => html`<li><b>${one.field}</b>：${one.message}</li>`)}</ul>`,
    requestId &&
      html`<p class="user-facing-error-request">${tx('诊断编号', 'Diagnostic reference')}：<code>${requestId}</code></p>`,
  ]}</section>`
}

/**
 * The panel doesn't close itself: its button only carries dismissAction, and the handler of that
 * action has to remove it.
 */
export const statusMessagePanel = (message: string, dismissAction: string) =>
  html`<div class="status-message-panel"><div style="display:flex;align-items:center;gap:10px"><span class="icon-check">${icon('check-circle', 24)}</span><span class="body-medium ui-grow">${message}</span>${statusBadge(tx('完成', 'Complete'), true)}</div><div style="height:10px"></div>${tonalButton({ label: tx('知道了', 'Got it'), iconName: 'close', action: dismissAction })}</div>`
