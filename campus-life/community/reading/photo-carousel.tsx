/*
 * Shows the pictures of a post one at a time, with paging by swipe, arrow key or button, and an
 * enlarged view that shares the same position. The position belongs to the host: paging calls
 * `onPhotoChange`, and the new index comes back as a prop. Each address first passes through
 * `useDisplayable`, which yields something an image element can show. Once the current picture has
 * a source, its neighbours are loaded ahead.
 */
import { type CSSProperties, useEffect, useMemo, useRef, useState } from 'react'
import type { CommunityPost } from '../../../contracts/community'
import {
  Icon,
  icons,
  loadPrivateImage,
  TrappedModal,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import { getCoverRatio, rememberPicture } from '../wall/aspect-ratios'
import { builtInCover, postImages } from '../wall/post-images'
import './photo-carousel.css'

/**
 * Horizontal travel in CSS pixels that a touch must exceed to count as a swipe.
 */
const swipeLength = 45

/** The photographs of a note, one at a time. */
export function PostPhotoCarousel({
  post,
  index,
  onPhotoChange,
}: {
  post: CommunityPost
  index: number
  onPhotoChange(index: number): void
}) {
  useUiLanguage()
  const images = postImages(post)
  const count = images.length
  // An index past the end falls back to the last picture: 5 among 3 pictures gives 2. Without
  // pictures this is -1, the address becomes empty and nothing is rendered.
  const at = Math.min(index, count - 1)
  const address = images[at] ?? ''
  const source = useDisplayable(address)
  // A picture that comes later fits into the frame: another height would move the words that are being read.
  const ratio = useMemo(() => getCoverRatio(address), [address])
  // The address that failed, not a flag, so that paging to another picture does not carry the
  // failure along.
  const [failed, setFailed] = useState('')
  const [isEnlarged, setEnlarged] = useState(false)
  const touch = useRef<number | null>(null)
  // The neighbours wait until the current picture has its source and do not compete with it.
  usePreloaded(source ? neighbours(images, at) : [])
  // This return must stay below the hooks, which React needs to be called in the same order in
  // each render.
  if (!address) return null

  // Wraps at both ends. Adding `count` keeps the remainder from going negative: from 0 one step
  // back among 3 is (0 - 1 + 3) % 3 = 2.
  const go = (step: number) => onPhotoChange((at + step + count) % count)
  const before = translate('上一张图片')
  const after = translate('下一张图片')

  return (
    <>
      <div
        className="note-photos"
        data-late={ratio === undefined || undefined}
        style={{ '--ratio': ratio ?? 0.8 } as CSSProperties}
        onTouchStart={({ touches }) => {
          touch.current = touches[0]?.clientX ?? null
        }}
        onTouchEnd={({ changedTouches }) => {
          const start = touch.current
          touch.current = null
          // A finger going from 200 to 140 travels -60, which is beyond the limit and leads to the
          // next picture; to the right leads back.
          const travel = start === null ? 0 : (changedTouches[0]?.clientX ?? start) - start
          if (count > 1 && Math.abs(travel) > swipeLength) go(travel < 0 ? 1 : -1)
        }}
      >
        {failed === address ? (
          <p>{translate('图片暂不可用')}</p>
        ) : (
          <button
            type="button"
            aria-label={translate('查看大图')}
            onClick={() => setEnlarged(true)}
            onKeyDown={({ key }) => {
              if (count > 1 && key === 'ArrowLeft') go(-1)
              if (count > 1 && key === 'ArrowRight') go(1)
            }}
          >
            <img
              key={address}
              src={source}
              hidden={!source}
              alt={translateTemplate`${post.title}，第 ${at + 1} 张图片`}
              decoding="async"
              onLoad={({ currentTarget }) => rememberPicture(address, currentTarget)}
              onError={() => setFailed(address)}
            />
          </button>
        )}
        {count > 1 && (
          <>
            <button type="button" className="step" aria-label={before} onClick={() => go(-1)}>
              <Icon of={icons.back} />
            </button>
            <button type="button" className="step" aria-label={after} onClick={() => go(1)}>
              <Icon of={icons.next} />
            </button>
            <span className="count">
              {at + 1} / {count}
            </span>
          </>
        )}
      </div>
      {post.alumniId && builtInCover(post) && (
        <p className="note-photo-hint">{translate('校园配图，仅作内容封面。')}</p>
      )}
      {isEnlarged && (
        <TrappedModal title={post.title} className="note-enlarged" onClose={() => setEnlarged(false)}>
          <div className="ui-sheet-body">
            {failed === address ? <p>{translate('图片暂不可用')}</p> : <img src={source} alt={post.title} />}
          </div>
          {count > 1 && (
            <div className="ui-sheet-foot">
              <button type="button" className="ui-icon-btn" aria-label={before} onClick={() => go(-1)}>
                <Icon of={icons.back} />
              </button>
              <span className="ui-num">
                {at + 1}/{count}
              </span>
              <button type="button" className="ui-icon-btn" aria-label={after} onClick={() => go(1)}>
                <Icon of={icons.next} />
              </button>
            </div>
          )}
        </TrappedModal>
      )}
    </>
  )
}

/** The next picture, and the one before if that is another. */
function neighbours(images: string[], at: number) {
  const { length } = images
  // With two pictures the next and the previous are the same one, so it is listed once. With
  // three, position 0 gives pictures 1 and 2.
  const next = length > 1 ? [images[(at + 1) % length]!] : []
  return length > 2 ? [...next, images[(at - 1 + length) % length]!] : next
}

/** A card that shows the picture has loaded it; then it is there at once. */
const isOnPage = (address: string) =>
  [...document.images].some((image) => image.getAttribute('src') === address && image.complete)

/** An address that an image can show. Pictures of the community need the session; until one has come there is none. */
function useDisplayable(address: string) {
  // The page is searched in the first render alone. A hit is displayable at once, without an empty
  // moment; an address that comes later goes through the effect.
  const [loaded, setLoaded] = useState(() => ({ address, source: isOnPage(address) ? address : '' }))
  // True when the plain address itself is the source, either found on the page or used after a
  // failed load. Then there is nothing to fetch.
  const isThere = loaded.address === address && loaded.source === address
  useEffect(() => {
    if (!address || isThere) return
    let isCurrent = true
    // A failed load falls back to the plain address. The image element then tries it, and its own
    // error handler brings up the message.
    const { promise, release } = loadPrivateImage(address)
    promise
      .catch(() => address)
      .then((source) => {
        if (isCurrent) setLoaded({ address, source })
      })
    // Runs when the address changes or the carousel goes. An answer still on its way is ignored,
    // and the loaded picture is given back.
    return () => {
      isCurrent = false
      release()
    }
  }, [address, isThere])
  // Compares the address too, so the previous picture is not shown under the new one while that is
  // loading.
  return loaded.address === address && loaded.source ? loaded.source : undefined
}

function usePreloaded(addresses: string[]) {
  // The array is new in each render, but the joined string compares by value. With the array as
  // dependency, the effect would release and load again each time.
  const key = addresses.join('\n')
  useEffect(() => {
    const held = key ? key.split('\n').map(loadPrivateImage) : []
    // Nobody waits for these promises, so a rejection is swallowed here rather than reported as
    // unhandled. If the picture is later shown, its own load deals with the failure.
    for (const { promise } of held) promise.catch(() => {})
    return () => {
      for (const { release } of held) release()
    }
  }, [key])
}
