/*
 * Draws the form in which a student completes or corrects personal details, checks it and saves
 * it. The form lives in app.ui.profileDetails as a copy of values from the workspace's student
 * record, so typing does not change the record itself. Saving runs in a fixed order: check the
 * fields, send them, mark them as saved, reload the workspace, then drop the form. The saved mark
 * and the version number link the copy to the record and decide when the form is done.
 */
import { ApiError, tell, toUserFacingError, type UserFacingError } from '../api'
import { t, tx } from '../i18n'
import { FIRST_BIRTH_DATE, identityToSend, isStudentNumber, localDay } from '../identity/identity-rules'
import { UNDECLARED_MAJOR, validAcademicDetails } from '../identity/student-academics'
import { otherRegionLabel, profileFields } from '../identity/student-labels'
import { html } from '../markup'
import type { ActionTable, App } from '../shell/contract'
import { focusFirstInvalidField, userFacingErrorPanel, validationPanel } from '../ui'
import { form, selectField, textField, typedIn } from './fields'
import {
  birthDateField,
  collegeField,
  genderOptions,
  majorField,
  otherRegionField,
  regionField,
} from './identity-fields'
import { revealError, submitButton } from './pieces'
import { beginAtTitle } from './way-back'

declare module '../shell/contract' {
  interface ScreenStates {
    profileDetails?: ProfileFormState
  }
}

type ProfileField = (typeof profileFields)[number]['field'] | 'otherRegionName'

interface ProfileFormState extends Record<ProfileField, string> {
  /** Of the record that the student saw. */
  expectedVersion: number
  /**
   * While true, edits and a second save are ignored and the fields are disabled.
   */
  busy: boolean
  /** The school has these details; only the fresh record is still to be read. */
  saved: boolean
  error: UserFacingError | null
  invalid: { field: ProfileField; text: string } | null
}

function openForm(app: App): ProfileFormState {
  const { student } = app.state.workspace
  // Here from names the property of the student record that fills the field. A missing value
  // becomes an empty string, so trim and the other text checks can run on it.
  const known = profileFields.map(({ field, from }) => [field, String(student[from] ?? '')])
  const state: ProfileFormState = {
    ...(Object.fromEntries(known) as Record<(typeof profileFields)[number]['field'], string>),
    otherRegionName: student.otherRegionName,
    gender: student.gender.toUpperCase(),
    expectedVersion: student.profileVersion,
    busy: false,
    saved: false,
    error: null,
    invalid: null,
  }
  app.ui.profileDetails = state
  return state
}

const labelOf = (field: ProfileField) =>
  profileFields.find((one) => one.field === field)?.label() ?? otherRegionLabel()

