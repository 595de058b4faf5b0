/*
 * Maps the names by which the core knows these screens to loaders. Each import sits inside its
 * function, so a screen's module is requested when its loader runs, and the named component is
 * picked from it.
 */
import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  CampusWindowHome: lazyComponent(async () => (await import('./campus-window-home')).CampusWindowHome),
  MovementEntry: lazyComponent(async () => (await import('./sports/movement-entry')).MovementEntry),
  SettingsPage: lazyComponent(async () => (await import('./settings/settings-page')).SettingsPage),
  SidebarCustomizer: lazyComponent(
    async () => (await import('./sidebar/sidebar-customizer')).SidebarCustomizer,
  ),
  StudentTimetable: lazyComponent(async () => (await import('./timetable')).StudentTimetable),
  ReferenceMe: lazyComponent(async () => (await import('./own/own-page')).ReferenceMe),
}
