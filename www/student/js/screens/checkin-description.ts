/*
 * Draws the description field of an exercise and keeps its text while the student types. Each
 * input event goes to describe, which stores the text with the session and then patches the
 * section in place instead of rendering it again. If the device could not keep the text, it is
 * held in the check-in state under the key of its session, and descriptionOf prefers that copy.
 * The markup and the patching rely on the same data attributes and ids, so they have to change
 * together.
 */
import { descriptionSaveState, followWriting, resizeDescription, write } from '../checkin/checkin-experience'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { checkinState, exerciseOf, persist } from '../checkin/checkin-state'
import { type LiveExercise, MAX_EXERCISE_DESCRIPTION_LENGTH, sessionKey } from '../checkin/session'
import { tx } from '../i18n'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { fieldLabel } from '../ui'

/**
 * Counted in characters: 179 leaves the counter plain, 180 marks it.
 */
const NEAR_LIMIT = 180
const fieldId = 'checkin-description'
const supportId = `${fieldId}-support`
const errorId = `${fieldId}-error`

/** What the student wrote, also where the device could not keep it. */
export function descriptionOf(app: CheckinHost, session: LiveExercise) {
  // The unsaved text counts only for the session it was typed in; under another key the stored
  // description is shown, so text cannot slip from one exercise into the next.
  const { unsavedDescription: unsaved } = checkinState(app)
  return unsaved?.session === sessionKey(session) ? unsaved.text : session.details.description
}

function saveStatus(app: CheckinHost, description: string) {
  // The error comes before the look at the text, so that a failed save is never reported as a
  // saved draft.
  if (checkinState(app).descriptionSave === 'error') {
    return tx('本机保存失败，请保持页面打开', 'Local save failed. Keep this page open.')
  }
  return description.trim()
    ? tx('草稿已保存到本机', 'Draft saved on this device')
    : tx('填写后自动保存到本机', 'Automatically saved on this device')
}

const counter = (description: string) => `${description.length}/${MAX_EXERCISE_DESCRIPTION_LENGTH}`
const isNearLimit = (description: string) => String(description.length >= NEAR_LIMIT)

export function descriptionSection(app: CheckinHost, session: LiveExercise) {
  const { finish, descriptionSave } = checkinState(app)
  const description = descriptionOf(app, session)
  const isFilled = description.trim() !== ''
  // The finding of the last validation shows only while the field is blank; spaces and line breaks
  // alone count as blank.
  const isMissing = finish.validation === 'description' && !isFilled
  const marks = data({ checkinMotion: 'description', checkinEnter: '', checkinCollapse: 'description' })
  // While a submission runs the section is collapsed, inert and hidden from assistive technology,
  // and the field is disabled. The line break right after the opening textarea tag is dropped by
  // the HTML parser, so a description that itself begins with a line break keeps it.
  return html`<section class="description${finish.submitting && ' is-collapsed'}" ${marks}${finish.submitting && html` inert aria-hidden="true"`}>
    <div class="top">
      ${fieldLabel({ id: fieldId, label: tx('运动说明', 'Exercise description'), required: true })}
      <span data-description-done data-complete="${String(isFilled)}" aria-hidden="${String(!isFilled)}">${tx('已填写', 'Completed')}</span>
    </div>
    <textarea class="ui-input" id="${fieldId}" rows="3" maxlength="${MAX_EXERCISE_DESCRIPTION_LENGTH}" aria-required="true" placeholder="${tx('请简要描述本次运动内容', 'Briefly describe this exercise')}" ${data({ input: 'checkin.description' })} aria-invalid="${String(isMissing)}" aria-describedby="${supportId}${isMissing && ` ${errorId}`}"${finish.submitting && ' disabled'}>
${description}</textarea>
    ${isMissing && html`<p class="field-supporting error" role="alert" id="${errorId}" ${data({ checkinError: 'description', checkinMotion: 'error-description' })}>${tx('请填写运动说明', 'Enter exercise details.')}</p>`}
    <p class="field-supporting" id="${supportId}">${tx('请填写本次运动内容，最多 200 字', 'Describe this exercise in up to 200 characters.')}</p>
    <p class="under">
      <span role="status" data-description-save data-state="${descriptionSave === 'error' ? 'error' : 'saved'}">${saveStatus(app, description)}</span>
      <span data-description-counter data-near-limit="${isNearLimit(description)}">${counter(description)}</span>
    </p>
  </section>`
}

/** Written into the page as it stands: a word may be half typed. */
function describe(app: CheckinHost, field: HTMLTextAreaElement) {
  const ui = checkinState(app)
  const session = exerciseOf(app)
  // The text is taken only for a finished exercise; input that arrives in another phase changes
  // nothing.
  if (session?.phase !== 'finished') return
  // The maxlength attribute limits typing but not values set by script, so the limit is applied
  // here as well.
  const description = field.value.slice(0, MAX_EXERCISE_DESCRIPTION_LENGTH)
  const described = { ...session, details: { ...session.details, description } }
  persist(app, described)
  // The session is read back after persist and set against the one just built; this, not the call
  // itself, tells whether the text was kept.
  const isSaved = descriptionSaveState(described, exerciseOf(app))
  ui.descriptionSave = isSaved ? 'saved' : 'error'
  // A successful save drops the spare copy, otherwise descriptionOf would go on showing older
  // text.
  ui.unsavedDescription = isSaved ? null : { session: sessionKey(session), text: description }

  const section = field.closest<HTMLElement>('section')!
  // The names save, done and counter must match the data-description attributes in
  // descriptionSection; a missing one would throw here.
  const part = (name: string) => section.querySelector<HTMLElement>(`[data-description-${name}]`)!
  const status = part('save')
  const text = saveStatus(app, description)
  status.dataset.state = ui.descriptionSave
  // The status is a live region, so it is rewritten only when its words change and not at every
  // keystroke.
  if (status.textContent !== text) {
    status.textContent = text
    status.dispatchEvent(new CustomEvent('checkin-description-status', { bubbles: true }))
  }
  const isFilled = description.trim() !== ''
  part('done').dataset.complete = String(isFilled)
  part('done').setAttribute('aria-hidden', String(!isFilled))
  resizeDescription(field)
  followWriting(field)
  write(part('counter'), counter(description))
  part('counter').dataset.nearLimit = isNearLimit(description)
  // A filled field takes the error away at once. Emptying it again does not bring the message back
  // here.
  if (isFilled) clearError(app, field, section)
}

/**
 * Takes back in the page what descriptionSection drew for a missing description: the invalid mark,
 * the reference to the error text and the message itself. The state is reset too, or the next
 * render would draw the error again.
 */
function clearError(app: CheckinHost, field: HTMLElement, section: HTMLElement) {
  checkinState(app).finish.validation = null
  field.setAttribute('aria-invalid', 'false')
  field.setAttribute('aria-describedby', supportId)
  const error = section.querySelector(`#${errorId}`)
  // Without an error element this ends here quietly. Outside a part marked data-motion-ready the
  // message is removed directly; inside one it stays, and an event hands its removal to whoever
  // listens.
  if (!error?.closest('[data-motion-ready]')) return error?.remove()
  error.dispatchEvent(new CustomEvent('checkin-clear-error', { bubbles: true }))
}

export const descriptionActions: CheckinActions = {
  'checkin.description': (app, element) => describe(app, element as HTMLElement as HTMLTextAreaElement),
}
