/*
 * Draws the join step in which student details are entered or confirmed and the join is submitted.
 * The values come from JoinConfirmState, and edits leave as shared action names with the field's
 * name alongside. Two levels of locking run through the form: one for when nothing may be sent,
 * and a stricter one that also applies when no new join can be started.
 */
import { tx } from '../i18n'
import {
  FIRST_BIRTH_DATE,
  type IdentityField,
  localDay,
  MAX_NAME,
  MAX_STUDENT_NUMBER,
} from '../identity/identity-rules'
import { html } from '../markup'
import type { App } from '../shell/contract'
import { validationPanel } from '../ui'
import { form, selectField, textField } from './fields'
import {
  birthDateField,
  collegeField,
  genderOptions,
  majorField,
  otherRegionField,
  regionField,
} from './identity-fields'
import { inClassText, isInClass, isJoinOpen, type JoinConfirmState, joinLimitText } from './join-state'
import { errorPanel, messagePanel, submitButton } from './pieces'

const limits = { name: MAX_NAME, studentNumber: MAX_STUDENT_NUMBER }
/**
 * The keys of limits decide which fields have a counter, so a new entry there is enough to count
 * another field. The type guard lets callers pass the name on to counterText.
 */
export const isCounted = (field: IdentityField): field is keyof typeof limits => field in limits
/**
 * The length is in UTF-16 units, the same measure maxlength uses, so the counter and the input
 * agree on when the field is full.
 */
export const counterText = (field: keyof typeof limits, value: string) => `${value.length} / ${limits[field]}`

function gradeYearOptions() {
  // The list starts one year ahead of the device's clock and runs back over eight years: in 2025
  // it goes from 2026 down to 2019.
  const next = new Date().getFullYear() + 1
  return Array.from({ length: 8 }, (_, back) => String(next - back)).map((year) => ({
    value: year,
    label: tx(`${year} 级`, `Class of ${year}`),
  }))
}

export function joinIdentityStep(app: App, state: JoinConfirmState) {
  const locked = state.submitting || !app.isWriteAllowed() || state.inviteUnavailable
  // Student number, gender, admission year and the submit button follow locked instead, so they
  // stay usable when isJoinOpen is the only thing that says no.
  const closed = locked || !isJoinOpen(app)
  // The common part of each field. Since invalidField holds a single name, at most one field shows
  // an error at a time. The major passes its own disabled value, because it also has to wait for a
  // college.
  const field = (name: IdentityField, disabled = closed) => ({
    id: `join-${name}`,
    field: name,
    value: state[name],
    disabled,
    error: state.invalidField === name ? state.invalidText : null,
    input: 'joinConfirm.field',
    change: 'joinConfirm.select',
  })
  const counter = (name: keyof typeof limits) => ({
    counter: name,
    helper: counterText(name, state[name]),
  })

  return html`<h2 class="headline-small">${tx('填写/确认学生信息', 'Enter / confirm student details')}</h2>
    ${messagePanel(isInClass(app) ? inClassText() : null)}
    ${isJoinOpen(app) ? '' : validationPanel(joinLimitText())}
    ${errorPanel(state.error)}
    ${form(html`${textField({
      ...field('name'),
      ...counter('name'),
      label: tx('姓名（必填）', 'Name (required)'),
      attributes: html`maxlength="${MAX_NAME}" autocomplete="name"`,
    })}
    ${textField({
      ...field('studentNumber', locked),
      ...counter('studentNumber'),
      label: tx('学号（必填）', 'Student ID (required)'),
      attributes: html`maxlength="${MAX_STUDENT_NUMBER}" inputmode="numeric" autocomplete="off"`,
    })}
    <div class="field-pair">
    ${selectField({
      ...field('gender', locked),
      label: tx('性别（必填）', 'Gender (required)'),
      // A record that says something else may go on saying so.
      options: genderOptions(state.gender === 'OTHER' ? ['FEMALE', 'MALE', 'OTHER'] : ['FEMALE', 'MALE']),
    })}
    ${selectField({
      ...field('gradeYear', locked),
      label: tx('入学年份（必填）', 'Admission year (required)'),
      options: gradeYearOptions(),
    })}
    </div>
    ${collegeField(field('collegeName'))}
    ${majorField(field('majorName', closed || !state.collegeName), state.collegeName, 'joinConfirm.undeclaredMajor')}
    ${birthDateField(field('dateOfBirth'), { min: FIRST_BIRTH_DATE, max: localDay() })}
    ${regionField(field('regionCode'))}
    ${state.regionCode === 'OTHER' ? otherRegionField(field('otherRegionName')) : ''}
    ${submitButton({
      label: state.submitting ? tx('加入中…', 'Joining…') : tx('确认并加入课程', 'Confirm and join course'),
      action: 'joinConfirm.submit',
      iconName: 'send',
      busy: state.submitting,
      disabled: locked,
    })}`)}`
}
