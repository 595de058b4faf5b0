/*
 * Draws the form for a new exemption application or for additional documents to an existing one,
 * and handles its editing up to the point of sending. Actions change ui.form, store it with
 * persistApplication and redraw, except that typing replaces just the line below the field. The
 * form may be tied to an application on the server, whose texts and documents are brought in when
 * it is continued or when its type is chosen. What came from there is kept apart from what the
 * student added, so that a change of type can take back the one without losing the other. The
 * document actions are merged into the same table.
 */
import { toUserFacingError } from '../api'
import type { ExemptionApplicationView } from '../api/views'
import {
  type ApplicationForm,
  EXEMPTION_TYPES,
  emptyForm,
  enduranceExemptionTypeForGender,
  holdsAnything,
  isCheckinType,
  isOffered,
  isSupplement,
  MAX_EXEMPTION_MEDIA_ITEMS,
  MAX_EXEMPTION_REASON,
  MAX_ORGANIZATION,
  type OfferedType,
  placeOf,
  statusOf,
  typeLabel,
} from '../applications/application-form'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App } from '../shell/contract'
import { spinner } from '../ui'
import { documentPart, exemptionDocumentActions, startThumbnails } from './exemption-documents'
import {
  applicationOf,
  applicationOwner,
  type ExemptionState,
  exemptionState,
  forget,
  isPending,
  persistApplication,
  selectedApplication,
} from './exemption-state'
import { infoLine, revealError } from './pieces'

export function newExemptionForm(app: App, ui: ExemptionState) {
  // Runs at every drawing, which is cheap: documents already marked coverLoaded are skipped, and
  // those that failed get their next attempt here.
  startThumbnails(app, ui)
  const { submitting, form, uploadProgress } = ui
  const isMore = isSupplement(form)
  // A pending application of the same type blocks a new one but not a supplement, which belongs to
  // an application that already exists. Sending also waits for loading to end and for writing to
  // be allowed.
  const canSend =
    !submitting && !app.state.isLoading && app.isWriteAllowed() && (isMore || !isPending(app, form.type))
  const label = isMore
    ? tx('提交补充材料', 'Submit additional documents')
    : tx('提交申请', 'Submit application')
  return html`${typePart(app, ui)}
    ${isCheckinType(form.type) && textPart(ui, 'organization')}
    ${textPart(ui, 'reason')}
    ${documentPart(app, ui)}
    <div class="form-end">
      <button type="button" class="primary-btn" ${data({ action: 'exemption.submit' })}${!canSend && ' disabled'}${submitting && html` aria-busy="true"`}>${
        submitting
          ? html`${spinner(20, 'on-primary')}<span>${uploadProgress || tx('等待上传', 'Waiting to upload')}</span>`
          : label
      }</button>
      ${
        !isMore &&
        html`<button type="button" class="text-btn" ${data({ action: 'exemption.deleteLocalDraft' })}${submitting && ' disabled'}>${tx('删除草稿', 'Delete draft')}</button>
          <p>${tx('清除本机未提交的表单和材料。', 'Clear the unsubmitted form and materials on this device.')}</p>`
      }
    </div>`
}

function typePart(app: App, { submitting, form }: ExemptionState) {
  // The type of a supplement is settled by its application, so it is named here and not offered
  // for choice; 'exemption.selectType' refuses a change as well.
  if (isSupplement(form)) {
    const label = typeLabel(form.type)
    return html`<div class="form-part">${infoLine(
      tx(
        `正在为 ${label} 补交证明，请上传新的有效材料。`,
        `Submitting additional documents for ${label}. Upload new valid documents.`,
      ),
    )}</div>`
  }
  const run = enduranceExemptionTypeForGender(app.state.workspace.student.gender)
  // When the gender yields no run type, the endurance entry is left out and 'team' and 'club'
  // remain.
  const types: OfferedType[] = run ? [run, 'team', 'club'] : ['team', 'club']
  // A type under review cannot be picked, and if the form already stands on such a type, the note
  // below the list explains why sending is disabled.
  return html`<section class="form-part"><h2 class="title-medium">${tx('选择申请类型', 'Select application type')}</h2>
    <div class="type-list">${types.map(
      (type) =>
        html`<button type="button" aria-pressed="${String(type === form.type)}" ${data({ action: 'exemption.selectType', value: type })}${(submitting || isPending(app, type)) && ' disabled'}>${tx(...EXEMPTION_TYPES[type].option)}</button>`,
    )}</div>
    ${
      isPending(app, form.type) &&
      infoLine(
        tx(
          '该类型的申请正在审核中，处理完成后可再次申请。',
          'An application of this type is being reviewed. You can apply again once it is resolved.',
        ),
      )
    }
  </section>`
}

// The two texts

type TextField = 'organization' | 'reason'
/**
 * One source for the field's maxlength, the cut in type() and the counter, so that the three
 * agree.
 */
const limits = { organization: MAX_ORGANIZATION, reason: MAX_EXEMPTION_REASON }
/**
 * The counter changes its look this many characters before the limit: with a limit of 100 it would
 * do so from 84 on.
 */
