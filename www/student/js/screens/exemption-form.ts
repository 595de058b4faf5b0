import { proxyObjectUrl, toUserFacingError } from '../api'
import { createMediaAccessUrl, getMediaEvidence } from '../api/record-proofs'
import type { ExemptionApplicationView } from '../api/views'
import {
  EXEMPTION_TYPES,
  emptyForm,
  enduranceExemptionTypeForGender,
  type FormProof,
  isCheckinType,
  isOffered,
  MAX_EXEMPTION_MEDIA_ITEMS,
  MAX_EXEMPTION_REASON,
  MAX_ORGANIZATION,
  type OfferedType,
  statusOf,
  typeLabel,
} from '../applications/application-form'
import { prepareApplicationFile } from '../applications/material-files'
import { formatMediaSize } from '../checkin/media/media-size'
import { validateApplicationProofFile } from '../checkin/media/proofs'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionElement, ActionTable, App } from '../shell/contract'
import { thumbnailOf } from '../thumbnail'
import { spinner } from '../ui'
import {
  copyKey,
  type ExemptionState,
  exemptionProofCount,
  exemptionState,
  forgetCopy,
  isPending,
  persistApplication,
  selectedApplication,
  serverDraftOf,
  takeUpCopy,
} from './exemption-state'
import { infoLine } from './pieces'

export function newExemptionForm(app: App, ui: ExemptionState) {
  startThumbnails(app, ui)
  const { resubmitting, submitting, form, uploadProgress } = ui
  const canSend =
    !submitting &&
    !app.state.isLoading &&
    app.isWriteAllowed() &&
    (resubmitting !== null || !isPending(app, form.type))
  const label = resubmitting
    ? tx('提交补充材料', 'Submit additional documents')
    : tx('提交申请', 'Submit application')
  return html`${typePart(app, ui)}
    ${isCheckinType(form.type) && textPart(ui, 'organization')}
    ${textPart(ui, 'reason')}
    ${documentPart(ui)}
    <div class="form-end">
      <button type="button" class="primary-btn" ${data({ action: 'exemption.submit' })}${!canSend && ' disabled'}${submitting && html` aria-busy="true"`}>${
        submitting
          ? html`${spinner(20, 'on-primary')}<span>${uploadProgress || tx('等待上传', 'Waiting to upload')}</span>`
          : label
      }</button>
      ${
        !resubmitting &&
        html`<button type="button" class="text-btn" ${data({ action: 'exemption.deleteLocalDraft' })}${submitting && ' disabled'}>${tx('删除草稿', 'Delete draft')}</button>
          <p>${tx('清除本机未提交的表单和材料。', 'Clear the unsubmitted form and materials on this device.')}</p>`
      }
    </div>`
}

function typePart(app: App, { resubmitting, submitting, form }: ExemptionState) {
  if (resubmitting) {
    const label = typeLabel(resubmitting.type)
    return html`<div class="form-part">${infoLine(
      tx(
        `正在为 ${label} 补交证明，请上传新的有效材料。`,
        `Submitting additional documents for ${label}. Upload new valid documents.`,
      ),
    )}</div>`
  }
  const run = enduranceExemptionTypeForGender(app.state.workspace.student.gender)
  const types: OfferedType[] = run ? [run, 'team', 'club'] : ['team', 'club']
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
const limits = { organization: MAX_ORGANIZATION, reason: MAX_EXEMPTION_REASON }
const ALMOST_FULL = 16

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
  return html`<div class="field-supporting${wrong ? ' error' : ''}" id="exemption-${field}-support">
    ${wrong ? html`${icon('error-outline', 15)}<span role="alert">${error}</span>` : html`<span>${hint}</span>`}
    <span class="counter${length >= limit - ALMOST_FULL ? ' is-near' : ''}">${length}/${limit}</span>
  </div>`
}

function placeholder({ resubmitting, form }: ExemptionState) {
  if (resubmitting) return tx('请说明本次补充材料的内容...', 'Describe the additional documents...')
  return isCheckinType(form.type)
    ? tx('请说明组织身份及申请原因...', 'Describe your organization identity and reason...')
    : tx('请说明申请免测的原因...', 'Explain why you are applying for an exemption...')
}

function textPart(ui: ExemptionState, field: TextField) {
  const { form, resubmitting, submitting, errorField } = ui
  const id = `exemption-${field}`
  const attributes = html`class="ui-input" id="${id}" maxlength="${limits[field]}" aria-required="true" aria-invalid="${String(errorField === field)}" aria-describedby="${id}-support" ${data({ input: `exemption.${field}` })}${submitting && ' disabled'}`
  const label =
    field === 'organization'
      ? tx('组织名称', 'Organization name')
      : resubmitting
        ? tx('补充说明', 'Additional notes')
        : tx('申请理由', 'Application reason')
  return html`<section class="form-part"><div class="field-top"><label class="field-label" for="${id}">${label}</label><small>${tx('必填', 'Required')}</small></div>
    ${
      field === 'organization'
        ? html`<input ${attributes} value="${form.organization}" placeholder="${tx('填写相关组织名称', 'Enter the organization name')}">`
        : html`<textarea ${attributes} rows="3" placeholder="${placeholder(ui)}">
${form.reason}</textarea>`
    }
    ${applicationFieldSupport(ui, field)}
  </section>`
}

