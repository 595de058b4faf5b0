/**
 * Many people press everything twice. The second half isn't meant for the dialog that the first has opened, nor for
 * what lay behind the one that it has closed.
 */
export function ignoreSecondPresses() {
  let last = { time: -Infinity, x: 0, y: 0, dialog: null as Element | null }
  addEventListener('keydown', () => (last.time = -Infinity), true)
  addEventListener(
    'click',
    (event) => {
      const { detail, timeStamp: time, clientX: x, clientY: y, target } = event
      if (detail === 0) return // by keyboard or by a script
      const dialog = (target as Element).closest('dialog')
      const isSecond = (detail > 1 || time - last.time < 500) && Math.hypot(x - last.x, y - last.y) < 24
      if (isSecond && dialog !== last.dialog) {
        event.preventDefault()
        event.stopPropagation()
      } else last = { time, x, y, dialog }
    },
    true,
  )
}
