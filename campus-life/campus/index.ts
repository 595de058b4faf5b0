import { lazyComponent } from '../core'

/** What other subjects may use of the campus pages. Whole screens and panels are offered as lazy components. */
export const CampusOrganizations = lazyComponent(
  async () => (await import('./clubs/campus-organizations')).CampusOrganizations,
)
