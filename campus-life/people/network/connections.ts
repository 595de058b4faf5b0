// stays Chinese: what the records say of connections is shown as it stands
import { ALUMNI_BOOKING_CONFIRMED, type AlumniBooking } from '../../../contracts/alumni'
import type { Relationship, RelationshipStatusChange } from '../../../contracts/connections'
import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'
import { alumniState, personDisplay } from '../../core'

type Workspace = WorkspaceSnapshot | null | undefined
/**
 * A builder must supply everything except the three fields that connection() can fill in.
 */
type Fresh = Omit<Relationship, 'members' | 'memberAccess' | 'active'> & Partial<Relationship>

/**
 * Entity data is untyped here, so anything but a string becomes ''.
 */
const text = (value: unknown) => (typeof value === 'string' ? value : '')

/**
 * The defaults come first and the spread last, so a builder overrides them simply by naming the
 * field. By default no members are disclosed.
 */
const connection = (fresh: Fresh): Relationship => ({
  members: [],
  memberAccess: '此关系不公开其他参与人的身份。',
  active: true,
  ...fresh,
})

/**
 * This prefix itself begins with 'coffee:', so relationshipStatusHistory must test for it before
 * the shorter one, or alumni talks would be looked up as teacher bookings.
 */
const ALUMNI_CHAT = 'coffee:alumni:'

/** What connects the account to the campus, in the words of its records; nothing is said that isn't known. */
export function listRelationshipConnections(workspace: Workspace): Relationship[] {
  if (!workspace) return []
  // Keyed by kind and entity, such as "follow 42". Whether a mark exists is asked with has(),
  // because its date may be undefined.
  const marks = new Map(
    (workspace.relations ?? []).map(({ kind, entityId, createdAt }) => [`${kind} ${entityId}`, createdAt]),
  )
  // The builders return undefined for records that make no connection, and `?? []` lets flatMap
  // drop those.
  const current = [
    ...(workspace.entities ?? []).flatMap((entity) => ofEntity(workspace, entity, marks) ?? []),
    ...alumniState(workspace).bookings.flatMap((booking) => ofAlumniBooking(workspace, booking) ?? []),
  ]
  const ids = new Set(current.map(({ id }) => id))
  // A past connection is added only if its id is not among the current ones, so nothing is listed
  // twice. Its stored members are replaced by an empty list.
  const ended = (workspace.relationshipHistory ?? []).flatMap(({ entity }) =>
    ids.has(entity.id) ? [] : { ...entity, members: [], memberAccess: '历史关系不展示其他成员。' },
  )
  return [...current, ...ended].map((one) => {
    // The connection dates from when the account marked the activity, not from when the activity
    // was created. Without a dated mark the time is undefined; hosted activities keep their
    // creation time.
    if (one.relation === 'marked') return { ...one, establishedAt: marks.get(`participate ${one.sourceId}`) }
    if (one.relation === 'followed') return { ...one, establishedAt: marks.get(`follow ${one.sourceId}`) }
    return one
  })
}

