import './core/styles/index.css'
import { type Screens, startApp } from './core/start/start-app'

/** Every subject offers its screens in a file of its own. */
const subjects = import.meta.glob<{ screens: Screens }>('./*/screens.ts', { eager: true })

export const start = () =>
  startApp(Object.assign({}, ...Object.values(subjects).map(({ screens }) => screens)))
