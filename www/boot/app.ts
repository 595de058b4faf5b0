import { showStartFailure } from '../../campus-life/core/start/start-failure'

const within = (milliseconds: number, work: Promise<unknown>) =>
  Promise.race([work.catch(() => {}), new Promise((resolve) => setTimeout(resolve, milliseconds))])

/** The first frame and its photograph are on the screen before the app takes the processor. */
async function firstFrame() {
  await window.__quelmarisEntryPaint
  const photo = document.querySelector<HTMLImageElement>('.entry-photo')
  if (!photo) return
  await within(400, photo.decode())
  await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
}

async function startApp() {
  await firstFrame()
  const { start } = await import('../../campus-life/main')
  await new Promise((resolve) => setTimeout(resolve)) // a finger may come between reading the app and starting it
  start()
}

startApp().catch(showStartFailure)
