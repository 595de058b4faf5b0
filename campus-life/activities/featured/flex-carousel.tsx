/*
 * Renders a focusable region, hands its div to an imperative carousel and lays the caption and the
 * live text over it. The carousel is made once on mount and reports back through state setters:
 * the current index, the arrival and the focus. Every render sends the options down again, while
 * the pictures go down only when their addresses change. The effects run in the order they are
 * written, so the carousel is made before it is first configured and filled.
 */
import { useEffect, useRef, useState } from 'react'
import { type Carousel, createCarousel } from './carousel'
import { CarouselDigits } from './carousel-digits'
import { type CarouselItem, type FlexCarouselProps, lensOf, usualOptions } from './carousel-options'
import { DEMO_ITEMS } from './demo-items'
import { clamp } from './easing'
import './flex-carousel.css'

const labelOf = ({ title, alt }: CarouselItem, position: number) => title || alt || `Image ${position}`

/** An endless strip of pictures behind a liquid lens, moved by hand, wheel and keyboard. */
export function FlexCarousel(props: FlexCarouselProps) {
  const items = props.items?.length ? props.items : DEMO_ITEMS
  // An option passed as undefined would otherwise overwrite its usual value in the spread below.
  const given = Object.entries(props).filter(([, value]) => value !== undefined)
  const options = { ...usualOptions, ...Object.fromEntries(given) }
  const container = useRef<HTMLDivElement>(null)
  const carousel = useRef<Carousel>(undefined)
  const [current, setCurrent] = useState(0)
  const [arrived, setArrived] = useState(false)
  const [focused, setFocused] = useState(false)

  useEffect(() => {
    const created = createCarousel(container.current!, {
      current: setCurrent,
      arrived: () => setArrived(true),
      focused: setFocused,
    })
    carousel.current = created
    return () => created?.dispose()
  }, [])
  // Without a dependency list this runs after each render, because options is a new object every
  // time.
  useEffect(() => carousel.current?.configure(options, lensOf(options.preset, props)))
  const addresses = items.map(({ src }) => src).join('|')
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same pictures in a new list are the same strip
  useEffect(() => carousel.current?.setItems(items), [addresses])

  // When the list shrinks, current may still point past its end: with 3 items left, 5 becomes 2.
  const index = Math.min(current, items.length - 1)
  const item = items[index]!
  const label = labelOf(item, index + 1)
  // Half the card height as a percentage: a cardHeight of 0.6 gives 30%.
  const half = `${clamp(options.cardHeight, 0.05, 1) * 50}%`
  return (
    <div
      ref={container}
      role="region"
      aria-roledescription="carousel"
      aria-label="Image carousel"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: arrows move the strip
      tabIndex={0}
      className={`flex-carousel ${props.className ?? ''}`.trim()}
      style={{ '--flex-carousel-half': half, ...props.style } as React.CSSProperties}
    >
      {options.captions && arrived && (
        <div className="flex-carousel__caption" aria-hidden="true">
          <span key={index} className="flex-carousel__title">
            {item.title || item.alt}
            {item.subtitle && <span className="flex-carousel__subtitle">{item.subtitle}</span>}
          </span>
          <span className="flex-carousel__count" data-hidden={focused || undefined}>
            <CarouselDigits value={index + 1} />
            <span className="flex-carousel__slash">/</span>
            {String(items.length).padStart(2, '0')}
          </span>
        </div>
      )}
      <span className="flex-carousel__live" aria-live="polite" aria-atomic="true">
        {`${label}, ${index + 1} of ${items.length}`}
      </span>
    </div>
  )
}
