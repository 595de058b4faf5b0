/*
 * Shows skeleton tiles while loading and fades them out over the content once it is there. The
 * loading prop comes from the parent, while isShown outlasts it by the length of the fade.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { LoadingText, MOTION_TOKENS, translate, useDevicePreferences } from '../../core'
import './material-loading-swap.css'

/** Something to look at until content has come; then it fades while the content is there already. */
export function MaterialLoadingSwap({ loading, children }: { loading: boolean; children: ReactNode }) {
  const { reducedMotion } = useDevicePreferences()
  const placeholder = useRef<HTMLDivElement>(null)
  const [isShown, setShown] = useState(loading)
  // Set during the render, so the placeholder is back in the same pass and no empty frame is
  // painted.
  if (loading && !isShown) setShown(true)

  useLayoutEffect(() => {
    if (loading || !isShown) return
    const duration = reducedMotion ? 0 : MOTION_TOKENS.replace
    const fade = placeholder.current?.animate?.([{ opacity: 1 }, { opacity: 0 }], {
      duration,
      fill: 'forwards',
    })
    // Where elements can't be animated, the placeholder goes at once.
    if (!fade) return setShown(false)
    const end = () => setShown(false)
    // The promise rejects if the animation is cancelled; taking both ways keeps the placeholder
    // from staying forever.
    fade.finished.then(end, end)
  }, [loading, isShown, reducedMotion])

  return (
    <div className="loading-swap" aria-busy={loading}>
      {isShown && (
        <div ref={placeholder} className="loading-swap-placeholder" data-leaving={!loading || undefined}>
          <LoadingText value={translate('正在加载内容…')} />
          {[1.25, 1, 0.8, 1.25].map((ratio, position) => (
            <i key={position} className="ui-skel" style={{ aspectRatio: ratio * 0.75 }} />
          ))}
        </div>
      )}
      {!loading && children}
    </div>
  )
}
