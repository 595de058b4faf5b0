import { canPrefetch } from '../start/prefetch'
import { preloadedScreen } from './route-table'
import { screenOf } from './screens'

/** Loads the screen of an address ahead; on a pointer's hint only where the network allows it. */
export async function preloadRoute(path: string, fromPointer = false) {
  if (fromPointer && !canPrefetch()) return
  const name = preloadedScreen(path)
  if (name) await screenOf(name)?.preload()
}
