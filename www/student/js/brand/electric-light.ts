/*
 * Paints moving arcs on a canvas inside the mark and then cuts them to the shape of the logo.
 * Nothing is drawn before the logo has loaded; from then on an observer starts the loop when the
 * mark comes into sight and stops it when it leaves. Each frame reads the shared look, which
 * update may replace, and the brightness that the pointer adds. The returned function ends the
 * loop, the observer and the listener and removes the canvas.
 */
import type { ElectricAppearance, ElectricDisposer, ElectricOptions } from './electric-brand'

/** Enough for light that glides, and easy on a phone's battery. */
const FRAME_MS = 1000 / 30

/** Light that runs along the lanes of the mark: soft bands turn around its corner, cut out by its shape. */
export function create(
  node: HTMLElement,
  { src, onRender, onError, ...given }: ElectricOptions,
): ElectricDisposer {
  let look: ElectricAppearance = given
  let frame = 0
  let pause: ReturnType<typeof setTimeout> | undefined
  let pointer = 0
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')
  const shape = new Image()
  const stopping = new AbortController()

  function measure() {
    // A ratio of 3 counts as 2, so a mark 100 pixels wide gets a canvas of 200. The size is set
    // only when it differs, because setting it clears the canvas and its state.
    const scale = Math.min(devicePixelRatio || 1, 2)
    const width = Math.round(canvas.clientWidth * scale)
    const height = Math.round(canvas.clientHeight * scale)
    if (canvas.width !== width) canvas.width = width
    if (canvas.height !== height) canvas.height = height
    return width > 0 && height > 0
  }

  function draw(now: number) {
    // Whoever asks for every frame keeps the whole page at work, drawn or not.
    pause = setTimeout(() => {
      // About 25 ms of waiting plus the next frame of a 60 Hz screen comes to roughly 33 ms.
      frame = requestAnimationFrame(draw)
    }, FRAME_MS - 8)
    if (!measure()) return
    const { width, height } = canvas
    const side = Math.min(width, height)
    const time = (now / 1000) * look.speed
    // The product of the sines lies within -1 and 1, so a flicker of 0.1 keeps this between 0.9
    // and 1.
    const flicker = 1 - look.flicker * (0.5 + 0.5 * Math.sin(time * 7.3) * Math.sin(time * 3.1))

    context!.globalCompositeOperation = 'source-over'
    context!.clearRect(0, 0, width, height)
    context!.lineCap = 'round'
    for (let strand = 0; strand < look.strands; strand += 1) {
      // Spreads the strands outwards: three of them get about 0.34, 0.55 and 0.75.
      const lane = 0.34 + (strand / look.strands) * 0.62
      // Runs from -0.3 to 1.3 quarter turns, starting before the visible corner and ending beyond
      // it. At speed 1.55 one run takes about 3.6 seconds.
      const head = ((time * 0.18 + strand / look.strands) % 1) * 1.6 - 0.3
      const wobble =
        look.bend * Math.sin(time + strand * 2) + look.crackle * 0.2 * Math.sin(time * 5 + strand)
      const from = Math.PI + head * (Math.PI / 2) + wobble
      const path = new Path2D()
      path.arc(width / 2 + side / 2, height / 2 + side / 2, side * lane * 1.3, from, from + look.arcs + 0.25)
      stroke(path, look.glowColor, side * look.thickness * (1 + look.glow), 0.5 * look.glow * flicker)
      stroke(path, look.color, side * look.thickness * 0.6, Math.min(1, look.intensity * flicker + pointer))
    }
    // The last stroke left its own alpha behind; with it, the cut below would fade the light as
    // well.
    context!.globalAlpha = 1
    context!.globalCompositeOperation = 'destination-in'
    context!.drawImage(shape, (width - side) / 2, (height - side) / 2, side, side)
    onRender()
  }

  function stroke(path: Path2D, colour: string, width: number, alpha: number) {
    context!.strokeStyle = colour
    context!.lineWidth = width
    context!.globalAlpha = Math.min(1, alpha)
    context!.stroke(path)
  }

  function follow({ clientX, clientY }: PointerEvent) {
    const { left, top, width, height } = node.getBoundingClientRect()
    // Distance beyond half the width, negative inside the mark. With radius 30 and intensity 0.55,
    // a pointer 15 pixels outside adds 0.275.
    const away = Math.hypot(clientX - left - width / 2, clientY - top - height / 2) - width / 2
    pointer =
      away < look.cursorRadius ? look.cursorIntensity * (1 - Math.max(0, away) / look.cursorRadius) : 0
  }

  function rest() {
    clearTimeout(pause)
    cancelAnimationFrame(frame)
  }
  /** A mark that nobody sees costs nothing: one is there, hidden, through a whole exercise. */
  const sight = new IntersectionObserver((changes) => {
    // Any waiting frame is dropped first, or a second report of being in sight would start a
    // second loop.
    rest()
    if (changes.at(-1)!.isIntersecting) frame = requestAnimationFrame(draw)
  })

  shape.onload = () => {
    // The picture may arrive after the light was disposed of; observing then would start it again.
    if (!stopping.signal.aborted) sight.observe(node)
  }
  shape.onerror = onError
  shape.src = src
  // Put off until create has returned, so that the caller already holds the disposer when the
  // error reaches it.
  if (!context) queueMicrotask(onError)
  node.append(canvas)
  if (look.interactive) {
    window.addEventListener('pointermove', follow, { passive: true, signal: stopping.signal })
  }

  return Object.assign(
    () => {
      stopping.abort()
      sight.disconnect()
      rest()
      canvas.remove()
    },
    {
      update(next: ElectricAppearance) {
        // Takes effect with the next frame, except for interactive, which is read once at
        // creation.
        look = next
      },
    },
  )
}
