export const ROOM_TYPES = ['carpool', 'study', 'sport', 'entertainment'] as const
export type RoomType = (typeof ROOM_TYPES)[number]
export const ACTIVITY_TYPES = ['电影', '演唱会', '桌游', '运动', '其他'] as const
export const SPORT_TYPES = ['羽毛球', '篮球', '足球', '网球', '跑步', '游泳', '健身', '其他'] as const
export const ROOM_REVIEW_TAGS = ['守时可靠', '沟通顺畅', '合作愉快', '认真负责', '愿意再组队'] as const

type Coordinates = [longitude: number, latitude: number]

/** What only teams of some types say. */
export interface RoomDetails {
  /** As entered; without a zone it is meant in UTC+8. Study teams have none. */
  startsAt?: string
  /** Address of its picture. */
  cover?: string
  departurePlace?: string
  destinationPlace?: string
  departureAddress?: string
  destinationAddress?: string
  departureCoordinates?: Coordinates
  destinationCoordinates?: Coordinates
  departureCoordinateSystem?: 'WGS84'
  destinationCoordinateSystem?: 'WGS84'
  activityType?: string
  locationScope?: 'campus' | 'outside'
  gpaMin?: number
  gpaMax?: number
  sportType?: string
  extraCost?: boolean
  costDescription?: string
  genderPreference?: 'any' | 'male' | 'female'
  placeAddress?: string
  coordinates?: Coordinates
  coordinateSystem?: 'WGS84'
}

/** What a team says of itself. */
export interface RoomWords {
  type: RoomType
  title: string
  body: string
  /** In words. */
  time: string
  place: string
  /** With the one who started it. */
  capacity: number
  details: RoomDetails
}

/** A team that looks for partners, as the workspace brings it. */
export type Room = RoomWords & {
  members: string[]
  status: 'open' | 'finished'
  visibility: 'visible' | 'hidden'
  isMember: boolean
}

/** The same among those that still recruit. */
export interface RoomListing extends RoomWords {
  id: string
  owner: string
  members: string[]
  memberCount: number
}

export type RoomApplication = {
  roomId: string
  status: 'pending' | 'approved' | 'rejected'
  /** Of the team as it was last known, so that the application can be read afterwards. */
  roomSummary: Pick<Room, 'title' | 'status' | 'visibility'>
}

/** Other people's reviews say only how many stars there were. */
export type RoomReview = {
  roomId: string
  stars: number
  targetId?: string
  tags?: string[]
  comment?: string
}

export interface RoomEntities {
  room: Room
  roomApplication: RoomApplication
  roomReview: RoomReview
}

interface Done {
  id: string
}

export interface RoomCommands {
  /** `cover` is a data address, or empty. */
  'room.create': { input: RoomWords & { cover: string }; answer: Done }
  'room.apply': { input: { id: string }; answer: Done }
  'room.decide': { input: { id: string; accept: boolean }; answer: Done }
  'room.finish': { input: { id: string }; answer: Done }
  'room.review': {
    input: { id: string; targetId: string; stars: number; tags?: string[]; comment: string }
    answer: Done
  }
  /** `remove` takes out the member that is named, never the one who started the team. */
  'room.moderate': {
    input: {
      id: string
      decision: 'hide' | 'restore' | 'finish' | 'remove'
      memberId?: string
      reason: string
    }
    answer: Done
  }
}

/** What is looked for; an empty text asks for nothing. */
export const ROOM_FILTER_DEFAULTS = {
  type: 'all',
  query: '',
  location: '',
  departureLocation: '',
  destinationLocation: '',
  timeFrom: '',
  timeTo: '',
  activityType: '',
  gpaMin: '',
  gpaMax: '',
  sportType: '',
  locationScope: '',
  extraCost: '',
  genderPreference: '',
}
export type RoomFilter = typeof ROOM_FILTER_DEFAULTS

export interface RoomRoutes {
  'GET /api/rooms': {
    query: Partial<RoomFilter> & { cursor?: string }
    answer: { items: RoomListing[]; nextCursor: string | null }
  }
  'GET /api/rooms/:id': { answer: RoomListing }
  'GET /api/rooms/:id/cover': { query: { v: string }; answer: Blob }
}

/** When something starts, in milliseconds; a time without a zone is meant in UTC+8. */
export function startOfRoom(startsAt: string | undefined) {
  if (!startsAt) return
  const isLocal = /^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d)?$/.test(startsAt)
  const start = Date.parse(isLocal ? `${startsAt}+08:00` : startsAt)
  return Number.isNaN(start) ? undefined : start
}

/** Nobody joins any more. */
export function isRoomStarted({ startsAt }: RoomDetails, now = Date.now()) {
  const start = startOfRoom(startsAt)
  return start !== undefined && start <= now
}
