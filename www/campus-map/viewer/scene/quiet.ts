import { viewer } from '../state'

/** How long after a motion the view still counts as moving, in ms. */
export const SETTLING = 180

/** Heavy work waits here, so that it never falls into a gesture. */
export async function waitForQuiet() {
  while (viewer.ready) {
    const { dragging, controlsMoving, tween, lastMotionAt } = viewer
    const isStill = !dragging && !controlsMoving && !tween.active
    if (isStill && performance.now() - lastMotionAt >= SETTLING) return
    await new Promise((resolve) => setTimeout(resolve, 60))
  }
}
