import { tx } from '../i18n'
import { icon } from '../icons'
import { html, type Markup } from '../markup'
import { data, type SharedAttributes } from '../shell/attributes'
import type { ActionElement } from '../shell/contract'
import { fieldControlAttrs, fieldLabel, fieldSupport } from '../ui'

/** The browser's own submission and checks stay out; Enter presses the form's submit button. */
export const form = (content: Markup) => html`<form class="form" novalidate data-submit="">${content}</form>`

interface TextField {
  id: string
  label: string
  value: string
  /** The action that hears every change. */
  input: string
  /** Tells fields of one action apart. */
  field?: SharedAttributes['field']
  error?: string | null
  helper?: string | null
  disabled?: boolean
  type?: string
  /** Keyboard, autofill, length and the like. */
  attributes?: Markup
  placeholder?: string
  iconName?: string
  /** Markup at the end of the field, such as a button. */
  end?: Markup
  /** The hint counts what is typed, and is found by this name. */
  counter?: string
}

export function textField(options: TextField) {
  const { id, label, value, input, field, error, helper, disabled, type = 'text', end } = options
  const { attributes, placeholder, counter, iconName } = options
  const control = html`<input class="ui-input" type="${type}" name="${field ?? id}" value="${value}" ${fieldControlAttrs({ id, error, helper, required: true })} ${data({ input, field })} ${attributes}${placeholder && html` placeholder="${placeholder}"`}${disabled ? ' disabled' : ''}>`
  return html`<div class="field">${fieldLabel({ id, label, required: true })}${
    end || iconName
      ? html`<div class="field-box${iconName && ' has-icon'}${end && ' has-end'}">${iconName && icon(iconName, 20)}${control}${end}</div>`
      : control
  }${fieldSupport({ id, error, helper, counter })}</div>`
}

/** No longest length: a code may be pasted with spaces in it. */
export const codeAttributes = html`inputmode="numeric" autocomplete="one-time-code"`
export const mailAttributes = html`inputmode="email" autocomplete="email" autocapitalize="none" autocorrect="off" spellcheck="false"`

export const inviteCodeAttributes = html`autocomplete="off" autocapitalize="none" autocorrect="off" spellcheck="false"`

export const typedIn = (element: ActionElement) => (element as unknown as HTMLInputElement).value

/** What was typed, in digits alone; the field shows no more than that either. */
export function readDigits(element: ActionElement, length: number) {
  const input = element as unknown as HTMLInputElement
  const digitsIn = (text: string) => text.replace(/[^0-9]/g, '').slice(0, length)
  const digits = digitsIn(input.value)
  if (input.value !== digits) {
    const caret = digitsIn(input.value.slice(0, input.selectionStart ?? length)).length
    input.value = digits
    input.setSelectionRange?.(caret, caret)
  }
  return digits
}

/** While somebody types, a field only shows that something is wrong; the next drawing says what. */
export const markField = (element: ActionElement, wrong: boolean) =>
  element.setAttribute('aria-invalid', String(wrong))

interface SelectField {
  id: string
  label: string
  value: string
  options: readonly { value: string; label: string }[]
  change: string
  field: SharedAttributes['field']
  error?: string | null
  disabled?: boolean
}

export function selectField({ id, label, value, options, change, field, error, disabled }: SelectField) {
  const choices = [{ value: '', label: tx('请选择', 'Select') }, ...options].map(
    (one) =>
      html`<option value="${one.value}"${one.value === value ? ' selected' : ''}>${one.label}</option>`,
  )
  return html`<div class="field">${fieldLabel({ id, label, required: true })}
    <select class="ui-input" name="${field}" required ${fieldControlAttrs({ id, error, required: true })} ${data({ change, field })}${disabled ? ' disabled' : ''}>${choices}</select>
    ${fieldSupport({ id, error })}</div>`
}
