import { HOME_PHOTO_SIZES, idlePrefetch } from '../core'
import { HERO_PHOTOS, heroPhotoSources } from './hero-photos'

const rhythm = 6500

/** The first photograph after the current one that can be shown. */
export function nextPhoto(after: number, current: number, failed: ReadonlySet<number>) {
  const count = HERO_PHOTOS.length
  for (let step = 1; step <= count; step++) {
    const index = (after + step) % count
    if (index !== current && !failed.has(index)) return index
  }
}

interface Rotation {
  current: number
  /** Photographs that could not be loaded since the page was opened. */
  failed: Set<number>
  /** The file that the browser chose for the first photograph. */
  firstUrl: string
  onChange(next: number): void
}

/** Fetches the next photograph in quiet and changes to it at the next beat. Returns the end. */
export function startRotation({ current, failed, firstUrl, onChange }: Rotation) {
  let candidate = nextPhoto(current, current, failed)
  if (candidate === undefined) return () => {}
  const image = new Image()
  image.decoding = 'async'
  image.fetchPriority = 'low'
  let ready = false

  function fetchCandidate() {
    if (candidate === undefined) return
    const { src, srcset } = heroPhotoSources(candidate)
    const known = candidate === 0 && firstUrl
    image.sizes = HOME_PHOTO_SIZES
    image.srcset = known ? '' : srcset
    image.src = known || src
  }
  function fail() {
    failed.add(candidate!)
    candidate = nextPhoto(candidate!, current, failed)
    fetchCandidate()
  }
  image.onerror = fail
  image.onload = () =>
    image.decode().then(
      () => {
        ready = true
      },
      () => {
        if (image.naturalWidth > 0) ready = true
        else fail()
      },
    )

  const cancel = idlePrefetch(fetchCandidate, 4000)
  const timer = setInterval(() => {
    if (!document.hidden && ready && candidate !== undefined) onChange(candidate)
  }, rhythm)
  return () => {
    cancel()
    clearInterval(timer)
    image.onload = null
    image.onerror = null
    image.removeAttribute('srcset')
    image.removeAttribute('src')
  }
}
