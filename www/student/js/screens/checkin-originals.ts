/*
 * Lists the photo originals kept on this device in a dialog, lets the student delete them one by
 * one, and frees their blob URLs. One object in the check-in state holds the rows and the dialog
 * last drawn from them. Each photo read, and each deletion, changes the rows and draws a new
 * dialog. Comparing that dialog with the one on screen tells late results whether the list is
 * still open.
 */
import { apiFailureDialog } from '../checkin/checkin-failure'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { exerciseDateTime } from '../checkin/checkin-labels'
import {
  checkinState,
  originalOwnerId,
  type ShownOriginal,
  type ShownOriginals,
} from '../checkin/checkin-state'
import { ProofDraftStorageError } from '../checkin/media/checkin-drafts'
import { formatMediaSize } from '../checkin/media/media-size'
import { listPhotoOriginals, removePhotoOriginal } from '../checkin/media/photo-originals'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { revokeTransientBlobUrls } from '../shell/blob-urls'
import { spinner } from '../ui'

/** Photos as they were taken stay on the device until the student removes them here. */
async function showOriginals(app: CheckinHost) {
  // Put into the state before reading starts, so that a deletion and the final release work on the
  // same rows that the reader fills.
  const shown: ShownOriginals = { rows: [], isReading: true }
  checkinState(app).originals = shown
  draw(app, shown)
  // draw replaces shown.dialog each time, so this compares with the latest one by identity. It
  // relies on showDialog keeping the very object it is given.
  const isOpen = () => app.state.dialog !== null && app.state.dialog === shown.dialog
  try {
    await listPhotoOriginals(originalOwnerId(app), ({ id, name, savedAt, blob }) => {
      // Checked before a URL is created: one made after closing would belong to a list that is no
      // longer shown.
      if (!isOpen()) return false
      // An entry without a blob still gets a row, with an empty address and no size, so it can be
      // deleted.
      shown.rows.push({ id, name, savedAt, size: blob?.size, url: blob ? URL.createObjectURL(blob) : '' })
      draw(app, shown)
      return true
    })
  } catch (error) {
    // A failure is reported just while the list is open; after that it would interrupt something
    // else.
    if (isOpen()) apiFailureDialog(app, new ProofDraftStorageError(error))
    return
  }
  if (!isOpen()) return
  shown.isReading = false
  draw(app, shown)
}

function draw(app: CheckinHost, shown: ShownOriginals) {
  const { rows, isReading } = shown
  // The "no originals" text waits until reading has ended, since an empty list before that proves
  // nothing.
  shown.dialog = {
    title: tx('本机照片原图', 'Original photos on this device'),
    body: isReading || rows.length > 0 ? undefined : tx('暂无已保存原图', 'No saved originals'),
    contentHtml: html`<ul class="photo-originals">${rows.map((one) => row(one, isReading))}</ul>${isReading && spinner(20)}`,
    buttons: [{ label: tx('完成', 'Done'), action: 'dialog.close' }],
  }
  app.showDialog(shown.dialog)
}

/** While more are read the rows move up: a press would remove another photo than the one that was aimed at. */
const row = (
  { id, name, savedAt, size, url }: ShownOriginal,
  isMoving: boolean,
) => html`<li ${data({ draftId: id })}>
  <a href="${url}" download="${name}"><b>${name}</b><small>${formatMediaSize(size)} · ${exerciseDateTime(Date.parse(savedAt))}</small></a>
  <button type="button" class="ui-icon-btn" ${data({ action: 'checkin.originalDelete', draftId: id })} aria-label="${tx('删除本机原图', 'Delete local original')}"${isMoving && ' disabled'}>${icon('delete', 22)}</button>
</li>`

/** Their addresses hold the files in memory: they go with the dialog. */
export function releaseOriginals({ ui: { checkin }, state }: CheckinHost) {
  // Does nothing while a dialog is up, as its links may still need the URLs. They are revoked
  // before the rows are dropped, because the rows hold the addresses.
  if (!checkin?.originals || state.dialog) return
  revokeTransientBlobUrls(checkin.originals.rows)
  checkin.originals = undefined
}

export const originalActions: CheckinActions = {
  'checkin.originals': showOriginals,
  async 'checkin.originalDelete'(app, { dataset }) {
    const { originals } = checkinState(app)
    try {
      // Storage goes first: if it fails, the row stays in the list with its URL intact.
      await removePhotoOriginal(originalOwnerId(app), dataset.draftId!)
    } catch (error) {
      return apiFailureDialog(app, new ProofDraftStorageError(error))
    }
    // The dialog may have changed during the wait. The deletion stands, but there is no list to
    // redraw.
    if (!originals || app.state.dialog !== originals.dialog) return
    // Must precede the filter below, which drops the row and with it the address to revoke.
    revokeTransientBlobUrls(originals.rows.filter(({ id }) => id === dataset.draftId))
    originals.rows = originals.rows.filter(({ id }) => id !== dataset.draftId)
    draw(app, originals)
  },
}
