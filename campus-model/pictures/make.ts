import { readFileSync } from 'node:fs'
import { campusDrawings, type Drawing, lifeDrawings } from './drawings'
import { createMedia } from './media'
import { drawingPath, type Format, render, type Size } from './render'
import { writeTables } from './tables'

const widths = [480, 960, 1200, 1600]
const bicycleSizes: Size[] = [480, 960, 1200, [1600, 1066]]
const nightSizes: Size[] = [[480, 721], [960, 1440], 1440]

/** The photographs that screens choose from, in the order in which they are offered. */
const photographs = {
  'home-background': 'jpg',
  'evening-campus': 'jpg',
  'campus-services': 'jpg',
  'lakeside-pavilion': 'webp',
  'flowers-and-light': 'webp',
  'bicycle-gallery': 'webp',
  'blue-sky-reflection': 'webp',
  'twilight-garden': 'webp',
  'tree-lined-path': 'webp',
  'flowering-facade': 'webp',
  'morning-campus': 'webp',
  'campus-clock': 'webp',
} as const

/** The bicycle gallery opens the home and has a set of its own; the services photograph never turns there. */
const carousel = Object.keys(photographs).filter((id) => id !== 'bicycle-gallery' && id !== 'campus-services')

/** Large pictures of the promotional page. */
const editorial: Record<string, { id: string; widths: number[] }> = {
  path: { id: 'tree-lined-path', widths: [640, 1024, 1600, 2048] },
  lake: { id: 'lakeside-pavilion', widths: [640, 1024, 1600, 2048] },
  flowers: { id: 'flowers-and-light', widths: [640, 1024, 1600, 2048] },
  aerial: { id: 'aerial', widths: [640, 1024, 1600, 2048] },
  evening: { id: 'evening-campus', widths: [640, 1024, 1600] },
  people: { id: 'people', widths: [640, 1024, 1280] },
}

/** Vector files that pages show as they are. */
const marks = {
  '/promo/solvan-ai-icon.svg': 'assistant-icon',
  '/campus-map/viewer/campus-icon.svg': 'campus-map-icon',
  '/student/kolu-sports-icon.svg': 'sports-mark',
  '/student/assets/kolu-sports-electric.svg': 'sports-electric',
  '/brand/kolu-sports-electric.svg': 'sports-electric',
}

/** Writes every picture from its drawing, and the tables by which the programs find them. */
export async function makePictures() {
  const media = createMedia()

  /** One picture in several sizes, named `<name>-<width>-<tag>`. */
  const renditions = (id: string, name: string, sizes: Size[], format: Format) =>
    Promise.all(
      sizes.map(async (size) => {
        const { width, height, bytes } = await render(id, size, format)
        const url = media.writeTagged(`${name}-${width}-*.${format}`, bytes)
        return { url, width, height, bytes: bytes.length }
      }),
    )

  async function photograph(id: string, format: Format) {
    const { width } = campusDrawings[id as keyof typeof campusDrawings]
    const { bytes } = await render(id, Math.min(width, 2048), format)
    return media.writeTagged(`/assets/${id}-*.${format}`, bytes, 8)
  }

  /** The same picture under a name that never changes. */
  async function named(address: string, id: string, size: Size) {
    const { bytes } = await render(id, size, address.endsWith('.jpg') ? 'jpg' : 'webp')
    return media.write(address, bytes)
  }

  const [home, homeAvif, lake, night, icon, touchIcons, walkway, choice, turning, large, notes] =
    await Promise.all([
      renditions('bicycle-gallery', '/app-media/home-bicycles', bicycleSizes, 'webp'),
      renditions('bicycle-gallery', '/app-media/home-bicycles', bicycleSizes, 'avif'),
      renditions('campus-lake', '/app-media/campus-lake', widths, 'webp'),
      renditions('campus-night', '/app-media/campus-night', nightSizes, 'webp'),
      renditions('app-icon', '/app-media/brand', [192], 'webp'),
      renditions('app-icon', '/app-media/brand', [192, 512], 'png'),
      photograph('night-walkway', 'jpg'),
      inOrder(photographs, async (id, format) => {
        const { alt, position } = campusDrawings[id as keyof typeof photographs]
        return { id, source: await photograph(id, format), alt, position }
      }),
    ])
}
