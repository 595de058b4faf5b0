import { apiFailureDialog } from '../checkin/checkin-failure'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { exerciseDateTime } from '../checkin/checkin-labels'
import { checkinContext, checkinState, originalOwnerId } from '../checkin/checkin-state'
import { ProofDraftStorageError } from '../checkin/media/checkin-drafts'
import { formatMediaSize } from '../checkin/media/media-size'
import { listPhotoOriginals, type PhotoOriginal, removePhotoOriginal } from '../checkin/media/photo-originals'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { revokeTransientBlobUrls } from '../shell/blob-urls'

/** Photos as they were taken stay on the device until the student removes them here. */
async function showOriginals(app: CheckinHost) {
  const inPlace = checkinContext(app)
  const { dialog } = app.state
  let originals: PhotoOriginal[]
  try {
    originals = await listPhotoOriginals(originalOwnerId(app))
  } catch (error) {
    if (inPlace()) apiFailureDialog(app, new ProofDraftStorageError(error))
    return
  }
  if (!inPlace() || app.state.dialog !== dialog) return
  const ui = checkinState(app)
  revokeTransientBlobUrls(ui.originalUrls)
  ui.originalUrls = originals.map(({ blob }) => URL.createObjectURL(blob!))
  app.showDialog({
    title: tx('本机照片原图', 'Original photos on this device'),
    body: originals.length > 0 ? undefined : tx('暂无已保存原图', 'No saved originals'),
    contentHtml: html`<ul class="photo-originals">${originals.map((one, index) => row(one, ui.originalUrls![index]!))}</ul>`,
    buttons: [{ label: tx('完成', 'Done'), action: 'dialog.close' }],
  })
}

const row = (
  { id, name, savedAt, blob }: PhotoOriginal,
  address: string,
) => html`<li ${data({ draftId: id })}>
  <a href="${address}" download="${name}"><b>${name}</b><small>${formatMediaSize(blob?.size)} · ${exerciseDateTime(Date.parse(savedAt))}</small></a>
  <button type="button" class="ui-icon-btn" ${data({ action: 'checkin.originalDelete', draftId: id })} aria-label="${tx('删除本机原图', 'Delete local original')}">${icon('delete', 22)}</button>
</li>`

/** Their addresses hold the files in memory: they go with the dialog. */
export function releaseOriginals({ ui: { checkin }, state }: CheckinHost) {
  if (!checkin?.originalUrls || state.dialog) return
  revokeTransientBlobUrls(checkin.originalUrls)
  checkin.originalUrls = undefined
}

export const originalActions: CheckinActions = {
  'checkin.originals': showOriginals,
  async 'checkin.originalDelete'(app, { dataset }) {
    const { dialog } = app.state
    try {
      await removePhotoOriginal(originalOwnerId(app), dataset.draftId!)
    } catch (error) {
      return apiFailureDialog(app, new ProofDraftStorageError(error))
    }
    if (app.state.dialog === dialog) await showOriginals(app)
  },
}
