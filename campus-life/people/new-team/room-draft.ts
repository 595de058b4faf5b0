import type { MapPlace } from '../../../contracts/places'
import type { RoomType } from '../../../contracts/rooms'
import { useUnfinished } from '../../core'
import type { PlaceScope } from '../places/scoped-location-field'

/** A place in words, and where it lies when it was chosen on a map. */
export interface ChosenPlace {
  text: string
  place?: MapPlace
}
const nowhere: ChosenPlace = { text: '' }

export interface RoomPlaces {
  /** Of entertainment and sport. */
  scope?: PlaceScope
  meeting: ChosenPlace
  from: ChosenPlace
  destination: ChosenPlace
  study: ChosenPlace
}
const noPlaces: RoomPlaces = { meeting: nowhere, from: nowhere, destination: nowhere, study: nowhere }

/** What a team that is being made keeps while its sheet is closed; typed fields live in the form. */
export function useRoomDraft() {
  const [type, setType] = useUnfinished<RoomType>('room type', 'study')
  const [cover, setCover] = useUnfinished('room cover', '')
  const [places, setPlaces] = useUnfinished('room places', noPlaces)
  return {
    type,
    cover,
    places,
    setCover,
    setScope: (scope: PlaceScope) => setPlaces((current) => ({ ...current, scope })),
    setText: (end: keyof Omit<RoomPlaces, 'scope'>, text: string) =>
      setPlaces((current) => ({ ...current, [end]: { ...current[end], text } })),
    setPlace: (end: keyof Omit<RoomPlaces, 'scope'>, place?: MapPlace) =>
      setPlaces((current) => ({ ...current, [end]: { ...current[end], place } })),
    setType(next: RoomType) {
      setType(next)
      setPlaces(noPlaces)
    },
    reset() {
      setCover('')
      setPlaces(noPlaces)
    },
  }
}
export type RoomDraft = ReturnType<typeof useRoomDraft>