const ALMOST_FULL = 16

/**
 * Functions and not finished texts, so that tx runs at the moment of drawing and not once when the
 * module loads.
 */
const hints = {
  organization: () => ({
    hint: tx('请填写申请对应的组织全称。', 'Enter the full organization name.'),
    error: tx('请填写相关组织名称', 'Enter the organization name.'),
  }),
  reason: () => ({
    hint: tx(
      '请只填写审核所需信息，避免加入无关敏感资料。',
      'Include only information needed for review and avoid unrelated sensitive data.',
    ),
    error: tx('请填写申请理由或补充说明', 'Enter an application reason or additional notes.'),
  }),
}

/** One line below a field: what to write or what is missing, and how much fits. */
function applicationFieldSupport({ form, errorField }: ExemptionState, field: TextField) {
  const { hint, error } = hints[field]()
  const wrong = errorField === field
  const [length, limit] = [form[field].length, limits[field]]
  // The id is used twice elsewhere: aria-describedby in textPart names it, and type() finds the
  // line by it in order to replace it.
  return html`<div class="field-supporting${wrong ? ' error' : ''}" id="exemption-${field}-support">
    ${wrong ? html`${icon('error-outline', 15)}<span role="alert">${error}</span>` : html`<span>${hint}</span>`}
    <span class="counter${length >= limit - ALMOST_FULL ? ' is-near' : ''}">${length}/${limit}</span>
  </div>`
}

function placeholder(form: ApplicationForm) {
  if (isSupplement(form)) return tx('请说明本次补充材料的内容...', 'Describe the additional documents...')
  return isCheckinType(form.type)
    ? tx('请说明组织身份及申请原因...', 'Describe your organization identity and reason...')
    : tx('请说明申请免测的原因...', 'Explain why you are applying for an exemption...')
}

function textPart(ui: ExemptionState, field: TextField) {
  const { form, submitting, errorField } = ui
  const id = `exemption-${field}`
  // Shared by the input and the textarea. The data attribute names the action that typing calls,
  // so the field names must match the 'exemption.organization' and 'exemption.reason' entries
  // below.
  const attributes = html`class="ui-input" id="${id}" maxlength="${limits[field]}" aria-required="true" aria-invalid="${String(errorField === field)}" aria-describedby="${id}-support" ${data({ input: `exemption.${field}` })}${submitting && ' disabled'}`
  const label =
    field === 'organization'
      ? tx('组织名称', 'Organization name')
      : isSupplement(form)
        ? tx('补充说明', 'Additional notes')
        : tx('申请理由', 'Application reason')
  // The line break right after the opening textarea tag is on purpose: HTML drops the first one
  // there, so a reason that itself begins with a line break would otherwise lose it at each
  // drawing.
  return html`<section class="form-part"><div class="field-top"><label class="field-label" for="${id}">${label}</label><small>${tx('必填', 'Required')}</small></div>
    ${
      field === 'organization'
        ? html`<input ${attributes} value="${form.organization}" placeholder="${tx('填写相关组织名称', 'Enter the organization name')}">`
        : html`<textarea ${attributes} rows="3" placeholder="${placeholder(form)}">
${form.reason}</textarea>`
    }
    ${applicationFieldSupport(ui, field)}
  </section>`
}

/** Typing draws nothing anew but the line below the field. */
function type(app: App, field: TextField, input: HTMLInputElement) {
  const ui = exemptionState(app)
  // Cuts the text to the limit for the form as well, so what is stored fits even if the field
  // holds more than maxlength permits.
  ui.form[field] = input.value.slice(0, limits[field])
  persistApplication(app, ui)
  // Cleared before the line below is built, as applicationFieldSupport reads it: the other way
  // round the error would stay visible after the student has begun to correct it.
  if (ui.errorField === field) ui.errorField = null
  // Set by hand because the field itself is not redrawn, which would cost the student the cursor
  // position.
  input.setAttribute('aria-invalid', 'false')
  const support = app._viewport?.querySelector(`#exemption-${field}-support`)
  // The element is replaced as a whole, so it is looked up anew at each keystroke; a kept
  // reference would point at a node no longer in the page.
  if (support) support.outerHTML = String(applicationFieldSupport(ui, field))
}

// What the form is about

const uploaded = ({ mediaIds }: ExemptionApplicationView) =>
  mediaIds.map((mediaId) => ({
    id: mediaId,
    mediaId,
    name: tx('已上传材料', 'Uploaded material'),
    size: 0,
  }))

