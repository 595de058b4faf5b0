/*
 * Draws the exemption screen and answers its taps. The ExemptionState decides what is shown: a
 * selectedId found in the workspace gives the detail, anything else the overview with its two
 * tabs. Handlers change that state and render again, while document addresses are fetched on the
 * side and drawn when they arrive. Since the student may have moved on during a wait, late answers
 * are compared with the current state before they're used. Leaving drops the state if the device
 * can give the form back.
 */
import { proxyObjectUrl } from '../api'
import { createMediaAccessUrl, getMediaEvidence } from '../api/record-proofs'
import type { ExemptionApplicationView } from '../api/views'
import {
  exemptionProofDescriptor,
  holdsAnything,
  isOffered,
  statusOf,
  statusText,
  typeLabel,
} from '../applications/application-form'
import { closeMaterialPreview, type Material, openMaterialPreview } from '../applications/material-preview'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App, SportsWorkspace, SubScreenParams } from '../shell/contract'
import { emptyPlaceholder, segmented, spinner, statusBadge, statusMessagePanel } from '../ui'
import { newExemptionForm, writeOn } from './exemption-form'
import { applicationOwner, type ExemptionState, exemptionState, selectedApplication } from './exemption-state'
import { errorPanel, infoLine, revealError } from './pieces'
import { backButton, beginAtTitle, returnTo } from './way-back'

export function renderExemption(app: App, params: SubScreenParams) {
  const { state } = app
  const isReading = app.isApiMode() && (state.isLoading || state.isRestoringSession)
  // A refresh in the background takes no field from under the fingers.
  const isWriting = app.ui.exemption?.tab === 'new' && !selectedApplication(app)
  // Returns before exemptionState is called, because a fresh state would work out its owner from a
  // workspace that is still being loaded and look for drafts under that.
  if (isReading && !isWriting) {
    return html`<div class="service-page" data-scroll-key="exemption-loading">${loading()}</div>`
  }
  const ui = exemptionState(app)
  const { targetId } = params
  // Compared by identity: redraws with the same params don't reopen the target after the student
  // has closed it, while a new opening with the same id does. During a submission the target isn't
  // consumed, so a later render still leads to it.
  if (typeof targetId === 'string' && ui._consumedTarget !== params && !ui.submitting) {
    ui._consumedTarget = params
    ui.selectedId = targetId
    // selectedId has to be set first, as loadDocuments reads it at once. It also sets the loading
    // flag before its first wait, so the detail returned below already shows spinners.
    void loadDocuments(app, ui)
  }
  // A target that isn't in the workspace gives null, and the overview is drawn instead.
  const application = selectedApplication(app)
  return application ? detail(ui, application) : overview(app, ui)
}

const loading = () =>
  html`<p class="screen-loading" role="status">${spinner()}<span>${tx('正在加载课程与申请信息…', 'Loading course and application information…')}</span></p>`

/**
 * While drafts are being read, the second tab shows the loading line instead of the form:
 * takeUpForms replaces ui.form at its end, and whatever had been typed until then would be lost.
 */
const overview = (app: App, ui: ExemptionState) => html`<div class="service-page" data-scroll-key="exemption">
    ${backButton('exemption.back', ui.submitting)}
    <h1 class="headline-small">${tx('体育免测与免打卡申请', 'Test and check-in exemptions')}</h1>
    <details class="disclosure guidance"><summary>${tx('申请须知', 'Before you apply')}</summary>
      <p>${tx('耐力跑免测仅适用于 800m / 1000m；通过后耐力跑位置显示免测，不记录用时。', 'Endurance-run exemptions apply only to 800 m / 1000 m. After approval, the endurance slot shows exemption and records no time.')}</p>
      <p>${tx('校队或社团免打卡须填写组织名称并上传证明，审核通过后由教师确认可抵扣的运动时长。', 'Team or club check-in exemptions require an organization name and proof. The instructor confirms any eligible hour offset after approval.')}</p>
      <p>${tx('提交后可在“我的申请”查看材料状态和教师审核结果。', 'After submission, check My applications for evidence status and the instructor’s decision.')}</p>
    </details>
    ${segmented({
      items: [
        { value: 'applications', label: tx('我的申请', 'My applications') },
        { value: 'new', label: tx('提交申请', 'New application') },
      ],
      selected: ui.tab,
      action: 'exemption.tab',
    })}
    ${ui.success && html`<div class="form-part">${statusMessagePanel(ui.success, 'exemption.dismissSuccess')}</div>`}
    ${ui.error && html`<div class="form-part">${errorPanel(ui.error)}</div>`}
    ${ui.tab === 'applications' ? list(app.state.workspace, ui) : ui.reading ? loading() : newExemptionForm(app, ui)}
  </div>`

