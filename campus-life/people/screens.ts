/*
 * Maps screen names to lazily loaded page components. Each loader imports a module and picks one
 * page out of it, so a renamed export must be changed here too.
 */
import { lazyComponent, type Screens } from '../core'

/**
 * Four screens share this one import; the module is fetched once and then comes from the module
 * cache.
 */
const teacherPages = () => import('./coffee/teacher')

export const screens: Screens = {
  TeacherCoffee: lazyComponent(async () => (await teacherPages()).TeacherCoffeePage),
  TeacherMessages: lazyComponent(async () => (await teacherPages()).TeacherMessagesPage),
  TeacherProfile: lazyComponent(async () => (await teacherPages()).TeacherProfilePage),
  TeacherSchedule: lazyComponent(async () => (await teacherPages()).TeacherSchedulePage),
  V2CoffeeChat: lazyComponent(async () => (await import('./coffee/coffee-page')).CoffeePage),
  V2Partners: lazyComponent(async () => (await import('./teams')).PartnersPage),
  V2Teams: lazyComponent(async () => (await import('./teams')).TeamsPage),
  V2Alumni: lazyComponent(async () => (await import('./alumni/alumni-page')).AlumniPage),
}
