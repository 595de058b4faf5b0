/*
 * Builds the fields for a student's details that several forms have in common. The caller's Field
 * supplies id, value, state and action names, and each builder adds the name, label and limits
 * that are the same everywhere. The caller's values are spread first, so what a builder sets
 * itself wins.
 */
import { tx } from '../i18n'
import {
  academicMajorOptions,
  allowsCustomMajor,
  STUDENT_COLLEGES,
  UNDECLARED_MAJOR,
} from '../identity/student-academics'
import { studentRegionOptions } from '../identity/student-regions'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { selectField, textField } from './fields'

/** What each form adds to the fields that all forms of a student's details share. */
interface Field {
  id: string
  value: string
  disabled: boolean
  error?: string | null
  /**
   * The names of the actions to run on typing and on choosing, which lets each form handle the
   * same field in its own way.
   */
  input: string
  change: string
}

/**
 * Functions, so that the labels follow the current language.
 */
const genderLabels = {
  FEMALE: () => tx('女', 'Female'),
  MALE: () => tx('男', 'Male'),
  OTHER: () => tx('其他', 'Other'),
}
/**
 * The caller decides which genders are offered and in which order; the values stay the same in
 * both languages.
 */
export const genderOptions = (genders: (keyof typeof genderLabels)[]) =>
  genders.map((value) => ({ value, label: genderLabels[value]() }))

/**
 * The value handed back is the college's code, although the field is called collegeName;
 * majorField expects that same code as its college.
 */
export const collegeField = (field: Field) =>
  selectField({
    ...field,
    field: 'collegeName',
    label: tx('学院', 'College'),
    options: STUDENT_COLLEGES.map(({ code, name }) => ({ value: code, label: `${code} ${name}` })),
  })

/** Chosen from the college's list, or typed where it has none. */
export function majorField(field: Field, college: string, undeclaredAction: string) {
  // The college decides the kind of control, so a form has to redraw when its college changes. In
  // the list, only the label of the undeclared major is translated; its value stays
  // UNDECLARED_MAJOR in either language.
  if (!allowsCustomMajor(college)) {
    return selectField({
      ...field,
      field: 'majorName',
      label: tx('专业', 'Major'),
      options: academicMajorOptions(college).map((value) => ({
        value,
        label: value === UNDECLARED_MAJOR ? tx('未分流', 'Undeclared') : value,
      })),
    })
  }
  // A typed major has no list to pick "undeclared" from, so a button beside the field runs the
  // caller's action for it. The button is disabled along with the field.
  return textField({
    ...field,
    field: 'majorName',
    label: tx('专业（大写字母或未分流）', 'Major (uppercase letters or 未分流)'),
    attributes: html`maxlength="200" autocapitalize="characters" autocomplete="off" spellcheck="false"`,
    end: html`<button type="button" class="text-btn" ${data({ action: undeclaredAction })}${field.disabled ? ' disabled' : ''}>${tx('选择未分流', 'Choose undeclared')}</button>`,
  })
}

/**
 * The browser expects both limits as year-month-day, such as 2005-09-01, whatever format it
 * displays.
 */
export const birthDateField = (field: Field, range: { min: string; max: string }) =>
  textField({
    ...field,
    field: 'dateOfBirth',
    type: 'date',
    label: tx('出生年月日', 'Date of birth'),
    attributes: html`min="${range.min}" max="${range.max}"`,
  })

export const regionField = (field: Field) =>
  selectField({
    ...field,
    field: 'regionCode',
    label: tx('生源地', 'Region'),
    options: studentRegionOptions(),
  })

export const otherRegionField = (field: Field) =>
  textField({
    ...field,
    field: 'otherRegionName',
    label: tx('国家或地区名称', 'Country or region name'),
    attributes: html`maxlength="100" autocomplete="country-name"`,
  })
