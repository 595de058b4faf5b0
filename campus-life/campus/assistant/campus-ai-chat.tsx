/*
 * Puts the assistant's screen together, either as a whole page or embedded in a sheet. The
 * conversation lives in a talk made once per mount; the component subscribes to its snapshots and
 * feeds it workspace data. Questions from the composer, the welcome, the thread and another page's
 * hand-over meet in ask, which clears the draft and the history entry only after the talk has
 * accepted the question. Which conversation is open comes from the talk and is written back to the
 * address. Loading, failure, an empty conversation and a filled one are told apart from live and
 * talk when drawing.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import {
  apiRequest,
  Banner,
  ErrorLine,
  Icon,
  icons,
  LoadingText,
  newId,
  pathTo,
  TrappedModal,
  translate,
  useDevicePreferences,
  useUiLanguage,
  useUnfinished,
  useWorkspace,
  WORKSPACE_UPDATED_EVENT,
} from '../../core'
import { readDraft, useConversationAddress, useHandOver } from './arrival'
import { AssistantHead } from './assistant-head'
import { Composer } from './composer'
import { ConversationHistory } from './history'
import { readAssistantIcon } from './icon'
import { IconPicker } from './icon-picker'
import { KnowledgePanel, useKnowledge } from './knowledge'
import { createTalk, wasLeftOpen } from './talk'
import { Thread } from './thread'
import { conversationIdFrom } from './turns'
import { useCopying } from './use-copying'
import { useReadingPlace } from './use-reading-place'
import { useVisibleHeight } from './use-visible-height'
import { Welcome } from './welcome'
import '../campus.css'
import './assistant.css'

/**
 * Window width in pixels from which history stands beside the talk: 1000 has the column, 999 opens
 * it as a dialog.
 */
const WIDE = 1000

interface Props {
  /** In a sheet over another page, without history and knowledge. */
  embedded?: boolean
  initialQuestion?: string
  /**
   * Comes before the address's chat parameter, which an embedded chat never reads.
   */
  initialConversationId?: string
  onDraftChange?: (draft: string) => void
  onExpand?: (draft: string, conversationId: string) => void
}

