import { CAMPUS_LAKE_PHOTOS, CAMPUS_PHOTOGRAPHS, NIGHT_WALKWAY_PHOTO } from '../../../contracts/pictures'

export { CAMPUS_LAKE_PHOTOS, CAMPUS_PHOTOGRAPHS, NIGHT_WALKWAY_PHOTO }

/** The lake at its largest; the set and the sizes let the browser take a smaller one. */
export const CAMPUS_LAKE_PHOTO = CAMPUS_LAKE_PHOTOS.at(-1)!
export const CAMPUS_LAKE_SRCSET = CAMPUS_LAKE_PHOTOS.map(({ url, width }) => `${url} ${width}w`).join(', ')
export const CAMPUS_LAKE_SIZES =
  '(max-width: 760px) calc(100vw - 32px), (max-width: 1100px) calc(100vw - 264px), 1072px'

export const photograph = (id: string) => CAMPUS_PHOTOGRAPHS.find((photo) => photo.id === id)!.source

export const CAMPUS_SERVICES_PHOTO = photograph('campus-services')
export const BICYCLE_GALLERY_PHOTO = photograph('bicycle-gallery')
export const HOME_BACKGROUND_PHOTO = photograph('home-background')
export const EVENING_CAMPUS_PHOTO = photograph('evening-campus')
