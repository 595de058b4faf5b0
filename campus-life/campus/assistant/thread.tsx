/*
 * Draws the open conversation: its answered turns in order, then the question that still waits or
 * has failed. It holds no state, but works from a snapshot of the talk and hands copying,
 * following and retrying to its callbacks. While a turn is being written out, ProgressiveAnswer
 * animates it and its AnswerSources are held back; onWritten reports the end, and the sources come
 * once writing no longer names the turn. Both kinds of entry begin with Question, so a question
 * looks alike before and after its answer.
 */
import type { ReactNode } from 'react'
import { answerId } from '../../../contracts/assistant'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { Icon, icons, translate, useUiLanguage } from '../../core'
import { AnswerSources } from './answer/answer-sources'
import { ProgressiveAnswer } from './answer/progressive-answer'
import type { PendingAsk, Talk } from './talk'
import type { AssistantTurn } from './turns'

interface Props {
  talk: Talk
  workspace: WorkspaceSnapshot
  icon: string
  /** Id of the answer that was just copied. */
  copied: string
  /**
   * Gets only the words, also on a retry. ask in talk.ts compares them with the request it kept,
   * and that is how a retry keeps its id.
   */
  onAsk(question: string): void
  onCopy(turn: AssistantTurn): void
  onFollow(turn: AssistantTurn): void
  /**
   * Has to lead to an empty writing, as finishWriting in talk.ts does, or the sources of that turn
   * stay hidden.
   */
  onWritten(): void
}

/** The questions and answers of the open conversation. */
export function Thread({ talk, workspace, icon, copied, onAsk, onCopy, onFollow, onWritten }: Props) {
  useUiLanguage()
  // pending and arrived also decide on data-asked: it is set while a question waits or has failed
  // and after an answer has come. A conversation just opened from the history lacks it, as open in
  // talk.ts empties both.
  const { conversationId, pending, requesting, writing, arrived } = talk
  // The talk holds the turns of all conversations, so without this filter answers from others
  // would show up in between.
  const turns = talk.turns.filter((turn) => turn.conversationId === conversationId)
  return (
    <div className="ai-thread" data-asked={pending || arrived ? '' : undefined}>
      {turns.map((turn) => (
        <article key={turn.id} className="ai-turn">
          <Question text={turn.question} icon={icon} />
          <ProgressiveAnswer
            body={turn.body}
            sources={turn.sources}
            answerId={turn.id}
            animate={turn.id === writing}
            onComplete={onWritten}
          />
          {turn.id !== writing && (
            <AnswerSources sources={turn.sources} answerId={turn.id} workspace={workspace} />
          )}
          <footer className="ai-acts">
            <button
              type="button"
              aria-label={translate(turn.id === copied ? '回答已复制' : '复制回答')}
              onClick={() => onCopy(turn)}
            >
              <Icon of={turn.id === copied ? icons.check : icons.copy} size={17} />
              {translate(turn.id === copied ? '已复制' : '复制')}
            </button>
            <button type="button" disabled={requesting} onClick={() => onFollow(turn)}>
              <Icon of={icons.reply} size={17} />
              {translate('继续提问')}
            </button>
            <small lang="en">DeepSeek</small>
          </footer>
        </article>
      ))}
      {pending && (
        <Pending
          key={answerId(workspace.account.id, pending.requestId)}
          pending={pending}
          icon={icon}
          requesting={requesting}
          onRetry={() => onAsk(pending.question)}
        />
      )}
    </div>
  )
}

/**
 * The hidden 你问： tells a screen reader whose words follow. The picture has an empty alt because
 * the name stands right beside it.
 */
function Question({ text, icon }: { text: string; icon: string }) {
  return (
    <>
      <h2 className="ai-question">
        <span className="sr-only">{translate('你问：')}</span>
        {text}
      </h2>
      <p className="ai-who">
        <img src={icon} width={24} height={24} alt="" />
        Solvan AI
      </p>
    </>
  )
}

/**
 * The error alone decides what is shown: a banner with a retry button, or the note that an answer
 * is awaited. A new try sets pending without an error, which turns the banner back into the note.
 */
function Pending({
  pending: { question, error },
  icon,
  requesting,
  onRetry,
}: {
  pending: PendingAsk
  icon: string
  requesting: boolean
  onRetry: () => void
}) {
  // An alert is read out at once, while a status waits until the screen reader has finished what
  // it is saying.
  const state: ReactNode = error ? (
    <div className="ui-banner" data-tone="bad" role="alert">
      <Icon of={icons.alert} size={20} />
      <span>
        <b>{translate('这次没有得到回答')}</b>
        {translate(error)}
      </span>
      <button type="button" disabled={requesting} onClick={onRetry}>
        {translate('重试这次提问')}
      </button>
    </div>
  ) : (
    <div className="ai-waiting" role="status">
      <b>{translate('正在请求回答')}</b>
      <small>{translate('正在向 DeepSeek 查询，可能需要一些时间。')}</small>
    </div>
  )
  return (
    <article className="ai-turn" data-pending="">
      <Question text={question} icon={icon} />
      {state}
    </article>
  )
}
