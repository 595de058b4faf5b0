import type { StateCommands } from './calls'
import type { WorkspaceEntity } from './workspace'

/** Whose weeks a timetable counts: the school's, or from a Monday of one's own. */
export type CalendarKey = 'custom' | 'kolu-2026-s1'

type Saved = WorkspaceEntity<Preferences>

interface Switch<Key extends string> {
  input: { key: Key; enabled: boolean }
  answer: Saved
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

export type SchedulePreferences = {
  hiddenDailyCourses?: string[]
  homeScheduleCount?: number
  semesterStartDate?: string
  academicCalendar?: CalendarKey
}

/** The picture behind one's own page, until a cover is chosen. */
export type ProfileBackground = 'campus' | 'evening' | 'walkway' | 'services'

export type AssistantIcon = 'yellow' | 'custom'

/** What an account has chosen; a switch that was never turned is on. */
export type Preferences = SchedulePreferences & {
  sidebarItems?: string[]
  /** Activities that the student doesn't want to see. */
  dismissedActivities?: string[]
  /** The assistant's face: its own, or the picture that the account has given it. */
  aiIconChoice?: AssistantIcon
  aiCustomIcon?: string
  profileBackground?: ProfileBackground
} & {
  [Key in AccountSwitchKey['key']]?: boolean
}

export interface PreferenceEntities {
  preferences: Preferences
}

export interface PreferenceCommands extends SwitchCommands {
  'preferences.sidebarnav': { input: { items: string[] }; answer: Saved }
  'preferences.profilebackground': { input: { choice: ProfileBackground }; answer: Saved }
  'preferences.schedule': { input: SchedulePreferences; answer: Saved }
  /** A new picture comes along as a data address; without one the earlier picture is meant. */
  'preferences.aiicon': { input: { choice: AssistantIcon; image?: string }; answer: Saved }
}

export const preferenceStates = {
  'preferences.sidebarnav': [],
  'preferences.profilebackground': [],
  'preferences.schedule': [],
  'preferences.aiicon': [],
  'preferences.searchable': ['key'],
  'preferences.preview': ['key'],
  'preferences.reminders': ['key'],
  'preferences.recommendations': ['key'],
} satisfies StateCommands<PreferenceCommands>
