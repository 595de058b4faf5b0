import { useState } from 'react'
import { newId } from '../../core'

/** What is half written, by conversation. Its id stays the same until the words change or have arrived, so they count once. */
export type Drafts = Map<string, { text: string; requestId: string }>

/** The words in the box of one conversation. They wait there while another is open. */
export function useChatDraft(drafts: Drafts, conversation: string) {
  const [draft, setDraft] = useState(() => drafts.get(conversation)?.text ?? '')
  function write(text: string) {
    drafts.set(conversation, { text, requestId: newId() })
    setDraft(text)
  }
  return [draft, write] as const
}
