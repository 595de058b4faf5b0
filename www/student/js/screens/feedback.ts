/*
 * Draws the feedback screen and carries out its actions: writing and sending a report with
 * attachments, and reading the reports already sent. Actions change the shared state from
 * feedbackState and call app.render, which draws from that state, so scrolling and focusing come
 * after the drawing. Uploading and opening an attachment note the sign-in epoch before they wait,
 * and leave the screen alone if it has changed since. A report that fails without a clear refusal
 * stays locked and is sent again under the same key.
 */
import { toUserFacingError, uuid } from '../api'
import {
  accessFeedbackAttachment,
  type FeedbackAttachment,
  FeedbackAttachmentError,
  feedbackAttachmentAccept,
  uploadFeedbackAttachment,
} from '../api/feedback-attachments'
import { createFeedback, type FeedbackTicket, listMyFeedback } from '../api/resources'
import { currentApiSessionEpoch, isCurrentApiSessionEpoch } from '../api/sign-in'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionElement, ActionTable, App } from '../shell/contract'
import { businessDateTime } from '../time/business-time'
import {
  emptyPlaceholder,
  fieldControlAttrs,
  fieldLabel,
  fieldSupport,
  segmented,
  spinner,
  statusBadge,
  statusMessagePanel,
  userFacingErrorPanel,
  validationPanel,
} from '../ui'
import { filesOf } from './choose-files'
import {
  canSend,
  canWrite,
  categoryLabel,
  FEEDBACK_CATEGORIES,
  type FeedbackState,
  feedbackState,
  feedbackStatusLabel,
  forgetUnsent,
  MAX_FEEDBACK_DESCRIPTION,
  mostAttachments,
} from './feedback-state'
import { revealError, submitButton } from './pieces'
import { backButton } from './way-back'

/**
 * Ties together the textarea, its counter and the lookups that focus it or update the count.
 */
const descriptionId = 'feedback-description'

export function renderFeedback(app: App) {
  // The first drawing after a sign-in also creates the state, so the drawing functions below can
  // take it as given.
  const ui = feedbackState(app)
  return html`<div class="service-page" data-scroll-key="feedback">
    ${backButton('support.back')}
    <h1 class="headline-small">${tx('问题反馈', 'Report a problem')}</h1>
    ${segmented({
      items: [
        { value: 'new', label: tx('提交问题', 'New report') },
        { value: 'tickets', label: tx('我的反馈', 'My reports') },
      ],
      selected: ui.tab,
      action: 'feedback.tab',
    })}
    ${userFacingErrorPanel(ui.error, { compact: true })}
    ${ui.tab === 'new' ? newReport(app, ui) : reports(app, ui)}
    ${ui.preview && preview(ui.preview)}
  </div>`
}

/**
 * Below 1 MiB the size is in whole KB, never less than 1: 300 bytes round to 0 and show as "1 KB".
 * From there on it has one decimal: 1,572,864 bytes show as "1.5 MB".
 */
const sizeOf = (bytes: number) =>
  bytes < 2 ** 20 ? `${Math.max(1, Math.round(bytes / 1024))} KB` : `${(bytes / 2 ** 20).toFixed(1)} MB`

// A new report

function newReport(app: App, ui: FeedbackState) {
  // Locks the fields and attachment buttons, but not the submit button, which has its own
  // condition below. A held report can't be edited here, yet it can be sent again.
  const isOff = !canWrite(app, ui)
  return html`<form class="report-form" data-submit="feedback.submit">
    ${!canSend(app) && validationPanel(unavailable(app))}
    <section class="form-part">
      <h2 class="title-medium">${tx('问题内容', 'Problem details')}</h2>
      <p class="hint-line">${tx('请选择问题类型并描述你遇到的情况。', 'Choose a category and describe what happened.')}</p>
    </section>
    <section class="form-part">${categoryField(ui, isOff)}</section>
    <section class="form-part">${descriptionField(ui, isOff)}</section>
    ${attachmentPart(ui, isOff)}
    ${ui.success && html`<div class="form-part">${statusMessagePanel(ui.success, 'feedback.dismissSuccess')}</div>`}
    <div class="form-end">${submitButton({
      label: tx('提交问题', 'Submit report'),
      action: 'feedback.submit',
      iconName: 'send',
      busy: ui.submitting,
      disabled: !canSend(app) || ui.uploading,
    })}</div>
  </form>`
}

