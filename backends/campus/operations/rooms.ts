/*
 * Runs teams from start to end: a certified account opens a room, others apply, the owner accepts
 * or declines, and after the finish the members rate each other. Rooms, applications and reviews
 * are separate entities, and the last two point to their room by roomId. The routes list and show
 * rooms, while visible decides who gets which entity and in what form. Handlers make their checks
 * before the first write, so a refused command changes nothing.
 */
import { z } from 'zod'
import {
  isRoomStarted,
  ROOM_FILTER_DEFAULTS,
  ROOM_REVIEW_TAGS,
  ROOM_TYPES,
  type Room,
  type RoomApplication,
  type RoomListing,
  startOfRoom,
} from '../../../contracts/rooms'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity } from '../campus'
import { isReviewer, shownName } from '../community/people'
import { command, type OperationsModule, route, type Scope } from '../operations'
import { pageAfter } from '../page-after'
import { matchesFilter } from '../rooms/filter'

/**
 * isMember depends on who is looking, so it is not stored; visible.room.view works it out for each
 * reader.
 */
export type StoredRoom = Omit<Room, 'isMember'>
/**
 * The summary is taken from the room at each read, so it follows later changes of title or status.
 */
export type StoredRoomApplication = Omit<RoomApplication, 'roomSummary'>
export type RoomEntity = Entity<StoredRoom>

const certified = { certified: true }
const teamsOnPage = 12

const words = (most: number) => z.string().trim().min(1).max(most)
const optional = (most: number) => z.string().max(most).optional()
/**
 * Longitude comes first, then latitude: [116.3, 39.9] passes, while the swapped pair fails because
 * 116.3 is above 90.
 */
const coordinates = z.tuple([z.number().min(-180).max(180), z.number().min(-90).max(90)]).optional()
const system = z.literal('WGS84').optional()
/**
 * What may be said of a room besides its title and text. The cover in here can be no more than an
 * empty string, because room.create takes the picture separately and writes the address itself.
 */
const details = z.object({
  startsAt: optional(40),
  departurePlace: optional(120),
  destinationPlace: optional(120),
  departureAddress: optional(200),
  destinationAddress: optional(200),
  departureCoordinates: coordinates,
  destinationCoordinates: coordinates,
  departureCoordinateSystem: system,
  destinationCoordinateSystem: system,
  activityType: optional(20),
  locationScope: z.enum(['campus', 'outside']).optional(),
  gpaMin: z.number().min(0).optional(),
  gpaMax: z.number().min(0).optional(),
  sportType: optional(20),
  extraCost: z.boolean().optional(),
  costDescription: optional(120),
  genderPreference: z.enum(['any', 'male', 'female']).optional(),
  placeAddress: optional(200),
  coordinates,
  coordinateSystem: system,
  cover: optional(0),
})

/**
 * The name of the kept picture is part of the address, so a new picture gets a new address. The
 * cover route takes the name back out by splitting at "?v=", so both have to change together.
 */
const coverAddress = (id: string, name: string) => `/api/rooms/${id}/cover?v=${name}`
/**
 * The owner is in members from the start, so a capacity of 2 leaves one seat to apply for.
 */
const isFull = ({ data }: RoomEntity) => data.members.length >= data.capacity
/**
 * A room takes applications, and shows in the public list, while it is open, visible and not yet
 * started. Time alone can therefore end the listing without any change to the stored status.
 */
const isListed = ({ data }: RoomEntity, now: number) =>
  data.status === 'open' && data.visibility === 'visible' && !isRoomStarted(data.details, now)

/**
 * Finds a room for a command that belongs to its owner, and refuses with 403 when the caller is
 * somebody else. Being a member is not enough.
 */
function ownRoom(campus: Campus, accountId: string, id: string) {
  const room = campus.find(id, 'room')
  return room.ownerId === accountId ? room : fail(403, 'NOT_OWNER', '只有发起人可以管理这支队伍。')
}

