/*
 * Builds the student's profile tab and the account details sub-screen, and maps their buttons to
 * app calls. Both renderers read app.state.workspace at each drawing and return markup; a press
 * travels as a data-action name, which the action table turns into opening or closing a
 * sub-screen. While the student has no id, the tab gives way to a short page, so its other parts
 * can count on a student that has been read. The completion notice serves both pages, on the
 * details page only where the completion form yields nothing.
 */
import { electricBrand } from '../brand/electric-brand'
import { currentCourse } from '../courses/course-selection'
import { t, tx } from '../i18n'
import { icon } from '../icons'
import { UNDECLARED_MAJOR } from '../identity/student-academics'
import {
  displayDate,
  genderLabel,
  localizedGradeLabel,
  missingProfileFields,
  studentNumberForDisplay,
  studentStatusLabel,
} from '../identity/student-labels'
import { studentRegionLabel } from '../identity/student-regions'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App, SportsWorkspace } from '../shell/contract'
import { brandMark, emptyPlaceholder, statusBadge } from '../ui'
import { lanes } from './pieces'
import { profileCompletionForm } from './profile-form'
import { renderWorkspaceMissing } from './startup'
import { backButton } from './way-back'

/**
 * The action is a key of an action table, not a function: the row carries it as a data attribute,
 * so a shortcut does something only if its key is in such a table.
 */
interface ServiceShortcut {
  title: string
  description: string
  iconName: string
  action: string
}

const serviceShortcut = ({ title, description, iconName, action }: ServiceShortcut) =>
  html`<button type="button" class="service-row" ${data({ action })}>${icon(iconName)}<span class="ui-grow"><b class="ellipsis">${title}</b><small class="ellipsis">${description}</small></span>${icon('chevron-right', 22)}</button>`

/**
 * The whole card is one button, which is why it is built from spans alone: block elements aren't
 * allowed inside a button. Its aria-label replaces the inner text as the button's name for screen
 * readers.
 */
function identityCard({ student, courses }: SportsWorkspace) {
  // Pairs of label and value, drawn in this order. An empty class name becomes a dash, so the
  // column keeps its height.
  const facts = [
    [t('profile_student_id_short'), studentNumberForDisplay(student.id)],
    [t('profile_class_short'), student.className || '—'],
    [t('profile_grade_short'), localizedGradeLabel(student.gradeLevel)],
  ]
  return html`<button type="button" class="identity" aria-label="${t('profile_account_details')}" data-action="profile.openAccount">
    <span class="who">${electricBrand('profile-identity', 'profile')}<span class="name-line"><span class="name">${student.name}</span>${statusBadge(studentStatusLabel({ student, courses }), student.status === 'ACTIVE')}</span>${icon('chevron-right', 22)}</span>
    <span class="three">${facts.map(([label, value]) => html`<span><small>${label}</small><span>${value}</span></span>`)}</span>
  </button>`
}

/** What the school's record still lacks, or a major that has been decided since. */
function profileCompletionNotice(app: App) {
  // Nothing is asked of the student outside API mode. The empty string also lets the caller put
  // the result straight into its markup.
  if (!app.isApiMode()) return ''
  const { student } = app.state.workspace
  const missing = missingProfileFields(student)
  // A locked confirmation ends the prompt even if the major still reads as undeclared, since it
  // can be confirmed only once.
  const undecided = student.major === UNDECLARED_MAJOR && !student.majorConfirmationLocked
  if (missing.length === 0 && !undecided) return ''
  // Missing fields come before the major. With two fields missing and the major undeclared, only
  // the two fields are listed; the prompt to confirm the major follows once that list is empty.
  // Both variants lead to the same profile.editDetails action.
  const [text, button] =
    missing.length > 0
      ? [
          tx('请完善账户资料：', 'Complete your profile: ') + missing.join('、'),
          tx('去完善', 'Complete profile'),
        ]
      : [
          tx(
            '当前专业为未分流。确定正式专业后，可在此确认一次。',
            'Your major is undeclared. You can confirm your formal major here once.',
          ),
          tx('确认专业', 'Confirm major'),
        ]
  return html`<section class="completion-notice" role="status"><p>${text}</p><button type="button" class="primary-btn" data-action="profile.editDetails">${button}</button></section>`
}

/**
 * Names the teachers of the current course only. Without a course the filter lets nobody through,
 * and the section is left out instead of standing empty.
 */
function teachers({ workspace }: App['state']) {
  const course = currentCourse(workspace)
  // A name on the course itself wins. Otherwise the workspace's list is searched by the course's
  // teacherId, so two entries with that id give two rows.
  const names = course?.teacher
    ? [course.teacher]
    : workspace.teachers
        .filter(({ teacherId }) => course && teacherId === course.teacherId)
        .map(({ teacherName }) => teacherName)
  if (names.length === 0) return ''
  const rows = names.map(
    (name) =>
      html`<div class="service-row">${icon('check-circle')}<span class="ui-grow"><b>${name}</b><small>${t('profile_teacher_role')}</small></span></div>`,
  )
  return html`<section class="profile-part"><h2 class="title-medium">${t('profile_teacher_title')}</h2>${rows}</section>`
}

/**
 * Compared as exact strings, in both languages, to decide whether a membership's badge is drawn as
 * accepted. A status spelled differently still shows its text, but with the other badge style.
 */
const acceptedStatuses = ['认证有效', '有效', '已通过', 'Approved']

