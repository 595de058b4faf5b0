import { type ExecFileSyncOptions, execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome']

function onPath(name: string) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.map((folder) => join(folder, name)).find((path) => existsSync(path))
}

const installed = () => process.env.CHROMIUM || names.map(onPath).find(Boolean)

/** The browser that the journeys drive: the one in `CHROMIUM`, else the one on PATH. */
export function findChromium() {
  const path = installed()
  if (!path) throw new Error('No Chromium: install it, or name its program in CHROMIUM.')
  return path
}

/** Where there is no Chromium, lets the system's package manager bring it, with Chinese fonts. */
export function bringChromium() {
  if (installed() || process.getuid?.() !== 0 || !onPath('apt-get')) return
  console.log('Installing Chromium …')
  const options: ExecFileSyncOptions = { stdio: ['ignore', 'ignore', 'inherit'] }
  execFileSync('apt-get', ['update', '-qq'], options)
  execFileSync('apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-cjk'], options)
}