export const commands: OperationsModule['commands'] = {
  'room.create': command(
    z.object({
      type: z.enum(ROOM_TYPES),
      title: words(300), // a carpool names both its places
      body: z.string().max(2000),
      time: z.string().max(120),
      place: z.string().max(120),
      capacity: z.number().int().min(2).max(30),
      details,
      cover: z.string().max(4_000_000),
    }),
    ({ campus, account, input: { cover, ...input } }) => {
      const { startsAt } = input.details
      // An unreadable start is refused here, before the test for a past one. An empty or absent
      // start skips this check.
      if (startsAt && startOfRoom(startsAt) === undefined)
        fail(400, 'INVALID_TIME', '开始时间有误，请重新选择。')
      if (isRoomStarted(input.details, campus.clock.now())) {
        fail(400, 'ALREADY_STARTED', '开始时间已过，请选择之后的时间。')
      }
      // The id is made before the entity because the cover address contains it; the same id then
      // goes to create.
      const id = campus.newId()
      // An empty cover stays an empty string here, keeps no picture, and is stored as undefined
      // below.
      const picture = cover && coverAddress(id, campus.pictures.keep(cover))
      const data: StoredRoom = {
        ...input,
        details: { ...input.details, cover: picture || undefined },
        members: [account.id],
        status: 'open',
        visibility: 'visible',
      }
      return { id: campus.create('room', account.id, data, { id }).id }
    },
    certified,
  ),
  'room.apply': command(
    z.object({ id: z.string() }),
    ({ campus, account, input: { id } }) => {
      const room = campus.findFor(account, id, 'room')
      // The order of the checks picks the message: a member of a full team hears that they are
      // already in it, not that it is full.
      if (room.data.members.includes(account.id)) fail(409, 'ALREADY_MEMBER', '你已经在这支队伍里了。')
      if (!isListed(room, campus.clock.now())) fail(409, 'ROOM_CLOSED', '这支队伍已停止招募。')
      if (isFull(room)) fail(409, 'ROOM_FULL', '队伍已满。')
      // Only a pending application blocks another one, so somebody who was declined may apply
      // again.
      const waits = campus
        .ofKind('roomApplication')
        .some(
          ({ ownerId, data }) => ownerId === account.id && data.roomId === id && data.status === 'pending',
        )
      if (waits) fail(409, 'ALREADY_APPLIED', '你已经申请过，请等待发起人回复。')
      const application = campus.create('roomApplication', account.id, { roomId: id, status: 'pending' })
      // The notice points to the application, not the room. noticePaths turns it into a link to
      // the room through roomId.
      campus.notify(room.ownerId, 'room.applied', `${shownName(account)}申请加入“${room.data.title}”`, {
        actorId: account.id,
        entityId: application.id,
      })
      return { id: application.id }
    },
    certified,
  ),
  'room.decide': command(
    z.object({ id: z.string(), accept: z.boolean() }),
    ({ campus, account, input: { id, accept } }) => {
      const application = campus.find(id, 'roomApplication')
      const room = ownRoom(campus, account.id, application.data.roomId)
      // Read before the changes below: members is the list to which the applicant is added.
      const { status, title, members } = room.data
      // An application is decided once. Without this check a second acceptance would add the same
      // person to members again.
      if (application.data.status !== 'pending') fail(409, 'DECIDED', '这份申请已经处理过了。')
      // Status and free seats matter for accepting only, so a full team can still decline. Seats
      // are counted now, not when the application was made: with capacity 4 and 3 members, the
      // first acceptance passes and the next one is refused.
      if (accept && status !== 'open') fail(409, 'ROOM_CLOSED', '队伍已经结束。')
      if (accept && isFull(room)) fail(409, 'ROOM_FULL', '队伍已满，不能再接受申请。')
      campus.change(application, { status: accept ? 'approved' : 'rejected' })
      if (accept) campus.change(room, { members: [...members, application.ownerId] })
      campus.notify(
        application.ownerId,
        accept ? 'room.joined' : 'room.declined',
        accept ? `你已加入队伍“${title}”` : `“${title}”没有通过你的申请`,
        { actorId: account.id, entityId: room.id },
      )
      return { id }
    },
    certified,
  ),
  'room.finish': command(
    z.object({ id: z.string() }),
    ({ campus, account, input: { id } }) => {
      const room = ownRoom(campus, account.id, id)
      // A second finish is refused, which also keeps the notices below from going out twice.
      if (room.data.status !== 'open') fail(409, 'ROOM_CLOSED', '队伍已经结束。')
      campus.change(room, { status: 'finished' })
      // Applications still waiting are rejected along with the finish, and their owners told, so
      // that none stays pending for a team that has ended.
      for (const application of campus.ofKind('roomApplication')) {
        if (application.data.roomId !== id || application.data.status !== 'pending') continue
        campus.change(application, { status: 'rejected' })
        campus.notify(application.ownerId, 'room.declined', `“${room.data.title}”已结束，申请没有通过`, {
          actorId: account.id,
          entityId: id,
        })
      }
      // The other members hear that they can now review; the owner, who caused the finish, gets no
      // notice.
      for (const member of room.data.members) {
        if (member === account.id) continue
        campus.notify(member, 'room.finished', `“${room.data.title}”已结束，可以评价同行的伙伴了`, {
          actorId: account.id,
          entityId: id,
        })
      }
      return { id }
    },
    certified,
  ),
  'room.review': command(
    z.object({
      id: z.string(),
      targetId: z.string(),
      stars: z.number().int().min(1).max(5),
      tags: (
        z.array(z.enum(ROOM_REVIEW_TAGS)).max(ROOM_REVIEW_TAGS.length) as unknown as z.ZodType<
          string[],
          string[]
        >
      ).optional(),
      comment: z.string().trim().max(300),
    }),
    ({ campus, account, input: { id, ...review } }) => {
      const { status, members } = campus.find(id, 'room').data
      // Both sides must be in the members list as it stands now. The last test below keeps people
      // from rating themselves.
      const both = members.includes(account.id) && members.includes(review.targetId)
      if (status !== 'finished' || !both || review.targetId === account.id) {
        fail(403, 'NOT_TEAMMATES', '只有已完成队伍的成员可以互相评价。')
      }
      // One review for each writer, target and room. A may rate B and B may rate A, and the same
      // two may do so again after another team.
      const isRepeated = campus
        .ofKind('roomReview')
        .some(
          ({ ownerId, data }) =>
            ownerId === account.id && data.roomId === id && data.targetId === review.targetId,
        )
      if (isRepeated) fail(409, 'ALREADY_REVIEWED', '每位伙伴只评价一次。')
      return { id: campus.create('roomReview', account.id, { roomId: id, ...review }).id }
    },
    certified,
  ),
}

