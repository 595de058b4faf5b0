import { viewer } from '../state'

/** How long after a motion the view still counts as moving, in ms. */
export const SETTLING = 180

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** Heavy work waits here, so that it never falls into a gesture. */
export async function waitForQuiet() {
  while (viewer.ready) {
    const { dragging, controlsMoving, tween, lastMotionAt } = viewer
    const isStill = !dragging && !controlsMoving && !tween.active
    if (isStill && performance.now() - lastMotionAt >= SETTLING) return
    await wait(60)
  }
}