/** Typing draws nothing anew but the line below the field. */
function type(app: App, field: TextField, input: HTMLInputElement) {
  const ui = exemptionState(app)
  ui.form[field] = input.value.slice(0, limits[field])
  persistApplication(app, ui)
  if (ui.errorField === field) ui.errorField = null
  input.setAttribute('aria-invalid', 'false')
  const support = app._viewport?.querySelector(`#exemption-${field}-support`)
  if (support) support.outerHTML = String(applicationFieldSupport(ui, field))
}

// Documents

function documentPart(ui: ExemptionState) {
  const { form, submitting, errorField } = ui
  const count = exemptionProofCount(ui)
  const locked = submitting || count >= MAX_EXEMPTION_MEDIA_ITEMS
  const adder = (action: string, iconName: string, label: string) =>
    html`<button type="button" class="tonal-btn" ${data({ action })}${locked && ' disabled'}>${icon(iconName, 20)}<span>${label}</span></button>`
  const needed = isCheckinType(form.type)
    ? tx(
        '必填：至少上传一个能够证明相关组织身份的 PDF、JPEG、PNG 或 WebP 文件。',
        'Required: upload at least one PDF, JPEG, PNG or WebP file proving organization membership.',
      )
    : tx(
        '必填：至少上传一个耐力跑免测 PDF、JPEG、PNG 或 WebP 证明文件。',
        'Required: upload at least one PDF, JPEG, PNG or WebP file for the endurance-run exemption.',
      )
  const isMissing = errorField === 'proofs'
  return html`<section class="form-part"><div class="section-head"><h2 class="title-medium">${tx('证明材料', 'Supporting documents')}</h2><span>${tx(`${count} / ${MAX_EXEMPTION_MEDIA_ITEMS} 个文件`, `${count} / ${MAX_EXEMPTION_MEDIA_ITEMS} images`)}</span></div>
    <div class="doc-adders">
      ${adder('exemption.takePhoto', 'camera-alt', tx('拍照', 'Take photo'))}
      ${adder('exemption.choosePhotos', 'description', tx('选择照片或 PDF', 'Choose photos or PDF'))}
    </div>
    <p class="doc-note" role="status">${ui.arriving > 0 ? html`${spinner(18)} ${tx('正在处理文件…', 'Processing file…')}` : form.notice}</p>
    ${
      form.proofs.length > 0
        ? html`<ul class="doc-list">${form.proofs.map((proof) => documentRow(proof, submitting))}</ul>`
        : html`<p class="doc-note${isMissing ? ' is-bad' : ''}"${isMissing && html` role="alert"`}>${needed}</p>`
    }
  </section>`
}

function documentRow({ id, name, size, file, coverUrl }: FormProof, submitting: boolean) {
  const isPdf = file?.type === 'application/pdf'
  const kind = isPdf ? 'PDF' : tx('图片', 'Image')
  const cover = coverUrl ? html`<img src="${coverUrl}" alt="">` : icon(isPdf ? 'description' : 'photo')
  return html`<li><button type="button" class="doc-open" aria-label="${tx('预览材料', 'Preview material')}: ${name}" ${data({ action: 'exemption.previewLocal', proofId: id })}><span class="thumb">${cover}</span><span class="ui-grow"><b class="ellipsis">${name}</b><small>${kind} · ${formatMediaSize(size)}</small></span></button><button type="button" class="ui-icon-btn" aria-label="${tx('移除', 'Remove')}" ${data({ action: 'exemption.removeProof', proofId: id })}${submitting && ' disabled'}>${icon('close', 20)}</button></li>`
}

/** Each once; a failed one is tried again at the next drawing. */
function startThumbnails(app: App, ui: ExemptionState) {
  const { form } = ui
  for (const proof of form.proofs) {
    if (proof.coverLoaded) continue
    proof.coverLoaded = true
    coverOf(proof).then(
      (cover) => {
        proof.coverUrl = cover
        if (cover && app.ui.exemption === ui && ui.form === form) app.render()
      },
      () => {
        proof.coverLoaded = false
      },
    )
  }
}

