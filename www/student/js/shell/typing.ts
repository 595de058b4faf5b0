/**
 * Chinese is typed in steps that live in the field's own node; a page drawn in between would swallow them. While
 * a word is under way the page waits, and is drawn as soon as it is finished.
 */
export function createTypingGuard(resume: () => void) {
  let watched: HTMLElement | undefined
  let field: EventTarget | null = null
  let waiting = false

  function watch(viewport: HTMLElement) {
    watched = viewport
    viewport.addEventListener('compositionstart', (event) => {
      field = event.target
    })
    viewport.addEventListener('compositionend', () => {
      field = null
      if (!waiting) return
      waiting = false
      setTimeout(resume) // after the input event that brings the word
    })
  }

  return {
    holds(viewport: HTMLElement) {
      if (viewport !== watched) watch(viewport)
      waiting = field !== null && field === document.activeElement
      return waiting
    },
  }
}
