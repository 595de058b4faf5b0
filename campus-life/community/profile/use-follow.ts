import { useRef, useState } from 'react'
import type { SocialProfile } from '../../../contracts/community'
import { messageOf } from '../../core'

interface Wish {
  enabled: boolean
  /** The backend has taken it; the profile that says so is on its way. */
  isConfirmed: boolean
  /** The profile as it was when it was wished. */
  base: SocialProfile
}

/** Following shows at once, and holds until a profile read afterwards speaks for itself. */
export function useFollow(profile: SocialProfile, busy: boolean, onFollow: () => Promise<boolean>) {
  const [wish, setWish] = useState<Wish | null>(null)
  const [error, setError] = useState('')
  const [id, setId] = useState(profile.id)
  const isRunning = useRef(false)
  const shown = useRef({ id })
  if (shown.current.id !== profile.id) shown.current = { id: profile.id }

  if (id !== profile.id) {
    setId(profile.id)
    setWish(null)
    setError('')
  } else if (wish?.isConfirmed && (profile !== wish.base || profile.isFollowing === wish.enabled)) {
    setWish(null)
  }

  async function follow() {
    if (busy || profile.blocked || isRunning.current || wish) return
    const person = shown.current
    const asked = { enabled: !profile.isFollowing, isConfirmed: false, base: profile }
    isRunning.current = true
    setError('')
    setWish(asked)
    try {
      const isDone = await onFollow()
      if (person === shown.current) setWish(isDone ? { ...asked, isConfirmed: true } : null)
    } catch (failure) {
      if (person !== shown.current) return
      setWish(null)
      setError(messageOf(failure, '关注操作失败，请重试。'))
    } finally {
      isRunning.current = false
    }
  }
  return { isFollowing: wish?.enabled ?? profile.isFollowing, isWaiting: wish !== null, error, follow }
}
