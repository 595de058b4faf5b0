import './core/styles/index.css'
import { type Screens, startApp } from './core/start/start-app'

/** Safari has it from 17 on; without it no link outward could be drawn. */
URL.canParse ??= (...address) => {
  try {
    return Boolean(new URL(...address))
  } catch {
    return false
  }
}

/** Every subject offers its screens in a file of its own. */
const subjects = import.meta.glob<{ screens: Screens }>('./*/screens.ts', { eager: true })

export const start = () =>
  startApp(Object.assign({}, ...Object.values(subjects).map(({ screens }) => screens)))
