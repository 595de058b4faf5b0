/*
 * Maps a screen's name to a component whose module is imported on demand.
 */
import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  V2Community: lazyComponent(async () => (await import('./hub/community-hub')).CommunityHub),
}
