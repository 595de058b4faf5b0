/*
 * Colours the controls over a profile cover so that they can be read against the part of the
 * picture behind them. The image is copied once into a small canvas, and again when it loads or
 * fails. Scrolling, resizing and theme changes only schedule tint, which maps each element onto
 * those pixels, mixes in what lies between, and lets pickCoverInk choose. The result is left in
 * CSS properties and a data attribute, which the cleanup removes.
 */
import { type RefObject, useEffect } from 'react'

type Colour = [red: number, green: number, blue: number]

/**
 * The whole picture is squeezed into a square of this size whatever its shape, so across and down
 * have to be scaled separately later.
 */
const side = 128
/**
 * Six columns by four rows make 24 samples for each element. The divisors 6 and 4 in tint must
 * change along with these lists.
 */
const columns = [0, 1, 2, 3, 4, 5]
const rows = [0, 1, 2, 3]
const paper: Record<'light' | 'dark', Colour> = { light: [250, 251, 247], dark: [24, 41, 32] }

/**
 * Undoes the sRGB curve, since brightness can only be weighed and averaged on linear values.
 */
const linear = (channel: number) => {
  const value = channel / 255
  return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
}

/** Black or white, whichever can be read better over the colours. */
export function pickCoverInk(samples: Colour[]) {
  const light = samples.map(
    ([red, green, blue]) => 0.2126 * linear(red) + 0.7152 * linear(green) + 0.0722 * linear(blue),
  )
  const mean = light.reduce((sum, one) => sum + one, 0) / (light.length || 1)
  // Compares the contrast of black and of white on the mean brightness. At 0.2 black wins with 5
  // against 4.2, at 0.1 white wins with 7 against 3. Equal contrast or no samples gives black.
  if (!light.length || (mean + 0.05) / 0.05 >= 1.05 / (mean + 0.05)) return '#000000'
  return '#ffffff'
}

const mix = (below: Colour, above: Colour, alpha: number) =>
  below.map((channel, index) => channel * (1 - alpha) + above[index]! * alpha) as Colour

function applyInk(element: HTMLElement, ink: string, isStrong = false) {
  const isWhite = ink === '#ffffff'
  // The glass behind the ink has the opposite colour. It is nearly opaque when the picture can't
  // be read and faint otherwise.
  const alpha = isStrong ? (isWhite ? 0.8 : 0.85) : 0.18
  const { style } = element
  style.setProperty('--profile-cover-ink', ink)
  style.setProperty('--profile-cover-glass', `rgb(${isWhite ? '0 0 0' : '255 255 255'} / ${alpha})`)
  style.setProperty('--profile-cover-edge', isWhite ? '#ffffff55' : '#0000001c')
  element.dataset.coverTone = isWhite ? 'light' : 'dark'
}

function readPixels(image: HTMLImageElement) {
  // A broken image also counts as complete, but its natural width is 0.
  if (!image.complete || !image.naturalWidth) return null
  const canvas = document.createElement('canvas')
  canvas.width = side
  canvas.height = side
  try {
    const surface = canvas.getContext('2d', { willReadFrequently: true })!
    surface.drawImage(image, 0, 0, side, side)
    // The browser refuses this with an exception when the image comes from another origin without
    // permission. Null then leads to the strong glass.
    return surface.getImageData(0, 0, side, side).data
  } catch {
    return null
  }
}

function barColour(bar: Element | null): [Colour, number] {
  if (!bar) return [[255, 255, 255], 0]
  // A computed `rgb(…)` has three numbers, so a missing fourth means fully opaque.
  const [red = 255, green = 255, blue = 255, alpha = 1] = (
    getComputedStyle(bar).backgroundColor.match(/[\d.]+/g) ?? []
  ).map(Number)
  return [[red, green, blue], alpha]
}

/** What lies over the cover takes the colour that can be read there, while the page scrolls and by night. */
export function useCoverTone(page: RefObject<HTMLElement | null>, cover: string) {
  useEffect(() => {
    const root = page.current
    const image = root?.querySelector<HTMLImageElement>('.profile-cover > img')
    if (!root || !image || !cover) return
    const bar = root.querySelector('.own-top')
    const tinted = [
      ...root.querySelectorAll<HTMLElement>(
        '.own-top h1, .own-top a, .profile-cover > button, .profile-cover > small',
      ),
    ]
    let pixels = readPixels(image)
    let frame = 0

    function tint() {
      frame = 0
      const isDark = document.documentElement.dataset.uiTheme === 'dark'
      const ground = paper[isDark ? 'dark' : 'light']
      const box = image!.getBoundingClientRect()
      const [colour, alpha] = barColour(bar)
      const { naturalWidth: width, naturalHeight: height } = image!
      // Follows an image that covers its box: the larger ratio fills both directions. A 2000 by
      // 1000 picture in an 800 by 500 box gets 0.5, is 1000 wide, and starts 100 to the left.
      const scale = Math.max(box.width / width, box.height / height)
      const [ox, oy] = [(box.width - width * scale) * 0.5, (box.height - height * scale) * 0.48]
      const at = (place: number, size: number) =>
        Math.min(side - 1, Math.max(0, Math.floor((place / (size * scale)) * side)))

      for (const element of tinted) {
        const own = element.getBoundingClientRect()
        const [x, y] = [own.left + own.width / 2, own.top + own.height / 2]
        // An element whose centre is off the cover takes its ink from the theme alone.
        if (x < box.left || x > box.right || y < box.top || y > box.bottom) {
          applyInk(element, isDark ? '#ffffff' : '#000000')
          continue
        }
        if (!pixels) {
          applyInk(element, '#000000', true)
          continue
        }
        const samples = columns.flatMap((column) =>
          rows.map((row) => {
            // Samples keep to the middle 70 percent across and 60 percent down, away from the
            // element's edges.
            const left = own.left + own.width * (0.15 + (0.7 * (column + 0.5)) / 6) - box.left - ox
            const top = own.top + own.height * (0.2 + (0.6 * (row + 0.5)) / 4) - box.top - oy
            // Each pixel takes four bytes, row after row.
            const index = (at(top, height) * side + at(left, width)) * 4
            const [red = 0, green = 0, blue = 0, opacity = 0] = pixels!.subarray(index, index + 4)
            const seen = mix(ground, [red, green, blue], opacity / 255)
            // The bar lies between the picture and its own children, so its colour is mixed in for
            // them alone.
            return bar?.contains(element) ? mix(seen, colour, alpha) : seen
          }),
        )
        applyInk(element, pickCoverInk(samples))
      }
    }
    const plan = () => {
      // Many scroll events within one frame lead to a single tint, which sets the number back to 0
      // so the next can be planned.
      frame ||= requestAnimationFrame(tint)
    }
    const renew = () => {
      pixels = readPixels(image)
      plan()
    }

    const sizes = new ResizeObserver(plan)
    sizes.observe(root)
    sizes.observe(image)
    const theme = new MutationObserver(plan)
    theme.observe(document.documentElement, { attributeFilter: ['data-ui-theme'] })
    image.addEventListener('load', renew)
    image.addEventListener('error', renew)
    window.addEventListener('scroll', plan, { passive: true })
    plan()
    return () => {
      cancelAnimationFrame(frame)
      sizes.disconnect()
      theme.disconnect()
      image.removeEventListener('load', renew)
      image.removeEventListener('error', renew)
      window.removeEventListener('scroll', plan)
      for (const element of tinted) {
        for (const part of ['ink', 'glass', 'edge']) element.style.removeProperty(`--profile-cover-${part}`)
        delete element.dataset.coverTone
      }
    }
  }, [page, cover])
}
