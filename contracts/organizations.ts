/** A club, or a body of the school that students follow. */
export type Organization = {
  name: string
  englishName?: string
  category: string
  description: string
  contact?: string
  image?: string
  sourceDate?: string
  directoryOnly?: boolean
  status: string
  visibility: 'visible' | 'hidden'
}

export interface OrganizationEntities {
  organization: Organization
}
