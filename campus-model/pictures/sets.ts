import type { campusDrawings } from './drawings'
import type { Format, Size } from './render'

export type CampusPicture = keyof typeof campusDrawings

export const screenWidths = [480, 960, 1200, 1600]
export const bicycleSizes: Size[] = [480, 960, 1200, [1600, 1066]]
export const nightSizes: Size[] = [[480, 721], [960, 1440], 1440]

/** The photographs that screens choose from, in the order in which they are offered. */
export const photographs: [CampusPicture, Format][] = [
  ['home-background', 'jpg'],
  ['evening-campus', 'jpg'],
  ['campus-services', 'jpg'],
  ['lakeside-pavilion', 'webp'],
  ['flowers-and-light', 'webp'],
  ['bicycle-gallery', 'webp'],
  ['blue-sky-reflection', 'webp'],
  ['twilight-garden', 'webp'],
  ['tree-lined-path', 'webp'],
  ['flowering-facade', 'webp'],
  ['morning-campus', 'webp'],
  ['campus-clock', 'webp'],
]

/** The bicycle gallery opens the home with files of its own; the services photograph never turns there. */
export const turning = photographs
  .map(([id]) => id)
  .filter((id) => id !== 'bicycle-gallery' && id !== 'campus-services')

/** Large pictures of the promotional page. */
export const editorial = {
  path: { id: 'tree-lined-path', widths: [640, 1024, 1600, 2048] },
  lake: { id: 'lakeside-pavilion', widths: [640, 1024, 1600, 2048] },
  flowers: { id: 'flowers-and-light', widths: [640, 1024, 1600, 2048] },
  aerial: { id: 'aerial', widths: [640, 1024, 1600, 2048] },
  evening: { id: 'evening-campus', widths: [640, 1024, 1600] },
  people: { id: 'people', widths: [640, 1024, 1280] },
}

/** Ways into campus life, each with a picture in two sizes. */
export const entries = ['partners', 'clubs', 'coffee', 'shops']

/** Vector files that pages show as they are. */
export const marks = {
  '/promo/solvan-ai-icon.svg': 'assistant-icon',
  '/campus-map/viewer/campus-icon.svg': 'campus-map-icon',
  '/student/kolu-sports-icon.svg': 'sports-mark',
  '/student/assets/kolu-sports-electric.svg': 'sports-electric',
  '/brand/kolu-sports-electric.svg': 'sports-electric',
}
