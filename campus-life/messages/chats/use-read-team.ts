import { useEffect, useRef, useState } from 'react'
import { type GroupConversation, messageOf, runCommand } from '../../core'
import { useVisible } from '../use-presence'

/** Marks what the open chat of a team shows as read; the same messages are sent once, until `forget`. */
export function useReadTeam(conversation: GroupConversation | undefined, online: boolean) {
  const visible = useVisible()
  const [error, setError] = useState('')
  const [tries, setTries] = useState(0)
  const sent = useRef('')
  const roomId = conversation?.id ?? ''
  const unread =
    conversation?.messages.flatMap((message) => (message.unread ? [message.id] : [])).join() ?? ''

  // biome-ignore lint/correctness/useExhaustiveDependencies: another try sends them again
  useEffect(() => {
    const key = unread && `${roomId} ${unread}`
    if (!key) sent.current = ''
    if (!key || key === sent.current || !online || !visible) return
    sent.current = key
    // Not by the hook of the view: it would hold back what is being sent meanwhile.
    runCommand('message.read', { roomId, ids: unread.split(',') }).then(
      () => setError(''),
      (failure) => setError(messageOf(failure, '已读状态未同步，请重试。')),
    )
  }, [roomId, unread, online, visible, tries])

  return {
    error,
    forget() {
      sent.current = ''
      setError('')
      setTries((before) => before + 1)
    },
  }
}
