/*
 * Wires the settings dialog to its buttons. However it is closed, the dialog's own close event
 * resets the opener's state and calls invalidate, so ways of closing need only call close().
 */
import { decoratePageIcons } from '../shared/icons'
import { byId } from '../shared/page'

/** Opens and closes the map's settings; what they do belongs to those whose settings they are. */
export function createMapSettingsDialog({ invalidate }: { invalidate(): void }) {
  const dialog = byId<HTMLDialogElement>('map-settings-dialog')
  const opener = byId('open-map-settings')
  decoratePageIcons()

  opener.addEventListener('click', () => {
    dialog.showModal()
    opener.setAttribute('aria-expanded', 'true')
  })
  dialog.addEventListener('close', () => {
    opener.setAttribute('aria-expanded', 'false')
    invalidate()
  })
  // A click on the backdrop has the dialog as its target, but so does one on its padding; only the
  // position tells them apart.
  dialog.addEventListener('click', (event) => {
    if (event.target !== dialog) return
    const { left, right, top, bottom } = dialog.getBoundingClientRect()
    const { clientX: x, clientY: y } = event
    if (x < left || x > right || y < top || y > bottom) dialog.close()
  })
  for (const id of ['close-map-settings', 'open-reference-map']) {
    byId(id).addEventListener('click', () => dialog.close())
  }
  byId('place-filters').addEventListener('toggle', invalidate)
}