/**
 * Used only when canSend is false, so being in API mode here means that writing is what isn't
 * allowed.
 */
const unavailable = (app: App) =>
  app.isApiMode()
    ? tx(
        '系统当前处于维护模式，暂时无法提交反馈。',
        'The system is under maintenance; feedback submission is unavailable.',
      )
    : tx(
        '当前没有可用的后端登录会话，暂时无法提交反馈。',
        'There is no active backend session, so feedback cannot be submitted.',
      )

/**
 * The list is in the page only while it is open. Choosing a category goes through closeCategories,
 * which brings the focus back to this button by its id.
 */
const categoryField = ({ selectedCategory, dropdownOpen }: FeedbackState, isOff: boolean) =>
  html`${fieldLabel({ id: 'feedback-category', label: tx('问题类型', 'Category'), required: true })}
    <button type="button" class="ui-input report-category" id="feedback-category" role="combobox" aria-expanded="${String(dropdownOpen)}" aria-controls="feedback-categories" data-action="feedback.toggleDropdown"${isOff && ' disabled'}><span>${categoryLabel(selectedCategory)}</span>${icon(dropdownOpen ? 'expand-less' : 'expand-more')}</button>
    ${
      dropdownOpen &&
      html`<div class="type-list" id="feedback-categories">${FEEDBACK_CATEGORIES.map(
        (code) =>
          html`<button type="button" aria-pressed="${String(code === selectedCategory)}" ${data({ action: 'feedback.selectCategory', value: code })}>${categoryLabel(code)}</button>`,
      )}</div>`
    }`

/**
 * Shared by the full drawing and the typing action, so both write the same line. The length is in
 * UTF-16 units, as maxlength counts it: most emoji take two or more.
 */
const counterLine = (text: string) =>
  `${text.length}/${MAX_FEEDBACK_DESCRIPTION} · ${tx('请包含操作步骤、期望结果和实际情况', 'Include steps, expected result, and actual result')}`

function descriptionField({ description, invalidField }: FeedbackState, isOff: boolean) {
  // One object feeds both the control's attributes and the support line, so that their id, error
  // and hint agree.
  const field = {
    id: descriptionId,
    error: invalidField ? tx('请填写问题描述。', 'Describe the problem.') : undefined,
    helper: counterLine(description),
    counter: descriptionId,
  }
  // The line break after the textarea's opening tag is deliberate: HTML drops the first one there,
  // so a description that itself begins with an empty line keeps it.
  return html`${fieldLabel({ id: descriptionId, label: tx('问题描述', 'Description'), required: true })}
    <textarea class="ui-input" rows="5" maxlength="${MAX_FEEDBACK_DESCRIPTION}" ${fieldControlAttrs({ ...field, required: true })} data-input="feedback.description" placeholder="${tx('例如：操作步骤、预期结果和实际情况', 'Include the steps, expected result, and actual result')}"${isOff && ' disabled'}>
${description}</textarea>
    ${fieldSupport(field)}`
}

/**
 * The limit is only printed on the button here; accept narrows what the file picker offers.
 * Neither is passed on to the upload.
 */
const kinds = [
  { value: 'image', icon: 'photo', zh: '图片', en: 'Image', limit: 10, accept: '.jpg,.jpeg,.png,.webp' },
  { value: 'video', icon: 'videocam', zh: '视频', en: 'Video', limit: 50, accept: '.mp4,.mov,.webm' },
  { value: 'file', icon: 'attach-file', zh: '文件', en: 'File', limit: 20, accept: feedbackAttachmentAccept },
]

