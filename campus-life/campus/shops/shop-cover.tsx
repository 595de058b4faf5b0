/*
 * Shows a shop's photographs as a strip that scrolls sideways, or an icon with the name when there
 * are none to show, and separately its engagement figures. The scroll position of the strip is the
 * source of truth: keys and buttons only scroll, and the scroll handler then works out the index,
 * updates the dots and tells the owner. `photoIndex` sets the starting place only.
 */
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import type { ShopMetrics, ShopRecord } from '../../../contracts/shops'
import { Icon, icons, translate, useUiLanguage } from '../../core'
import { SCOPES, shortName } from './rules'
import { filterIcon } from './shop-icons'

interface Props {
  shop: ShopRecord
  /** The gallery of the shop's own page. */
  detail?: boolean
  /** Says on the card where the shop is and what it sells. */
  labelled?: boolean
  /** Where the photographs begin. */
  photoIndex: number
  /**
   * Called only when another photograph comes to rest nearest, not for every scroll event.
   */
  onPhotoChange(index: number): void
}

/** The photographs of a shop, side by side. */
export function ShopCover({ shop, detail = false, labelled = false, photoIndex, onPhotoChange }: Props) {
  useUiLanguage()
  const { name, category, scope, images, status } = shop.data
  const [first] = images
  // Keeps the address that was first when a photograph failed to load, not a mere flag, so the
  // strip returns by itself once the shop has another first photograph.
  const [failed, setFailed] = useState<string>()
  const [index, setIndex] = useState(photoIndex)
  const strip = useRef<HTMLSpanElement>(null)
  // Fixed at mount. If the owner feeds the reported index back as `photoIndex`, the strip is not
  // moved again in the middle of a push.
  const start = useRef(photoIndex)
  const hasPhotos = first !== undefined && failed !== first
  // The card and the shop's own page carry the same value under different attribute names, so the
  // two can be told apart and still be paired.
  const shared = { [detail ? 'data-shared-target' : 'data-shared-media']: `shop:${shop.id}` }

  // Runs before the browser paints, so the first photograph does not flash up before the chosen
  // one. Index 2 in a strip 300 pixels wide scrolls to 600.
  useLayoutEffect(() => {
    if (first && strip.current) strip.current.scrollLeft = start.current * strip.current.clientWidth
  }, [first])

  function note() {
    const { scrollLeft = 0, clientWidth = 0 } = strip.current ?? {}
    // The nearest photograph wins: 430 pixels at a width of 300 is 1.43 and gives 1. A strip
    // without width, such as one not laid out, gives 0 instead of dividing by zero.
    const next = clientWidth ? Math.round(scrollLeft / clientWidth) : 0
    // Scrolling fires many events, including one for the jump to the starting place; without this
    // check the owner would be told each time.
    if (next === index) return
    setIndex(next)
    onPhotoChange(next)
  }
  // Does not touch `index`; the scroll event that follows does. At either end the browser stops
  // the scroll, so no check of the range is needed.
  const turn = (step: number) =>
    strip.current?.scrollBy({ left: step * strip.current.clientWidth, behavior: 'instant' })
  function turnByKey(event: KeyboardEvent) {
    // Other keys give undefined and keep their usual effect.
    const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key]
    if (!step) return
    // Otherwise the browser's own small scroll for the arrow would be added to the full step.
    event.preventDefault()
    turn(step)
  }

  // The tag for a shop that is not visible appears on every cover, labelled or not, and also over
  // the placeholder.
  return (
    <span className={`shop-cover${hasPhotos ? '' : ' is-none'}`} {...shared}>
      {hasPhotos ? (
        <>
          <span
            ref={strip}
            className="shop-strip"
            role="group"
            aria-label={`${name} ${translate('照片')}`}
            tabIndex={images.length > 1 ? 0 : undefined}
            onScroll={note}
            onKeyDown={turnByKey}
          >
            {images.map((image, place) => (
              <img
                key={`${place} ${image}`}
                src={image}
                alt={`${name} 资料照片 ${place + 1}`} // stays Chinese: it is named with the shop
                loading="lazy"
                draggable={false}
                onError={() => setFailed(first)}
              />
            ))}
          </span>
          {images.length > 1 && (
            <span className="shop-dots" aria-hidden="true">
              {images.map((image, place) => (
                <i key={`${place} ${image}`} className={place === index ? 'is-on' : undefined} />
              ))}
            </span>
          )}
          {detail && images.length > 1 && (
            // For a mouse; fingers push, and the keyboard has its arrows.
            <span className="shop-turn" aria-hidden="true">
              <button type="button" tabIndex={-1} disabled={index === 0} onClick={() => turn(-1)}>
                <Icon of={icons.back} size={20} />
              </button>
              <button
                type="button"
                tabIndex={-1}
                disabled={index === images.length - 1}
                onClick={() => turn(1)}
              >
                <Icon of={icons.next} size={20} />
              </button>
            </span>
          )}
        </>
      ) : (
        <>
          <Icon of={filterIcon(category)} size={30} />
          <strong>{shortName(name)}</strong>
          {translate('店铺照片待补充')}
        </>
      )}
      {(status !== 'visible' || labelled) && (
        <span className="shop-tags">
          {status !== 'visible' && <i>{translate('暂停公开')}</i>}
          {labelled && (
            <i>
              {translate(SCOPES[scope])} · {category}
            </i>
          )}
        </span>
      )}
    </span>
  )
}

/** How much a shop is looked at and talked about. */
export function ShopEngagement({ metrics }: { metrics: ShopMetrics | undefined }) {
  // Stands before the early return, as React needs the same hooks in the same order on each
  // render.
  useUiLanguage()
  if (!metrics) return null
  const { heat, views, likes, comments } = metrics
  return (
    <p className="shop-figures" role="group" aria-label={translate('店铺互动数据')}>
      <span title={translate('近7天热度')}>
        {translate('热度')} <b>{heat}</b>
      </span>
      <span>
        {translate('浏览')} <b>{views}</b>
      </span>
      <span>
        {translate('点赞')} <b>{likes}</b>
      </span>
      <span>
        {translate('评论')} <b>{comments}</b>
      </span>
    </p>
  )
}
