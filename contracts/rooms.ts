/** A team that looks for partners, as one person sees it. */
export type Room = {
  title: string
  body: string
  place: string
  time: string
  status: string
  visibility: 'visible' | 'hidden'
  isMember: boolean
}

export interface RoomEntities {
  room: Room
}