function ofEntity(
  workspace: WorkspaceSnapshot,
  { id, kind, ownerId, createdAt, data }: WorkspaceEntity,
  marks: Map<string, string | undefined>,
): Relationship | undefined {
  const me = workspace.account.id
  const isOwn = ownerId === me
  if (kind === 'activity') {
    // Drafts and other unpublished activities are left out even for their host; someone else's
    // activity needs a participation mark.
    if (data.status !== 'published' || (!isOwn && !marks.has(`participate ${id}`))) return
    return connection({
      id: `activity:${id}`,
      sourceId: id,
      title: text(data.title),
      kind: 'activity',
      relation: isOwn ? 'hosted' : 'marked',
      status: '活动关系 · 未核实出席',
      path: `/v2/activities/${id}`,
      establishedAt: createdAt,
    })
  }
  if (kind === 'room') {
    if (!isOwn && data.isMember !== true) return
    // An ended or hidden team is still listed, but as inactive and without members.
    const isOpen = data.status === 'open' && data.visibility === 'visible'
    // Being the owner is not enough to list names: the record must also say isMember, and the team
    // must be open.
    const members = isOpen && data.isMember === true && Array.isArray(data.members) ? data.members : []
    return connection({
      id: `team:${id}`,
      sourceId: id,
      title: text(data.title),
      kind: 'team',
      relation: 'joined',
      status: isOpen ? '已加入' : '队伍已结束或停止公开',
      active: isOpen,
      path: '/v2/partners/teams',
      memberAccess: '仅展示本人当前开放队伍中后端允许查看的成员。',
      members: members
        .filter((member): member is string => typeof member === 'string' && member !== me)
        .map((member) => ({
          id: `person:${member}`,
          name: personDisplay(workspace, member, '同队成员').name,
          canView: true,
          relation: '同队成员 · 不代表好友或共同到场',
        })),
    })
  }
  if (kind === 'organization') {
    const isPublic = data.status === 'approved' && data.visibility !== 'hidden'
    // Following counts only while the organization is approved and not hidden. No time is set
    // here; the caller fills it in from the follow mark.
    if (!isPublic || !marks.has(`follow ${id}`)) return
    return connection({
      id: `organization:${id}`,
      sourceId: id,
      title: text(data.name),
      kind: 'organization',
      relation: 'followed',
      status: '已关注 · 不代表正式入会',
      path: '/v2/campus',
    })
  }
  if (kind === 'coffeeBooking' && isOwn) {
    const isConfirmed = data.status === 'confirmed'
    // Undefined when the teacher isn't in the people list; the title then uses the general 老师.
    const teacher = workspace.people?.find((person) => person.id === data.teacherId)?.name
    return connection({
      id: `coffee:${id}`,
      sourceId: id,
      title: talkWith(teacher || '老师'),
      kind: 'coffee',
      relation: 'booked',
      status: isConfirmed ? '预约已确认 · 未核实到场' : '预约已取消',
      active: isConfirmed,
      path: '/v2/me?tab=events',
      establishedAt: createdAt,
    })
  }
}

const talkWith = (name: string) => `与${name}交流`

function ofAlumniBooking(
  workspace: WorkspaceSnapshot,
  { id, status, slotId, student }: AlumniBooking,
): Relationship | undefined {
  // Any other status, such as a request still waiting, makes no connection.
  if (status !== 'confirmed' && status !== 'cancelled') return
  const me = workspace.account.id
  const { history, slots, profiles } = alumniState(workspace)
  // Serves twice: it separates a cancelled appointment from a request that was never confirmed,
  // and its time becomes the start of the connection.
  const confirmation = history.find(
    ({ objectId, action }) => objectId === id && action === ALUMNI_BOOKING_CONFIRMED,
  )
  // A request that never became an appointment connects nobody.
  if (status === 'cancelled' && !confirmation) return
  // The booking names only its slot, so the alumnus is reached from slot to alumniId to profile.
  // If a link is missing no profile is found and the booking is skipped.
  const alumniId = slots.find((slot) => slot.id === slotId)?.alumniId
  const profile = profiles.find((one) => one.id === alumniId)
  // The account must be one of the two sides, as the student or as the profile's owner.
  if (!profile || (student !== me && profile.owner !== me)) return
  // Decides which side is named as the other person and which alumni view the link opens.
  const isAlumnus = profile.owner === me
  const other = isAlumnus
    ? personDisplay(workspace, student, '同学')
    : personDisplay(workspace, profile.owner, profile.name)
  return connection({
    id: ALUMNI_CHAT + id,
    sourceId: id,
    title: talkWith(other.name),
    kind: 'coffee',
    relation: 'booked',
    status: status === 'confirmed' ? '校友已确认 · 未核实到场' : '交流申请或预约已取消',
    active: status === 'confirmed',
    path: `/v2/alumni?view=${isAlumnus ? 'manage' : 'bookings'}`,
    establishedAt: confirmation?.at,
  })
}

