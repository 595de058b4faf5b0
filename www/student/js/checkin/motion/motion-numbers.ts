/*
 * Shows a changed number by rolling its digits from old to new. updateNumber writes the final text
 * first and adds the rolling cells only if connectNumbers has tied the enclosing page to a context
 * and motion is allowed.
 */
import { canAnimate, cancelEffect, type MotionContext, play } from './motion-effects'

const roots = new WeakMap<Element, MotionContext>()
export const connectNumbers = (root: HTMLElement, context: MotionContext) => roots.set(root, context)

const hasDigit = (text: string) => /\d/.test(text)

function span(name: string, text = '') {
  const element = document.createElement('span')
  element.className = name
  element.textContent = text
  return element
}

/** Digits that changed roll; the text itself is right from the first moment on. */
export function updateNumber(element: HTMLElement, value: string | number, previous?: string) {
  const next = String(value)
  const old = previous ?? element.dataset.motionValue ?? element.textContent ?? ''
  if (old === next) return
  cancelEffect(element)
  element.dataset.motionValue = next
  element.textContent = next
  const context = roots.get(element.closest('[data-checkin-page]')!)
  if (!context || !canAnimate(context.root) || !hasDigit(old) || !hasDigit(next)) return

  const visual = span('checkin-number-visual')
  visual.setAttribute('aria-hidden', 'true')
  const before = [...old].filter(hasDigit)
  // Digits are paired from the right: from 98 to 102 the 2 replaces the 8 and the 0 the 9, while
  // the 1 has no partner and just stands there.
  const cells = [...next].reverse().map((character) => {
    if (!hasDigit(character)) return document.createTextNode(character)
    const cell = span('checkin-number-cell')
    const digit = span('', character)
    cell.append(digit)
    const gone = before.pop()
    if (gone !== undefined && gone !== character) {
      const last = span('checkin-number-old', gone)
      cell.append(last)
      play(digit, { translateY: ['90%', '0%'], opacity: [0, 1], duration: 220 }, context)
      play(last, { translateY: ['0%', '-90%'], opacity: [1, 0], duration: 220 }, context)
    }
    return cell
  })
  visual.append(...cells.reverse())
  element.replaceChildren(span('checkin-motion-sr', next), visual)
  // Opacity stays at 1, so this is a timer: it outlasts the rolls of 220 ms and then puts plain
  // text back, unless a newer value has come.
  play(element, { opacity: [1, 1], duration: 230 }, context, () => {
    if (element.dataset.motionValue === next) element.textContent = next
  })
}
