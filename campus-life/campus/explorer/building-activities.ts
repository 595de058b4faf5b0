import { type ActivityRecord, activityEndTime, readInstant, resolveCampusBuilding } from '../../core'

type Timed = Pick<ActivityRecord, 'id' | 'startAt' | 'endAt' | 'location'> & { local: { status: string } }

/** What goes on in a building at this moment, and what comes. One that has begun without an end counts as over. */
export function splitBuildingActivities<Item extends Timed>(
  items: Item[],
  buildingId: string | null,
  now: number,
) {
  const here = items.flatMap((item) => {
    if (item.local.status !== 'published' || resolveCampusBuilding(item.location) !== buildingId) return []
    const start = readInstant(item.startAt)
    const end = item.endAt ? (activityEndTime(item) ?? Number.NaN) : Number.POSITIVE_INFINITY
    return start < end ? [{ item, start, end: item.endAt ? end : start }] : []
  })
  here.sort((one, other) => one.start - other.start || (one.item.id < other.item.id ? -1 : 1))
  const itemsOf = (chosen: typeof here) => chosen.map(({ item }) => item)
  return {
    ongoing: buildingId ? itemsOf(here.filter(({ start, end }) => start <= now && end > now)) : [],
    upcoming: buildingId ? itemsOf(here.filter(({ start }) => start > now)) : [],
  }
}
