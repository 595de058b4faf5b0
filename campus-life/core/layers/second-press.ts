const DOUBLE = { time: 500, distance: 24 }

let last = { time: -Infinity, x: 0, y: 0 }
let hasLayerMoved = false

/** To be called when a dialog comes or goes. */
export const layerMoved = () => {
  hasLayerMoved = true
}

/**
 * Many people press everything twice. Where the first half opens or closes a dialog, the second would fall upon what
 * now lies there. Fingers give no click count on every phone, so time and place tell.
 */
export function ignoreSecondPresses() {
  const startAnew = () => {
    last.time = -Infinity
  }
  window.addEventListener('keydown', startAnew, true)
  window.addEventListener(
    'click',
    (event) => {
      const { detail, timeStamp: time, clientX: x, clientY: y } = event
      if (detail === 0) return // by keyboard, or by a script
      const isSecond = time - last.time < DOUBLE.time && Math.hypot(x - last.x, y - last.y) < DOUBLE.distance
      if (isSecond && hasLayerMoved) {
        event.preventDefault()
        event.stopPropagation()
      } else {
        last = { time, x, y }
        hasLayerMoved = false
      }
    },
    true,
  )
}
