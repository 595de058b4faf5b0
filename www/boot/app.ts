import { askForFirstData } from '../../campus-life/core/start/first-reads'
import { showStartFailure } from '../../campus-life/core/start/start-failure'
import { within } from '../../campus-life/core/start/within'
import { waitForStyles } from '../../campus-life/core/start/worn-styles'

/** The first frame and its photograph are on the screen before the app takes the processor. */
async function firstFrame() {
  await window.__quelmarisEntryPaint
  const photo = document.querySelector<HTMLImageElement>('#root img')
  if (!photo) return
  await within(400, photo.decode())
  await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
}

const pause = () => new Promise((resolve) => setTimeout(resolve))

/** In several tasks, so that a finger may come between. */
async function startApp() {
  await firstFrame()
  await import('react-dom/client')
  await pause()
  await waitForStyles() // an import asks again for a sheet that isn't worn yet, and puts it behind those of the page
  const { start } = await import('../../campus-life/main')
  await pause()
  await start()
}

askForFirstData()
startApp().catch(showStartFailure)