/** How a connection came about and changed, the oldest first. */
export function relationshipStatusHistory(workspace: Workspace, id: string): RelationshipStatusChange[] {
  // A recorded history takes precedence and is returned as it stands; the branches below rebuild
  // one from the booking records.
  const known = workspace?.relationshipHistory?.find(({ entity }) => entity.id === id)
  if (known) return known.changes
  if (id.startsWith(ALUMNI_CHAT)) {
    // The filter makes a new array, so sorting it leaves the workspace's own history in place.
    // Only the confirming action counts as active.
    return alumniState(workspace)
      .history.filter(({ objectId }) => objectId === id.slice(ALUMNI_CHAT.length))
      .sort((one, other) => (one.at < other.at ? -1 : one.at > other.at ? 1 : 0))
      .map(({ at, action }) => ({ at, status: action, active: action === ALUMNI_BOOKING_CONFIRMED }))
  }
  if (!workspace || !id.startsWith('coffee:')) return []
  // The 7 is the length of 'coffee:'. For example, 'coffee:b1' looks for booking b1, and only
  // among the account's own.
  const booking = workspace.entities?.find(
    (one) => one.kind === 'coffeeBooking' && one.id === id.slice(7) && one.ownerId === workspace.account.id,
  )
  const events = Array.isArray(booking?.data.history) ? (booking.data.history as CoffeeEvent[]) : []
  // Events keep their stored order. Only a cancellation is inactive: a proposed move, and even a
  // declined one, leaves the booking standing.
  return events.map(({ at, action, accepted }) => ({
    at,
    status: coffeeStatus(action, accepted),
    active: action !== 'coffee.cancel',
  }))
}

interface CoffeeEvent {
  at: string
  action: string
  accepted?: boolean
}

function coffeeStatus(action: string, accepted?: boolean) {
  if (action === 'coffee.book') return '预约已确认'
  if (action === 'coffee.move') return '老师提出改期，等待回应'
  if (action === 'coffee.cancel') return '预约已取消'
  // Whatever action gets this far is read as an answer to a proposed move. The undefined case must
  // come before the choice below, which would otherwise report a refusal nobody gave.
  if (accepted === undefined) return '已回应改期'
  return accepted ? '已接受改期' : '已拒绝改期，保留原预约'
}

const EXAMPLES = [
  { title: '羽毛球队', kind: 'team', relation: 'joined', status: '示例：已加入' },
  { title: 'AI 工作坊', kind: 'activity', relation: 'registered', status: '示例：报名成功，未核实出席' },
  { title: '学生组织', kind: 'organization', relation: 'joined', status: '示例：已加入' },
  { title: '校园分享会', kind: 'activity', relation: 'confirmed', status: '示例：已确认参与，未核实出席' },
] as const

/** Invented connections that show what the network can look like. Neighbours share some of their people. */
export const demoRelationshipConnections = (count = 4): Relationship[] =>
  Array.from({ length: count }, (_, index) => {
    // The four examples repeat for larger counts, with a number added from the fifth on: index 5
    // gives 5 % 4 = 1 and the title "AI 工作坊 6".
    const example = EXAMPLES[index % 4]!
    return {
      ...example,
      id: `demo:${index}`,
      sourceId: `demo:${index}`,
      title: index < 4 ? example.title : `${example.title} ${index + 1}`,
      active: true,
      path: '',
      establishedAt: '2026-10-09T08:00:00+08:00',
      memberAccess: '虚构成员，用于演示有查看授权的间接关系。',
      members: Array.from({ length: 7 }, (_, place) => {
        // A window of seven over nine people that shifts by one per connection: index 0 holds A to
        // G and index 1 holds B to H, so they share six. Past the end it wraps, so index 4 holds E
        // to I, then A and B. The id comes from this number, so a shared person has the same id in
        // each connection. The seventh member is not viewable, though the same person may be in a
        // neighbouring one, as G is at index 1.
        const number = (index + place) % 9
        return {
          id: `demo-person:${number}`,
          name: `同学 ${'ABCDEFGHI'[number]}`,
          canView: place < 6,
          relation: '示例共同成员 · 不代表好友或实际到场',
        }
      }),
    }
  })
