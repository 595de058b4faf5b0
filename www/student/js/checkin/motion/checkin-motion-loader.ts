import { write } from '../checkin-experience'
import type { CheckinHost } from '../checkin-host'
import type { CheckinLayoutSnapshot } from './checkin-layout'

/** What is submitted is celebrated once, on the submitted page of the same student. */
export interface Success {
  owner: string
  recordId: string
}

/** Every call shares one result. What doesn't come is null and isn't asked for again: motion is a bonus. */
export function createMotionLoader<Module>(load: () => Promise<Module>) {
  let loading: Promise<Module | null> | undefined
  return () => {
    loading ??= Promise.resolve()
      .then(load)
      .catch(() => null)
    return loading
  }
}

let runtime: typeof import('./checkin-motion') | null = null
const loadRuntime = createMotionLoader(async () => {
  runtime = await import('./checkin-motion')
  return runtime
})

/** The two halves of the sign: a triangle to go on, two bars to pause. Both have the same points. */
export const controlGlyphPaths = (paused: boolean): [string, string] =>
  paused
    ? ['M7 4L13 8L13 16L7 20Z', 'M13 8L20 12L20 12L13 16Z']
    : ['M6 5L10 5L10 19L6 19Z', 'M14 5L18 5L18 19L14 19Z']

const successes = new WeakMap<CheckinHost, Success>()

export function queueCheckinSuccess(app: CheckinHost, owner: string, recordId: string) {
  if (owner && recordId) successes.set(app, { owner, recordId })
}

/** Whoever asks first takes it; it counts only for the student's own submitted page. */
export function consumeCheckinSuccess(app: CheckinHost, root: HTMLElement | null) {
  const success = successes.get(app)
  successes.delete(app)
  const { checkinPage: page, checkinOwner: owner } = root?.dataset ?? {}
  return success && page === 'submitted' && owner === success.owner ? success : null
}

export function updateCheckinNumber(element: HTMLElement | null | undefined, value: string) {
  if (!element) return
  if (runtime) runtime.updateNumber(element, value)
  else write(element, value)
}

/** Before the page is drawn: what moves stands still, so that drawing meets the page as it was made. */
export const holdCheckinMotion = (viewport: HTMLElement) => runtime?.hold(viewport)

const revisions = new WeakMap<HTMLElement, number>()
const rootOf = (viewport: HTMLElement) => viewport.querySelector<HTMLElement>('[data-checkin-page]')

/** Moves what changed between the page before and the page now. Only the latest drawing counts. */
export async function connectCheckinMotion(
  viewport: HTMLElement | null,
  previous: CheckinLayoutSnapshot | null,
  app: CheckinHost,
) {
  if (!viewport) return
  const revision = (revisions.get(viewport) ?? 0) + 1
  revisions.set(viewport, revision)
  const root = rootOf(viewport)
  if (!root) {
    runtime?.disconnect(viewport)
    consumeCheckinSuccess(app, null)
    return
  }
  const motion = await loadRuntime()
  if (!motion || revisions.get(viewport) !== revision || !root.isConnected) return
  try {
    motion.connect(viewport, root, previous, consumeCheckinSuccess(app, root), app)
  } catch {
    // The page is complete without motion.
  }
}

/** Shows what a successful submission looks like, without one. */
export async function previewCheckinCelebration(viewport: HTMLElement) {
  const motion = await loadRuntime()
  const root = rootOf(viewport)
  if (root?.dataset.checkinPage !== 'submitted') return
  await motion?.celebrate(viewport, root).catch(() => motion.disconnect(viewport))
}
