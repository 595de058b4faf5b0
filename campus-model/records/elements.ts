import { lonLatToPlane, planeToLonLat } from '../../contracts/campus-plane'
import { buildings } from '../plan/campus'
import { recordNumber } from '../plan/chance'
import { inside } from '../plan/curves'
import { kinds, type PlaceKind } from '../plan/places'
import type { Point } from '../plan/shapes'
import { recordAddress } from './buildings'

/** One thing as a source map notes it. */
export interface MapElement {
  type: 'node' | 'way' | 'relation'
  id: string
  lon: number
  lat: number
  tags: Record<string, string>
}

/** What the map writes where a thing has no name of its own. */
const plainNames: Partial<Record<PlaceKind, string>> = {
  defibrillator: 'AED 自动体外除颤器',
  hydrant: '消防栓',
  toilets: '洗手间',
  water: '饮水处',
  bench: '休息座椅',
  bicycleParking: '自行车停车处',
  parking: '停车场',
  parkingEntrance: '停车场入口',
  charging: '充电站',
  waste: '垃圾回收点',
  parcels: '快递柜',
  entrance: '出入口',
  barrier: '道闸',
  bollard: '隔离柱',
  playground: '游乐场',
}

interface Thing {
  kind: PlaceKind
  at: Point
  name?: string
  english?: string
  floor?: string
  more?: Record<string, string>
  /** Set for things that the source map draws as an outline, such as a house. */
  id?: string
}

export function element({ kind, at, name, english, floor, more, id }: Thing): MapElement {
  const [lon, lat] = planeToLonLat(...at).map((degrees) => Number(degrees.toFixed(7))) as Point
  const [type, digits] = id?.split('/') ?? [
    'node',
    recordNumber(`${kind} ${name ?? ''} ${at.join()} ${floor ?? ''}`),
  ]
  const tags: Record<string, string> = { ...(name && { name }), ...(english && { 'name:en': english }) }
  Object.assign(tags, kinds[kind][1], more, floor && { level: floor })
  return { type: type as MapElement['type'], id: digits!, lon, lat, tags }
}

/** A place of the campus, the way the map lists it. */
export function campusPlace(thing: Thing) {
  const { type, id, lon, lat, tags } = element(thing)
  const [x, y] = lonLatToPlane(lon, lat)
  const house = buildings.find(
    ({ outline }) => inside([x, y], outline.outer) && !outline.holes.some((hole) => inside([x, y], hole)),
  )
  const atm = thing.kind === 'atm' && `${tags.operator} ATM`
  return {
    id: `${type}/${id}`,
    kind: 'poi',
    name: thing.name || atm || plainNames[thing.kind]!,
    name_en: thing.english ?? '',
    tags,
    category: kinds[thing.kind][0],
    centroid: [x, y].map((metres) => Number(metres.toFixed(4))),
    lon,
    lat,
    phase: house?.phase ?? (y < 0 ? '1' : '2'),
    floor: thing.floor ?? '',
    building_id: house?.id ?? null,
    building_name: house?.title ?? '',
    labelHeight: house ? house.drawnHeight + 2 : 2,
    source_url: recordAddress(`${type}/${id}`),
  }
}
