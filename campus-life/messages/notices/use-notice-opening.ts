/*
 * Asks the server where a notice leads, then navigates there or reports why it can't. One request
 * counts at a time: a new `open` aborts the last one, as does unmounting, and an aborted call
 * leaves the state alone. The caller reads `opening` for the id in progress and `failure` for the
 * latest reason.
 */
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import type { WorkspaceNotification } from '../../../contracts/workspace'
import { apiRequest, type LiveWorkspace, messageOf, pathTo } from '../../core'

/** Opens what a notice is about. When that can't be, `onFailure` shows the notice itself, and `failure` says why. */
export function useNoticeOpening(live: LiveWorkspace, category: string, onFailure: (id: string) => void) {
  const navigate = useNavigate()
  const [opening, setOpening] = useState('')
  const [failure, setFailure] = useState({ id: '', reason: '' })
  const running = useRef(new AbortController())
  // Reads the ref at cleanup time, so the latest controller is aborted rather than the first.
  useEffect(() => () => running.current.abort(), [])

  async function open({ id, readAt }: WorkspaceNotification) {
    running.current.abort()
    running.current = new AbortController()
    const { signal } = running.current
    setOpening(id)
    setFailure({ id: '', reason: '' })
    try {
      const address = pathTo('GET /api/notifications/:id/target', { params: { id } })
      const { status, path, reason = '' } = await apiRequest(address, undefined, { signal })
      if (signal.aborted) return
      // Marks as read once the server has answered, even if the target is unavailable; a request
      // that throws doesn't get this far.
      if (!readAt) void live.mutate('notification.read', { id })
      if (status === 'available' && path) {
        const from = `/v2/messages?view=notifications&category=${encodeURIComponent(category)}`
        navigate(path, { state: { from } })
      } else {
        setFailure({ id, reason })
        onFailure(id)
      }
    } catch (error) {
      // A replaced call can land here through its abort; without this check it would show a
      // failure over the newer opening.
      if (signal.aborted) return
      setFailure({ id, reason: messageOf(error, '通知读取失败，请重试。') })
      onFailure(id)
    }
    // Aborted calls have returned by now, so this can't clear the id that a newer call has set.
    setOpening('')
  }

  return { open, opening, failure }
}