const badge = (application: ExemptionApplicationView) =>
  statusBadge(statusText(application), statusOf(application) === 'APPROVED')

/**
 * With one enrolled class and no applications there is a plain placeholder. With two, the hint
 * about other classes takes its place, since the application may belong to the other one. A
 * selectedId at this point means that it wasn't found in the workspace, so the hint appears even
 * above a filled list.
 */
function list({ exemptions, courses }: SportsWorkspace, { selectedId }: ExemptionState) {
  const isElsewhere = courses.filter(({ enrollmentStatus }) => enrollmentStatus === 'enrolled').length > 1
  if (exemptions.length === 0 && !isElsewhere) {
    return emptyPlaceholder(
      tx('暂无申请', 'No applications'),
      tx(
        '你还没有提交过免测或免打卡申请。',
        'You have not submitted a test- or check-in-exemption application.',
      ),
    )
  }
  // A notice may have led here from an application that isn't among these.
  return html`${
    isElsewhere &&
    (exemptions.length === 0 || selectedId) &&
    html`<div class="form-part">${infoLine(
      tx(
        '这里只显示当前班级的申请。其他班级的申请，请在首页切换班级后查看。',
        'Only applications of the current class are shown. Switch the class on the home page to see others.',
      ),
    )}</div>`
  }<ul class="application-list">${exemptions.map((one) => html`<li>${card(one)}</li>`)}</ul>`
}

/** The language may have changed since the application was read. */
const submittedOn = ({ submittedAt, createdAt }: ExemptionApplicationView) =>
  submittedAt === null ? tx('尚未提交', 'Not submitted') : createdAt

function card(application: ExemptionApplicationView) {
  const { id, type, reason, organization, proofFiles, reviewComment } = application
  const submitted = submittedOn(application)
  // The id on the button serves twice: exemption.open finds the application by it, and closeDetail
  // finds the card again for the way back.
  return html`<button type="button" class="application-card" ${data({ action: 'exemption.open', exemptionId: id })}>
    <span class="top"><b>${typeLabel(type)}</b>${badge(application)}</span>
    ${reason && html`<span class="reason">${reason}</span>`}
    ${organization && html`<small>${tx(`所属组织：${organization}`, `Organization: ${organization}`)}</small>`}
    ${proofFiles.length > 0 && html`<small>${tx(`已上传 ${proofFiles.length} 个证明文件`, `${proofFiles.length} proof file(s) uploaded`)}</small>`}
    ${reviewComment && html`<span class="comment"><b>${tx('审核意见', 'Review comments')}</b>${reviewComment}</span>`}
    <small>${tx(`提交时间：${submitted} · 点击查看详情`, `Submitted: ${submitted} · View details`)}</small>
  </button>`
}

/**
 * The words come from the application and can be drawn at once. Thumbnails and their error come
 * from ui, which loadDocuments fills later.
 */
