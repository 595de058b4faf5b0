import { STORAGE_PREFIX } from '../browser-storage'

/** Several tabs may do the same for the same exercise: one after another. A page without locks just goes on. */
export const inTurn = async (name: string, work: () => Promise<void>) =>
  globalThis.navigator?.locks ? navigator.locks.request(STORAGE_PREFIX + name, work) : work()
