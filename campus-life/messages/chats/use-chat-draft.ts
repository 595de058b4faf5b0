import { useSyncExternalStore } from 'react'
import { newId } from '../../core'

const drafts = new Map<string, { text: string; requestId: string }>()
const boxes = new Set<() => void>()

function watch(draw: () => void) {
  boxes.add(draw)
  return () => void boxes.delete(draw)
}

/** What is half written, by conversation. */
export const chatDrafts = {
  /** The id stays the same until the words change or have arrived, so they count once. */
  of: (conversation: string) => drafts.get(conversation),
  write(conversation: string, text: string) {
    drafts.set(conversation, { text, requestId: newId() })
    for (const draw of boxes) draw()
  },
  clear: () => drafts.clear(),
}

/** The words in the box of one conversation. They wait there until they have arrived, wherever their writer goes. */
export function useChatDraft(conversation: string) {
  const draft = useSyncExternalStore(watch, () => drafts.get(conversation)?.text ?? '')
  return [draft, (text: string) => chatDrafts.write(conversation, text)] as const
}
