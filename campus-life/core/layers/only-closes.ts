/** The finger that puts a menu away by a press beside it doesn't also press what lies there. */
export function onlyCloses({ pointerType }: PointerEvent) {
  if (pointerType === 'mouse') return
  const over = new AbortController()
  const options = { capture: true, signal: over.signal }
  window.addEventListener(
    'click',
    (event) => {
      event.preventDefault()
      event.stopPropagation()
      over.abort()
    },
    options,
  )
  // it scrolled, or no click came of it
  for (const type of ['pointercancel', 'pointerdown']) {
    window.addEventListener(type, () => over.abort(), options)
  }
}
