import { createRecent } from './shared-elements'
import './shared-transition.css'

export interface TransitionOptions {
  /** An element near the picture that was touched. */
  source?: HTMLElement
  /** The way back to the card. */
  reverse?: boolean
}

const entered = createRecent<true>(24)
let pictures: typeof import('./picture-transition') | undefined

/** The first view moves none. Until this has come, pages change without it. */
export async function loadPictureTransitions() {
  pictures ??= await import('./picture-transition').catch(() => undefined)
}

/** Whether a page was last entered from its card and not left again. */
export const isSharedTransitionActive = (key: string) => entered.has(key)

/** Ends the flight on screen at once and puts everything in its place. */
export const cancelSharedTransition = () => pictures?.cancelFlight()

/** Changes the page while the picture named by the key moves from card to page, or back. */
export function startSharedTransition(key: string, update: () => void, options: TransitionOptions = {}) {
  if (options.reverse) entered.delete(key)
  else entered.set(key, true)
  if (pictures) return pictures.startPictureTransition(key, update, options)

  loadPictureTransitions()
  update()
}
