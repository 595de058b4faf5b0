/*
 * Hands `ConnectedApp` to `lazyComponent` behind a dynamic import, apart from this module.
 */
import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  ConnectedApp: lazyComponent(async () => (await import('./connected-app')).ConnectedApp),
}
