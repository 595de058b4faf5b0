import type { MePreferences, StudentProfileProjection } from '../../contracts/sports'
import type { World } from '../core/world'

/** A record with a version that rises by one at each change. */
export interface Versioned {
  id: string
  version: number
}

export interface SportsUser extends Versioned {
  email: string
  emailVerified: boolean
  status: 'ACTIVE' | 'PENDING_CONTACT_BINDING' | 'DISABLED' | 'DELETED'
  preferences: MePreferences
  profile: StudentProfileProjection
}

/** The state of the sports backend; each subject keeps its own part with `own`. */
export function createSports(world: World) {
  const rooms = new Map<string, unknown>()

  return {
    ...world,
    users: new Map<string, SportsUser>(),
    systemMode: {
      mode: 'NORMAL' as 'NORMAL' | 'MAINTENANCE',
      announcement: null as Record<string, unknown> | null,
      policyVersion: 1,
      updatedAt: world.clock.iso(),
    },
    /** State that belongs to one subject alone, made when first asked for. */
    own<State>(subject: string, create: () => State): State {
      if (!rooms.has(subject)) rooms.set(subject, create())
      return rooms.get(subject) as State
    },
  }
}

export type Sports = ReturnType<typeof createSports>
