import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import type { ProofDraft } from '../checkin/media/proof-draft'
import type { ActionElement } from '../shell/contract'
import { addDraftFromFile } from './checkin-add-photo'

const AGAIN_MS = 1000
let openedAt = Number.NEGATIVE_INFINITY

/** Opens the camera of the phone, or a choice of files elsewhere; what it brings becomes a draft. */
export function openCapture(app: CheckinHost, mode: 'photo' | 'video') {
  const now = performance.now()
  if (now - openedAt < AGAIN_MS) return // pressed twice: one photo is meant
  openedAt = now
  const type = mode === 'video' ? 'video' : 'image'
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept: `${type}/*`, hidden: true })
  input.setAttribute('capture', 'environment')
  const close = () => {
    input.remove()
    openedAt = Number.NEGATIVE_INFINITY
  }
  input.addEventListener('cancel', close)
  input.addEventListener('change', () => {
    takeFile(app, input, type)
    close()
  })
  document.body.append(input) // beside the viewport: nothing that is drawn meanwhile takes it away
  input.click()
}

function takeFile(app: CheckinHost, input: HTMLInputElement, type: ProofDraft['type']) {
  const file = input.files?.[0]
  input.value = '' // the same file may be chosen again
  if (file) void addDraftFromFile(app, file, type)
}

export const captureActions: CheckinActions = {
  'checkin.capturePhoto': (app) => openCapture(app, 'photo'),
  'checkin.captureVideo': (app) => openCapture(app, 'video'),
  // For a page that has inputs of its own.
  'checkin.nativePhoto': (app, input: ActionElement & HTMLInputElement) => takeFile(app, input, 'image'),
  'checkin.nativeVideo': (app, input: ActionElement & HTMLInputElement) => takeFile(app, input, 'video'),
}
