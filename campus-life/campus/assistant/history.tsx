/*
 * Lists earlier conversations under a search box, with a button for a new one above and the ways
 * out below. The search words are the component's own state; each change draws it again, and
 * listConversations makes the list from the turns and those words. Opening, starting anew and the
 * knowledge base are left to the callbacks. While busy is true, no conversation can be opened or
 * started, but the search and the ways out still work.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import { Icon, icons, translate, useUiLanguage } from '../../core'
import { type AssistantTurn, listConversations } from './turns'

/** What was asked before, and the ways out of the assistant. */
export function ConversationHistory({
  turns,
  open,
  busy,
  onNew,
  onOpen,
  onKnowledge,
}: {
  /**
   * Of all conversations. Its length also picks the message for an empty list: with turns the
   * search found nothing, without them there is nothing to list yet.
   */
  turns: AssistantTurn[]
  /** Id of the open conversation. */
  open: string
  busy: boolean
  onNew: () => void
  onOpen: (conversationId: string) => void
  onKnowledge: () => void
}) {
  useUiLanguage()
  const [words, setWords] = useState('')
  // A conversation is named by its first question that matches. One that begins with 一 and goes on
  // with 三 is shown as 三 when 三 is searched, so a name can change while somebody types.
  const conversations = listConversations(turns, words)
  return (
    <>
      <h2>{translate('澜汀舍')}</h2>
      <button type="button" className="ui-btn" disabled={busy} onClick={onNew}>
        <Icon of={icons.compose} size={19} />
        {translate('新对话')}
      </button>
      <div className="ui-search is-sunk">
        <Icon of={icons.search} size={18} />
        <input
          type="search"
          autoComplete="off"
          aria-label={translate('搜索问答记录')}
          placeholder={translate('搜索对话')}
          value={words}
          onChange={({ target }) => setWords(target.value)}
        />
      </div>
      <p>{translate('最近对话')}</p>
      {conversations.length > 0 ? (
        <ol>
          {conversations.map(({ id, question }) => (
            <li key={id}>
              <button
                type="button"
                disabled={busy}
                aria-current={id === open ? 'true' : undefined}
                onClick={() => onOpen(id)}
              >
                <span className="ui-clip">{question}</span>
              </button>
            </li>
          ))}
        </ol>
      ) : (
        <p className="ai-none" role="status">
          {translate(turns.length > 0 ? '没有匹配的对话。' : '对话会保存在你的账号中。')}
        </p>
      )}
      <footer>
        <button type="button" onClick={onKnowledge}>
          <Icon of={icons.book} size={19} />
          {translate('校园知识库')}
        </button>
        <Link to="/v2/campus">
          <Icon of={icons.back} size={19} />
          {translate('返回校园')}
        </Link>
        <Link to="/v2/me?tab=timetable">
          <Icon of={icons.table} size={19} />
          {translate('我的课表')}
        </Link>
      </footer>
    </>
  )
}