/**
 * The public form of a room: status and visibility are taken out, the owner and a member count are
 * put in.
 */
const listingOf = ({ id, ownerId, data }: RoomEntity): RoomListing => {
  const { status: _, visibility: __, ...listing } = data
  return { id, owner: ownerId, memberCount: data.members.length, ...listing }
}

/**
 * The accepted query fields follow the keys of ROOM_FILTER_DEFAULTS, so a filter added there is
 * let through here as well.
 */
const filterFields = Object.keys(ROOM_FILTER_DEFAULTS) as (keyof typeof ROOM_FILTER_DEFAULTS)[]

export const routes: OperationsModule['routes'] = {
  'GET /api/rooms': route({
    query: z.object({
      ...(Object.fromEntries(filterFields.map((field) => [field, optional(120)])) as Record<
        keyof typeof ROOM_FILTER_DEFAULTS,
        ReturnType<typeof optional>
      >),
      cursor: optional(80),
    }),
    run({ campus, query: { cursor, ...filter } }) {
      // Taken once, so that one moment decides for the whole list which rooms have started.
      const now = campus.clock.now()
      const found = campus
        .ofKind('room')
        .filter((room) => isListed(room, now) && matchesFilter(room.data, filter))
      // A page holds 12 rooms. Without a further page next becomes null, because JSON would drop
      // an undefined field.
      const { rows, next = null } = pageAfter(found, { place: cursor, size: teamsOnPage })
      return { items: rows.map(listingOf), nextCursor: next }
    },
  }),
  'GET /api/rooms/:id': route({
    run: ({ campus, account, params }) => listingOf(campus.findFor(account, params.id!, 'room')),
  }),
  'GET /api/rooms/:id/cover': route({
    query: z.object({ v: z.string() }),
    run({ campus, account, params }) {
      // The picture comes from the address stored with the room. The v of the request must be
      // present but does not choose what is read.
      const { cover } = campus.findFor(account, params.id!, 'room').data.details
      return campus.pictures.read(cover?.split('?v=')[1])
    },
  }),
}

