/*
 * Turns the planned buildings into records for the map viewer and writes four generated files.
 * campusRecords passes each plan through recordOf, which cuts volumes, measures the outline and
 * adds evidence and facade fields; statsOf then counts over the finished records. writeBuildings
 * does this once and takes both the full file and the shorter first-frame excerpt from that
 * result, while the building list and the landmarks come straight from the plan. The order of the
 * plan's buildings carries through to the records, the excerpt and the list.
 */
import { settings } from '../../settings'
import { type Building, building, buildings, campusBounds, centreOf, nameOf } from '../plan/campus'
import { eavesOf } from '../plan/eaves'
import { names } from '../plan/names'
import { area, type Point, type Polygon, partsOf, place } from '../plan/shapes'
import { write } from '../write'
import { evidenceOf, facadeOf } from './evidence'

const surveyed = '2026-10-08T02:00:00Z'
const ground = 0

/** Passages through the ground floor: how high the house starts there. */
const passageHeight = 4.2
const housesWithPassage = [
  'T2',
  'T3',
  'T4',
  'T7',
  'T29',
  'library-north',
  'D1',
  'D2',
  'D3',
  'D6',
  'institute',
  'ecology',
]

/**
 * toFixed gives a string and Number turns it back, which also drops trailing zeros: 12.504 becomes
 * 12.5.
 */
const round = (value: number, digits = 2) => Number(value.toFixed(digits))
export const recordAddress = (id: string) => `${settings.campusMap.records}${id}`

/**
 * Courtyard rings run the other way round and have a negative area, so Math.abs is needed before
 * subtracting: an outer ring of 800 and a hole of -200 give 600.
 */
const sizeOf = ({ outer, holes }: Polygon) =>
  holes.reduce((size, hole) => size - Math.abs(area(hole)), Math.abs(area(outer)))

/** The volumes inside an outline; one of them may leave a passage below. */
function volumesOf(plan: Building) {
  if (!plan.parts) return []
  const rings = partsOf(plan.shape, plan.parts)
  // The rings are still in the shape's own coordinates here, where the front looks south however
  // the house is turned. The value -1 matches no index, so other houses keep all their volumes on
  // the ground.
  const passage = housesWithPassage.includes(plan.key) ? nearestFront(rings) : -1
  return rings.map((ring, index) => {
    // A volume's id is the building's digits followed directly by a number from 1, and it starts
    // with way even inside a relation: relation/120 gives way/1201 for its first volume.
    const id = `way/${plan.id.split('/')[1]}${index + 1}`
    return {
      id,
      source_url: recordAddress(id),
      geometry: [{ outer: ring.map((point) => place(point, plan.at, plan.turn ?? 0)), holes: [] }],
      min_height_m: index === passage ? passageHeight : 0,
      height_m: plan.height,
      height_status: plan.evidence === 'mixed' && index % 2 ? 'mapped' : 'estimated',
    }
  })
}

function nearestFront(rings: Point[][]) {
  const distances = rings.map((ring) => {
    const [x, y] = centreOf(ring)
    // Distance from the middle line counts three times, so a central volume wins over one further
    // south at the side: a centre at [0, -5] scores -5, one at [10, -8] scores 22.
    return Math.abs(x) * 3 + y
  })
  return distances.indexOf(Math.min(...distances))
}

/** Looks under pitched roofs. */
const tiled = new Set(['stone', 'residence'])

/** What people type for a house besides its name: "4号楼", "24栋". */
function aliasesOf({ key, name = '' }: Building) {
  // A name without such a number leaves letter and number undefined through the empty array, and
  // numbered is then undefined too.
  const [, letter, number] = /^([TVD])(\d+)\b/.exec(name) ?? []
  const numbered =
    number && (letter === 'T' ? `${number}号楼 ${number}号教学楼` : `${number}栋 ${letter}${number}栋`)
  // Entries that are false or undefined are filtered out before joining. An empty result becomes
  // undefined, so that JSON leaves the key out instead of storing an empty string.
  return [key === 'library' && '汀上图书馆 图书馆 Library', numbered].filter(Boolean).join(' ') || undefined
}

