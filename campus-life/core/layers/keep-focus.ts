import { controlsIn, isFocusLost } from './focus'

const LOADING = '[aria-busy="true"], .loading-text, .ui-wait, .ui-skel'
const DIALOG = '[role="dialog"], dialog'
/** Given the focus without being asked for, these would open a phone's keyboard. */
const WORDS = 'input:not([type="checkbox"]), textarea'

/**
 * A control that is locked or goes away when it is pressed takes the keyboard's focus with it. The focus comes back
 * once the control works again; if it has gone, to what now stands in its place. Whoever went elsewhere stays there,
 * and a screen that gives the focus away by itself comes first.
 */
export function keepFocus() {
  let held: HTMLElement | null = null
  let wait = 0
  /** Where the focus was last, in the page and in each dialog above it. The browser moves ranges with their text. */
  let places: { layer: Element; place: Range }[] = []
  /** Given the focus after a press by mouse, which nobody sees. */
  let unseen: HTMLElement | undefined

  document.addEventListener('focusin', ({ target }) => {
    held = target as HTMLElement
    unseen = undefined
    const layer = held.closest(DIALOG) ?? document.body
    const place = document.createRange()
    place.selectNode(held)
    places = [...places.filter((one) => one.layer !== layer && one.layer.isConnected), { layer, place }]
  })
  // once the page is drawn it is clear whether somebody left the control, or the control went
  document.addEventListener('focusout', ({ target }) =>
    queueMicrotask(() => {
      if (held === target && held?.isConnected && !held.matches(':disabled, [inert] *')) held = null
    }),
  )

  new MutationObserver(() => {
    if (!held || !isFocusLost()) return
    clearTimeout(wait)
    if (!held.isConnected) wait = window.setTimeout(findPlace, 300)
    else if (!held.matches(':disabled')) held.focus({ preventScroll: true })
  }).observe(document.body, { subtree: true, childList: true, attributeFilter: ['disabled'] })

  // who goes on from a control that stays locked goes on from its place: the browser steps from the one behind it
  document.addEventListener(
    'keydown',
    (event) => {
      const { key, shiftKey, repeat } = event
      // held down, it would press whatever gets the focus next
      if (key === 'Enter' && repeat && held?.matches('a, button')) event.preventDefault()
      // meant for the page, to scroll it, and not for the next row
      if (key === ' ' || key === 'Enter') unseen?.blur()
      if (key !== 'Tab' || !held?.isConnected || !isFocusLost()) return
      const controls = controlsIn(held.closest(DIALOG) ?? document.body, { more: true })
      const after = controls.filter(
        (one) => held!.compareDocumentPosition(one) & Node.DOCUMENT_POSITION_FOLLOWING,
      )
      const behind = shiftKey ? after[0] : controls.at(-after.length - 1)
      behind?.focus({ preventScroll: true })
    },
    true,
  )

  function findPlace() {
    const last = places.findLast(({ layer }) => layer.isConnected)
    if (last && held?.isConnected === false && isFocusLost()) {
      const control = controlBeside(last.place, held)
      control?.focus({ preventScroll: true })
      if (!control?.matches(':focus-visible')) unseen = control
    }
  }
}

/**
 * The same control in the next row or the one before, or what is as near as there is any. Nothing yet while the rows
 * are being read.
 */
function controlBeside({ startContainer, startOffset }: Range, gone: HTMLElement) {
  const isSame = (one: HTMLElement) =>
    one.className === gone.className && one.textContent === gone.textContent
  let box = startContainer as Element | null
  let at = startOffset
  while (box) {
    const controls = controlsIn(box).filter((one) => !one.matches(WORDS))
    const rows = [...box.childNodes]
    for (const row of [...rows.slice(at), ...rows.slice(0, at).reverse()]) {
      const here = controls.filter((one) => row.contains(one))
      if (here.length > 0) return here.find(isSame) ?? here[0]
    }
    if (box.querySelector(LOADING)) return
    at = [...(box.parentNode?.childNodes ?? [])].indexOf(box)
    box = box.parentElement
  }
}
