/*
 * Finds the building that a written place means, and makes and reads the links that open the map
 * there. A link holds the shortened text, a checked way back and, if one was found, the building's
 * id; reading prefers a known id and otherwise resolves the text again.
 */
import { campusBuildings } from '../../../contracts/buildings'
import { planeToLonLat } from '../../../contracts/campus-plane'

export interface CampusBuildingEntry {
  id: string
  name: string
}

export const CAMPUS_BUILDINGS: readonly CampusBuildingEntry[] = campusBuildings

/** A point of the map's plane, in metres, as [longitude, latitude]. */
export const campusPointToLonLat = planeToLonLat

const ELSEWHERE = /校外|线上|在线|https?:\/\/|zoom|off[- ]campus|online/i

const named = (name: string) => CAMPUS_BUILDINGS.filter((building) => building.name === name)

// stays Chinese: names of houses
const KEYWORDS: [RegExp, name: string][] = [
  [/sports? cent(?:er|re)|体育馆|体育中心/i, '体育馆'],
  [/(?:library|图书馆).*(?:二期|phase *2)|(?:二期|phase *2).*(?:library|图书馆)/is, '学习资源中心（二期）'],
  [/library|图书馆/i, '学习资源中心（一期）'],
  [/大学会堂|university hall/i, '大学会堂'],
  [/演艺厅|performing arts/i, '演艺厅'],
  [/东大门|east gate/i, '东大门'],
]

/** The building that a place written by people means, if it means one. */
export function resolveCampusBuilding(place: string): string | null {
  if (ELSEWHERE.test(place)) return null

  const name = place.split(' · ')[0]!.trim()
  // stays Chinese: names of houses
  const exact = name.startsWith('未命名') ? [] : named(name)
  // A name that several buildings share settles nothing, so the result is null rather than a
  // guess.
  if (exact.length > 0) return exact.length === 1 ? exact[0]!.id : null

  // 't2 202' gives T2. 'T12-101' fails because a digit follows the T1, and 'AT1' because the T
  // stands inside a word.
  const code = /\bT(?:29|[1-8])(?=$|[-\s\u4e00-\u9fff])/.exec(place.toUpperCase())?.[0]
  // The space keeps T2 from finding 'T29 教学楼'.
  if (code) return CAMPUS_BUILDINGS.find((building) => building.name.startsWith(`${code} `))?.id ?? null

  // The first match wins, so the library's second phase must stand before the plain library.
  const keyword = KEYWORDS.find(([words]) => words.test(place))
  return keyword ? (named(keyword[1])[0]?.id ?? null) : null
}

/**
 * '/v2' must be followed by a slash, a question mark or the end. Backslashes and line breaks are
 * refused because browsers read the first as slashes and drop the second.
 */
export const safeExploreReturnPath = (path?: string | null) =>
  path && /^\/v2(?:[/?]|$)/.test(path) && !/[\\\r\n]/.test(path) ? path : '/v2/campus'

export function campusExploreLink(place: string, returnPath?: string | null): string {
  const parameters = new URLSearchParams({
    place: place.slice(0, 200),
    returnTo: safeExploreReturnPath(returnPath),
  })
  const building = resolveCampusBuilding(place)
  if (building) parameters.set('building', building)
  return `/v2/campus/explore?${parameters}`
}

/** The building that a link made by `campusExploreLink` leads to. */
export function buildingFromParams(parameters: URLSearchParams): string | null {
  const building = parameters.get('building')
  if (CAMPUS_BUILDINGS.some(({ id }) => id === building)) return building
  return resolveCampusBuilding(parameters.get('place') ?? '')
}