function detail(ui: ExemptionState, application: ExemptionApplicationView) {
  const { type, reason, organization, proofFiles, reviewComment } = application
  return html`<div class="service-page application-detail" data-scroll-key="exemption-detail">
    ${backButton('exemption.detailBack', false, tx('返回我的申请', 'Back to my applications'))}
    <h1 class="headline-small">${tx('申请详情', 'Application details')}</h1>
    <p class="kind"><span>${typeLabel(type)}</span>${badge(application)}</p>
    <section class="form-part"><h2 class="title-medium">${tx('申请信息', 'Application information')}</h2>
      <dl class="facts">
        <div><dt>${tx('申请理由', 'Application reason')}</dt><dd class="words">${reason || tx('未填写申请理由', 'No application reason provided')}</dd></div>
        ${organization && html`<div><dt>${tx('所属组织', 'Organization')}</dt><dd>${organization}</dd></div>`}
        <div><dt>${tx('提交时间', 'Submitted')}</dt><dd>${submittedOn(application)}</dd></div>
      </dl>
    </section>
    <section class="form-part"><div class="section-head"><h2 class="title-medium">${tx('证明材料', 'Supporting documents')}</h2><span>${tx(`${proofFiles.length} 个文件`, `${proofFiles.length} file(s)`)}</span></div>
      ${
        proofFiles.length > 0
          ? html`<ul class="doc-list">${proofFiles.map((proof, index) => documentRow(ui, proof, index))}</ul>`
          : html`<p class="doc-note">${tx('尚未上传证明文件', 'No supporting images uploaded')}</p>`
      }
      ${ui.proofPreviewError && html`<p class="doc-note is-bad" role="alert">${ui.proofPreviewError}</p>`}
    </section>
    <section class="form-part"><h2 class="title-medium">${tx('处理意见', 'Review comments')}</h2>
      <dl class="facts"><div><dt>${tx('当前处理意见', 'Current review comment')}</dt><dd class="words">${reviewComment || tx('暂无处理意见', 'No review comment yet')}</dd></div></dl>
    </section>
    ${statusOf(application) === 'SUPPLEMENT_REQUIRED' && html`<div class="form-end"><button type="button" class="primary-btn" ${data({ action: 'exemption.supplement' })}>${tx('补交证明材料', 'Submit additional documents')}</button></div>`}
  </div>`
}

function documentRow(
  ui: ExemptionState,
  proof: ExemptionApplicationView['proofFiles'][number],
  index: number,
) {
  const { mediaId, name, ...own } = exemptionProofDescriptor(proof, index)
  // A proof with a media id is shown only through the address that loadDocuments fetched; one
  // without falls back on the address in its own descriptor.
  const address = mediaId ? ui.proofPreviewUrls[mediaId] : own.address
  const isPdf = mediaId && ui.proofMimeTypes[mediaId] === 'application/pdf'
  const number = index + 1
  // An img can't be relied on to draw a PDF, so that gets a label. Without an address there is a
  // spinner while loading, and an icon once that is over, as after a failed request.
  const thumbnail = address
    ? isPdf
      ? html`<b>PDF</b>`
      : html`<img loading="lazy" src="${address}" alt="${tx(`证明文件 ${number} 缩略图`, `Proof file ${number} thumbnail`)}">`
    : ui.proofPreviewLoading
      ? spinner(20)
      : icon('photo')
  // An empty media id makes exemption.previewRemote do nothing, so such a row can be tapped
  // without effect.
  return html`<li><button type="button" class="doc-open" aria-label="${tx('预览材料', 'Preview material')}" ${data({ action: 'exemption.previewRemote', mediaId: mediaId ?? '', name })}><span class="thumb">${thumbnail}</span><span class="ui-grow"><b class="ellipsis">${name}</b><small>${tx(`证明文件 ${number}`, `Supporting file ${number}`)}</small></span></button></li>`
}

