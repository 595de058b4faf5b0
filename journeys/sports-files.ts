import type { Page } from 'playwright-core'
import sharp from 'sharp'

/** A photo of one colour. */
export const photo = (colour: string) =>
  sharp({ create: { width: 1600, height: 1200, channels: 3, background: colour } })
    .jpeg()
    .toBuffer()

/** A second of a changing canvas. */
export const film = async (page: Page) =>
  Buffer.from(
    await page.evaluate(async () => {
      const canvas = document.createElement('canvas')
      const surface = canvas.getContext('2d')!
      const drawing = setInterval(() => surface.fillRect(Math.random() * 300, 0, 9, 150), 40)
      const recorder = new MediaRecorder(canvas.captureStream(25), { mimeType: 'video/webm' })
      const recording = new Promise<Blob>((resolve) => {
        recorder.ondataavailable = ({ data }) => resolve(data)
      })
      recorder.start()
      setTimeout(() => recorder.stop(), 1000)
      const bytes = await (await recording).arrayBuffer()
      clearInterval(drawing)
      return [...new Uint8Array(bytes)]
    }),
  )

/** The same film, whose header says that it lasts longer. */
export function lasting(seconds: number, recorded: Buffer) {
  const longer = Buffer.from(recorded)
  longer.writeFloatBE(seconds * 1000, longer.indexOf(Buffer.from([0x44, 0x89, 0x84])) + 3)
  return longer
}

/** Presses a button of the check-in and brings it a file. */
export async function take(page: Page, name: string, file: string, buffer: Buffer) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name, exact: true }).click()
  await (await chooser).setFiles({ name: file, mimeType: '', buffer })
}
