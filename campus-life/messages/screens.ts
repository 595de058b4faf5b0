/*
 * Maps the V2Messages screen to a component imported on demand.
 */
import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  V2Messages: lazyComponent(async () => (await import('./messages-screen')).V2Messages),
}