/** Letters of any script, with what stands between the parts of a name. */
const isName = (name: string) => /^[\p{L}\p{M} .·'’‘-]+$/u.test(name) && /\p{L}/u.test(name)

/**
 * Used by the check, its message and the maxlength of the input, so the three agree.
 */
const MAX_NAME = 100

/**
 * Gives the first problem, or null. Empty fields come before wrong ones, in the order of
 * profileFields, so the checks further down can count on filled text.
 */
function firstWrongField(state: ProfileFormState): ProfileFormState['invalid'] {
  const asked: ProfileField[] = profileFields.map(({ field }) => field)
  if (state.regionCode === 'OTHER') asked.push('otherRegionName')
  const empty = asked.find((field) => !state[field].trim())
  if (empty) {
    const label = labelOf(empty)
    return { field: empty, text: tx(`请填写${label}。`, `${label} is required.`) }
  }

  const { collegeName, majorName, studentNumber, fullName, gradeYear, dateOfBirth } = state
  if (!validAcademicDetails(collegeName, majorName.trim())) {
    return {
      field: 'majorName',
      text: tx(
        '专业须符合学院选项，且仅包含大写英文字母。',
        'Choose a valid major containing uppercase letters only.',
      ),
    }
  }
  if (!isStudentNumber(studentNumber)) {
    return {
      field: 'studentNumber',
      text: tx(
        '学号格式不正确，请填写 2 开头的 10 位正式学号。',
        'Enter a 10-digit student number starting with 2.',
      ),
    }
  }
  if (fullName.trim().length > MAX_NAME) {
    const text = tx(`姓名最多 ${MAX_NAME} 个字符。`, `A name has at most ${MAX_NAME} characters.`)
    return { field: 'fullName', text }
  }
  // "O'Neil-Smith" passes; "Ann3" fails on the digit, and "--" fails because it has no letter.
  if (!isName(fullName.trim())) {
    return {
      field: 'fullName',
      text: tx(
        '请填写真实姓名，不可包含数字或特殊符号。',
        'Enter your full name without numbers or symbols.',
      ),
    }
  }
  if (!/^\d{4}$/.test(gradeYear.trim())) {
    return { field: 'gradeYear', text: tx('请填写四位数的入学年份。', 'Enter the year with four digits.') }
  }
  // Comparing text gives date order as long as year, month and day stand in that order with fixed
  // widths. Both limits are allowed, so today passes and tomorrow fails.
  if (dateOfBirth < FIRST_BIRTH_DATE || dateOfBirth > localDay()) {
    return { field: 'dateOfBirth', text: tx('请填写有效的出生日期。', 'Enter a valid date of birth.') }
  }
  return null
}

/**
 * A reason that begins with 'manual:' carries its own text: 'manual:Check the name' shows 'Check
 * the name'. One that is not in the table is shown as it is.
 */
export function profileReasonLabel(reason: string) {
  const own = 'manual:'
  if (reason.startsWith(own)) return reason.slice(own.length)
  const labels: Record<string, string> = {
    fullName: tx('姓名格式异常', 'Invalid name'),
    studentNumber: tx('学号格式异常', 'Invalid student number'),
    gender: tx('请选择性别', 'Select gender'),
    gradeYear: tx('入学年份异常', 'Invalid admission year'),
    collegeName: tx('请重新选择学院', 'Select college'),
    majorName: tx('请重新选择专业', 'Select major'),
    dateOfBirth: tx('请填写有效出生日期', 'Enter a valid birth date'),
    regionCode: tx('请重新选择生源地', 'Select region'),
    'fullName.review': tx('请确认真实姓名', 'Confirm your full name'),
  }
  return labels[reason] ?? reason
}

const isRequired = ({ state }: App) =>
  state.workspace.student.profileQualityStatus === 'REQUIRES_PROFILE_UPDATE'

/** A form that was saved ends with the load, whichever it is, that brings the new record. */
function openedForm({ state, ui }: App) {
  const { saved, expectedVersion = 0 } = ui.profileDetails ?? {}
  // Saved against version 3, the form stays while the workspace still has version 3 and goes once
  // it has 4. An unsaved form stays here whatever the version.
  if (saved && state.workspace.student.profileVersion > expectedVersion) delete ui.profileDetails
  return ui.profileDetails
}

export function profileCompletionForm(app: App) {
  const state = openedForm(app)
  if (!state) return ''
  const { student } = app.state.workspace
  const { majorConfirmationLocked: locked, profileQualityReasons: reasons } = student
  // The id has to stay "profile-" plus the field name, since saveDetails builds the same selector
  // to focus the first wrong field.
  const field = (name: ProfileField, disabled = false) => ({
    id: `profile-${name}`,
    field: name,
    value: state[name],
    disabled: state.busy || disabled,
    error: state.invalid?.field === name ? state.invalid.text : null,
    input: 'profile.detailsField',
    change: 'profile.detailsField',
  })
  // A locked major is plain text with no input to focus, so its problem is shown as a panel that
  // revealError can scroll to.
  const major = locked
    ? html`<p class="hint-line">${student.major} · ${tx(
        '专业已确认，如需纠正请联系管理员。',
        'Your major is confirmed. Contact an administrator for corrections.',
      )}</p>${state.invalid?.field === 'majorName' && validationPanel(state.invalid.text)}`
    : majorField(field('majorName'), state.collegeName, 'profile.undeclaredMajor')

  return html`<section class="profile-form">
    <h2 class="headline-small">${tx('请完善个人信息', 'Complete your personal information')}</h2>
    <p class="lead">${tx(
      '请确认并修正以下资料，保存成功后才能正常打卡。已验证邮箱无需重新填写。',
      'Confirm and correct your details before checking in. Your verified email is retained.',
    )}</p>
    <p class="profile-reasons" role="status">${reasons.map(profileReasonLabel).join('；')}</p>
    ${form(html`${textField({
      ...field('fullName'),
      label: tx('真实姓名', 'Full name'),
      attributes: html`maxlength="${MAX_NAME}" autocomplete="name"`,
    })}
    ${textField({
      ...field('studentNumber'),
      label: tx('学号（2 开头的 10 位数字）', 'Student number (10 digits, starting with 2)'),
      attributes: html`maxlength="10" inputmode="numeric" autocomplete="off"`,
    })}
    <div class="field-pair">
    ${selectField({
      ...field('gender'),
      label: tx('性别', 'Gender'),
      options: genderOptions(['MALE', 'FEMALE', 'OTHER']),
    })}
    ${textField({
      ...field('gradeYear'),
      label: tx('入学年份', 'Admission year'),
      attributes: html`maxlength="4" inputmode="numeric" autocomplete="off"`,
    })}
    </div>
    ${collegeField(field('collegeName', locked))}
    ${major}
    ${birthDateField(field('dateOfBirth'), { min: FIRST_BIRTH_DATE, max: localDay() })}
    ${regionField(field('regionCode'))}
    ${state.regionCode === 'OTHER' ? otherRegionField(field('otherRegionName')) : ''}
    ${userFacingErrorPanel(state.error, { compact: true })}
    ${submitButton({ label: tx('保存资料', 'Save details'), action: 'profile.saveDetails', busy: state.busy })}
    ${
      isRequired(app)
        ? ''
        : html`<button type="button" class="text-btn wide" data-action="profile.cancelDetails"${state.busy ? ' disabled' : ''}>${t('common_cancel')}</button>`
    }`)}
  </section>`
}

/** Nobody gets to the tabs before the school has accepted the details; another account may still sign in. */
export function renderRequiredProfile(app: App) {
  // An open form is kept, or each render would throw away what the student has typed.
  if (!openedForm(app)) openForm(app)
  return html`<main class="service-page" data-scroll-key="required-profile">${profileCompletionForm(app)}
    <button type="button" class="text-btn wide" data-action="profile.logoutConfirm">${t('profile_logout')}</button>
  </main>`
}

/** Without the form the page is much shorter: whoever was at its end begins at the title. */
function showDetails(app: App) {
  app.render()
  beginAtTitle(app, '[data-scroll-key="account-details"] h1')
}

/**
 * The version goes along to say which record the student saw; saveDetails takes up the newer one
 * after a 409.
 */
const bodyOf = (state: ProfileFormState) => ({
  ...identityToSend({ ...state, name: state.fullName }),
  expectedVersion: state.expectedVersion,
})

export const profileFormActions: ActionTable = {
  'profile.editDetails'(app) {
    openForm(app)
    app.openSub('account')
  },
  'profile.cancelDetails'(app) {
    delete app.ui.profileDetails
    showDetails(app)
  },
  'profile.detailsField'(app, element) {
    const state = app.ui.profileDetails
    if (!state || state.busy) return
    const field = element.dataset.field as ProfileField
    const locked = app.state.workspace.student.majorConfirmationLocked
    // A confirmed college or major takes no edit, so the form is drawn again from the stored
    // values.
    if (locked && (field === 'collegeName' || field === 'majorName')) return app.render()
    state[field] = typedIn(element)
    // A change after a save whose reload failed has to be sent again, so the saved mark goes too.
    Object.assign(state, { saved: false, error: null, invalid: null })
    // The major is checked against the college, so one chosen for the old college may not fit the
    // new one.
    if (field === 'collegeName') state.majorName = ''
    if (field === 'collegeName' || field === 'regionCode') app.render()
  },
  'profile.undeclaredMajor'(app) {
    const state = app.ui.profileDetails
    if (!state || state.busy || app.state.workspace.student.majorConfirmationLocked) return
    Object.assign(state, { majorName: UNDECLARED_MAJOR, saved: false, invalid: null })
    app.render()
  },

  async 'profile.saveDetails'(app) {
    const state = app.ui.profileDetails
    if (!state || state.busy) return
    Object.assign(state, { error: null, invalid: firstWrongField(state) })
    if (state.invalid) {
      app.render()
      if (!focusFirstInvalidField(app._viewport, [`#profile-${state.invalid.field}`])) revealError(app)
      return
    }
    // Set before the first await, so a second press finds it and stops.
    state.busy = true
    app.render()
    try {
      // If the details were sent but the reload failed, the next press skips this and just loads
      // again.
      if (!state.saved) await tell('POST /me/student-profile', { body: bodyOf(state) })
      state.saved = true
      // The form stays until the fresh record is there: the old one would look as if nothing had been saved.
      const loaded = await app.reloadApiWorkspace()
      // A load that did not succeed but left no error also ends the form; otherwise it stays, with
      // the error shown and usable again.
      if (loaded || !app.state.lastError) delete app.ui.profileDetails
      else Object.assign(state, { busy: false, error: app.state.lastError })
    } catch (error) {
      state.error = toUserFacingError(error)
      // A 409 means that the record has moved on. After the reload the form takes the workspace's
      // version, say 5 in place of 4, and keeps the typed values; nothing is sent again until the
      // student presses save.
      if (error instanceof ApiError && error.status === 409) {
        await app.reloadApiWorkspace()
        state.expectedVersion = app.state.workspace.student.profileVersion
      }
      state.busy = false
    }
    // The form may be gone by now, dropped above or by a render during the reload; the page then
    // begins at its title.
    if (app.ui.profileDetails) app.render()
    else showDetails(app)
  },
}