function attachmentPart({ attachments, uploading, uploadLabel }: FeedbackState, isOff: boolean) {
  // A full report only blocks adding; the remove buttons still work, which makes room again.
  const isFull = attachments.length >= mostAttachments
  return html`<section class="form-part" aria-label="${tx('添加反馈附件', 'Add attachments')}">
    <div class="section-head"><h2 class="title-medium">${tx('添加附件', 'Attachments')}</h2><span>${tx('选填', 'Optional')} · ${attachments.length} / ${mostAttachments}</span></div>
    <p class="hint-line">${tx('上传截图或录屏，帮助我们更快了解问题', 'A screenshot or recording helps us understand the problem')}</p>
    <div class="report-kinds">${kinds.map(
      (kind) =>
        html`<button type="button" class="tonal-btn" ${data({ action: 'feedback.pick', value: kind.value })}${(isOff || isFull) && ' disabled'}>${icon(kind.icon, 18)}<span>${tx(kind.zh, kind.en)}<small>≤ ${kind.limit} MB</small></span></button>`,
    )}</div>
    <input type="file" id="feedback-files" multiple hidden aria-label="${tx('反馈附件', 'Feedback attachments')}" data-change="feedback.files">
    ${uploading && html`<p class="doc-note" role="status">${spinner(20)} ${uploadLabel || tx('正在上传并检查附件…', 'Uploading and checking…')}</p>`}
    ${attachments.length > 0 && html`<ul class="doc-list">${attachments.map((one) => attachmentRow(one, isOff))}</ul>`}
    <p class="doc-note">${tx('附件仅你和管理员可见', 'Only you and administrators can view attachments')}</p>
    <details class="disclosure guidance"><summary>${tx('支持哪些文件？', 'Supported formats')}</summary><p>JPG · PNG · WebP · MP4 · MOV · WebM · PDF · Word · Excel · PPT · ZIP · TXT · CSV</p></details>
  </section>`
}

function attachmentRow({ id, fileName, size, mimeType, thumbnail }: FeedbackAttachment, isOff: boolean) {
  // The type may be missing; the row then gets the general file icon, unless there is a thumbnail.
  const isVideo = mimeType?.startsWith('video/')
  return html`<li ${data({ attachmentId: id })}><span class="doc-open"><span class="thumb">${
    thumbnail ? html`<img src="${thumbnail}" alt="">` : icon(isVideo ? 'videocam' : 'attach-file')
  }</span><span class="ui-grow"><b class="ellipsis">${fileName}</b><small>${sizeOf(size)} · ${tx('已上传', 'Uploaded')}</small></span></span><button type="button" class="ui-icon-btn" aria-label="${tx('移除', 'Remove')} ${fileName}" ${data({ action: 'feedback.removeAttachment', attachmentId: id })}${isOff && ' disabled'}>${icon('close')}</button></li>`
}

/**
 * Runs when the hidden file input changes. It uploads the files one after another and adds each to
 * the report as soon as it is done.
 */
async function upload(app: App, input: ActionElement) {
  const ui = feedbackState(app)
  // Taken before the first wait, so that each answer can be matched against the sign-in that asked
  // for it.
  const epoch = currentApiSessionEpoch()
  const files = filesOf(input)
  // The state is checked again here, because it may have changed while the file picker was open.
  if (files.length === 0 || !canWrite(app, ui)) return
  // From here canWrite is false, so no second upload, removal or submission can get in between.
  Object.assign(ui, { uploading: true, error: null })
  app.render()
  try {
    // Checked before the first upload, so a choice that is too large sends nothing: 3 attached and
    // 3 chosen make 6, over the limit of 5. Throwing inside the try lets the same catch and
    // finally show it and unlock the form.
    if (files.length + ui.attachments.length > mostAttachments) {
      throw new FeedbackAttachmentError(tx('每条反馈最多上传 5 个附件。', 'Up to 5 attachments per report.'))
    }
    // A failure ends the loop: if the third of four files fails, the first two stay attached and
    // the fourth isn't tried.
    for (const [index, file] of files.entries()) {
      const which = `${index + 1}/${files.length} · ${file.name}`
      ui.uploadLabel = tx(`正在上传 ${which}`, `Uploading ${which}`)
      app.render()
      const attachment = await uploadFeedbackAttachment(file)
      // The answer belongs to an earlier sign-in and is dropped. The finally block still runs, but
      // it then draws nothing.
      if (!isCurrentApiSessionEpoch(epoch)) return
      // Pushing into the array is enough, since the one action that replaces it is locked during
      // an upload.
      ui.attachments.push(attachment)
      app.render()
    }
  } catch (error) {
    if (!isCurrentApiSessionEpoch(epoch)) return
    ui.error = attachmentFailure(error)
  } finally {
    // Reset on every way out, early returns included; otherwise the form would stay locked.
    Object.assign(ui, { uploading: false, uploadLabel: '' })
    if (isCurrentApiSessionEpoch(epoch)) {
      app.render()
      // The error is revealed only after the drawing that puts its panel on the page.
      if (ui.error) revealError(app)
    }
  }
}

/**
 * An attachment error carries a message ready to be shown; anything else goes through the general
 * translation. Uploading and opening an attachment both use it.
 */
