/*
 * Opens a chat picture in a layer above the page instead of following its link. A click caught on
 * the document leads to `show`, which builds the layer, loads the picture and turns on the
 * gestures once it has loaded. `close` is the shared state: it is set only while a layer is open,
 * and the back button, Escape, the browser's Back and the close button all end there. Closing
 * removes the key listener and gives the focus back.
 */
import { isElement } from './phone-shell'
import { fitInside, fitted, type Hold, keepInside, type Point, pinch, toggleZoom } from './picture-zoom'

const patience = 15_000
const pictureData = /^data:image\/(jpeg|png|webp);base64,/i

let close: (() => void) | undefined

/** Addresses come from other people's messages, so only pictures may open. */
function mayShow(address: string) {
  // Relative addresses take the page's scheme and pass. `javascript:` is refused, as is
  // `data:image/svg+xml`, and an address that can't be parsed throws and counts as refused.
  try {
    return (
      ['http:', 'https:', 'blob:'].includes(new URL(address, location.href).protocol) ||
      pictureData.test(address)
    )
  } catch {
    return false
  }
}

document.addEventListener(
  'click',
  (event) => {
    const link = isElement(event.target) && event.target.closest<HTMLAnchorElement>('a.direct-message-image')
    if (!link) return
    // Stopped before the address is checked, so a refused one does nothing at all rather than open
    // as a link. Listening in the capture phase puts this ahead of handlers on the link itself.
    event.preventDefault()
    event.stopImmediatePropagation()
    const picture = link.querySelector('img')
    const address = picture?.currentSrc || picture?.src || link.href
    if (address && mayShow(address)) show(address)
  },
  true,
)

const backBefore = window.__koluAndroidBack
// Wraps the handler that is there when this module runs, so an open picture closes before other
// layers are asked. A handler assigned later would replace this one.
window.__koluAndroidBack = () => {
  if (!close) return backBefore?.() ?? false
  close()
  return true
}
// A browser's own Back leaves the chat, and its picture with it.
window.addEventListener('popstate', () => close?.())

function element<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  className: string,
  attributes: Record<string, string> = {},
  text = '',
) {
  const made = document.createElement(name)
  made.className = className
  made.textContent = text
  for (const [key, value] of Object.entries(attributes)) made.setAttribute(key, value)
  return made
}

function show(address: string) {
  close?.()
  // Read after the earlier layer has closed and returned the focus; otherwise it could be a button
  // that is about to disappear.
  const before = document.activeElement
  const layer = element('div', 'image-preview', {
    role: 'dialog',
    'aria-modal': 'true',
    'aria-label': '图片预览',
  })
  const stage = element('div', 'image-preview-stage')
  const picture = element('img', '', { alt: '聊天图片', draggable: 'false' })
  const status = element('div', 'image-preview-status', { role: 'status' })
  const words = element('p', '')
  const retry = element('button', '', { type: 'button' }, '重新加载')
  const leave = element(
    'button',
    'image-preview-close',
    { type: 'button', 'aria-label': '关闭图片预览' },
    '×',
  )
  stage.append(picture)
  status.append(words, retry)
  layer.append(stage, status, leave)

  const gestures = followFingers(stage, picture)
  let timer: ReturnType<typeof setTimeout>

  function load() {
    retry.hidden = true
    words.textContent = '正在加载图片…'
    clearTimeout(timer)
    timer = setTimeout(fail, patience)
    picture.src = address
  }
  // Reached through an error or after 15 seconds. The timeout doesn't stop the request, so a
  // picture that arrives late still replaces the message.
  function fail() {
    clearTimeout(timer)
    words.textContent = '图片暂时无法加载，请重试。'
    retry.hidden = false
  }
  picture.onload = () => {
    clearTimeout(timer)
    status.hidden = true
    layer.dataset.ready = ''
    // Only now does the picture have its natural size, from which the gestures work out the fitted
    // one.
    gestures.start()
  }
  picture.onerror = fail
  retry.onclick = () => {
    picture.removeAttribute('src')
    load()
  }

  function pressKey(event: KeyboardEvent) {
    if (event.key !== 'Escape' && event.key !== 'Tab') return
    event.preventDefault()
    // Together with the capture phase this keeps the page below from acting on the same key.
    event.stopImmediatePropagation()
    if (event.key === 'Escape') close?.()
    else if (document.activeElement === leave && !retry.hidden) retry.focus()
    else leave.focus()
  }

  close = () => {
    // Cleared first, so whatever asks during or after closing finds no open picture.
    close = undefined
    gestures.end()
    clearTimeout(timer)
    // A load may still finish after the layer is gone and must not start the gestures then.
    picture.onload = picture.onerror = null
    document.removeEventListener('keydown', pressKey, true)
    layer.remove()
    if (before instanceof HTMLElement && before.isConnected) before.focus({ preventScroll: true })
  }
  leave.onclick = close
  document.addEventListener('keydown', pressKey, true)
  document.body.append(layer)
  leave.focus()
  load()
}

