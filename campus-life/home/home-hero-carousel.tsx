/*
 * Draws one photograph at rest and two while one fades into the next. The indexes live in one
 * state value, so current and previous change together. Once a photograph has loaded, and while
 * autoplay is on and the page is in view, startRotation picks the next index, and onChange moves
 * the current one to previous. A second effect then drops previous after the fade, which leaves a
 * single layer.
 */
import { useEffect, useRef, useState } from 'react'
import { HOME_PHOTO_AVIF_SRCSET, HOME_PHOTO_SIZES } from '../core'
import { HERO_PHOTOS, heroPhotoSources } from './hero-photos'
import { startRotation } from './hero-rotation'

/**
 * Milliseconds for which the outgoing photograph stays mounted beside the new one.
 */
const fade = 900

function usePageVisible() {
  const [visible, setVisible] = useState(() => !document.hidden)
  useEffect(() => {
    const look = () => setVisible(!document.hidden)
    document.addEventListener('visibilitychange', look)
    return () => document.removeEventListener('visibilitychange', look)
  }, [])
  return visible
}

/** The campus behind the greeting; it changes slowly, and only where that costs nobody anything. */
export function HomeHeroCarousel({ autoplay }: { autoplay: boolean }) {
  const [shown, setShown] = useState<{ current: number; previous?: number }>({ current: 0 })
  const [loaded, setLoaded] = useState(false)
  const visible = usePageVisible()
  const firstUrl = useRef('')
  // One set is handed to every rotation, so what it holds outlasts the restarts that follow each
  // change of photograph.
  const failed = useRef(new Set<number>())
  const { current, previous } = shown

  useEffect(() => {
    // A hidden page stops the rotation through the cleanup that startRotation returns, and coming
    // back into view starts a new one.
    if (!autoplay || !visible || !loaded) return
    return startRotation({
      current,
      failed: failed.current,
      firstUrl: firstUrl.current,
      onChange: (next) => setShown({ current: next, previous: current }),
    })
  }, [autoplay, current, loaded, visible])

  useEffect(() => {
    if (previous === undefined) return
    // Leaving previous out ends the fade. If the photograph changes again sooner, the cleanup
    // cancels this timer, so it can't put an older index back.
    const timer = setTimeout(() => setShown({ current }), fade)
    return () => clearTimeout(timer)
  }, [current, previous])

  // The newer layer comes second in the document. Keys by index let React keep the element of the
  // outgoing photograph instead of loading it anew.
  const layers = previous === undefined ? [current] : [previous, current]
  return (
    <div className="cw-scene" aria-hidden="true" data-photo-count={HERO_PHOTOS.length}>
      {layers.map((index) => {
        const { src, srcset, width, height } = heroPhotoSources(index)
        const entering = index === current && previous !== undefined
        const image = (
          <img
            key={index}
            className={index === previous ? 'is-previous' : entering ? 'is-active is-entering' : 'is-active'}
            src={src}
            srcSet={srcset || undefined}
            sizes={HOME_PHOTO_SIZES}
            width={width}
            height={height}
            alt=""
            decoding="async"
            loading="eager"
            fetchPriority={index === 0 ? 'high' : 'low'}
            style={{ objectPosition: HERO_PHOTOS[index]!.position }}
            onLoad={({ currentTarget }) => {
              // Photograph 0 alone has an AVIF source beside its srcset, so only the browser knows
              // which address it took.
              if (index === 0) firstUrl.current = currentTarget.currentSrc
              setLoaded(true)
            }}
          />
        )
        if (index !== 0) return image
        return (
          <picture key={index}>
            <source type="image/avif" srcSet={HOME_PHOTO_AVIF_SRCSET} sizes={HOME_PHOTO_SIZES} />
            {image}
          </picture>
        )
      })}
    </div>
  )
}