async function coverOf({ file, mediaId }: FormProof) {
  if (file) return file.type.startsWith('image/') ? thumbnailOf(file) : undefined
  if (!mediaId) return undefined
  const { verifiedMimeType } = await getMediaEvidence(mediaId)
  if (!verifiedMimeType?.startsWith('image/')) return undefined
  return proxyObjectUrl((await createMediaAccessUrl(mediaId)).accessUrl)
}

/** The input stands beside the viewport: what is drawn while the camera is open doesn't take it away. */
function openPicker(app: App, action: string, attributes: Record<string, string>) {
  if (exemptionState(app).submitting) return
  const input = document.createElement('input')
  for (const [name, value] of Object.entries({ type: 'file', hidden: '', ...attributes })) {
    input.setAttribute(name, value)
  }
  input.addEventListener('cancel', () => input.remove())
  input.addEventListener('change', (event) => {
    app.actions[action]!(app, input as unknown as ActionElement, event)
    input.remove()
  })
  document.body.append(input)
  input.click()
}

/** Files are prepared one after another; whoever sends the form waits for them. */
function whileArriving(app: App, work: (ui: ExemptionState) => Promise<void>) {
  const ui = exemptionState(app)
  const { resubmitting } = ui
  ui.arriving += 1
  app.render()
  ui.arrival = ui.arrival.then(async () => {
    if (ui.resubmitting === resubmitting) await work(ui).catch(() => {})
    ui.arriving -= 1
    if (app.ui.exemption === ui) app.render()
  })
  return ui.arrival
}

const entry = (id: string, file: File, captureSource: string): FormProof => ({
  id,
  name: file.name,
  size: file.size,
  file,
  captureSource,
})

const room = (ui: ExemptionState) => Math.max(0, MAX_EXEMPTION_MEDIA_ITEMS - exemptionProofCount(ui))

function add(app: App, ui: ExemptionState, proofs: FormProof[]) {
  ui.form.proofs.push(...proofs)
  if (proofs.length > 0 && ui.errorField === 'proofs') ui.errorField = null
  persistApplication(app, ui)
}

async function addPhoto(app: App, ui: ExemptionState, picked: File) {
  const { form } = ui
  const refuse = (notice: string) => {
    form.notice = notice
    ui.refused += 1
  }
  let file: File
  try {
    file = await prepareApplicationFile(picked)
  } catch (error) {
    return refuse((error as Error).message)
  }
  if (ui.form !== form) return
  const verdict = validateApplicationProofFile(file)
  if (!verdict.ok) {
    return refuse(
      verdict.error === 'size'
        ? tx('图片不能超过 10 MB。', 'Images must not exceed 10 MB.')
        : tx(
            '材料仅支持 PDF、JPEG、PNG 或 WebP 文件。',
            'Supporting material must be a PDF, JPEG, PNG or WebP file.',
          ),
    )
  }
  if (room(ui) === 0) {
    return refuse(
      tx(
        `已达到 ${MAX_EXEMPTION_MEDIA_ITEMS} 个凭证上限。`,
        `Maximum of ${MAX_EXEMPTION_MEDIA_ITEMS} proof items reached.`,
      ),
    )
  }
  form.notice = tx('已拍摄 1 张凭证照片。', 'Captured 1 proof photo.')
  add(app, ui, [entry(`proof-${Date.now()}`, file, 'IN_APP_CAMERA')])
}

async function addChosen(app: App, ui: ExemptionState, chosen: File[]) {
  const { form } = ui
  const prepared: File[] = []
  for (const one of chosen.slice(0, room(ui))) {
    const file = await prepareApplicationFile(one).catch(() => null)
    if (file && validateApplicationProofFile(file).ok) prepared.push(file)
  }
  if (ui.form !== form) return
  const kept = prepared.slice(0, room(ui))
  const rejected = chosen.length - kept.length
  if (rejected > 0) ui.refused += 1
  const id = () => `proof-${Date.now()}-${Math.random().toString(36).slice(2, 6).padEnd(4, '0')}`
  form.notice =
    kept.length === 0
      ? tx(
          '材料仅支持不超过 10 MB 的 PDF、JPEG、PNG 或 WebP 文件。',
          'Supporting material must be a PDF, JPEG, PNG or WebP file up to 10 MB.',
        )
      : tx(`已添加 ${kept.length} 个文件`, `Added ${kept.length} file(s)`) +
        (rejected > 0
          ? tx(
              `，另有 ${rejected} 个文件因格式、大小或数量限制未添加`,
              `; ${rejected} file(s) were rejected by format, size, or count limits`,
            )
          : '') +
        tx('。', '.')
  add(
    app,
    ui,
    kept.map((file) => entry(id(), file, 'FILE_PICKER')),
  )
}

const filesOf = (element: ActionElement) => {
  const input = element as unknown as HTMLInputElement
  const files = [...(input.files ?? [])]
  input.value = '' // the same file may be chosen again
  return files
}