const isIn = ({ data }: RoomEntity, accountId: string) => data.members.includes(accountId)

/**
 * Being a reviewer is not enough: the wider view is given only when the request has the scope
 * 'all'.
 */
const isReviewed = (account: Account, scope: Scope) => scope === 'all' && isReviewer(account)

export const visible: OperationsModule['visible'] = {
  room: {
    // A hidden room still reaches its members, and reviewers in the scope 'all'.
    to: (room, { account, scope }) =>
      room.data.visibility === 'visible' || isIn(room, account.id) || isReviewed(account, scope),
    /** Finished ones only to those who were there, keep them or review them. */
    carried: (rooms, { account, marked, scope }) =>
      rooms.filter(
        (room) =>
          room.data.status === 'open' ||
          isIn(room, account.id) ||
          marked.has(room.id) ||
          isReviewed(account, scope),
      ),
    view: (room, { account }) => ({ ...room.data, isMember: isIn(room, account.id) }),
  },
  roomApplication: {
    // Tests for the owner of the room, who has to decide. If the room is gone, the lookup gives
    // undefined and the test fails instead of throwing.
    to: ({ data }, { campus, account }) => campus.entities.get(data.roomId)?.ownerId === account.id,
    scopes: ['all', 'app'],
    view({ data }, { campus }) {
      const { title, status, visibility } = campus.find(data.roomId, 'room').data
      return { ...data, roomSummary: { title, status, visibility } }
    },
  },
  roomReview: {
    // Whoever is in the team may see that a review exists; view then cuts down what they can read
    // of it.
    to: ({ data }, { campus, account }) => isIn(campus.find(data.roomId, 'room'), account.id),
    scopes: ['all', 'app'],
    // Tags and comment go to the writer alone. Others, the person reviewed included, get the room
    // and the stars, with no targetId.
    view: ({ ownerId, data }, { account }) =>
      ownerId === account.id ? data : { roomId: data.roomId, stars: data.stars },
  },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  // Both kinds lead to the room's page, as an application has none of its own.
  room: ({ id }) => `/v2/partners/teams?item=${encodeURIComponent(id)}`,
  roomApplication: ({ data }) => `/v2/partners/teams?item=${encodeURIComponent(data.roomId)}`,
}

/** A team goes with the one who started it, and with it what was asked and said of it. */
export const forget: OperationsModule['forget'] = (campus, { id }) => {
  // Takes the person out of the members of every room, those they joined as well as those they
  // started.
  for (const room of campus.ofKind('room')) {
    room.data.members = room.data.members.filter((member) => member !== id)
  }
  // The owner is looked up through the room, so the rooms must still exist when this runs; once
  // they were deleted, nothing here would match. The entries are copied into a new array first, so
  // deleting them does not disturb the loop.
  for (const { id: entityId, data } of [
    ...campus.ofKind('roomApplication'),
    ...campus.ofKind('roomReview'),
  ]) {
    if (campus.entities.get(data.roomId)?.ownerId === id) campus.entities.delete(entityId)
  }
}