/** Where the detail's documents can be seen, and what they are. */
async function loadDocuments(app: App, ui: ExemptionState) {
  const application = selectedApplication(app)
  // Clears what belonged to the application shown before, so that its error doesn't appear under
  // this one.
  Object.assign(ui, { proofPreviewUrls: {}, proofMimeTypes: {}, proofPreviewError: null })
  // Proofs without a media id drop out here; there is nothing to ask the server about them.
  const ids = (application?.proofFiles ?? []).flatMap(
    (proof, index) => exemptionProofDescriptor(proof, index).mediaId ?? [],
  )
  ui.proofPreviewLoading = ids.length > 0
  if (ids.length === 0) return
  const answers = await Promise.all(
    ids.map(async (id) => {
      // Settled one by one, so a failure costs only its own half. If the address arrives and the
      // media record doesn't, the thumbnail is still shown, together with the error message.
      const [access, media] = await Promise.allSettled([createMediaAccessUrl(id), getMediaEvidence(id)])
      return { id, access, media }
    }),
  )
  // Another application or a new state has taken over, and these answers must not be drawn there.
  // The loading flag is left as it is, because the next loadDocuments sets it anew.
  if (app.ui.exemption !== ui || ui.selectedId !== application!.id) return
  for (const { id, access, media } of answers) {
    if (access.status === 'fulfilled') ui.proofPreviewUrls[id] = proxyObjectUrl(access.value.accessUrl)
    // Without a verified type the document is drawn as a picture, since only application/pdf gets
    // the label.
    if (media.status === 'fulfilled') ui.proofMimeTypes[id] = media.value.verifiedMimeType ?? ''
    if (access.status === 'rejected' || media.status === 'rejected') {
      ui.proofPreviewError = tx(
        '部分证明文件暂时无法加载。',
        'Some proof images are temporarily unavailable.',
      )
    }
  }
  ui.proofPreviewLoading = false
  app.render()
}

// Documents over the whole window

const watched = new WeakSet<App>()

/** A document stays on the window only as long as its screen is below it. */
function preview(app: App, material: Material) {
  // The callback is registered once for each app; without this check every preview would add
  // another one. The weak set doesn't keep an app alive.
  if (!watched.has(app)) {
    watched.add(app)
    app.registerAfterRender(({ state }) => {
      if (!state.authenticated || state.subScreen !== 'exemption') closeMaterialPreview()
    })
  }
  void openMaterialPreview(material)
}

/**
 * Numbers the requests for a preview across the whole module. If A is tapped as 1 and B as 2, the
 * answer for A finds lastAsked at 2 and is dropped, even when it comes last.
 */
let lastAsked = 0

async function previewUploaded(app: App, mediaId: string, name: string) {
  const ui = exemptionState(app)
  // Remembered as they were at the tap: a document must not open over another application or tab
  // than the one it was asked from.
  const { selectedId, tab } = ui
  lastAsked += 1
  const asked = lastAsked
  const isAwaited = () =>
    asked === lastAsked &&
    app.ui.exemption === ui &&
    app.state.subScreen === 'exemption' &&
    ui.selectedId === selectedId &&
    ui.tab === tab
  try {
    // Opening needs both the address and the type, so unlike in loadDocuments one failure fails
    // the whole.
    const [{ accessUrl }, media] = await Promise.all([
      createMediaAccessUrl(mediaId),
      getMediaEvidence(mediaId),
    ])
    if (isAwaited()) preview(app, { url: proxyObjectUrl(accessUrl), name, mime: media.verifiedMimeType })
  } catch {
    // A failure nobody waits for any more is silent.
    if (!isAwaited()) return
    const failure = tx('材料加载失败，请重试。', 'Unable to load proof. Retry.')
    // The message goes where the student is looking: below the documents of the detail, or into
    // the notice of the form.
    if (selectedApplication(app)) ui.proofPreviewError = failure
    else ui.form.notice = failure
    app.render()
  }
}

function closeDetail(app: App, ui: ExemptionState) {
  // Kept before it's cleared, because the way back needs it. The render has to come before
  // returnTo, as the card exists only once the list is drawn again. The id is escaped since it
  // becomes part of a selector.
  const { selectedId } = ui
  ui.selectedId = null
  app.navDirection = 'back'
  app.render()
  returnTo(app, `[data-exemption-id="${CSS.escape(selectedId ?? '')}"]`)
}