function recordOf(plan: Building) {
  const volumes = volumesOf(plan)
  // Fields that are undefined, such as the eaves height of a house whose look is not in tiled,
  // vanish in JSON. Evidence and facade fields are spread last, so a key of theirs with the same
  // name would replace one above.
  return {
    id: plan.id,
    name: plan.title,
    name_en: plan.english,
    aliases: aliasesOf(plan),
    phase: plan.phase,
    construction_status: plan.look === 'site' ? 'construction_unverified' : 'mapped_unverified_current',
    height_status: plan.evidence ?? 'estimated',
    geometry: [plan.outline],
    base_elevation_m: ground,
    display_height_m: plan.shownHeight,
    height_m: plan.height,
    eaves_height_m: tiled.has(plan.look) ? round(eavesOf(plan)) : undefined,
    levels: plan.levels,
    area_m2: round(sizeOf(plan.outline)),
    centroid: centreOf(plan.outline.outer).map((value) => round(value)),
    parts: volumes,
    source_url: recordAddress(plan.id),
    source_timestamp: surveyed,
    ...evidenceOf(plan),
    ...facadeOf(plan),
  }
}

type BuildingRecord = ReturnType<typeof recordOf>

function statsOf(records: BuildingRecord[]) {
  // The test may return any truthy value, which lets a plain parts.length count the buildings that
  // have at least one part.
  const count = (matches: (record: BuildingRecord) => unknown) => records.filter(matches).length
  const withStatus = (status: string) => count((record) => record.height_status === status)
  const volumes = records.flatMap((record) => record.parts)
  return {
    buildings: records.length,
    by_phase: { 1: count((record) => record.phase === '1'), 2: count((record) => record.phase === '2') },
    height_status: {
      estimated: withStatus('estimated'),
      unknown: withStatus('unknown'),
      mixed: withStatus('mixed'),
      mapped: withStatus('mapped'),
    },
    construction: count((record) => record.construction_status === 'construction_unverified'),
    courtyard_rings: records.reduce((sum, record) => sum + record.geometry[0]!.holes.length, 0),
    // Counted in the survey, not here.
    surfaces: 449,
    mapped_tree_nodes: 4,
    excluded_underground: 3,
    photo_detailed_buildings: count((record) => 'detail_profile' in record),
    photo_detailed_surfaces: 1,
    source_building_parts: volumes.length,
    buildings_with_parts: count((record) => record.parts.length),
    elevated_parts: volumes.filter((volume) => volume.min_height_m > 0).length,
    uncertain_volume_markers: count((record) => record.display_height_m !== undefined),
  }
}

export function campusRecords() {
  const records = buildings.map(recordOf)
  return { bounds: campusBounds, stats: statsOf(records), buildings: records }
}

/** What the viewer needs for its first frame, before the whole file is there. */
function excerptOf({ bounds, stats, buildings: records }: ReturnType<typeof campusRecords>) {
  const outlines = records.map((record) => ({
    id: record.id,
    phase: record.phase,
    construction_status: record.construction_status,
    geometry: record.geometry,
    base_elevation_m: record.base_elevation_m,
    display_height_m: record.display_height_m,
    height_m: record.height_m,
  }))
  return { bounds, stats, buildings: outlines }
}

/**
 * Ids and names are put between single quotes as they are, so neither may contain one.
 */
const buildingList =
  () => `/** The campus's buildings in the order that the map, the app and their messages share. */
export const campusBuildings = [
${buildings.map((house) => `  { id: '${house.id}', name: '${nameOf(house)}' },`).join('\n')}
] as const
`

const landmarkList = () => `/** Names and buildings that the map treats in their own way. */
export const campusLandmarks = {
  lakes: ['${names.lakes.join("', '")}'],
  village: '${names.village}',
  /** Glass crown, podium and round skylight. */
  library: '${building('library').id}',
  /** Pale edges round their roofs stand out from 20 m up. */
  paleEdges: [${['T4', 'T7', 'T29'].map((key) => `'${building(key).id}'`).join(', ')}],
}
`

export function writeBuildings() {
  const campus = campusRecords()
  write('static/campus-map/data/processed/viewer-campus.json', JSON.stringify(campus))
  write('contracts/built-in-campus.generated.json', JSON.stringify(excerptOf(campus)))
  write('contracts/buildings.ts', buildingList())
  write('contracts/campus-landmarks.ts', landmarkList())
  return `${campus.buildings.length} buildings`
}
