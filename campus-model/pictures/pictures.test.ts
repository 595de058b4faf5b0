/*
 * Compares the picture tables of the contracts with the files in the static folder. One test
 * measures each listed picture and expects the stated pixels and byte count; the other asks only
 * that pictures listed without a size exist and exceed 1000 bytes. Both read from disk, so the
 * pictures have to be written first.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { PROMO_EDITORIAL_PHOTOS } from '../../contracts/editorial-photos'
import { HERO_PHOTO_VARIANTS } from '../../contracts/hero-photos'
import { NOTE_PICTURES } from '../../contracts/note-pictures'
import * as pictures from '../../contracts/pictures'
import { projectFolder } from '../write'

const read = (url: string) => readFileSync(join(projectFolder, 'static', url))

test('every picture is as large as its table says', async () => {
  const sets = [
    pictures.HOME_PHOTOS,
    pictures.HOME_AVIF_PHOTOS,
    pictures.CAMPUS_LAKE_PHOTOS,
    pictures.NIGHT_LOGIN_PHOTOS,
    pictures.TOUCH_ICONS,
    ...Object.values(HERO_PHOTO_VARIANTS),
    ...Object.values(PROMO_EDITORIAL_PHOTOS).flatMap(({ avif, webp }) => [avif, webp]),
  ]
  for (const { url, ...stated } of sets.flat()) {
    const file = read(url)
    const { width, height } = await sharp(file).metadata()
    // The byte count is part of the comparison, so a picture encoded anew at the same width and
    // height still fails if its length changed.
    expect({ width, height, bytes: file.length }, url).toEqual(stated)
  }
})

test('every picture that is named without a size is there', () => {
  const urls = [
    pictures.BRAND_ICON_URL,
    pictures.NIGHT_WALKWAY_PHOTO,
    ...pictures.CAMPUS_PHOTOGRAPHS.map(({ source }) => source),
    ...NOTE_PICTURES.map(({ url }) => url),
  ]
  for (const url of urls) expect(read(url).length, url).toBeGreaterThan(1000)
})
