/*
 * Renders drawings into picture files and writes contracts that list their addresses and sizes.
 * The five makers run side by side and share one `media`, which takes in the bytes and returns the
 * address to publish. Within a maker, pictures are rendered first and the contract is written once
 * their addresses are known. The old files are swept after the last maker has finished.
 */
import { readFileSync } from 'node:fs'
import { constant, writeContract } from './contract'
import { campusDrawings, lifeDrawings } from './drawings'
import { createMedia } from './media'
import { drawingPath, type Format, render, type Size } from './render'
import {
  bicycleSizes,
  type CampusPicture,
  editorial,
  entries,
  marks,
  nightSizes,
  photographs,
  screenWidths,
  turning,
} from './sets'

/**
 * Shared by the whole run, because the sweep and the count at the end concern the pictures of
 * every maker.
 */
const media = createMedia()

/**
 * Starts everything at once and returns results in the order of the items, whichever finishes
 * first. One failure fails the whole.
 */
const all = <Item, Made>(items: Item[], make: (item: Item) => Promise<Made>) => Promise.all(items.map(make))

/** One picture in several sizes, named `<name>-<width>-<tag>`. */
const renditions = (id: string, name: string, sizes: Size[], format: Format) =>
  all(sizes, async (size) => {
    const { width, height, bytes } = await render(id, size, format)
    // The name uses the width that came out of `render`, and the star leaves room for the tag.
    const url = media.putTagged(`${name}-${width}-*.${format}`, bytes)
    return { url, width, height, bytes: bytes.length }
  })

async function photograph(id: CampusPicture, format: Format) {
  // Never above 2048: the night picture stays at 1440.
  const { bytes } = await render(id, Math.min(campusDrawings[id].width, 2048), format)
  return media.putTagged(`/assets/${id}-*.${format}`, bytes, 8)
}

/** What the app shows on its first screens. */
async function makePhotographs() {
  const home = '/app-media/home-bicycles'
  const brand = '/app-media/brand'
  // Not awaited yet, so the photographs render while the lists below are made one after another.
  const choice = all(photographs, async ([id, format]) => {
    const { alt, position } = campusDrawings[id]
    return { id, source: await photograph(id, format), alt, position }
  })
  writeContract('pictures', [
    `export interface Picture {
      url: string
      width: number
      height: number
      bytes: number
    }`,
    constant('HOME_AVIF_PHOTOS: Picture[]', await renditions('bicycle-gallery', home, bicycleSizes, 'avif')),
    constant('HOME_PHOTOS: Picture[]', await renditions('bicycle-gallery', home, bicycleSizes, 'webp')),
    constant(
      'CAMPUS_LAKE_PHOTOS: Picture[]',
      await renditions('campus-lake', '/app-media/campus-lake', screenWidths, 'webp'),
    ),
    constant(
      'NIGHT_LOGIN_PHOTOS: Picture[]',
      await renditions('campus-night', '/app-media/campus-night', nightSizes, 'webp'),
    ),
    constant('BRAND_ICON_URL', (await renditions('app-icon', brand, [192], 'webp'))[0]!.url),
    '/** For home screens, which want PNG: 192 and 512 px. */',
    constant('TOUCH_ICONS: Picture[]', await renditions('app-icon', brand, [192, 512], 'png')),
    '/** `position` keeps the subject in view when a screen crops the picture. */',
    constant(
      'CAMPUS_PHOTOGRAPHS: { id: string; source: string; alt: string; position: string }[]',
      await choice,
    ),
    constant('NIGHT_WALKWAY_PHOTO', await photograph('night-walkway', 'jpg')),
  ])
}

async function makeCarousel() {
  const sets = await all(turning, async (id) => {
    // Adds 2048 just for drawings that have it; one of 1920 would have to be enlarged.
    const widths = campusDrawings[id].width < 2048 ? screenWidths : [...screenWidths, 2048]
    return [id, await renditions(id, `/app-media/carousel-${id}`, widths, 'webp')]
  })
  writeContract('hero-photos', [
    "import type { Picture } from './pictures'",
    constant('HERO_PHOTO_VARIANTS: Record<string, Picture[]>', Object.fromEntries(sets)),
  ])
}

async function makeEditorial() {
  const sets = await all(Object.entries(editorial), async ([name, { id, widths }]) => {
    const address = `/promo/editorial/${name}`
    const avif = await renditions(id, address, widths, 'avif')
    const webp = await renditions(id, address, widths, 'webp')
    // Takes the size from the last width, so `widths` must not be empty and should end with the
    // largest.
    const { width, height } = webp.at(-1)!
    return [name, { width, height, avif, webp }]
  })
  writeContract('editorial-photos', [
    "import type { Picture } from './pictures'",
    constant(
      'PROMO_EDITORIAL_PHOTOS: Record<string, { width: number; height: number; avif: Picture[]; webp: Picture[] }>',
      Object.fromEntries(sets),
    ),
  ])
}

/** Pictures of notes are as large as the app itself makes them: 800 px on the longer side. */
async function makeNotes() {
  const notes = Object.entries(lifeDrawings).filter(([id]) => id.startsWith('note-'))
  const pictures = await all(notes, async ([id, { width, height, position, alt }]) => {
    // 1080 by 1440 becomes 600 wide and 800 high, 1440 by 1080 becomes 800 wide. Rounding keeps
    // the width a whole number.
    const picture = await render(id, Math.round((width * 800) / Math.max(width, height)), 'jpg')
    const url = media.put(`/campus-life/${id}.jpg`, picture.bytes)
    return { url, width: picture.width, height: picture.height, position, alt }
  })
  writeContract('note-pictures', [
    '/** Pictures with which the first notes of a new campus are seeded. */',
    constant(
      'NOTE_PICTURES: { url: string; width: number; height: number; position: string; alt: string }[]',
      pictures,
    ),
  ])
}

async function makeNamed() {
  await all(entries, async (id) => {
    // These names are fixed and carry no tag, so a changed picture keeps its address.
    for (const width of [640, 1280]) {
      media.put(`/campus-life/${id}-2026-${width}.webp`, (await render(id, width, 'webp')).bytes)
    }
  })
  media.put('/student/quelmaris-demo-campus.jpg', (await render('campus-clock', 1280, 'jpg')).bytes)
  media.put(
    '/feedback/feedback-group-20261101-621bc87b907e.jpg',
    (await render('feedback-group', 1090, 'jpg')).bytes,
  )
  // Marks are copied as the drawing files themselves, without rendering.
  for (const [address, id] of Object.entries(marks)) media.put(address, readFileSync(drawingPath(id)))
}

/** Writes every picture from its drawing, and the tables by which the programs find them. */
export async function make() {
  // The sweep has to wait for all five, since pictures still being made are not yet known to
  // `media`. If one maker fails, it is not reached.
  await Promise.all([makePhotographs(), makeCarousel(), makeEditorial(), makeNotes(), makeNamed()])
  media.sweep('/app-media', '/assets', '/campus-life', '/promo/editorial')
  return `${media.count()} pictures`
}