/** Goes on with an application of the server: as it was left here, or as the server has it. */
export function writeOn(app: App, ui: ExemptionState, application: ExemptionApplicationView) {
  // Changes the state but draws nothing; the caller has to render afterwards.
  const place = placeOf(application)
  const isDraft = statusOf(application) === 'DRAFT'
  // An unsent form counts as this application's if it has the same place, or if it holds something
  // and applicationOf leads to this very application.
  const left = ui.unsent.find(
    (one) => one.place === place || (holdsAnything(one) && applicationOf(app, one) === application),
  )
  // A form left here goes on whole, with its own texts and documents. Otherwise a draft brings its
  // reason and uploads along, while another status starts with both empty and takes over just the
  // organization.
  const form = left ?? {
    ...emptyForm(application.type, applicationOwner(app), place),
    organization: application.organization || '',
    reason: (isDraft && application.reason) || '',
    proofs: isDraft ? uploaded(application) : [],
  }
  // Leaves the application's own page for the form and clears messages that belonged to what was
  // open before.
  Object.assign(ui, { form, selectedId: null, tab: 'new', error: null, errorField: null })
}

export const exemptionFormActions: ActionTable = {
  ...exemptionDocumentActions,
  async 'exemption.supplement'(app) {
    const ui = exemptionState(app)
    // The checks below run after this wait, so they judge the application and the sending state as
    // they are then, not as they were at the tap.
    await ui.reading
    const application = selectedApplication(app)
    if (!application || ui.submitting || statusOf(application) !== 'SUPPLEMENT_REQUIRED') return
    writeOn(app, ui, application)
    // Comes before the focus, because the reason field is in the page once the form has been
    // drawn.
    app.render()
    app._viewport?.querySelector<HTMLElement>('#exemption-reason')?.focus()
  },
  'exemption.selectType'(app, { dataset }) {
    const ui = exemptionState(app)
    const { form } = ui
    const { value } = dataset
    if (ui.submitting || isSupplement(form) || !isOffered(value)) return
    // Tapping the chosen type again leaves a filled form alone. An empty one goes on, so that a
    // draft of that type can still be brought in.
    if (value === form.type && holdsAnything(form)) return
    form.type = value
    ui.errorField = null
    // Looked up after the type has been changed, because the search goes by the form as it now
    // stands.
    const begun = applicationOf(app, form)
    // The previous source is read before the next line replaces it: it tells which texts and
    // documents came from there and have to go again.
    const { filledBy } = form
    form.filledBy = begun
    // A draft brings what it holds, but not in place of what the student wrote or added just now, and takes it along.
    for (const field of ['organization', 'reason'] as const) {
      // A text counts as the student's own if it is not empty and no application has the same one
      // in this field. A reason just typed therefore stays, while one copied from another draft
      // gives way to the new draft's.
      const isNew = form[field] && app.state.workspace.exemptions.every((one) => one[field] !== form[field])
      if (begun && !isNew) form[field] = begun[field] || ''
      else if (filledBy && form[field] === filledBy[field]) form[field] = ''
    }
    // With a draft, its uploads are joined to the files added here. Without one, files added here
    // stay, and uploads that came with the previous draft are taken out.
    if (begun) {
      const added = form.proofs.filter(({ file }) => file)
      // Keeps documents from coming back or appearing twice. If the draft has a, b and c, b was
      // removed and an added file was uploaded as c, just a is brought, followed by that file.
      const known = [...(form.removed ?? []), ...added.map(({ mediaId }) => mediaId)]
      const brought = uploaded(begun).filter(({ id }) => !known.includes(id))
      // Cutting from the end favours the student's own files: were the limit 3, two brought and
      // two added documents would lose the first brought one.
      form.proofs = [...brought, ...added].slice(-MAX_EXEMPTION_MEDIA_ITEMS)
    } else form.proofs = form.proofs.filter(({ file, id }) => file || !filledBy?.mediaIds.includes(id))
    // The organization field is not drawn for other types, so a leftover name would stay in the
    // form unseen.
    if (!isCheckinType(value)) form.organization = ''
    persistApplication(app, ui)
    app.render()
  },
  'exemption.organization': (app, input) => type(app, 'organization', input as unknown as HTMLInputElement),
  'exemption.reason': (app, input) => type(app, 'reason', input as unknown as HTMLInputElement),
  async 'exemption.deleteLocalDraft'(app) {
    const ui = exemptionState(app)
    const { form } = ui
    // Read before forget is called: the key is put back if deletion fails, and type and place are
    // needed for the form that follows.
    const { key, type, place } = form
    if (ui.submitting || isSupplement(form)) return
    try {
      await forget(ui, form)
    } catch (error) {
      // After a failure the form stays open with its content and its former key, and the error is
      // brought into view.
      form.key = key
      ui.error = toUserFacingError(error)
      app.render()
      return revealError(app)
    }
    // What is written next is the new application, unless another one waits.
    const isTaken = ui.unsent.some((one) => !one.place && holdsAnything(one))
    // The new form keeps the type, so the student stays at the same choice. Its place is empty if
    // that is free; if another unsent form without a place holds something, the old place is used
    // again so that the two do not collide.
    Object.assign(ui, {
      form: {
        ...emptyForm(type, applicationOwner(app), isTaken ? place : ''),
        notice: tx('本机草稿已删除。', 'Local draft deleted.'),
      },
      error: null,
      errorField: null,
      success: null,
    })
    app.render()
  },
}
