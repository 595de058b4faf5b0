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
  endAt?: string
  /** Written by a member, or from the school's mail or a poster. */
  source?: 'member' | 'mail' | 'screenshot'
  status: string
  visibility?: 'visible' | 'hidden'
  editorial?: Editorial
  firstPublishedAt?: string
  displayExpiresAt?: string
}

export interface ActivityEntities {
  activity: Activity
}
