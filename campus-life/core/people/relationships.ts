/*
 * Derives the demo user's connections from the local state and keeps a history of how they change.
 * One reader per source turns state into relationships, and currentRelationships joins their
 * results. recordRelationshipChanges compares that list before and after an update and writes the
 * differences into relationshipHistory. buildRelationships then puts the present list together
 * with the ended entries of that history. Connections are matched by id throughout, so a reader
 * must give the same thing the same id each time.
 */
import type { Relationship } from '../../../contracts/connections'
import { DEMO_ACTIVITIES } from './demo-activities'
import { DEMO_COFFEE_SLOTS, DEMO_ORGANIZATIONS, DEMO_TEACHERS, DEMO_USER_NAME } from './demo-seed'
import type { LocalState } from './local-state'

export const RELATIONSHIP_KIND_LABELS: Record<Relationship['kind'], string> = {
  activity: '活动',
  team: '队伍',
  organization: '组织',
  coffee: '交流',
}

export const RELATIONSHIP_RELATION_LABELS: Record<Relationship['relation'], string> = {
  marked: '标记参与',
  hosted: '主办',
  joined: '已加入',
  followed: '关注组织',
  booked: '预约已确认',
  registered: '已报名',
  confirmed: '已确认参与',
}

export const ROOM_TYPE_LABELS = {
  carpool: '拼车',
  entertainment: '娱乐',
  study: '学习',
  sport: '运动',
} as const

/**
 * Has no entry for activities; they take the fallback text in endedRelationshipStatus.
 */
const ENDED_STATUS: Partial<Record<Relationship['kind'], string>> = {
  team: '已退出或成员资格已移除',
  organization: '已取消关注',
  coffee: '预约已取消或不可用',
}
const endedRelationshipStatus = (kind: Relationship['kind']) =>
  ENDED_STATUS[kind] ?? '已取消标记或活动不再公开'

type Fresh = Omit<Relationship, 'members' | 'active' | 'id'> & Partial<Relationship>

/**
 * The prefix keeps equal source ids of different kinds apart, as in 'team:room-2'. `fresh` comes
 * last, so a reader can replace the empty members or the active flag.
 */
const relationship = (prefix: string, fresh: Fresh): Relationship => ({
  id: `${prefix}:${fresh.sourceId}`,
  members: [],
  active: true,
  ...fresh,
})

function activities({ localEvents, participatingActivities, role }: LocalState) {
  const published = localEvents.filter(({ status }) => status === 'published')
  return [...DEMO_ACTIVITIES, ...published].flatMap(({ id, title }) => {
    // Hosting is recognized only in the student portal, and an event without ownerId counts as the
    // student's own. An own event that is not published is still left out, because the list walked
    // here holds only demo and published ones.
    const own =
      role === 'student' &&
      localEvents.some((event) => event.id === id && (event.ownerId ?? 'student-demo') === 'student-demo')
    if (!own && !participatingActivities.includes(id)) return []
    return relationship('activity', {
      sourceId: id,
      title,
      kind: 'activity',
      relation: own ? 'hosted' : 'marked',
      status: own ? '本人主办 · 未核实出席' : '已标记参与 · 非报名或出席记录',
      path: `/v2/activities/${id}`,
      memberAccess: '活动参与者及授权接口未接入，不展示其他成员。',
    })
  })
}

const teams = ({ rooms }: LocalState) =>
  rooms.flatMap((room) => {
    const isOwner = room.owner === DEMO_USER_NAME
    const isMember = room.members.includes(DEMO_USER_NAME)
    if (!isOwner && !isMember) return []
    // A room that is no longer open stays in the list with active false for as long as the user
    // belongs to it, so the change is recorded as a new status, not as a departure.
    const isOpen = room.status === 'open'
    // Names are shown only for an open room whose members include the user; an owner missing from
    // members gets the connection but no names.
    const shows = isOpen && isMember
    // Duplicates are removed because the name becomes part of the member's id. That id also holds
    // the room's, so the same name in two rooms stays two people.
    const others = [...new Set(room.members)].filter((name) => name !== DEMO_USER_NAME)
    return relationship('team', {
      sourceId: room.id,
      title: room.title,
      kind: 'team',
      relation: 'joined',
      active: isOpen,
      status:
        room.status === 'finished' ? '队伍已结束 · 未核实实际参与' : isOwner ? '队长 · 已加入' : '已加入',
      path: '/v2/partners/teams',
      members: shows
        ? others.map((name) => ({
            id: `room-member:${room.id}:${encodeURIComponent(name)}`,
            name,
            canView: true,
            relation: '同队成员 · 不等同于好友或共同到场',
          }))
        : [],
      memberAccess: shows
        ? '仅展示本人当前所在开放队伍中已有可见姓名；跨队伍同名不合并。'
        : '当前无可展示的成员；未加入、已退出或已结束时不展开名单。',
    })
  })

const organizations = ({ joinedOrganizations }: LocalState) =>
  [...new Set(joinedOrganizations)].flatMap((id) => {
    const found = DEMO_ORGANIZATIONS.find((one) => one.id === id)
    if (!found) return []
    return relationship('organization', {
      sourceId: id,
      title: found.name,
      kind: 'organization',
      relation: 'followed',
      status: '关注关系 · 正式入会未核验',
      path: '/v2/campus',
      memberAccess: '组织入会和授权成员接口未接入；关注不代表正式加入。',
    })
  })

