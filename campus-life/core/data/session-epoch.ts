import { newId } from './new-id'

export const EPOCH_KEY = 'quelmaris.session-epoch'

/** Changes with every sign-in and sign-out, so that other tabs notice. */
export function readEpoch() {
  try {
    return localStorage.getItem(EPOCH_KEY)
  } catch {
    return null
  }
}

export function writeEpoch() {
  try {
    localStorage.setItem(EPOCH_KEY, newId())
  } catch {
    // Without storage there is no other tab to tell.
  }
}
