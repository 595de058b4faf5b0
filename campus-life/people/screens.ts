import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  V2Alumni: lazyComponent(async () => (await import('./alumni/alumni-page')).AlumniPage),
}
