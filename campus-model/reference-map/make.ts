/*
 * Rebuilds the flat map's folder from nothing. Each file but the manifest goes through `add`,
 * which writes it, notes its size and feeds it to one running hash. The manifest comes last
 * because it holds that hash and the list of the files before it.
 */
import { createHash } from 'node:crypto'
import { readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { campusPlaces, noted } from '../records/places'
import { projectFolder, write } from '../write'
import { glyphRanges } from './glyphs'
import { basicLayers, layers } from './layers'
import { drawSprite } from './sprite'
import { font, styles } from './style'
import { bounds, cutTiles } from './tiles'

const folder = 'static/campus-map/data/processed/reference-map'
const icon = new URL('../pictures/drawings/campus-map-icon.svg', import.meta.url)

/**
 * Splits an id such as `way/12` into its type and number, the number staying a string.
 */
const elementOf = ({ id, lon, lat, tags }: (typeof campusPlaces)[number]) => {
  const [type, number] = id.split('/')
  return { type, id: number, lon, lat, tags }
}

/** Writes the flat map: tiles, two looks, their letters and marks, the places, and a list of it all. */
export async function make() {
  // Clears tiles of an earlier run that the new one may no longer produce. `force` lets the first
  // run pass, when there is no folder yet.
  rmSync(join(projectFolder, folder), { recursive: true, force: true })
  const files: { path: string; bytes: number }[] = []
  const hash = createHash('sha256')
  function add(path: string, content: string | Uint8Array) {
    write(`${folder}/${path}`, content)
    // Counts bytes, not characters: a Chinese letter in a JSON text takes three.
    files.push({ path, bytes: Buffer.byteLength(content) })
    // Path and content both count, and so does the order of calls: adding the same files in
    // another order gives another digest.
    hash.update(path).update(content)
  }

  const datasets = (
    [
      ['full', layers],
      ['basic', basicLayers],
    ] as const
  ).map(([id, content]) => {
    const { tiles, counts } = cutTiles(content)
    for (const { path, bytes } of tiles) add(`${id}/${path}`, bytes)
    add(`${id}/style.json`, JSON.stringify(styles[id]))
    return {
      id,
      tileCount: tiles.length,
      styleLayers: styles[id].layers.length,
      bounds,
      availableLayers: Object.keys(content),
      tileFeatureCountsAtMaxZoom: counts,
    }
  })
  const ranges = glyphRanges(font)
  for (const { range, bytes } of ranges) add(`glyphs/${font}/${range}.pbf`, bytes)
  for (const [ending, pixelRatio] of [
    ['', 1],
    ['@2x', 2],
  ] as const) {
    const { picture, list } = await drawSprite(pixelRatio)
    add(`sprite${ending}.png`, picture)
    add(`sprite${ending}.json`, JSON.stringify(list))
  }
  add('POI.json', JSON.stringify({ elements: campusPlaces.map(elementOf) }))
  add('reference-icon.png', await sharp(readFileSync(icon)).resize(96).png({ palette: true }).toBuffer())

  const manifest = {
    commit: hash.digest('hex').slice(0, 40),
    repositoryFiles: files.map(({ path }) => path),
    datasets,
    fontRanges: ranges.length,
    poi: { timestamp: noted },
    assets: files,
  }
  // Written without `add`, since the hash is closed once its digest is taken and a further update
  // would throw.
  write(`${folder}/manifest.json`, JSON.stringify(manifest))
  return `${datasets[0]!.tileCount} tiles in two looks`
}