const attachmentFailure = (error: unknown) =>
  error instanceof FeedbackAttachmentError
    ? {
        title: tx('请检查附件', 'Check the attachment'),
        message: error.message,
        action: tx('调整附件后重试。', 'Adjust attachments and try again.'),
      }
    : toUserFacingError(error)

/** The server has said that there will be no report. */
const refusals = [401, 403, 404, 422]

/**
 * Sends the report and sorts the outcome in three: created, which empties the form; refused, which
 * unlocks it; or unknown, which holds the report and its key for another try.
 */
async function submit(app: App) {
  const ui = feedbackState(app)
  // Unlike canWrite, this lets a held report through, since sending it again is how it gets out of
  // that state.
  if (ui.uploading || ui.submitting || !canSend(app)) return
  // Spaces and line breaks alone count as empty, and the trimmed text is what is sent and
  // compared.
  const content = ui.description.trim()
  // Does nothing unless the description is marked invalid, and looks the field up at the time of
  // the call, so it finds the one from the latest drawing.
  const focusDescription = () =>
    ui.invalidField && app._viewport?.querySelector<HTMLElement>(`#${descriptionId}`)?.focus()
  if (!content) {
    Object.assign(ui, { invalidField: 'description', error: null })
    app.render()
    focusDescription()
    return
  }
  // Set before the request goes out, so a second press while it is on its way returns at the guard
  // above.
  Object.assign(ui, { submitting: true, dropdownOpen: false, invalidField: null, error: null })
  app.render()
  // Both this and the remembered input are built in this one shape, so equal contents give equal
  // JSON below. The order of attachments counts: the same two ids swapped make a different report.
  const input = {
    category: ui.selectedCategory,
    content,
    attachmentIds: ui.attachments.map(({ id }) => id),
  }
  // With no intent the left side is undefined, which never equals a JSON string, so a first
  // attempt gets a new key.
  const isKnown = JSON.stringify(ui.submissionIntent?.input) === JSON.stringify(input)
  // An unchanged report goes out again under its old key, so the repeat can be told from a second
  // report. A single changed character, other than space at the ends, brings a new key.
  const { key } = isKnown ? ui.submissionIntent! : { key: uuid() }
  // Stored before the request starts: if the page is hidden while waiting, the key is kept along
  // with the draft.
  ui.submissionIntent = { input, key }
  try {
    const created = (await createFeedback(
      input as Parameters<typeof createFeedback>[0],
      key,
    )) as FeedbackTicket
    // The new report goes on top. A repeat may return one that is already listed, so any entry
    // with the same id is taken out first.
    ui.tickets = [created, ...ui.tickets.filter(({ id }) => id !== created.id)]
    // The chosen category stays; text, attachments and key go, so the next report starts under a
    // new key.
    Object.assign(ui, { submissionIntent: undefined, isHeld: false, description: '', attachments: [] })
    // The page may have been hidden during the request, which saved the draft; left there, a
    // reload would bring back a report already sent.
    forgetUnsent()
    ui.success = tx(
      '反馈已提交，可在“我的反馈”中查看后端处理状态。',
      'Feedback submitted. Track its backend status under My reports.',
    )
  } catch (failure) {
    const error = toUserFacingError(failure)
    ui.error = error
    // A failure without a status, such as a lost connection, counts as 0 and isn't a refusal, so
    // the report is held. So is a 500, whereas a 422 leaves it free to be changed.
    ui.isHeld = !refusals.includes((failure as { status?: number }).status ?? 0)
    // After a refusal nothing was created under the key, so even the same text starts with a fresh
    // one.
    if (!ui.isHeld) ui.submissionIntent = undefined
    // The server's complaint about the content is shown at the description, as an empty one would
    // be.
    if (error.fieldErrors?.some(({ field }) => field === 'content')) ui.invalidField = 'description'
  }
  ui.submitting = false
  // Has to come before focusing: the textarea was disabled during the request, and a disabled
  // field can't take the focus.
  app.render()
  if (ui.error) revealError(app)
  // Comes last, so that an invalid description ends up with the focus after the error has been
  // revealed.
  focusDescription()
}

// The reports that were sent