function teacherChats({ coffeeBookings, teacherCoffee }: LocalState) {
  // Stored slots replace the demo ones completely, even when the list is empty; a booking whose
  // slot is not found gives no connection.
  const slots = teacherCoffee?.slots ?? DEMO_COFFEE_SLOTS
  return [...new Set(coffeeBookings)].flatMap((id) => {
    const slot = slots.find((one) => one.id === id)
    if (!slot) return []
    const teacher = DEMO_TEACHERS.find((one) => one.id === slot.teacherId)
    // Uses || so that an empty nickname also falls through to the teacher's name, and then to a
    // general word.
    const name = teacherCoffee?.profiles?.[slot.teacherId]?.nickname || teacher?.name || '老师'
    return relationship('coffee', {
      sourceId: id,
      // stays Chinese: what people agreed on
      title: `与${name}交流`,
      kind: 'coffee',
      relation: 'booked',
      status: '预约已确认 · 未核实到场',
      path: '/v2/me?tab=events',
      memberAccess: '预约不公开其他预约人的身份。',
    })
  })
}

const alumniChats = ({ alumni }: LocalState) =>
  alumni.bookings.flatMap((booking) => {
    const slot = alumni.slots.find(({ id }) => id === booking.slotId)
    const profile = alumni.profiles.find(({ id }) => id === slot?.alumniId)
    // Checking profile also covers a missing slot, since the profile is looked up through it.
    // Bookings that are unconfirmed or belong to another student are dropped.
    if (booking.status !== 'confirmed' || booking.student !== DEMO_USER_NAME || !profile) return []
    return relationship('coffee:alumni', {
      sourceId: booking.id,
      // stays Chinese: what people agreed on
      title: `与${profile.name}交流`,
      kind: 'coffee',
      relation: 'booked',
      status: '校友已确认预约 · 未核实到场',
      path: '/v2/alumni?view=bookings',
      memberAccess: '预约不公开其他申请人的身份。',
      establishedAt: alumni.history.find(
        // stays Chinese: compared, not shown
        ({ objectId, action }) => objectId === booking.id && action === '校友交流预约已确认',
      )?.at,
    })
  })

export function currentRelationships(state: LocalState): Relationship[] {
  const found = [activities, teams, organizations, teacherChats, alumniChats].flatMap((read) => read(state))
  // Keeps one connection per id: the last one found wins, at the position of the first.
  return [...new Map(found.map((one) => [one.id, one])).values()]
}

/** Notes every connection that began, ended or changed between two states. */
export function recordRelationshipChanges(
  previous: LocalState,
  next: LocalState,
  now = new Date().toISOString(),
): LocalState {
  const before = new Map(currentRelationships(previous).map((one) => [one.id, one]))
  const after = new Map(currentRelationships(next).map((one) => [one.id, one]))
  // Copies the map so that the previous state is not altered; entries below are replaced, not
  // edited.
  const history = { ...previous.relationshipHistory }
  let changed = false

  for (const id of new Set([...before.keys(), ...after.keys()])) {
    const old = before.get(id)
    const current = after.get(id)
    // A connection missing on one side has undefined there and so counts as changed. Title and
    // members are not compared, so a renamed room or a new teammate adds nothing to the history.
    if (
      old?.status === current?.status &&
      old?.relation === current?.relation &&
      old?.active === current?.active
    ) {
      continue
    }
    // Members and their access note are stripped, so the names of others never enter the history.
    // If the connection is gone, `old` must exist, as the id came from one of the two maps.
    const {
      members: _,
      memberAccess: __,
      ...entity
    } = current ?? {
      ...old!,
      status: endedRelationshipStatus(old!.kind),
      active: false,
    }
    const known = history[id]
    // A known entry keeps its first date, even an undefined one, also when the connection begins
    // again. One that predates its first entry keeps its own date or none, since its start was not
    // seen; only a new one gets `now`.
    const establishedAt = known ? known.entity.establishedAt : old ? old.establishedAt : now
    history[id] = {
      entity: { ...entity, establishedAt },
      changes: [...(known?.changes ?? []), { at: now, status: entity.status, active: entity.active }],
    }
    changed = true
  }
  // Returning `next` itself when nothing changed avoids a needless new object. Otherwise the
  // history built on the previous state's takes the place of any in `next`.
  return changed ? { ...next, relationshipHistory: history } : next
}

/** The present connections, followed by those that have ended. */
export function buildRelationships(state: LocalState): Relationship[] {
  const history = state.relationshipHistory ?? {}
  // With a history entry, its date is used even if undefined, so the date does not depend on what
  // the reader supplies.
  const current = currentRelationships(state).map((one) =>
    history[one.id] ? { ...one, establishedAt: history[one.id]!.entity.establishedAt } : one,
  )
  const ids = new Set(current.map(({ id }) => id))
  // An entry counts as ended when its id is absent from the present list, whatever its last
  // recorded active flag says.
  const ended = Object.values(history)
    .filter(({ entity }) => !ids.has(entity.id))
    .map(({ entity }) => ({
      ...entity,
      active: false,
      members: [],
      memberAccess: '历史关系不保留或展示其他成员资料。',
    }))
  return [...current, ...ended]
}
