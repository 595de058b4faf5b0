/*
 * Holds a table of example appearances and picks from it by finish and, where the finish alone
 * doesn't decide, by words in the material's name. One function returns the colour and roughness
 * entry, the other the scanned textures. Both use the same test for painted names, so a painted
 * stone wall gets the plaster entry together with the plaster scan.
 */
import type { ScanSet, TextureLibrary } from '../textures/scan-materials'
import type { Finish } from './classify'

interface LibraryEntry {
  id: string
  label: string
  color: string
  roughness: number
  metalness: number
  /** Scanned material, and the metres in one repeat of it. */
  asset?: string
  repeat_m?: number
  ior?: number
  transmission?: number
  assignment: string
}

/**
 * The extra fields are spread last, so they would also override the positional ones.
 */
const entry = (
  id: string,
  label: string,
  color: string,
  roughness: number,
  metalness: number,
  assignment: string,
  more: Partial<LibraryEntry> = {},
): LibraryEntry => ({ id: `KOLU_${id}`, label, color, roughness, metalness, assignment, ...more })

export const PBR_LIBRARY = {
  version: 'KOLU-PBR-20261016',
  rules:
    'Photographs decide which entry a surface receives. Entries are examples of appearance, not surveyed specifications. Existing geometry, UV coordinates and textures are never replaced. Red brick, roof tile and foliage wait until their places are confirmed.',
  entries: [
    entry('01_White_Plaster', '白色涂层外墙', '#d9dbd4', 0.75, 0, 'Pale painted walls and trims', {
      asset: 'white_plaster_02',
      repeat_m: 1,
    }),
    entry('02_Red_Brick', '红砖（待定位）', '#9e5542', 0.85, 0, 'Reserve; never replaces the ochre ceramic'),
    entry('03_Facade_Glass', '建筑玻璃', '#a4bec2', 0.11, 0, 'Existing glazing', {
      ior: 1.52,
      transmission: 1,
    }),
    entry('04_Concrete', '混凝土', '#b7b9b2', 0.85, 0, 'Uncoated concrete'),
    entry('05_Asphalt', '沥青', '#505b60', 0.9, 0, 'Asphalt surfaces', { asset: 'asphalt_02', repeat_m: 3 }),
    entry('06_Paving_Stone', '石材铺装', '#c4bb9e', 0.7, 0, 'Paving with joints of about a metre'),
    entry('07_Grass', '草坪', '#59784b', 0.9, 0, 'Planted surfaces', {
      asset: 'grass_ground',
      repeat_m: 2.51,
    }),
    entry('08_Foliage', '树叶（材质预留）', '#426c35', 0.9, 0, 'Reserve for vegetation'),
    entry('09_Metal', '金属窗框', '#536b72', 0.3, 1, 'Mullions, rails, frames around roofs'),
    entry('10_Rubber_Track', '橡胶运动场', '#a36556', 0.85, 0, 'Sport surfaces; markings stay'),
    entry('11_Roof_Tile', '屋顶瓦（待定位）', '#8b6554', 0.7, 0, 'Reserve; flat roofs stay membrane'),
    entry('12_Water', '湖面', '#365d50', 0.18, 0, 'Surface of the lakes', { ior: 1.333, transmission: 0.9 }),
    entry(
      '13_Ochre_Ceramic',
      '暖色陶砖',
      '#c4a16a',
      0.72,
      0,
      'Ochre teaching facades, units of 0.12 x 0.24 m',
    ),
    entry('14_Roof_Membrane', '平屋面', '#8e9693', 0.82, 0, 'Flat roofs'),
    entry('15_PV', '光伏面板', '#13212d', 0.29, 0, 'Registered solar panels'),
  ],
}

/**
 * Positions in the entries above, counted from one: glass is 3 and reads entries[2],
 * '03_Facade_Glass'. Inserting or reordering entries shifts what each finish gets, so new ones
 * belong at the end.
 */
const numbers: Partial<Record<Finish, number>> = {
  glass: 3,
  metal: 9,
  water: 12,
  solar: 15,
  ceramic: 13,
  roof: 14,
  sport: 10,
  asphalt: 5,
  paving: 6,
  grass: 7,
}

/**
 * Matches parts of words in either case, and one hit is enough: 'White concrete paint' is painted
 * although it also says concrete.
 */
const isPainted = (name: string) => /white|pale|paint|plaster|fascia/i.test(name)

export function libraryMaterialFor(finish: Finish, name: string) {
  if (finish === 'marker' || finish === 'datum') return
  // A finish without a number is decided by its name: stone called 'Wall' takes 4 and reads
  // entries[3], the bare concrete.
  return PBR_LIBRARY.entries[(numbers[finish] ?? (isPainted(name) ? 1 : 4)) - 1]
}

/** The scanned textures that a surface may wear. */
export function scanTexturesFor(finish: Finish, name: string, library: TextureLibrary): ScanSet | undefined {
  // May be undefined; paving and stone then simply go without a scan.
  const plaster = library.white_plaster_02
  if (finish === 'asphalt') return library.asphalt_02
  if (finish === 'grass') return library.grass_ground
  // Spreads into a new object, because stone hands out the same plaster set and must keep its own
  // scale and strengths.
  if (finish === 'paving') return plaster && { ...plaster, scale: 0.8, normal: 0.22, albedo: 0.38 }
  return finish === 'stone' && (isPainted(name) || /approximate/i.test(name)) ? plaster : undefined
}
