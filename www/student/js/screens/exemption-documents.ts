/*
 * Draws the supporting documents of an exemption application and handles adding, removing and
 * picturing them. A tap on an adder opens the file chooser, whose choice comes back as a second
 * action and runs through add, which prepares the files, puts them into the form and stores it.
 * Work that outlasts a wait holds on to the state or form it began with, and redraws when that
 * state is still the open one. Two marks on the state tell the drawing what is going on: arriving
 * counts the batches under way, and refusal holds the text of the last rejection.
 */
import { proxyObjectUrl } from '../api'
import { createMediaAccessUrl, getMediaEvidence } from '../api/record-proofs'
import { oneByOne } from '../applications/application-draft-store'
import { type FormProof, isCheckinType, MAX_EXEMPTION_MEDIA_ITEMS } from '../applications/application-form'
import { type Intake, takeChosen, takePhoto } from '../applications/material-intake'
import { formatMediaSize } from '../checkin/media/media-size'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App } from '../shell/contract'
import { thumbnailOf } from '../thumbnail'
import { spinner } from '../ui'
import { chooseFiles, filesOf } from './choose-files'
import {
  type ExemptionState,
  exemptionProofCount,
  exemptionState,
  persistApplication,
} from './exemption-state'

export function documentPart(app: App, ui: ExemptionState) {
  const { form, submitting, errorField } = ui
  const count = exemptionProofCount(app, form)
  // The count is the same one that add measures its room by, so the buttons lock just when no room
  // is left. They also lock during sending.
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
  const isArriving = ui.arriving > 0
  // The notice is drawn as bad as long as it is still the text of the last refusal. A later notice
  // with other words loses that look, and while files arrive the spinner takes the line.
  const isRefusal = !isArriving && form.notice !== null && form.notice === ui.refusal
  // The text on what is required appears while the list is empty, and turns into an alert once a
  // submission has marked 'proofs' as the missing field.
  return html`<section class="form-part"><div class="section-head"><h2 class="title-medium">${tx('证明材料', 'Supporting documents')}</h2><span>${tx(`${count} / ${MAX_EXEMPTION_MEDIA_ITEMS} 个文件`, `${count} / ${MAX_EXEMPTION_MEDIA_ITEMS} images`)}</span></div>
    <div class="doc-adders">
      ${adder('exemption.takePhoto', 'camera-alt', tx('拍照', 'Take photo'))}
      ${adder('exemption.choosePhotos', 'description', tx('选择照片或 PDF', 'Choose photos or PDF'))}
    </div>
    <p class="doc-note${isRefusal ? ' is-bad' : ''}" role="status">${isArriving ? html`${spinner(18)} ${tx('正在处理文件…', 'Processing file…')}` : form.notice}</p>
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
  return html`<li ${data({ proofId: id })}><button type="button" class="doc-open" aria-label="${tx('预览材料', 'Preview material')}: ${name}" ${data({ action: 'exemption.previewLocal', proofId: id })}><span class="thumb">${cover}</span><span class="ui-grow"><b class="ellipsis">${name}</b><small>${kind} · ${formatMediaSize(size)}</small></span></button><button type="button" class="ui-icon-btn" aria-label="${tx('移除', 'Remove')}" ${data({ action: 'exemption.removeProof', proofId: id })}${submitting && ' disabled'}>${icon('close', 20)}</button></li>`
}

/** Each once; a failed one is tried again at the next drawing. */
export function startThumbnails(app: App, ui: ExemptionState) {
  const { form } = ui
  for (const proof of form.proofs) {
    if (proof.coverLoaded) continue
    // Set before the work starts, so a drawing that happens meanwhile does not begin the same
    // thumbnail again.
    proof.coverLoaded = true
    coverOf(proof).then(
      (cover) => {
        proof.coverUrl = cover
        // The cover is kept on the proof in any case, but the screen is redrawn just when this
        // state and form are still open. A proof without a picture, such as a PDF, causes no
        // redraw and is not tried again.
        if (cover && app.ui.exemption === ui && ui.form === form) app.render()
      },
      () => {
        // No redraw here: it would start the next attempt at once and could go round without end
        // while the failure lasts.
        proof.coverLoaded = false
      },
    )
  }
}

async function coverOf({ file, mediaId }: FormProof) {
  // A file at hand is used without asking the server. The server path below serves documents known
  // just by their mediaId.
  if (file) return file.type.startsWith('image/') ? thumbnailOf(file) : undefined
  if (!mediaId) return undefined
  const { verifiedMimeType } = await getMediaEvidence(mediaId)
  // The access address is requested after this test, so a document that is not an image costs one
  // request and not two.
  if (!verifiedMimeType?.startsWith('image/')) return undefined
  return proxyObjectUrl((await createMediaAccessUrl(mediaId)).accessUrl)
}

/** Files join the form for which they were chosen, whatever is open by then; whoever sends it waits for them. */
async function add(app: App, intake: (room: () => number) => Promise<Intake>) {
  if (!app.state.authenticated) return // the next student would find it
  const ui = exemptionState(app)
  await ui.reading // the screen may have been left while the student chose
  // Taken after the wait, so it is the form that stands once the reading has ended, and held from
  // here on, because ui.form may be another one before the files are ready.
  const { form } = ui
  // Asked anew each time: documents come and go while a file is prepared.
  const room = () => Math.max(0, MAX_EXEMPTION_MEDIA_ITEMS - exemptionProofCount(app, form))
  // A counter and not a flag, since batches can overlap: two choices bring it to 2, the first to
  // finish leaves 1, and the spinner stays until it is back at 0.
  ui.arriving += 1
  app.render()
  await oneByOne(async () => {
    const { proofs, refused, notice } = await intake(room)
    // Overwrites the earlier notice even when there is nothing to say, so an old message does not
    // outlive a new batch.
    form.notice = notice
    // A refusal does not end the batch: files accepted alongside the refused ones still join the
    // form below.
    if (refused) {
      ui.refused += 1
      ui.refusal = notice
    }
    if (proofs.length === 0) return
    form.proofs.push(...proofs)
    if (ui.errorField === 'proofs') ui.errorField = null
    // The form is passed along explicitly, because ui.form may by now be a different one from that
    // which received the files.
    persistApplication(app, ui, form)
  })
  ui.arriving -= 1
  if (app.ui.exemption === ui) app.render()
}

/**
 * Nothing can be chosen during sending. The action named here is the one that later receives the
 * chosen files.
 */
function pick(app: App, action: string, attributes: Parameters<typeof chooseFiles>[2]) {
  if (!exemptionState(app).submitting) chooseFiles(app, action, attributes)
}

export const exemptionDocumentActions: ActionTable = {
  'exemption.takePhoto': (app) =>
    pick(app, 'exemption.photoPicked', {
      accept: 'image/jpeg,image/png,image/webp',
      capture: 'environment',
    }),
  'exemption.choosePhotos': (app) =>
    pick(app, 'exemption.photosPicked', { accept: 'application/pdf,image/*', multiple: '' }),
  'exemption.photoPicked'(app, element) {
    // The camera path takes just the first file, and a chooser closed without a choice changes
    // nothing.
    const [file] = filesOf(element)
    if (file) return add(app, (room) => takePhoto(file, room))
  },
  'exemption.photosPicked'(app, element) {
    const files = filesOf(element)
    if (files.length > 0) return add(app, (room) => takeChosen(files, room))
  },
  'exemption.removeProof'(app, { dataset }) {
    const ui = exemptionState(app)
    const { form } = ui
    const proof = form.proofs.find(({ id }) => id === dataset.proofId)
    if (ui.submitting || !proof) return
    form.proofs = form.proofs.filter((one) => one !== proof)
    // Remembers a document the server already holds. 'exemption.selectType' reads this list, and
    // without it would bring the removed document back when it fills the form from the draft
    // again.
    if (proof.mediaId) form.removed = [...(form.removed ?? []), proof.mediaId]
    persistApplication(app, ui)
    app.render()
  },
}
