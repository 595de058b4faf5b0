import type { ActionElement } from '../shell/contract'

interface Page {
  readonly actions: Record<string, { run(app: Page, input: ActionElement, event: Event): unknown }['run']>
}

const AGAIN_MS = 1000
let openedAt = Number.NEGATIVE_INFINITY

/**
 * Opens the camera of the phone or a choice of files; the action hears the input. That one stands beside the viewport:
 * nothing that is drawn meanwhile takes it away.
 */
export function chooseFiles(
  app: Page,
  action: string,
  attributes: { accept: string; capture?: 'environment'; multiple?: '' },
) {
  const now = performance.now()
  if (now - openedAt < AGAIN_MS) return // pressed twice: one choice is meant
  openedAt = now
  const input = document.createElement('input')
  for (const [name, value] of Object.entries({ type: 'file', hidden: '', ...attributes })) {
    input.setAttribute(name, value)
  }
  const close = () => {
    input.remove()
    openedAt = Number.NEGATIVE_INFINITY
  }
  input.addEventListener('cancel', close)
  input.addEventListener('change', (event) => {
    app.actions[action]!(app, input as HTMLElement as ActionElement, event)
    close()
  })
  document.body.append(input)
  input.click()
}

/** What an input brought. The same file may be chosen again. */
export function filesOf(element: ActionElement) {
  const input = element as HTMLElement as HTMLInputElement
  const files = [...(input.files ?? [])]
  input.value = ''
  return files
}