/** Questions about the campus, answered with their sources. */
export function CampusAIChat({
  embedded = false,
  initialQuestion = '',
  initialConversationId,
  onDraftChange,
  onExpand,
}: Props) {
  useUiLanguage()
  const { reducedMotion } = useDevicePreferences()
  const live = useWorkspace()
  const { state: entry, search } = useLocation()
  const height = useVisibleHeight()
  const isWide = useIsWide() && !embedded

  const knowledge = useKnowledge()
  // Made on the first render and kept. The callbacks are those of that render, so they mustn't
  // rely on props or state that change later.
  const [assistant] = useState(() =>
    createTalk(
      conversationIdFrom(
        initialConversationId ?? (embedded ? null : new URLSearchParams(search).get('chat')),
      ),
      {
        post: (request, signal) => apiRequest(pathTo('POST /api/ai/chat'), request, { signal }),
        onAnswer({ coverage }) {
          if (coverage) knowledge.learn(coverage)
          window.dispatchEvent(new Event(WORKSPACE_UPDATED_EVENT))
        },
      },
    ),
  )
  const talk = useSyncExternalStore(assistant.subscribe, assistant.getSnapshot)
  const { conversationId, requesting, pending } = talk
  const { data } = live
  // A layout effect runs before the passive ones, so the talk has the data before useHandOver can
  // ask with the account that came with it.
  useLayoutEffect(() => {
    if (data) assistant.know(data)
  }, [assistant, data])
  useEffect(() => () => assistant.leave(), [assistant])
  const [mayHaveAnswer] = useState(wasLeftOpen)
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, for what the last visit didn't wait for
  useEffect(() => {
    if (mayHaveAnswer) void live.refresh()
  }, [mayHaveAnswer])
  // Ends writing already under way when the setting is switched on. The render before this effect
  // runs is covered by the empty writing given to Thread.
  useEffect(() => {
    if (reducedMotion) assistant.finishWriting()
  }, [assistant, reducedMotion])

  // The sheet has its own key, so its unsent words and the page's don't mix. An initial question
  // comes before a draft handed over in the history entry.
  const [draft, setDraft] = useUnfinished(
    embedded ? 'question beside a page' : 'question',
    initialQuestion || (embedded ? '' : readDraft(entry)),
  )
  const tellDraft = useEffectEvent((draft: string) => onDraftChange?.(draft))
  useEffect(() => tellDraft(draft), [draft])

  const { copied, copy, failure, forgetFailure } = useCopying()
  const field = useRef<HTMLTextAreaElement>(null)
  const place = useReadingPlace(talk, reducedMotion)
  const [showsHistory, setShowsHistory] = useState(isWide)
  const [choosesIcon, setChoosesIcon] = useState(false)
  const forgetEntry = useConversationAddress(conversationId, embedded)

  function ask(question: string, requestId?: string) {
    // A refused question leaves the draft and the history entry as they are.
    if (!assistant.ask(question, requestId)) return
    // Asking a suggested question mustn't wipe out other words begun in the field.
    if (draft.trim() === question.trim()) setDraft('')
    forgetFailure()
    // The guard in useHandOver is a ref and is gone after a remount, so the entry itself must lose
    // the question, or it would be asked again.
    forgetEntry()
  }
  // Does nothing until data brings an account that matches the hand-over's actorId. In a sheet the
  // entry belongs to the page beneath.
  useHandOver(embedded ? undefined : entry, data?.account.id, ask)

  function begin() {
    if (requesting) return
    assistant.open(newId())
    setDraft('')
    if (!isWide) setShowsHistory(false)
    // After a dialog has given the focus back.
    setTimeout(() => field.current?.focus())
  }
  // Unlike begin, this keeps the draft and has no check on requesting.
  function open(id: string) {
    assistant.open(id)
    if (!isWide) setShowsHistory(false)
  }

  const icon = readAssistantIcon(data)
  // A pending question may have no turn yet, so it is counted as well; otherwise the welcome would
  // stay beside it.
  const isEmpty = !pending && !talk.turns.some((turn) => turn.conversationId === conversationId)
  const history = (
    <ConversationHistory
      turns={talk.turns}
      open={conversationId}
      busy={requesting}
      onNew={begin}
      onOpen={open}
      onKnowledge={knowledge.open}
    />
  )

  // The column stays mounted when closed and inert takes it out of reach, whereas the dialog
  // exists only while open. In an empty conversation with no data and no error, the loading text
  // and a disabled welcome show together; an error without data replaces both with a retry, and
  // with data it becomes a banner over the talk.
  return (
    <section
      className={`ai${embedded ? ' is-embedded' : ''}${isWide && showsHistory ? ' has-history' : ''}`}
      style={{ '--ai-visible': `${height}px` } as React.CSSProperties}
    >
      {isWide && (
        <aside className="ai-history" aria-label={translate('问答记录')} inert={!showsHistory}>
          {history}
        </aside>
      )}
      <div className="ai-main">
        <AssistantHead
          icon={icon.shown}
          busy={requesting}
          showsHistory={showsHistory}
          onIcon={() => setChoosesIcon(true)}
          onHistory={() => setShowsHistory(!showsHistory)}
          onKnowledge={knowledge.open}
          onNew={begin}
          onExpand={embedded ? () => onExpand?.(draft, conversationId) : undefined}
        />
        <section className="ai-talk" aria-label={translate('与Solvan AI对话')}>
          {data && live.error && (
            <Banner text={live.error} tone="warn">
              <button type="button" onClick={() => void live.refresh()}>
                {translate('重新读取')}
              </button>
            </Banner>
          )}
          <div
            ref={place.area}
            className="ai-scroll"
            role="region"
            aria-label={translate('问答内容')}
            // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
            tabIndex={0}
            onScroll={place.onScroll}
          >
            {!data && !live.error && <LoadingText value="正在读取本人问答…" />}
            {!data && live.error && (
              <div className="ai-unread">
                <ErrorLine text={live.error} />
                <button type="button" className="ui-btn" onClick={() => void live.refresh()}>
                  {translate('重新读取')}
                </button>
              </div>
            )}
            {isEmpty && (data || !live.error) && (
              <Welcome
                icon={embedded ? '' : icon.shown}
                disabled={requesting || !data}
                onAsk={ask}
                onKnowledge={embedded ? undefined : knowledge.open}
              />
            )}
            {data && !isEmpty && (
              <Thread
                talk={reducedMotion ? { ...talk, writing: '' } : talk}
                workspace={data}
                icon={icon.shown}
                copied={copied}
                onAsk={ask}
                onCopy={copy}
                onFollow={(turn) => {
                  // Sets the turn that the next question follows, then moves on to the field to
                  // type it.
                  assistant.follow(turn)
                  field.current?.focus()
                }}
                onWritten={assistant.finishWriting}
              />
            )}
          </div>
        </section>
        <div className="ai-zone">
          {place.hasNews && (
            <button type="button" className="ai-latest ui-btn" onClick={place.goToEnd}>
              <Icon of={icons.arrowDown} size={18} />
              {translate('查看最新回答')}
            </button>
          )}
          <ErrorLine text={failure} />
          <Composer
            field={field}
            draft={draft}
            followed={talk.followed}
            requesting={requesting}
            ready={Boolean(data)}
            onChange={setDraft}
            onSend={() => ask(draft)}
            onStop={assistant.stop}
            onUnfollow={() => assistant.follow(null)}
          />
          <p className="ai-notice">{translate('AI 可能出错，请结合来源核对。')}</p>
          <p className="sr-only" role="status">
            {copied && translate('回答已复制')}
          </p>
        </div>
      </div>
      {!embedded && !isWide && showsHistory && (
        <TrappedModal
          title="问答记录"
          className="ai-history-layer"
          gesture={false}
          onClose={() => setShowsHistory(false)}
        >
          <div className="ai-history">{history}</div>
        </TrappedModal>
      )}
      {choosesIcon && <IconPicker onClose={() => setChoosesIcon(false)} />}
      {knowledge.isOpen && (
        <KnowledgePanel status={knowledge.status} error={knowledge.error} onClose={knowledge.close} />
      )}
    </section>
  )
}

function useIsWide() {
  // Read at once, so the first render already has the right layout and showsHistory its starting
  // value.
  const [isWide, setIsWide] = useState(() => window.innerWidth >= WIDE)
  useEffect(() => {
    const update = () => setIsWide(window.innerWidth >= WIDE)
    window.addEventListener('resize', update)
    return () => window.removeEventListener('resize', update)
  }, [])
  return isWide
}
