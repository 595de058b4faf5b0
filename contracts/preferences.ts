import type { StateCommands } from './calls'
import type { WorkspaceEntity } from './workspace'

/** Whose weeks a timetable counts: the school's, or from a Monday of one's own. */
export type CalendarKey = 'custom' | 'kolu-2026-s1'

interface Switch<Key extends string> {
  input: { key: Key; enabled: boolean }
  answer: WorkspaceEntity
}

interface SwitchCommands {
  'preferences.searchable': Switch<'searchable'>
  'preferences.preview': Switch<'profilePreview'>
  'preferences.reminders': Switch<'messages' | 'teams'>
  'preferences.recommendations': Switch<'personalizedRecommendations'>
}

/** A switch kept with the account, and the command that turns it. */
export type AccountSwitchKey = {
  [Action in keyof SwitchCommands]: { command: Action; key: SwitchCommands[Action]['input']['key'] }
}[keyof SwitchCommands]

export interface PreferenceCommands extends SwitchCommands {
  'preferences.sidebarnav': { input: { items: string[] }; answer: WorkspaceEntity }
  'preferences.schedule': {
    input: {
      hiddenDailyCourses?: string[]
      homeScheduleCount?: number
      semesterStartDate?: string
      academicCalendar?: CalendarKey
    }
    answer: WorkspaceEntity
  }
}

export const preferenceStates = {
  'preferences.sidebarnav': [],
  'preferences.schedule': [],
  'preferences.searchable': ['key'],
  'preferences.preview': ['key'],
  'preferences.reminders': ['key'],
  'preferences.recommendations': ['key'],
} satisfies StateCommands<PreferenceCommands>