/** One finger moves the picture, two come closer, a double tap does either. */
function followFingers(stage: HTMLElement, picture: HTMLImageElement) {
  const fingers = new Map<number, Point & { from: Point; moved: boolean }>()
  let zoom = fitted
  let hold: Hold | undefined
  let lastTap: (Point & { at: number }) | undefined
  let ready = false

  const stageSize = () => ({ width: stage.clientWidth, height: stage.clientHeight })
  const pictureSize = () =>
    fitInside({ width: picture.naturalWidth, height: picture.naturalHeight }, stageSize())

  function draw(next: typeof zoom) {
    const size = pictureSize()
    // Both sizes are unscaled; the scale comes with `next`. In the transform below, `translate`
    // stands before `scale`, so the shift counts in pixels of the stage and isn't enlarged.
    zoom = keepInside(next, size, stageSize())
    picture.style.width = `${size.width}px`
    picture.style.height = `${size.height}px`
    picture.style.transform = `translate(${zoom.x}px, ${zoom.y}px) scale(${zoom.scale})`
  }

  /** Points count from the middle of the stage. */
  function pointOf({ clientX, clientY }: PointerEvent): Point {
    const { left, top, width, height } = stage.getBoundingClientRect()
    return { x: clientX - left - width / 2, y: clientY - top - height / 2 }
  }

  function grip() {
    // A single finger stands in for both, which gives its own position as the middle and a
    // distance of 0. Without fingers there is no grip.
    const [one, two = one] = [...fingers.values()]
    return one && two
      ? {
          middle: { x: (one.x + two.x) / 2, y: (one.y + two.y) / 2 },
          distance: Math.hypot(one.x - two.x, one.y - two.y),
        }
      : undefined
  }

  // Runs whenever a finger comes or goes, so that movement counts from the present zoom and the
  // picture doesn't jump.
  function takeHold() {
    const now = grip()
    hold = now && { ...now, zoom }
  }

  stage.addEventListener('pointerdown', (event) => {
    if (!ready) return
    // Moves and the release still arrive here when the finger leaves the stage.
    stage.setPointerCapture(event.pointerId)
    const point = pointOf(event)
    // A finger that joins another counts as moved from the start, so lifting it is never taken for
    // a tap.
    fingers.set(event.pointerId, { ...point, from: point, moved: fingers.size > 0 })
    if (fingers.size > 1) {
      lastTap = undefined
      for (const finger of fingers.values()) finger.moved = true
    }
    takeHold()
  })

  stage.addEventListener('pointermove', (event) => {
    const finger = fingers.get(event.pointerId)
    if (!finger || !hold) return
    Object.assign(finger, pointOf(event))
    // Stays true once set, so a finger that returns to its starting point isn't a tap either.
    finger.moved ||= Math.hypot(finger.x - finger.from.x, finger.y - finger.from.y) > 8
    const now = grip()!
    if (fingers.size > 1) draw(pinch(hold, now))
    else {
      // Counts from the start of the hold, not from the last move: with `x` 10 at the start and
      // the middle 30 further right, the result is 40 before the limits apply.
      const { scale, x, y } = hold.zoom
      draw({ scale, x: x + now.middle.x - hold.middle.x, y: y + now.middle.y - hold.middle.y })
    }
  })

  const letGo = (event: PointerEvent) => {
    const finger = fingers.get(event.pointerId)
    if (!finger) return
    fingers.delete(event.pointerId)
    if (event.type === 'pointerup' && fingers.size === 0 && !finger.moved) tap(finger, event.timeStamp)
    takeHold()
  }
  stage.addEventListener('pointerup', letGo)
  stage.addEventListener('pointercancel', letGo)

  function tap({ x, y }: Point, at: number) {
    // Taps at 1000 and 1250 ms, 10 pixels apart, make a double tap. The first is then forgotten,
    // so a third at 1400 ms begins a new pair.
    if (lastTap && at - lastTap.at < 300 && Math.hypot(x - lastTap.x, y - lastTap.y) < 30) {
      lastTap = undefined
      draw(toggleZoom(zoom, { x, y }))
    } else {
      lastTap = { x, y, at }
    }
  }

  // A stage of another size, as after turning the phone, brings the picture back to its fitted
  // state.
  const sizes = new ResizeObserver(() => ready && draw(fitted))
  return {
    start() {
      ready = true
      draw(fitted)
      sizes.observe(stage)
    },
    end: () => sizes.disconnect(),
  }
}
