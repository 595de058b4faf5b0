/*
 * Turns scroll positions into custom properties on the bars and pictures of the student pages. A
 * scroll event notes the position and books one frame; the update in that frame writes each
 * group's values through a writer that remembers what stood there before, and aims a spring at the
 * new place of the floating parts. A mutation observer drops the cached element lists when
 * matching elements come or go. The hook attaches all this anew for each path or motion setting.
 */
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { createSpring } from '../layers/spring'
import { useDevicePreferences } from '../looks/use-device-preferences'
import { MOTION_TOKENS } from '../moving/motion-tokens'

const GROUPS = {
  toolbar: '.cw-header, .ref-header, .community-profile-top, .v2-topbar',
  hero: '.cw-scene',
  profile: '.community-profile-cover',
  glass:
    '.v2-mobile-nav, .v2-student-search-field, .v2-student-search-panel, .campus-discovery-filter-fields',
  floating: '.v2-mobile-nav, .student-timetable-launcher, .v2-floating-timetable-trigger',
}
const WATCHED = Object.values(GROUPS).join(', ')
const INNER_SURFACES = '.v2-modal, .v2-student-search-panel, .campus-discovery-filter-fields'

/** Writes custom properties only when they change, and can put back what was there before. */
function createPropertyWriter() {
  // Here before is the inline value found at the first write, and now is the last value written.
  const written = new Map<HTMLElement, Map<string, { before: string; now: string }>>()
  return {
    write(element: HTMLElement, property: string, value: string) {
      const properties = written.get(element) ?? new Map()
      written.set(element, properties)
      const last = properties.get(property)
      if (last?.now === value) return
      // Only the first write reads the element; afterwards it holds a value of ours, which must
      // not pass for the original.
      const before = last ? last.before : element.style.getPropertyValue(property)
      properties.set(property, { before, now: value })
      element.style.setProperty(property, value)
    },
    forgetGone() {
      // Without this the map would keep removed elements in memory while the page stays open.
      for (const element of written.keys()) if (!element.isConnected) written.delete(element)
    },
    restore() {
      for (const [element, properties] of written) {
        for (const [property, { before }] of properties) {
          // An empty string means that the property was not set inline, so it is removed.
          if (before) element.style.setProperty(property, before)
          else element.style.removeProperty(property)
        }
      }
    },
  }
}

/** Noted when it changes: asked at any other time, the browser lays out the whole page first. */
let y = 0

/** Bars grow denser and photographs lag a little while a student page is scrolled. */
export function attachScrollEffects(root: Element, pathname: string, reduced: boolean): () => void {
  const writer = createPropertyWriter()
  let groups: Partial<Record<keyof typeof GROUPS, HTMLElement[]>> = {}
  // The inner surface scrolled last; it stays until another one is scrolled.
  let inner: { surface: HTMLElement; top: number } | null = null
  let frame = 0

  const group = (name: keyof typeof GROUPS) => {
    groups[name] ??= [...root.querySelectorAll<HTMLElement>(GROUPS[name])]
    return groups[name]
  }
  const write = (name: keyof typeof GROUPS, property: string, value: string) => {
    for (const element of group(name)) writer.write(element, property, value)
  }
  const float = createSpring(
    0,
    MOTION_TOKENS.scrollSpring,
    (value) => write('floating', '--student-float-offset', `${value.toFixed(3)}px`),
    0.002,
  )
  // The share of a length, at most 1: part(90, 180) is 0.5. Reduced motion makes it 0.
  const part = (length: number, whole: number) => (reduced ? 0 : Math.min(1, length / whole))

  function update() {
    // Cleared first, so that the next scroll can book a frame again.
    frame = 0
    // Worked out without part, so the toolbar still follows the scroll under reduced motion.
    write('toolbar', '--student-toolbar-progress', String(Math.min(1, y / 140)))
    // At y = 160 on '/v2' this is 16 * 0.5 = 8px; elsewhere it is 0px.
    write('hero', '--student-hero-offset', `${pathname === '/v2' ? 16 * part(y, 320) : 0}px`)
    write('profile', '--student-profile-offset', `${pathname === '/v2/me' ? 12 * part(y, 280) : 0}px`)
    write('glass', '--student-liquid-progress', String(part(y, 180)))
    if (inner) writer.write(inner.surface, '--student-liquid-progress', String(part(inner.top, 180)))
    if (reduced) float.jump(0)
    else float.animate(-2 * Math.min(1, y / 240))
    writer.forgetGone()
  }
  function schedule() {
    // Frame numbers are never 0, so further scrolls before the update share the booked frame.
    frame ||= requestAnimationFrame(update)
  }

  function remember({ target }: Event) {
    // Some browsers report a negative position while the page bounces at its top.
    y = Math.max(0, window.scrollY)
    // When the page itself scrolls, the target is the document and only y changes.
    if (target instanceof Element) {
      const surface = target.closest<HTMLElement>(INNER_SURFACES)
      if (surface) inner = { surface, top: target.scrollTop }
    }
    schedule()
  }

  const observer = new MutationObserver((changes) => {
    // A change may bring in a wrapper, so what lies inside each node is checked too.
    const touches = changes.some(({ addedNodes, removedNodes }) =>
      [...addedNodes, ...removedNodes].some(
        (node) => node instanceof Element && (node.matches(WATCHED) || node.querySelector(WATCHED)),
      ),
    )
    if (!touches) return
    groups = {}
    schedule()
  })

  observer.observe(document.body, { childList: true, subtree: true })
  // Scroll events of inner elements do not bubble; only capture brings them to the window.
  window.addEventListener('scroll', remember, { capture: true, passive: true })
  // Sets the first values from y, which outlives a single attachment.
  update()

  return () => {
    // Every source of writes stops before the restore, or a late frame would write over the values
    // put back.
    window.removeEventListener('scroll', remember, { capture: true })
    observer.disconnect()
    cancelAnimationFrame(frame)
    float.stop()
    writer.restore()
  }
}

export function useStudentScrollEffects() {
  const { pathname } = useLocation()
  const { reducedMotion } = useDevicePreferences()
  useEffect(() => {
    const root = document.querySelector('.v2-app-student')
    if (root) return attachScrollEffects(root, pathname, reducedMotion)
  }, [pathname, reducedMotion])
}
