import { type RoomFilter, startOfRoom } from '../../../contracts/rooms'
import type { StoredRoom } from '../operations/rooms'

type Test = (room: StoredRoom, wanted: string) => boolean

const has = (wanted: string, ...texts: (string | undefined)[]) =>
  texts.join(' ').toLowerCase().includes(wanted.toLowerCase())

/** Teams without a time fit no time, those without grades no grades. */
const tests: Record<keyof RoomFilter, Test> = {
  type: ({ type }, wanted) => wanted === 'all' || type === wanted,
  query: ({ title, body, place, details }, wanted) => {
    const { departurePlace, destinationPlace, activityType, sportType } = details
    return has(wanted, title, body, place, departurePlace, destinationPlace, activityType, sportType)
  },
  location: ({ place, details }, wanted) =>
    has(wanted, place, details.placeAddress, details.departurePlace, details.destinationPlace),
  departureLocation: ({ details }, wanted) => has(wanted, details.departurePlace, details.departureAddress),
  destinationLocation: ({ details }, wanted) =>
    has(wanted, details.destinationPlace, details.destinationAddress),
  timeFrom: ({ details }, wanted) => startOfRoom(details.startsAt)! >= startOfRoom(wanted)!,
  timeTo: ({ details }, wanted) => startOfRoom(details.startsAt)! <= startOfRoom(wanted)!,
  activityType: ({ details }, wanted) => details.activityType === wanted,
  gpaMin: ({ details }, wanted) => details.gpaMax! >= Number(wanted),
  gpaMax: ({ details }, wanted) => details.gpaMin! <= Number(wanted),
  sportType: ({ details }, wanted) => details.sportType === wanted,
  locationScope: ({ details }, wanted) => details.locationScope === wanted,
  extraCost: ({ details }, wanted) => details.extraCost === (wanted === 'yes'),
  genderPreference: ({ details }, wanted) => details.genderPreference === wanted,
}

export const matchesFilter = (room: StoredRoom, filter: Partial<RoomFilter>) =>
  Object.entries(filter).every(
    ([field, wanted]) => !wanted?.trim() || tests[field as keyof RoomFilter](room, wanted.trim()),
  )
