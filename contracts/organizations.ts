/** Where a picture of a club was taken from. */
export type OrganizationPhotoSource = {
  kind: 'introduction' | 'artwork' | 'historicalPhoto' | 'logo' | 'poster' | (string & {})
  caption?: string
  publishedAt?: string
  eventDate?: string
  year?: string
  pageUrl?: string
  sourceLabel?: string
}

export interface OrganizationPhoto {
  image: string
  source?: OrganizationPhotoSource
}

/** What a club has published about itself. */
export type OrganizationProfileSupplement = {
  summary?: string
  introduction?: string
  /** The introduction as it was published, as a picture. */
  introductionPoster?: OrganizationPhoto
  activityTypes?: string[]
  article?: { url: string; publishedAt: string }
  history?: { title: string; sourceUrl: string; eventDate?: string; publishedAt?: string }[]
  gallery?: OrganizationPhoto[]
}

/** A club, or a body of the school that students follow. */
export type Organization = {
  name: string
  englishName?: string
  category: string
  description: string
  contact?: string
  image?: string
  imageSource?: OrganizationPhotoSource
  sourceUrl?: string
  sourceLabel?: string
  /** When it was last compared with its source. */
  sourceDate?: string
  /** Listed by the school, without having joined the platform. */
  directoryOnly?: boolean
  profileSupplement?: OrganizationProfileSupplement
  status: string
  visibility: 'visible' | 'hidden'
}

export interface OrganizationEntities {
  organization: Organization
}

interface Done {
  id: string
}

export interface OrganizationCommands {
  'organization.apply': {
    input: { name: string; description: string; category: string; contact: string }
    answer: Done
  }
  /** Only a refusal needs a reason. */
  'organization.review': { input: { id: string; approve: boolean; reason?: string }; answer: Done }
  'organization.update': {
    input: {
      id: string
      description: string
      contact: string
      visibility: 'visible' | 'hidden'
      reason: string
    }
    answer: Done
  }
}
