/*
 * Runs a notice that ends in one of two ways: done hides it, fail leaves a message and the reload
 * button. Until then it appears after a delay or at the first typing.
 */
import { byId } from '../shared/page'

const PATIENCE = 2500

/** Says under the search box why it finds nothing yet, or that it won't. */
export function createPlacesNotice() {
  const notice = byId('places-notice')
  const reload = notice.querySelector('button')!
  const box = byId('building-search')

  function say(text: string) {
    notice.querySelector('span')!.textContent = text
    notice.hidden = false
  }
  const sayLate = () => say('地点资料载入中…')
  const waiting = setTimeout(sayLate, PATIENCE)
  box.addEventListener('input', sayLate)
  reload.addEventListener('click', () => location.reload())

  // Both endings come through here first, or the late timer could overwrite the failure text.
  function settle() {
    clearTimeout(waiting)
    box.removeEventListener('input', sayLate)
  }
  return {
    done() {
      settle()
      notice.hidden = true
    },
    fail(text: string) {
      settle()
      reload.hidden = false
      say(text)
    },
  }
}
