const KEY = 'quelmaris.android.own-profile.v1'
const lifetime = 7 * 24 * 3_600_000
const texts = ['name', 'avatar', 'bio', 'cover'] as const
const counts = ['following', 'followers', 'appreciations', 'posts'] as const

export type OwnProfile = {
  id: string
  self: true
  isFollowing: false
  blocked: false
  blockedByMe: false
} & Record<(typeof texts)[number], string> &
  Record<(typeof counts)[number], number>

interface Stored {
  owner: string
  at: number
  profile: OwnProfile
}

function clean(id: string, profile: Record<string, unknown>): OwnProfile {
  /** A cover of one's own is a whole picture; cut short it would be none. */
  const text = (value: unknown, most = 8192) => (typeof value === 'string' ? value.slice(0, most) : '')
  const count = (value: unknown) => (Number.isFinite(value) ? Math.max(0, value as number) : 0)
  return {
    id,
    self: true,
    isFollowing: false,
    blocked: false,
    blockedByMe: false,
    ...(Object.fromEntries(
      texts.map((key) => [key, text(profile[key], key === 'cover' ? 600_000 : undefined)]),
    ) as Record<(typeof texts)[number], string>),
    ...(Object.fromEntries(counts.map((key) => [key, count(profile[key])])) as Record<
      (typeof counts)[number],
      number
    >),
  }
}

/** The signed-in student's own profile, kept on the device so that the next start shows it at once. */
export function createOwnProfileCache(now = Date.now) {
  let memory: Stored | null = null

  function clear() {
    memory = null
    try {
      localStorage.removeItem(KEY)
    } catch {
      // A profile that can't be removed is refused for any other account.
    }
  }

  function isValid({ owner, at, profile }: Stored, wanted: string) {
    const age = now() - at
    return owner === wanted && profile?.id === wanted && Number.isFinite(at) && age >= 0 && age <= lifetime
  }

  return {
    read(owner: string): OwnProfile | null {
      if (!owner) return null
      try {
        const stored = memory ?? (JSON.parse(localStorage.getItem(KEY) ?? 'null') as Stored | null)
        if (!stored) return null
        if (isValid(stored, owner)) {
          memory = stored
          return stored.profile
        }
      } catch {
        // A damaged record is removed below.
      }
      clear()
      return null
    },
    write(owner: string, profile: Record<string, unknown>) {
      if (!owner || profile.id !== owner || profile.self !== true) return
      memory = { owner, at: now(), profile: clean(owner, profile) }
      try {
        localStorage.setItem(KEY, JSON.stringify(memory))
      } catch {
        // The copy in memory serves this page.
      }
    },
    clear,
  }
}
