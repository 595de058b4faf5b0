/*
 * Renders the README's pictures of the campus model. It serves the scene page with Vite, loads the
 * model once in a browser, then moves the camera from view to view and writes each screenshot as
 * WebP.
 */
import { chromium } from 'playwright-core'
import sharp from 'sharp'
import { createServer } from 'vite'
import { findChromium } from '../../build/chromium'
import { projectFolder, write } from '../write'
import type { View } from './scene'

/**
 * Each key becomes a file name, and from and to are metres east, north and up.
 */
const views: Record<string, View> = {
  lake: { from: [214, -640, 6], to: [226, -400, 17], angle: 46 },
  air: { from: [40, -1120, 330], to: [170, -330, 0], angle: 40 },
  walk: { from: [-72, -425.4, 2.2], to: [164, -415, 17], angle: 58 },
  square: { from: [236, -470, 14], to: [312, -396, 11], angle: 48 },
}

/** Pictures of the model for the README. They depend on the machine that draws them, so ask for them by name. */
export async function make() {
  const server = await createServer({
    root: `${projectFolder}campus-model/views`,
    publicDir: `${projectFolder}static`,
    configFile: false,
    logLevel: 'warn',
    server: { host: '127.0.0.1', port: 8112 },
  })
  await server.listen()
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
  })
  try {
    const page = await browser.newPage({ viewport: { width: 1440, height: 810 } })
    // Vite moves to another port if this one is taken, so the address is read from the server.
    await page.goto(server.resolvedUrls!.local[0]!)
    await page.waitForFunction(() => 'openCampus' in window)
    // Resolves once the model is in the scene; a view taken earlier would lack it.
    await page.evaluate(() => window.openCampus('/campus-map/exports/campus-lod0.glb'))
    for (const [name, view] of Object.entries(views)) {
      // The function runs inside the page and can't see this loop's variables, so the view is
      // handed over as an argument.
      await page.evaluate((view) => window.look(view), view)
      const picture = await page.screenshot()
      write(`campus-model/views/${name}.webp`, await sharp(picture).webp({ quality: 76 }).toBuffer())
    }
  } finally {
    await browser.close()
    await server.close()
  }
  return Object.keys(views).join(', ')
}