// What the form is about

const holdsAnything = ({ form }: ExemptionState) =>
  Boolean(form.organization || form.reason || form.proofs.length)

/** Goes on with an application that was never sent. One of a kind that the form doesn't know is only shown. */
export function continueDraft(app: App, ui: ExemptionState, application: ExemptionApplicationView) {
  if (statusOf(application) !== 'DRAFT' || !isOffered(application.type)) return false
  ui.selectedId = null
  ui.tab = 'new'
  // What the form holds is newer than what the server has.
  if (!ui.resubmitting && ui.serverDraft?.id === application.id && holdsAnything(ui)) return true
  Object.assign(ui, {
    resubmitting: null,
    continued: application.id,
    serverDraft: application,
    creation: null,
    error: null,
    errorField: null,
    formEdited: false,
    form: {
      ...emptyForm(application.type),
      organization: application.organization || '',
      reason: application.reason || '',
      proofs: application.mediaIds.map((mediaId) => ({
        id: mediaId,
        mediaId,
        name: tx('已上传材料', 'Uploaded material'),
        size: 0,
      })),
    },
  })
  ui.arrival = takeUpCopy(app, ui)
  return true
}

function supplement(app: App) {
  const ui = exemptionState(app)
  const application = selectedApplication(app)
  if (!application || ui.submitting) return
  if (application.serverStatus && application.serverStatus !== 'SUPPLEMENT_REQUIRED') return
  Object.assign(ui, {
    resubmitting: application,
    continued: null,
    serverDraft: application,
    creation: null,
    selectedId: null,
    tab: 'new',
    form: { ...emptyForm(application.type), organization: application.organization || '' },
    formEdited: false,
    error: null,
    errorField: null,
  })
  ui.arrival = takeUpCopy(app, ui)
  app.render()
  app._viewport?.querySelector<HTMLElement>('#exemption-reason')?.focus()
}

export const exemptionFormActions: ActionTable = {
  'exemption.supplement': supplement,
  'exemption.selectType'(app, { dataset }) {
    const ui = exemptionState(app)
    const { form } = ui
    const { value } = dataset
    if (ui.submitting || ui.resubmitting || !isOffered(value)) return
    if (value === form.type && holdsAnything(ui)) return
    form.type = value
    ui.errorField = null
    ui.serverDraft = serverDraftOf(app, value)
    if (ui.serverDraft) {
      form.organization = ui.serverDraft.organization || ''
      form.reason = ui.serverDraft.reason || ''
    }
    if (!isCheckinType(value)) form.organization = ''
    persistApplication(app, ui)
    app.render()
  },
  'exemption.organization': (app, input) => type(app, 'organization', input as unknown as HTMLInputElement),
  'exemption.reason': (app, input) => type(app, 'reason', input as unknown as HTMLInputElement),
  'exemption.takePhoto': (app) =>
    openPicker(app, 'exemption.photoPicked', {
      accept: 'image/jpeg,image/png,image/webp',
      capture: 'environment',
    }),
  'exemption.choosePhotos': (app) =>
    openPicker(app, 'exemption.photosPicked', { accept: 'application/pdf,image/*', multiple: '' }),
  'exemption.photoPicked'(app, element) {
    const [file] = filesOf(element)
    if (file) return whileArriving(app, (ui) => addPhoto(app, ui, file))
  },
  'exemption.photosPicked'(app, element) {
    const files = filesOf(element)
    if (files.length > 0) return whileArriving(app, (ui) => addChosen(app, ui, files))
  },
  'exemption.removeProof'(app, { dataset }) {
    const ui = exemptionState(app)
    const { form } = ui
    const proof = form.proofs.find(({ id }) => id === dataset.proofId)
    if (ui.submitting || !proof) return
    form.proofs = form.proofs.filter((one) => one !== proof)
    if (proof.mediaId && ui.serverDraft) {
      const mediaIds = ui.serverDraft.mediaIds.filter((id) => id !== proof.mediaId)
      ui.serverDraft = { ...ui.serverDraft, mediaIds } // the list goes on showing what the server has
    }
    persistApplication(app, ui)
    app.render()
  },
  async 'exemption.deleteLocalDraft'(app) {
    const ui = exemptionState(app)
    if (ui.submitting || ui.resubmitting) return
    ui.formEdited = true
    try {
      await forgetCopy(copyKey(app, ui))
    } catch (error) {
      ui.error = toUserFacingError(error)
      return app.render()
    }
    Object.assign(ui, {
      form: { ...emptyForm(ui.form.type), notice: tx('本机草稿已删除。', 'Local draft deleted.') },
      continued: null,
      serverDraft: null,
      creation: null,
      error: null,
      errorField: null,
      success: null,
    })
    app.render()
  },
}
