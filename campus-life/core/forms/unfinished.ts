import { useCallback, useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'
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
  /** For a form that closes. While its writer is signed in, closing it was meant, unless the form knows better. */
  keep(form: string, words: unknown, isLost = false) {
    if (isLost || !sessionAccountId()) kept.set(form, words)
  },
  take<Words>(form: string) {
    const words = kept.get(form) as Words | undefined
    kept.delete(form)
    return words
  },
}

/** The state of a form, which outlives the end of the session. */
export function useUnfinished<Words>(form: string, opened: Words) {
  const [words, setWords] = useState(opened)
  const keep = useEffectEvent(() => {
    if (words !== opened) unfinished.keep(form, words)
  })
  useEffect(() => {
    const found = unfinished.take<Words>(form)
    if (found) setWords(found)
    return () => keep()
  }, [form])
  return [words, setWords] as const
}

/** Draw the forms anew whose words wait in `kept`. */
const forms = new Set<() => void>()

function watch(draw: () => void) {
  forms.add(draw)
  return () => void forms.delete(draw)
}

/** Where an input method is at work; other words in this field would end it. */
let composing: Node | null = null
/** What is done as soon as it has ended. */
const waiting = new Set<() => void>()

function goOn() {
  if (composing?.isConnected) return
  for (const step of waiting) step()
  waiting.clear()
}
addEventListener('compositionstart', ({ target }) => {
  composing = target as Node
})
addEventListener('compositionend', () => {
  composing = null
  setTimeout(goOn) // in Firefox the field only now tells its words
})
// Before the next words are sent. No event tells that a field was closed in the middle of a word.
for (const type of ['click', 'keydown']) addEventListener(type, goOn, true)

/**
 * Words that wait until they are sent, wherever their writer goes meanwhile: for forms that close in passing, by Escape
 * or Back. A form that is opened again while its words are being sent is empty once they have arrived.
 */
export function useDraft<Words extends object>(form: string, opened: Words) {
  const words = useSyncExternalStore(watch, () => kept.get(form) as Words | undefined) ?? opened
  function write(change: Partial<Words>) {
    kept.set(form, { ...((kept.get(form) as Words | undefined) ?? opened), ...change })
    for (const draw of forms) draw()
  }
  /** For words that were sent. What somebody has typed on meanwhile stays, in a `text` without them. */
  function forget() {
    const now = kept.get(form) as { text?: string } | undefined
    if (now !== words && composing?.isConnected) return void waiting.add(forget)
    const { text: sent } = words as { text?: string }
    if (now === words) kept.delete(form)
    else if (sent && now?.text?.startsWith(sent)) {
      kept.set(form, { ...now, text: now.text.slice(sent.length).trimStart() })
    }
    for (const draw of forms) draw()
  }
  return { words, write, forget }
}

/** `useUnfinished` for a form whose fields hold their own values: what it gives is the form's `ref`. */
export const useUnfinishedFields = (name: string) =>
  useCallback(
    (form: HTMLFormElement) => {
      for (const [field, value] of unfinished.take<FormData>(name) ?? []) {
        // a field may belong to a choice that isn't made yet
        Object.assign(form.elements.namedItem(field) ?? {}, { value })
      }
      return () => unfinished.keep(name, new FormData(form))
    },
    [name],
  )
