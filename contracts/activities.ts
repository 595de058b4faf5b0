import type { StateCommands } from './calls'
import type { Review } from './school-mail'
import type { WorkspaceEntity } from './workspace'

/** Category, tags and cover words that the writing service gives an activity. */
export interface Editorial {
  provider: string
  /** Names the text that they were written for. */
  inputKey: string
  category: string
  tags: string[]
  coverTitle: string
  coverSubtitle: string
}

export type Activity = {
  title: string
  description: string
  /** News and information have no time of their own. */
  contentType?: 'news' | 'information'
  host?: string
  location?: string
  conditions?: string
  capacity?: number
  image?: string
  startAt?: string
  /** A bare date ends with that day. */
  endAt?: string
  /** Written by a member, or from the school's mail or a poster. */
  source?: 'member' | 'mail' | 'screenshot'
  /** The entity of the mail that it came from; no two activities share one. */
  mailId?: string
  /** The mail's own text. The `app` scope leaves it out and says so with `detailDeferred`. */
  mailOriginalBody?: string
  detailDeferred?: boolean
  /** `published` while it is shown. */
  status: 'draft' | 'published' | 'hidden'
  visibility?: 'visible' | 'hidden'
  /** An administrator took it off; its owner can't show it again. */
  adminHidden?: boolean
  contentReview?: Review
  timeReview?: Review
  editorial?: Editorial
  firstPublishedAt?: string
  displayExpiresAt?: string
}

export interface ActivityEntities {
  activity: Activity
}

type Done = { id: string }

export interface ActivityCommands {
  'activity.create': {
    input: { title: string; description: string; startAt: string; location: string; capacity: number }
    answer: Done
  }
  /** Its owner ends the display, or shows it again. */
  'activity.visibility': { input: { id: string; publish: boolean }; answer: Done }
  /** An operator does; `expectedMailVersion` for an activity that came from a mail. */
  'activity.admin.visibility': {
    input: {
      id: string
      expectedVersion: number
      expectedMailVersion?: number
      publish: boolean
      reason: string
    }
    answer: Done
  }
}

export const activityStates = {
  'activity.visibility': ['id'],
} satisfies StateCommands<ActivityCommands>

/** An activity or a note of which much was made in the last seven days. */
export interface DiscoverHotItem {
  kind: 'activity' | 'post'
  id: string
  title: string
  subtitle: string
}

export interface ActivityRoutes {
  /** The whole activity, with the text of its mail. */
  'GET /api/activity/:id': { answer: { activity: WorkspaceEntity<Activity> } }
  /** `v` names the picture, `width` asks for a smaller one. */
  'GET /api/activity/:id/image': { query: { v?: string; width?: string }; answer: Blob }
  /** One opening of an activity's page counts once, however often it is told. */
  'POST /api/activity/:id/view': { body: { openId: string }; answer: { views: number } }
  /** Ids are given one by one: `id=a&id=b`. */
  'GET /api/admin/activity-views': {
    query: { id: string | string[] }
    answer: { counts: Record<string, number> }
  }
  'GET /api/discover/hot': { answer: { items: DiscoverHotItem[] } }
}
