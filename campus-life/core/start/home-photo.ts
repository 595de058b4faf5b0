/*
 * Turns the two picture lists into srcset text and takes the last of each as the single picture.
 */
import { HOME_AVIF_PHOTOS, HOME_PHOTOS, type Picture } from '../../../contracts/pictures'

export const srcsetOf = (pictures: Picture[]) =>
  pictures.map(({ url, width }) => `${url} ${width}w`).join(', ')

export const HOME_PHOTO = HOME_PHOTOS.at(-1)!
export const HOME_PHOTO_SRCSET = srcsetOf(HOME_PHOTOS)
export const HOME_PHOTO_AVIF_SRCSET = srcsetOf(HOME_AVIF_PHOTOS)
export const HOME_PHOTO_AVIF_URL = HOME_AVIF_PHOTOS.at(-1)!.url
/**
 * A window of 1000px gives 1000 - 240 = 760px.
 */
export const HOME_PHOTO_SIZES = '(max-width: 640px) 100vw, (max-width: 1100px) calc(100vw - 240px), 1100px'
