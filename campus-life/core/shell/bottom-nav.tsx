/*
 * Draws the phone's navigation bar and moves the mark of the active entry with a spring. React
 * renders the links and the active index; a layout effect then makes the spring jump, slide or
 * stop. The spring reports position and velocity to `draw`, which writes styles straight to the
 * elements, so a moving mark causes no renders. Positions count entries from 0, and an index of -1
 * means that none is active.
 */
import { type CSSProperties, memo, useLayoutEffect, useRef, useState } from 'react'
import { Link } from 'react-router'
import { createSpring } from '../layers/spring'
import { Icon } from '../looks/icon'
import { useUiLanguage } from '../looks/use-device-preferences'
import { MOTION_TOKENS } from '../moving/motion-tokens'
import { translate } from '../words/language'
import './bottom-nav.css'

export interface StudentNavEntry {
  path: string
  label: string
  /** A path out of `icons`. */
  icon: string
}

/** The bar at the foot of a phone. A drop slides to the chosen entry, flatter the faster it goes. */
export const StudentBottomNav = memo(function StudentBottomNav({
  items,
  activeIndex,
  reducedMotion,
}: {
  items: readonly StudentNavEntry[]
  activeIndex: number
  reducedMotion: boolean
}) {
  useUiLanguage()
  const nav = useRef<HTMLElement>(null)
  // The initializer runs once per mount, so later renders keep the same spring and its motion.
  // With no active entry it starts at 0.
  const [spring] = useState(() =>
    createSpring(
      Math.max(0, activeIndex),
      MOTION_TOKENS.selectionSpring,
      (position, velocity) => {
        if (nav.current) draw(nav.current, position, velocity)
      },
      0.002,
    ),
  )

  // biome-ignore lint/correctness/useExhaustiveDependencies: another number of entries is drawn anew as well
  useLayoutEffect(() => {
    // Stopping alone would leave the last link highlighted, so the links are drawn once more. By
    // now React has written the new index to the element, where `draw` reads it.
    if (activeIndex < 0) {
      spring.stop()
      if (nav.current) draw(nav.current, spring.get(), 0)
      return
    }
    // On mount the spring already stands at the active entry, so the mark appears there instead of
    // sliding in.
    if (reducedMotion || spring.get() === activeIndex) spring.jump(activeIndex)
    else spring.animate(activeIndex)
  }, [spring, activeIndex, reducedMotion, items.length])
  useLayoutEffect(() => () => spring.stop(), [spring])

  return (
    <nav
      ref={nav}
      className={`v2-mobile-nav student-fluid-nav ui-nav ui-glass is-phone-only${reducedMotion ? ' is-reduced-motion' : ''}`}
      aria-label={translate('手机主导航')}
      data-active-index={activeIndex}
      style={{ '--entries': items.length } as CSSProperties}
    >
      {activeIndex >= 0 && (
        <span className="ui-nav-mark" aria-hidden="true">
          <i />
        </span>
      )}
      {items.map(({ path, label, icon }, index) => (
        <Link
          key={path}
          to={path}
          className={index === activeIndex ? 'is-active' : undefined}
          aria-current={index === activeIndex ? 'page' : undefined}
        >
          <Icon of={icon} size={20} />
          <span>{translate(label)}</span>
        </Link>
      ))}
    </nav>
  )
})

/** Writes the position to the page without drawing anything again. */
function draw(nav: HTMLElement, position: number, velocity: number) {
  const hasActive = nav.dataset.activeIndex !== '-1'
  nav.querySelectorAll('a').forEach((link, index) => {
    // Falls from 1 on the entry to 0 half an entry away. At position 1.25, entry 1 gets 0.5 and
    // entry 2 gets 0.
    const selection = hasActive ? Math.max(0, 1 - 2 * Math.abs(position - index)) : 0
    link.style.setProperty('--student-nav-selection', String(selection))
  })
  const mark = nav.querySelector<HTMLElement>('.ui-nav-mark')
  const drop = mark?.querySelector('i')
  if (!mark || !drop) return
  const speed = Math.abs(velocity)
  // Each effect grows with speed up to a cap. At speed 5 the drop is 1.06 wide and 0.98 high with
  // a radius of 21px; the limits are 1.14, 0.955 and 24px.
  const stretch = 1 + Math.min(0.14, speed * 0.012)
  const squash = 1 - Math.min(0.045, speed * 0.004)
  // Percentages refer to the mark's own width, so it has to be as wide as one entry for position 2
  // to land on the third.
  mark.style.transform = position === 0 ? 'none' : `translateX(${position * 100}%)`
  drop.style.transform = speed === 0 ? 'none' : `scaleX(${stretch}) scaleY(${squash})`
  drop.style.borderRadius = `${19 + Math.min(5, speed * 0.4)}px`
}