/** What the device gives back is read again the next time; a form that belongs to no class stays here. */
function leave(app: App, { form }: ExemptionState) {
  // True only if the form is kept under the key that the next visit will look for. Without an
  // owner, null + place becomes a string such as "null", which never equals the missing key, so a
  // form with content stays in memory.
  const isKept = form.key === applicationOwner(app) + form.place
  // With the state gone, the next exemptionState starts anew and reads the device. An empty form
  // is dropped too, as nothing is lost with it.
  if (isKept || !holdsAnything(form)) delete app.ui.exemption
}

/**
 * Handlers by the name in a control's data-action. Going back, changing tabs and opening an
 * application do nothing during a submission, which still works on ui.form.
 */
export const exemptionActions: ActionTable = {
  'exemption.back'(app) {
    const ui = exemptionState(app)
    if (ui.submitting) return
    leave(app, ui)
    app.closeSub()
  },
  'exemption.tab'(app, { dataset }) {
    const ui = exemptionState(app)
    if (ui.submitting) return
    // An open detail would hide the tabs, so the selection goes as well. Any value but "new" leads
    // to the list.
    Object.assign(ui, { tab: dataset.value === 'new' ? 'new' : 'applications', selectedId: null })
    app.render()
  },
  async 'exemption.open'(app, { dataset }) {
    const ui = exemptionState(app)
    // takeUpForms sets ui.form when it ends and would overwrite the form that writeOn opens here.
    await ui.reading
    if (app.ui.exemption !== ui) return
    // Looked up after the wait, because the workspace may have got new applications meanwhile. For
    // the same reason `submitting` is checked only now.
    const application = app.state.workspace.exemptions.find(({ id }) => id === dataset.exemptionId)
    if (ui.submitting || !application) return
    // One of a kind that the form doesn't know is only shown.
    if (statusOf(application) === 'DRAFT' && isOffered(application.type)) writeOn(app, ui, application)
    else {
      ui.selectedId = application.id
      // Not awaited: the detail is drawn at once and its thumbnails follow with a render of their
      // own.
      void loadDocuments(app, ui)
      app.navDirection = 'forward'
    }
    app.render()
    beginAtTitle(app, '.sub-screen-overlay h1')
  },
  'exemption.detailBack': (app) => closeDetail(app, exemptionState(app)),
  'exemption.previewRemote'(app, { dataset }) {
    if (dataset.mediaId) return previewUploaded(app, dataset.mediaId, dataset.name ?? '')
  },
  'exemption.previewLocal'(app, { dataset }) {
    const proof = exemptionState(app).form.proofs.find(({ id }) => id === dataset.proofId)
    // The file on the device needs no request and is preferred; a proof restored without it is
    // fetched by its media id.
    if (proof?.file) preview(app, { file: proof.file, name: proof.name })
    else if (proof?.mediaId) return previewUploaded(app, proof.mediaId, proof.name)
  },
  'exemption.dismissSuccess'(app) {
    exemptionState(app).success = null
    app.render()
  },
}

/**
 * Undoes one layer for each step back: first an open document, then the detail, then the screen
 * itself. True means that the step was used up here. False leaves the closing to the caller, which
 * is why closeSub isn't called here as it is in exemption.back.
 */
export function exemptionBackInterceptor(app: App) {
  // Read directly, since exemptionState would create a state and start reading drafts merely
  // because somebody went back on another screen.
  const ui = app.ui.exemption
  if (closeMaterialPreview()) return true
  if (app.state.subScreen !== 'exemption' || !ui) return false
  // Unlike the button on the page, this way back can't be disabled beforehand, so the student is
  // told why nothing happens.
  if (ui.submitting) {
    ui.error = tx('申请正在提交，请等待完成后再返回', 'Your application is being submitted. Please wait.')
    app.render()
    revealError(app)
    return true
  }
  if (!selectedApplication(app)) {
    // Only the state is dealt with here; a form that the device doesn't keep survives in it for
    // the next opening.
    leave(app, ui)
    return false
  }
  closeDetail(app, ui)
  return true
}
