/*
 * Turns each painted surface into three maps, encodes them in several sizes, and writes them both
 * as single files and bundled into packs. The loop fills two lists of encoded maps as it goes, and
 * the packs are built from those lists afterwards, so it has to finish first. Two skies and a
 * credits text follow; they do not depend on the surfaces.
 */
import { write } from '../write'
import { asphalt } from './asphalt'
import { grass } from './grass'
import { encodeMap, mapKinds, mapsOf } from './maps'
import { packFiles } from './pack'
import { plaster } from './plaster'
import { rgbe } from './rgbe'
import { sky } from './sky'
import { type Colour, evenOut, type Surface, tuneColour } from './surface'

const folder = 'static/campus-map/data/materials'

/** Every surface with the mean colour by which the map's shader divides it. */
const surfaces: [id: string, paint: () => Surface, mean: Colour][] = [
  ['white_plaster_02', plaster, [0.2692, 0.2435, 0.196]],
  ['asphalt_02', asphalt, [0.1033, 0.1018, 0.0899]],
  ['grass_ground', grass, [0.1555, 0.1178, 0.048]],
]

const credits = `The campus of the map, its places and its surroundings are invented: the programs in campus-model write them, and
nothing is taken from another map.

All surfaces, skies and the wall paint in this folder were made by this project: they are drawn by the
programs in campus-model/materials. None of them was photographed or scanned, whatever a file's name recalls.
`

/** Surfaces, skies and the packs in which phones and desktops load them. */
export async function make() {
  // Names keep the order in which they are added, and the packs list their files in that same
  // order.
  const small: Record<string, Buffer> = {}
  const first: Record<string, Buffer> = {}
  for (const [id, paint, mean] of surfaces) {
    const surface = paint()
    // Evening out comes first: it divides by the local brightness and so loses the mean, which
    // tuning then sets. Both change the surface in place, and the maps must be taken after them.
    evenOut(surface)
    tuneColour(surface, mean)
    const maps = mapsOf(surface)
    for (const kind of mapKinds) {
      const name = `${id}-${kind}.webp`
      small[name] = await encodeMap(maps[kind], kind, 512, 'webp')
      // The colour map is shared at 512 pixels; only relief and roughness shrink to 256 in the
      // startup pack.
      first[name] = kind === 'Diffuse' ? small[name] : await encodeMap(maps[kind], kind, 256, 'webp')
      write(`${folder}/mobile/${name}`, small[name])
      write(`${folder}/${id}-${kind}.jpg`, await encodeMap(maps[kind], kind, 1024, 'jpg'))
    }
  }

  const only = (wanted: (name: string) => boolean) =>
    packFiles(Object.fromEntries(Object.entries(small).filter(([name]) => wanted(name))))
  // Whatever does not match goes into the terrain pack, so a new wall surface with another name
  // would land there.
  const ofWalls = (name: string) => name.startsWith('white_plaster')
  write(`${folder}/startup-finishes.bin`, packFiles(first))
  write(`${folder}/mobile-buildings.bin`, only(ofWalls))
  write(
    `${folder}/mobile-terrain.bin`,
    only((name) => !ofWalls(name)),
  )
  write(`${folder}/mobile/finishes.bin`, packFiles(small))

  const note = 'Made by this project'
  // The sky is twice as wide as high, so the height given here must stay half the width.
  write(`${folder}/overcast_soil_puresky_1k.hdr`, rgbe(sky(1024), 1024, 512, note))
  write(`${folder}/mobile/overcast_soil_puresky_256.hdr`, rgbe(sky(256), 256, 128, note))
  write(`${folder}/CREDITS.txt`, credits)
  return 'three surfaces, four packs, two skies'
}
