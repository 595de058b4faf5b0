import type { App } from './contract'

const cameraMark = '[data-live-camera-video]'
const proofMark = '[data-proof-preview-video]'

/** A refused playback is the browser's choice; the picture stays. */
const play = (video: HTMLVideoElement) => void video.play()?.catch(() => {})

/**
 * A camera or a film must not start again because the page is drawn anew: the node of the old page takes the
 * place of its twin in the new one.
 */
export function keepVideos(app: App, viewport: HTMLElement) {
  const camera = viewport.querySelector<HTMLVideoElement>(cameraMark)
  const proof = viewport.querySelector<HTMLVideoElement>(proofMark)
  const wasPlaying = proof ? !proof.paused && !proof.ended : false
  const stream = app.ui.checkin?.liveCamera?.stream

  return function putBack() {
    const nextProof = viewport.querySelector<HTMLVideoElement>(proofMark)
    const sameProof =
      proof &&
      nextProof &&
      proof.dataset.previewId === nextProof.dataset.previewId &&
      proof.dataset.previewSource === nextProof.dataset.previewSource
    if (sameProof) {
      nextProof.replaceWith(proof)
      if (wasPlaying) play(proof)
    }
    const nextCamera = viewport.querySelector<HTMLVideoElement>(cameraMark)
    if (camera && nextCamera && stream && camera.srcObject === stream) {
      nextCamera.replaceWith(camera)
      play(camera)
    }
  }
}

const focusable = 'a, button, input, select, textarea, summary, [tabindex]'

/** Enough to find the same control again in a new page. */
const identity = ({ tagName, id, dataset }: HTMLElement) =>
  id ? `#${id}` : `${tagName} ${JSON.stringify({ ...dataset })}`

/** The control with the focus, its caret and what it had scrolled to. One that is disabled meanwhile gets it later. */
export function createFocusKeeper() {
  let waiting: (() => void) | null = null

  return function keepFocus(viewport: HTMLElement) {
    const element = document.activeElement
    const earlier = waiting
    waiting = null
    if (!(element instanceof HTMLElement) || !viewport.contains(element)) return earlier ?? (() => {})
    const key = identity(element)
    const twins = () =>
      [...viewport.querySelectorAll<HTMLElement>(focusable)].filter((one) => identity(one) === key)
    const position = twins().indexOf(element)
    const caret = caretOf(element)

    return function putBack() {
      if (viewport.contains(document.activeElement)) return // the new page has placed it already
      const twin = twins()[position]
      if (!twin) return
      if (twin.matches(':disabled')) {
        waiting = putBack
        return
      }
      twin.focus({ preventScroll: true })
      if (caret && isText(twin)) {
        twin.setSelectionRange(caret.start, caret.end, caret.direction)
        twin.scrollTop = caret.scrollTop
      }
    }
  }
}

type TextControl = HTMLInputElement | HTMLTextAreaElement

/** Some kinds of input, such as an address or a number, have no caret to read. */
const isText = (element: Element): element is TextControl =>
  (element instanceof HTMLInputElement && /^(text|search|tel|url|password)$/.test(element.type)) ||
  element instanceof HTMLTextAreaElement

function caretOf(element: HTMLElement) {
  if (!isText(element)) return null
  const { selectionStart, selectionEnd, selectionDirection, scrollTop } = element
  if (selectionStart === null) return null
  return {
    start: selectionStart,
    end: selectionEnd,
    direction: selectionDirection ?? undefined,
    scrollTop,
  }
}
