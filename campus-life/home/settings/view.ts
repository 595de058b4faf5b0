import { createContext, useContext } from 'react'
import type { LiveWorkspace } from '../../core'

/** What every part of the settings needs to know. */
export interface SettingsView {
  role: 'student' | 'teacher' | 'admin'
  isAlumni: boolean
  account?: { id: string; name?: string | null; email?: string; organization?: string }
  live: LiveWorkspace
  /** The account's own preferences and profile, as they are stored. */
  preferences: Record<string, unknown>
  profile: { nickname?: string; avatar?: string }
  /** Whether the last change has been saved. */
  saved: boolean
  setSaved(saved: boolean): void
}

export const SettingsContext = createContext<SettingsView | null>(null)
export const useSettings = () => useContext(SettingsContext)!
