/*
 * Puts the campus photographs in the carousel's order and finds the image files for a position in
 * it. Position 0 takes the home photograph's own files, so the order of `HERO_PHOTOS` and the test
 * for index 0 must change together.
 */
import { HERO_PHOTO_VARIANTS } from '../../contracts/hero-photos'
import {
  BICYCLE_GALLERY_PHOTO,
  CAMPUS_PHOTOGRAPHS,
  CAMPUS_SERVICES_PHOTO,
  HOME_PHOTO,
  HOME_PHOTO_SRCSET,
} from '../core'

const others = CAMPUS_PHOTOGRAPHS.filter(
  ({ source }) => source !== CAMPUS_SERVICES_PHOTO && source !== BICYCLE_GALLERY_PHOTO,
)

/** The first is the one that the entry page has shown already. */
export const HERO_PHOTOS = [
  ...CAMPUS_PHOTOGRAPHS.filter(({ source }) => source === BICYCLE_GALLERY_PHOTO),
  ...others,
]

interface Sources {
  src: string
  srcset: string
  width?: number
  height?: number
}

export function heroPhotoSources(index: number): Sources {
  if (index === 0) {
    return {
      src: HOME_PHOTO.url,
      srcset: HOME_PHOTO_SRCSET,
      width: HOME_PHOTO.width,
      height: HOME_PHOTO.height,
    }
  }
  const { id, source } = HERO_PHOTOS[index]!
  const variants = HERO_PHOTO_VARIANTS[id]
  // Takes the last variant as the largest, so the table must list widths in ascending order.
  const largest = variants?.at(-1)
  // A photograph without variants is shown from its single source, with no size known.
  if (!variants || !largest) return { src: source, srcset: '' }
  return {
    src: largest.url,
    srcset: variants.map(({ url, width }) => `${url} ${width}w`).join(', '),
    width: largest.width,
    height: largest.height,
  }
}
