import type { Campus } from '../campus'

/** Each opening of an activity's page; views that were counted earlier stand as a number. */
const openings = (campus: Campus) =>
  campus.own('activity views', () => new Map<string, { earlier: number; seen: Set<string> }>())

export function setEarlierViews(campus: Campus, id: string, earlier: number) {
  openings(campus).set(id, { earlier, seen: new Set() })
}

export function viewsOf(campus: Campus, id: string) {
  const { earlier, seen } = openings(campus).get(id) ?? { earlier: 0, seen: new Set() }
  return earlier + seen.size
}

export function countView(campus: Campus, id: string, opening: string) {
  if (!openings(campus).has(id)) setEarlierViews(campus, id, 0)
  openings(campus).get(id)!.seen.add(opening)
  return viewsOf(campus, id)
}
