import { createContext, useContext } from 'react'
import type { LiveWorkspace } from '../../core'

/** What every part of the settings needs to know. */
export interface SettingsView {
  role: 'student' | 'teacher' | 'admin'
  isAlumni: boolean
  /** Whether the account may open a section yet. */
  opens(section: string): boolean
  account?: { id: string; name?: string | null; email?: string; organization?: string }
  live: LiveWorkspace
  /** The account's own preferences and profile, as they are stored. */
  preferences: Record<string, unknown>
  profile: { nickname?: string; avatar?: string }
  /** Whether the last change has been saved. */
  saved: boolean
  setSaved(saved: boolean): void
  /** Sends a change of the account's settings; `what` is where a failure is told. */
  change(what: string, send: () => Promise<boolean>): Promise<boolean>
  errorOf(what: string): string
}

export const SettingsContext = createContext<SettingsView | null>(null)
export const useSettings = () => useContext(SettingsContext)!
