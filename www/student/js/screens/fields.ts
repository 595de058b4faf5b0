import { data, type SharedAttributes } from '../shell/attributes'
import type { ActionElement } from '../shell/contract'
import { esc, fieldControlAttrs, fieldLabel, fieldSupport } from '../ui'

/** The browser's own submission and checks stay out; Enter presses the form's submit button. */
export const form = (content: string, cls = '') =>
  `<form class="form${cls && ` ${cls}`}" novalidate data-submit="">${content}</form>`

export interface TextField {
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
  required?: boolean
  type?: string
  /** Keyboard, autofill, length and the like. */
  attributes?: string
  placeholder?: string
  /** Markup at the end of the field, such as a button. */
  end?: string
}

export function textField(options: TextField) {
  const { id, label, value, input, field, error, helper, disabled, type = 'text', end = '' } = options
  const { required = true, attributes = '', placeholder } = options
  const control = `<input class="ui-input" type="${type}" name="${esc(field ?? id)}" value="${esc(value)}" ${fieldControlAttrs({ id, error, helper, required })} ${data({ input, field })} ${attributes}${placeholder ? ` placeholder="${esc(placeholder)}"` : ''}${disabled ? ' disabled' : ''}>`
  return `<div class="field">${fieldLabel({ id, label, required })}${
    end ? `<div class="field-with-end">${control}${end}</div>` : control
  }${fieldSupport({ id, error, helper })}</div>`
}

export const codeAttributes = 'inputmode="numeric" autocomplete="one-time-code" maxlength="10"'
export const mailAttributes =
  'inputmode="email" autocomplete="email" autocapitalize="none" autocorrect="off" spellcheck="false"'

export const typedIn = (element: ActionElement) => (element as unknown as HTMLInputElement).value

/** What was typed, in digits alone; the field shows no more than that either. */
export function readDigits(element: ActionElement, length: number) {
  const input = element as unknown as HTMLInputElement
  const digits = input.value.replace(/[^0-9]/g, '').slice(0, length)
  if (input.value !== digits) input.value = digits
  return digits
}