function membership({
  type,
  organization,
  validUntil,
  submittedAt,
  status,
  offset,
  comment,
}: SportsWorkspace['memberships'][number]) {
  // The end of validity wins over the day of submission: with both present only validUntil is
  // shown. With neither, the value is falsy and the paragraph is left out.
  const date = validUntil
    ? t('profile_valid_until', displayDate(validUntil))
    : submittedAt && `${tx('提交时间：', 'Submitted: ')}${submittedAt}`
  // Only 'team' gets the first label; every other type falls to the second. A comment that reads
  // exactly 'offset' is held back, while other comments are shown as they are.
  return html`<div class="membership">
    <div class="top"><b>${type === 'team' ? '校队' : '社团'} · ${organization}</b>${statusBadge(status, acceptedStatuses.includes(status))}</div>
    ${date ? html`<p>${date}</p>` : ''}
    ${offset ? html`<p>${t('profile_offset', offset)}</p>` : ''}
    ${comment && comment !== 'offset' ? html`<p class="comment">${icon('notifications', 16)}<span>${comment}</span></p>` : ''}
  </div>`
}

/** Before the first reading got through there is nothing here to complain about or to change. */
const missingProfile = () =>
  html`<div class="dash-body">
    <header class="profile-missing"><h1 class="headline-small">${t('profile_heading')}</h1><button type="button" class="ui-icon-btn" aria-label="${t('profile_settings')}" data-action="profile.openSettings">${icon('settings')}</button></header>
    ${renderWorkspaceMissing()}
    <button type="button" class="text-btn wide" data-action="profile.logoutConfirm">${t('profile_logout')}</button>
  </div>`

export function renderProfile(app: App) {
  const { workspace } = app.state
  // An empty id means that no student has been read yet. The check has to come first, because the
  // parts below use the student's fields without asking again.
  if (!workspace.student.id) return missingProfile()
  const { memberships } = workspace
  return html`<div class="on-field dash-field profile-field">${lanes()}
    <header><h1 class="headline-small">${t('profile_heading')}</h1><button type="button" class="ui-icon-btn" aria-label="${t('profile_settings')}" data-action="profile.openSettings">${icon('settings')}</button></header>
    ${identityCard(workspace)}
  </div>
  <div class="dash-body">
    ${profileCompletionNotice(app)}
    <section class="profile-part"><h2 class="title-medium">${t('profile_services_title')}</h2>${serviceShortcut(
      {
        title: t('profile_exemption'),
        description: t('profile_exemption_short_hint'),
        iconName: 'fitness-center',
        action: 'profile.openExemption',
      },
    )}</section>
    ${teachers(app.state)}
    <section class="profile-part"><h2 class="title-medium">${t('profile_identity_title')}</h2>
      <p class="hint-line">${tx(
        '课程相关运动和其他运动均可获得认可学时，具体以教师审核结果为准。',
        'Recognized hours may apply to both course-related and other exercise, according to the teacher review.',
      )}</p>
      ${
        memberships.length > 0
          ? memberships.map(membership)
          : emptyPlaceholder(t('profile_no_memberships'), t('profile_no_memberships_hint'))
      }
    </section>
  </div>`
}

const accountDetailRow = (label: string, value: string) =>
  html`<div class="account-row"><dt>${label}</dt><dd>${value}</dd></div>`

export function renderAccountDetails(app: App) {
  const { workspace } = app.state
  const { student } = workspace
  const unknown = tx('未填写', 'Not provided')
  // The name the student gave counts only with the code 'OTHER'. If that name is empty, the &&
  // yields a falsy value and the label of the code itself is used.
  const region =
    (student.regionCode === 'OTHER' && student.otherRegionName) || studentRegionLabel(student.regionCode)
  return html`<div class="service-page" data-scroll-key="account-details">
    ${backButton('profile.subBack')}
    <h1 class="headline-small">${t('profile_account_details')}</h1>
    ${profileCompletionForm(app) || profileCompletionNotice(app)}
    <p class="account-name">${brandMark(true)}<b class="title-medium">${student.name}</b></p>
    <dl>
      ${accountDetailRow(t('profile_name'), student.name)}
      ${accountDetailRow(t('profile_student_id'), studentNumberForDisplay(student.id))}
      ${accountDetailRow(tx('学院', 'College'), student.college || unknown)}
      ${accountDetailRow(tx('专业', 'Major'), student.major || unknown)}
      ${accountDetailRow(tx('出生年月日', 'Date of birth'), student.dateOfBirth ? displayDate(student.dateOfBirth) : unknown)}
      ${accountDetailRow(tx('生源地', 'Region'), region)}
      ${accountDetailRow(tx('学生状态', 'Student status'), studentStatusLabel(workspace))}
      ${accountDetailRow(tx('性别', 'Gender'), genderLabel(student.gender))}
      ${accountDetailRow(t('profile_class'), student.className)}
      ${accountDetailRow(t('profile_admission_year'), student.admissionYear ? String(student.admissionYear) : t('profile_pending'))}
      ${accountDetailRow(t('profile_current_grade'), localizedGradeLabel(student.gradeLevel))}
      ${student.currentAcademicYear ? accountDetailRow(t('profile_calculation_year'), student.currentAcademicYear) : ''}
    </dl>
  </div>`
}

export const profileTabActions: ActionTable = {
  'profile.openSettings': (app) => app.openSub('settings'),
  'profile.openAccount': (app) => app.openSub('account'),
  'profile.openExemption': (app) => app.openSub('exemption', { targetId: null }),
  'profile.openEndurance'(app) {
    // Dropped before the screen opens, so that it finds nothing from an earlier visit under this
    // key.
    Reflect.deleteProperty(app.ui, 'endurance')
    app.openSub('endurance')
  },
  'profile.subBack': (app) => app.closeSub(),
}