function reports(app: App, { tickets, loadingTickets }: FeedbackState) {
  // While loading, the spinner takes the place of the list, older reports included. Refreshing
  // needs only API mode, so it stays possible while writing isn't allowed.
  return html`${
    loadingTickets
      ? html`<p class="screen-loading">${spinner()}</p>`
      : tickets.length === 0
        ? emptyPlaceholder(
            tx('暂无已提交问题', 'No reports yet'),
            tx(
              '提交问题后，可在这里查看处理状态。',
              'After submitting a report, you can track its status here.',
            ),
          )
        : tickets.map(report)
  }
  <button type="button" class="tonal-btn wide" data-action="feedback.refreshTickets"${(loadingTickets || !app.isApiMode()) && ' disabled'}>${icon('refresh', 18)}${tx('刷新处理状态', 'Refresh status')}</button>`
}

function report({ category, status, content, attachments = [], createdAt, ...ticket }: FeedbackTicket) {
  // A list of replies goes before the single one; if the list is missing or empty, the single
  // reply is used, and filtering leaves nothing when that is missing too.
  const replies = ticket.publicReplies?.length
    ? ticket.publicReplies.map(({ publicReply }) => publicReply)
    : [ticket.publicReply].filter(Boolean)
  // Only a resolved report gets the badge's second look. If the time can't be put into business
  // time, the raw value is shown instead.
  return html`<article class="report">
    <p class="top"><span>${categoryLabel(category)}</span>${statusBadge(feedbackStatusLabel(status), status === 'RESOLVED')}</p>
    <p class="text">${content}</p>
    ${attachments.map(
      ({ id, fileName, size }) =>
        html`<button type="button" class="text-btn" ${data({ action: 'feedback.openAttachment', attachmentId: id })}>${fileName} · ${sizeOf(size)} ↗</button>`,
    )}
    ${replies.map((reply) => html`<p class="reply">${tx('公开回复：', 'Public reply: ')}${reply}</p>`)}
    <time datetime="${createdAt}">${businessDateTime(createdAt) || createdAt}</time>
  </article>`
}

/**
 * Runs when the tab of reports is opened and when it is refreshed. Reading needs API mode, but not
 * permission to write.
 */
export async function loadFeedbackTickets(app: App) {
  const ui = feedbackState(app)
  if (!app.isApiMode()) return
  Object.assign(ui, { loadingTickets: true, error: null })
  app.render()
  try {
    // The list is replaced only on success; after a failure the earlier reports come back below
    // the error.
    ui.tickets = await listMyFeedback()
  } catch (error) {
    ui.error = toUserFacingError(error)
  }
  // The catch above ends a failure, so this line is reached either way and the spinner can't stay.
  ui.loadingTickets = false
  app.render()
}

/**
 * Images and videos are shown in place. Other types, or a missing one, get only the link, which is
 * there for all of them.
 */
const preview = ({ url, fileName, mimeType }: NonNullable<FeedbackState['preview']>) =>
  html`<section class="report-preview">${
    mimeType?.startsWith('image/')
      ? html`<img src="${url}" alt="${fileName}">`
      : mimeType?.startsWith('video/') && html`<video src="${url}" controls playsinline></video>`
  }
    <a href="${url}" target="_blank" rel="noopener noreferrer">${tx('打开 / 下载附件', 'Open / download attachment')}：${fileName}</a>
    <button type="button" class="text-btn" data-action="feedback.closeAttachment">${tx('收起', 'Close')}</button>
  </section>`

/**
 * Asks for a URL at each opening and shows the attachment in the preview below the reports.
 */
async function openAttachment(app: App, id: string | undefined) {
  const ui = feedbackState(app)
  const epoch = currentApiSessionEpoch()
  // Only attachments of the listed reports can be opened; a missing or unknown id ends here
  // without a message.
  const attachment = ui.tickets.flatMap(({ attachments }) => attachments ?? []).find((one) => one.id === id)
  if (!attachment) return
  try {
    const { url } = await accessFeedbackAttachment(attachment.id)
    if (!isCurrentApiSessionEpoch(epoch)) return
    // The URL is put over a copy of the attachment, so the entry in the list stays as it was.
    Object.assign(ui, { preview: { ...attachment, url }, error: null })
  } catch (error) {
    if (!isCurrentApiSessionEpoch(epoch)) return
    ui.error = attachmentFailure(error)
    app.render()
    return revealError(app)
  }
  app.render()
  // Looked up after the drawing, since the preview isn't on the page before it.
  const shown = app._viewport?.querySelector('.report-preview')
  const reveal = () => shown?.scrollIntoView({ block: 'nearest' })
  reveal()
  // The preview grows once the picture has loaded or the video's measures are known, so it is
  // brought into view again then. These events don't bubble, and capturing lets the section hear
  // them from the element inside.
  for (const event of ['load', 'loadedmetadata'])
    shown?.addEventListener(event, reveal, { capture: true, once: true })
}

