import { mainStore, sessionAccountId } from '../data/app-stores'

const kept = new Map<string, unknown>()
let writer = sessionAccountId()

mainStore.session.subscribe(() => {
  const account = sessionAccountId()
  if (!account || account === writer) return
  writer = account
  kept.clear()
})

/**
 * What somebody was writing when the session ended. It waits in memory alone for the next time that the same account
 * opens the same form; when another one signs in, it is forgotten.
 */
export const unfinished = {
  /** For a form that closes. While its writer is signed in, closing it was meant. */
  keep(form: string, words: unknown) {
    if (!sessionAccountId()) kept.set(form, words)
  },
  take<Words>(form: string) {
    const words = kept.get(form) as Words | undefined
    kept.delete(form)
    return words
  },
}
