import type { AlumniWorkspace } from '../../../contracts/alumni'
import type { RelationshipRecord } from '../../../contracts/connections'
import { type PortalRole, readPortalRole } from '../shell/portal-role'
import { DEFAULT_LOCAL_STATE, DEMO_ALUMNI_POSTS } from './demo-seed'

export const LOCAL_STATE_KEY = 'kolu-campus-v2-demo:v1'

/** A record of this browser: the portal it is drawn for, and a small demo that stands in without a workspace. */
export interface LocalState {
  /** Belongs to the tab; never stored with the rest. */
  role: PortalRole
  alumni: AlumniWorkspace & { notices: unknown[] }
  announcements: unknown[]
  posts: { id: string; [field: string]: unknown }[]
  rooms: {
    id: string
    type: string
    title: string
    body: string
    time: string
    place: string
    capacity: number
    /** Display names. */
    members: string[]
    owner: string
    status: 'open' | 'finished' | 'closed'
    requests: string[]
  }[]
  roomReviews: unknown[]
  conversations: unknown[]
  verifications: unknown[]
  savedPosts: string[]
  savedRooms: string[]
  likedPosts: string[]
  applications: unknown[]
  eventRegistrations: Record<string, unknown>
  participatingActivities: string[]
  /** Absent until something is marked. */
  likedActivities?: string[]
  savedActivities?: string[]
  localEvents: { id: string; title: string; status: string; ownerId?: string; [field: string]: unknown }[]
  coffeeBookings: string[]
  joinedOrganizations: string[]
  notifications: { id: string; title: string; body: string; path: string; read: boolean; date: string }[]
  preferences: { messages: boolean; teams: boolean; searchable: boolean; profilePreview: boolean }
  aiMessages: { id: string; from: string; body: string; sourcePath?: string }[]
  aiPinnedSources: string[]
  aiIconChoice: string
  aiCustomIcon: string
  relationshipHistory?: Record<string, RelationshipRecord>
  teacherCoffee?: {
    slots?: { id: string; teacherId: string }[]
    profiles?: Record<string, { nickname?: string }>
  }
  profile?: { nickname?: string }
}

export const seedLocalState = (role: PortalRole): LocalState => ({ ...DEFAULT_LOCAL_STATE, role })

/** What this browser holds; the demo when there is nothing, or nothing that can be read. */
export function loadLocalState(): LocalState {
  try {
    const stored = JSON.parse(localStorage.getItem(LOCAL_STATE_KEY) ?? 'null') as Partial<LocalState> | null
    if (stored && Array.isArray(stored.posts) && Array.isArray(stored.rooms)) {
      return withoutAnnouncements(merge(stored as LocalState))
    }
  } catch {
    // the demo it is
  }
  return seedLocalState(readPortalRole())
}

function merge(stored: LocalState): LocalState {
  const ids = new Set(stored.posts.map(({ id }) => id))
  const missing = stored.alumni ? [] : DEMO_ALUMNI_POSTS.filter(({ id }) => !ids.has(id))
  const { roomReviews, participatingActivities: marked } = stored
  return {
    ...DEFAULT_LOCAL_STATE,
    ...stored,
    posts: [...stored.posts, ...missing],
    roomReviews: Array.isArray(roomReviews) ? roomReviews : [],
    role: readPortalRole(stored.role),
    participatingActivities: Array.isArray(marked)
      ? [...new Set(marked.filter((id) => typeof id === 'string'))]
      : [],
    preferences: { ...DEFAULT_LOCAL_STATE.preferences, ...stored.preferences },
  }
}

// stays Chinese: compared, not shown
const OLD_NOTICES = ['活动报名成功', '报名申请已提交', '已加入候补', '新校园公告']
const isAnnouncement = (path?: string) => path?.startsWith('/v2/announcements') ?? false

/** Announcements and enrolment are gone; records of their time still speak of them. */
function withoutAnnouncements(state: LocalState): LocalState {
  return {
    ...state,
    notifications: state.notifications.filter(
      ({ path, title }) => !path.startsWith('/v2/announcements') && !OLD_NOTICES.includes(title),
    ),
    aiPinnedSources: state.aiPinnedSources.filter((path) => !isAnnouncement(path)),
    aiMessages: state.aiMessages.filter(
      ({ from, body, sourcePath }) =>
        !isAnnouncement(sourcePath) && !(from === 'assistant' && /公告|报名|电子凭证/.test(body)),
    ),
  }
}

/** False when the browser refuses to keep it. */
export function saveLocalState({ role: _, ...state }: LocalState): boolean {
  try {
    localStorage.setItem(LOCAL_STATE_KEY, JSON.stringify(state))
    return true
  } catch {
    return false
  }
}
