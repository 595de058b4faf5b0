import type { App } from './contract'

/** A sub-screen, the sheet and a question lie over each other; each gives the focus back to what opened it. */
export function createLayerFocus({ state }: App) {
  const openers: (() => void)[] = []

  return {
    follow(viewport: HTMLElement, putBack: () => void) {
      const { subScreen, notificationSheetOpen, dialog } = state
      const depth = [subScreen, notificationSheetOpen, dialog].filter(Boolean).length
      if (depth < openers.length) openers.splice(depth)[0]!()
      while (openers.length < depth) openers.push(putBack)

      const top = dialog ? '.dialog' : notificationSheetOpen ? '[role="dialog"]' : null
      const layer = top && viewport.querySelector(top)
      if (layer && !layer.contains(document.activeElement)) {
        layer.querySelector('button')?.focus({ preventScroll: true })
      }
    },
  }
}
