/*
 * Describes what a student shows of themselves, how it is saved, and how others are found by
 * number and their avatars fetched.
 */
import type { StateCommands } from './calls'
import type { WorkspaceEntity } from './workspace'

export type Profile = {
  nickname: string
  avatar: string
  bio?: string
  cover?: string
}

export interface ProfileEntities {
  profile: Profile
}

export interface FoundStudent {
  id: string
  name: string
  nickname?: string
  avatar?: string
  organization?: string
}

/**
 * The input is a whole `Profile`, so nickname and avatar come along even when only the bio
 * changes.
 */
export interface ProfileCommands {
  'profile.save': { input: Profile; answer: WorkspaceEntity<Profile> }
}

export const profileStates = { 'profile.save': [] } satisfies StateCommands<ProfileCommands>

export interface ProfileRoutes {
  /** Each picture has an address of its own, by its `v`. */
  'GET /api/community/avatars/:id': { answer: Blob }
  'GET /api/students/search': { query: { number: string }; answer: { students: FoundStudent[] } }
}
