/*
 * Offers two ways to put a question to the campus assistant. The form sends it at once by
 * navigating to the assistant's page with the question in the router state, while the button opens
 * the chat in a sheet and hands over the text typed so far. Both use the same conversation id, and
 * both wait for an account id.
 */
import { type FormEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { Icon, icons, lazyComponent, newId, RouteBoundary, TrappedModal, translate } from '../../core'
import { suggestedAssistantQuestion } from './suggested-question'

/**
 * The import sits inside a function, so the chat's module isn't loaded along with this one.
 */
const CampusAIChat = lazyComponent(async () => (await import('../assistant/campus-ai-chat')).CampusAIChat)

interface Props {
  /** Unknown until the workspace has been read. */
  accountId: string | undefined
  /** Questions from one visit of the page belong together. */
  conversationId: string
  now: number
}

/** A question is handed over to the assistant's page, or begins in a sheet over this one. */
export function AskAssistant({ accountId, conversationId, now }: Props) {
  const navigate = useNavigate()
  const [text, setText] = useState('')
  // Null means closed and an empty string means opened without a question, so the test below has
  // to compare with null. The text is copied on opening; what the chat reports through
  // onDraftChange updates the field, not this copy.
  const [openedWith, setOpenedWith] = useState<string | null>(null)
  const question = text.trim()
  const toAssistant = (chat: string, state: object) =>
    navigate(`/v2/ai?chat=${encodeURIComponent(chat)}`, { state })

  function send(event: FormEvent) {
    event.preventDefault()
    // Repeats the condition of the disabled button and narrows accountId to a string for the state
    // below.
    if (!question || !accountId) return
    // question was taken from the text during render, so it still holds the words after the field
    // is emptied.
    setText('')
    toAssistant(conversationId, { campusAISubmit: { question, requestId: newId(), actorId: accountId } })
  }

  return (
    <section className="campus-ask">
      <button type="button" disabled={!accountId} onClick={() => setOpenedWith(text)}>
        <img src="/promo/solvan-ai-icon.svg" width={40} height={40} alt="" />
        <span className="ui-grow">
          <b>{translate('问问校园 AI')}</b>
          <small>{translate('课程、办事、活动，都可以问我')}</small>
        </span>
        <Icon of={icons.expand} size={20} />
      </button>
      <form onSubmit={send}>
        <input
          type="text"
          maxLength={500}
          autoComplete="off"
          enterKeyHint="send"
          aria-label={translate('想问校园 AI 的问题')}
          placeholder={translate(suggestedAssistantQuestion(now))}
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        <button
          type="submit"
          className="ask-send"
          disabled={!question || !accountId}
          aria-label={translate('发送问题并打开校园 AI')}
        >
          <Icon of={icons.send} size={20} />
        </button>
      </form>
      {openedWith !== null && (
        <TrappedModal title="校园 AI" className="campus-ask-sheet" onClose={() => setOpenedWith(null)}>
          <RouteBoundary>
            <CampusAIChat
              embedded
              initialQuestion={openedWith}
              initialConversationId={conversationId}
              onDraftChange={setText}
              onExpand={(draft, chat) => toAssistant(chat, { campusAIDraft: draft })}
            />
          </RouteBoundary>
        </TrappedModal>
      )}
    </section>
  )
}
