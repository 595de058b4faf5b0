// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import {
  captureElectricBrands,
  createElectricBrandManager,
  type ElectricOptions,
  electricBrand,
  restoreElectricBrands,
} from './electric-brand'

/**
 * Mounting is put off by a timer and then waits for the renderer; five milliseconds let both pass.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 5))

/**
 * Sets up a manager with a given create function. Motion is a plain EventTarget with a writable
 * matches, so a test can switch it and send the change itself.
 */
function page(create: (node: HTMLElement, options: ElectricOptions) => () => void) {
  const motion = Object.assign(new EventTarget(), { matches: false })
  const manager = createElectricBrandManager({
    document,
    reducedMotion: motion as unknown as MediaQueryList,
    loadRenderer: () => ({ create }),
  })
  const draw = (size: 'nav' | 'promo') => {
    // The order is that of a page being redrawn: marks are captured before innerHTML throws them
    // out, put back into the new markup, and only then synced. Syncing earlier would dispose of
    // their light.
    const living = captureElectricBrands(document)
    document.body.innerHTML = String(electricBrand('navigation-home', size))
    restoreElectricBrands(document, living)
    manager.sync()
    return document.querySelector<HTMLElement>('[data-electric-logo]')!
  }
  return { motion, manager, draw }
}

test('a mark keeps its light through a new page, until it changes its size or motion is unwanted', async () => {
  const dispose = vi.fn()
  const create = vi.fn((_node: HTMLElement, { onRender }: ElectricOptions) => {
    onRender()
    return dispose
  })
  const { motion, draw } = page(create)
  const mark = draw('nav')
  await settled()
  expect(mark.dataset.electricState).toBe('ready')
  expect(draw('nav')).toBe(mark)
  expect(create).toHaveBeenCalledOnce()

  // Another size means another class, so the old mark isn't put back: its light is disposed of and
  // a second one created.
  const larger = draw('promo')
  await settled()
  expect([larger === mark, create.mock.calls.length, dispose.mock.calls.length]).toEqual([false, 2, 1])

  motion.matches = true
  motion.dispatchEvent(new Event('change'))
  expect([larger.dataset.electricState, dispose.mock.calls.length]).toEqual(['static', 2])
})

test('a mark whose light fails stays a picture', async () => {
  const create = vi.fn(() => {
    throw new Error('no canvas')
  })
  const { draw } = page(create)
  const mark = draw('nav')
  await settled()
  // The same node returns with its failed entry still known, so create isn't tried again.
  draw('nav')
  await settled()
  expect([mark.dataset.electricState, create.mock.calls.length]).toEqual(['fallback', 1])
})