/**
 * Used after a choice and by the back step. The option that had the focus is gone after the
 * drawing, so the focus goes to the category button, without moving the page.
 */
function closeCategories(app: App) {
  feedbackState(app).dropdownOpen = false
  app.render()
  app._viewport?.querySelector<HTMLElement>('#feedback-category')?.focus({ preventScroll: true })
}

/** Whoever opened the list first closes it. */
export function feedbackBackInterceptor(app: App) {
  // Reads the state directly, so asking about a back step doesn't create one. True means that the
  // list was closed and the step is used up; false leaves it to the caller.
  if (app.state.subScreen !== 'feedback' || !app.ui.feedback?.dropdownOpen) return false
  closeCategories(app)
  return true
}

export const feedbackActions: ActionTable = {
  'feedback.tab'(app, { dataset }) {
    const ui = feedbackState(app)
    // Any value other than "tickets" leads to the form. An error from the tab being left is
    // cleared.
    Object.assign(ui, { tab: dataset.value === 'tickets' ? 'tickets' : 'new', error: null })
    app.render()
    // The reports are fetched again at each visit to the tab, so a changed status shows without
    // refreshing.
    if (ui.tab === 'tickets') return loadFeedbackTickets(app)
  },
  'feedback.toggleDropdown'(app) {
    const ui = feedbackState(app)
    ui.dropdownOpen = !ui.dropdownOpen
    app.render()
  },
  'feedback.selectCategory'(app, { dataset }) {
    // A choice without a value falls back to OTHER, which is one of the listed categories.
    feedbackState(app).selectedCategory = dataset.value ?? 'OTHER'
    closeCategories(app)
  },
  'feedback.description'(app, element) {
    const ui = feedbackState(app)
    const field = element as HTMLElement as HTMLTextAreaElement
    // Keeps to the limit even where maxlength doesn't, as with a value set by a script.
    ui.description = field.value.slice(0, MAX_FEEDBACK_DESCRIPTION)
    const counter = app._viewport?.querySelector(`[data-counter="${descriptionId}"]`)
    // While all is well only the counter's text changes, which leaves the textarea undisturbed as
    // somebody types. The whole screen is drawn only to remove an error, or if the counter can't
    // be found.
    if (ui.invalidField || !counter) {
      ui.invalidField = null
      app.render() // the alert gives way to the hint
    } else counter.textContent = counterLine(ui.description)
  },
  'feedback.pick'(app, { dataset }) {
    // Checked before the picker opens; upload checks once more when the choice arrives.
    if (!canWrite(app, feedbackState(app))) return
    const input = app._viewport?.querySelector<HTMLInputElement>('#feedback-files')
    if (!input) return
    // Has to be set before the click, because the picker goes by the value it finds on opening. An
    // unknown kind allows everything that the general list does.
    input.accept = kinds.find(({ value }) => value === dataset.value)?.accept ?? feedbackAttachmentAccept
    // Opens the picker through the hidden input; the choice comes back as its change event, which
    // leads to upload.
    input.click()
  },
  'feedback.files': upload,
  'feedback.removeAttachment'(app, { dataset }) {
    const ui = feedbackState(app)
    if (!canWrite(app, ui)) return
    // Takes the attachment out of this report only; nothing is asked of the server. The freed
    // place can be filled again.
    ui.attachments = ui.attachments.filter(({ id }) => id !== dataset.attachmentId)
    app.render()
  },
  'feedback.submit': submit,
  'feedback.dismissSuccess'(app) {
    feedbackState(app).success = null
    app.render()
  },
  'feedback.refreshTickets': loadFeedbackTickets,
  'feedback.openAttachment': (app, { dataset }) => openAttachment(app, dataset.attachmentId),
  /** Back to the report that it belongs to. */
  'feedback.closeAttachment'(app) {
    const ui = feedbackState(app)
    // Read before the preview is cleared, because the focus below needs it.
    const { id = '' } = ui.preview ?? {}
    ui.preview = null
    app.render()
    // The id is escaped, since it may hold characters with a meaning in a selector. Searching
    // within a report finds the button that opened the preview.
    app._viewport?.querySelector<HTMLElement>(`.report [data-attachment-id="${CSS.escape(id)}"]`)?.focus()
  },
}
