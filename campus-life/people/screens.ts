import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  V2Partners: lazyComponent(async () => (await import('./teams')).PartnersPage),
  V2Teams: lazyComponent(async () => (await import('./teams')).TeamsPage),
  V2Alumni: lazyComponent(async () => (await import('./alumni/alumni-page')).AlumniPage),
}
