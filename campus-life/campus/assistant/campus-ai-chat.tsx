import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react'
import { createPath, Link, useLocation, useNavigate } from 'react-router'
import type { AIKnowledgeStatus } from '../../../contracts/assistant'
import {
  apiRequest,
  Banner,
  ErrorLine,
  Icon,
  icons,
  LoadingText,
  messageOf,
  newId,
  pathTo,
  TrappedModal,
  translate,
  useDevicePreferences,
  useUiLanguage,
  useWantedLocation,
  useWorkspace,
  WORKSPACE_UPDATED_EVENT,
} from '../../core'
import { Composer } from './composer'
import { ConversationHistory } from './history'
import { readAssistantIcon } from './icon'
import { IconPicker } from './icon-picker'
import { KnowledgePanel } from './knowledge'
import { createTalk, endpointMissing } from './talk'
import { Thread } from './thread'
import { type AssistantTurn, conversationIdFrom, readHandOver } from './turns'
import { useReadingPlace } from './use-reading-place'
import { useVisibleHeight } from './use-visible-height'
import { Welcome } from './welcome'
import '../campus.css'
import './assistant.css'

const page = '/v2/ai'
const WIDE = 1000

interface Props {
  /** In a sheet over another page, without history and knowledge. */
  embedded?: boolean
  initialQuestion?: string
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

  const [knowledge, setKnowledge] = useState<AIKnowledgeStatus | null>(null)
  const [assistant] = useState(() =>
    createTalk(
      conversationIdFrom(
        initialConversationId ?? (embedded ? null : new URLSearchParams(search).get('chat')),
      ),
      {
        post: (request, signal) => apiRequest(pathTo('POST /api/ai/chat'), request, { signal }),
        onAnswer({ coverage }) {
          if (coverage) setKnowledge(coverage)
          window.dispatchEvent(new Event(WORKSPACE_UPDATED_EVENT))
        },
      },
    ),
  )
  const talk = useSyncExternalStore(assistant.subscribe, assistant.getSnapshot)
  const { conversationId, requesting, pending } = talk
  const { data } = live
  useLayoutEffect(() => {
    if (data) assistant.know(data)
  }, [assistant, data])
  useEffect(() => () => assistant.leave(), [assistant])
  useEffect(() => {
    if (reducedMotion) assistant.finishWriting()
  }, [assistant, reducedMotion])

  const [draft, setDraft] = useState(() => initialQuestion || (embedded ? '' : readDraft(entry)))
  const tellDraft = useEffectEvent((draft: string) => onDraftChange?.(draft))
  useEffect(() => tellDraft(draft), [draft])

  const [copied, setCopied] = useState('')
  const [copyError, setCopyError] = useState('')
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(''), 2200)
    return () => clearTimeout(timer)
  }, [copied])

  const field = useRef<HTMLTextAreaElement>(null)
  const place = useReadingPlace(talk, reducedMotion)
  const [showsHistory, setShowsHistory] = useState(isWide)
  const [choosesIcon, setChoosesIcon] = useState(false)
  const [showsKnowledge, setShowsKnowledge] = useState(false)
  const [knowledgeError, setKnowledgeError] = useState('')

  const forgetEntry = useAddress(conversationId, embedded)

  function ask(question: string, requestId?: string) {
    if (!assistant.ask(question, requestId)) return
    if (draft.trim() === question.trim()) setDraft('')
    setCopyError('')
    forgetEntry()
  }
  useHandOver(embedded ? undefined : entry, data?.account.id, ask)

  function begin() {
    if (requesting) return
    assistant.open(newId())
    setDraft('')
    if (!isWide) setShowsHistory(false)
    // After a dialog has given the focus back.
    setTimeout(() => field.current?.focus())
  }
  function open(id: string) {
    assistant.open(id)
    if (!isWide) setShowsHistory(false)
  }
  async function copy({ id, body }: AssistantTurn) {
    try {
      await navigator.clipboard.writeText(body)
      setCopied('')
      setTimeout(() => setCopied(id))
      setCopyError('')
    } catch {
      setCopyError('复制失败，请选择回答文字后复制。')
    }
  }
  async function openKnowledge() {
    setShowsKnowledge(true)
    setKnowledgeError('')
    try {
      setKnowledge(await apiRequest(pathTo('POST /api/ai/knowledge'), {}))
    } catch (error) {
      setKnowledgeError(endpointMissing(error) || messageOf(error, '无法读取知识库状态。'))
    }
  }

  const icon = readAssistantIcon(data)
  const isEmpty = !pending && !talk.turns.some((turn) => turn.conversationId === conversationId)
  const history = (
    <ConversationHistory
      turns={talk.turns}
      open={conversationId}
      busy={requesting}
      onNew={begin}
      onOpen={open}
      onKnowledge={() => void openKnowledge()}
    />
  )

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
        <header className="ai-head">
          {!embedded && (
            <>
              <Link className="ui-icon-btn" to="/v2/campus" aria-label={translate('返回校园')}>
                <Icon of={icons.back} />
              </Link>
              <button
                type="button"
                className="ui-icon-btn"
                aria-label={translate(showsHistory ? '收起问答记录' : '展开问答记录')}
                aria-expanded={showsHistory}
                onClick={() => setShowsHistory(!showsHistory)}
              >
                <Icon of={icons.panel} />
              </button>
            </>
          )}
          <button
            type="button"
            className="who"
            aria-label={translate('更换Solvan AI形象')}
            onClick={() => setChoosesIcon(true)}
          >
            <img src={icon.shown} width={32} height={32} alt="" />
            <span>
              <b>Solvan AI</b>
              <small>{translate('校园 AI')}</small>
            </span>
          </button>
          <span className="gap" />
          {embedded ? (
            <button
              type="button"
              className="ui-btn"
              disabled={requesting}
              onClick={() => onExpand?.(draft, conversationId)}
            >
              {translate('展开对话')}
            </button>
          ) : (
            <>
              <button
                type="button"
                className="ui-icon-btn"
                aria-label={translate('查看可查询的校园内容')}
                onClick={() => void openKnowledge()}
              >
                <Icon of={icons.book} />
              </button>
              <button
                type="button"
                className="ui-icon-btn"
                aria-label={translate('开始新对话')}
                disabled={requesting}
                onClick={begin}
              >
                <Icon of={icons.compose} />
              </button>
            </>
          )}
        </header>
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
                onKnowledge={embedded ? undefined : () => void openKnowledge()}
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
          <ErrorLine text={copyError} />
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
      {showsKnowledge && (
        <KnowledgePanel status={knowledge} error={knowledgeError} onClose={() => setShowsKnowledge(false)} />
      )}
    </section>
  )
}

function useIsWide() {
  const [isWide, setIsWide] = useState(() => window.innerWidth >= WIDE)
  useEffect(() => {
    const update = () => setIsWide(window.innerWidth >= WIDE)
    window.addEventListener('resize', update)
    return () => window.removeEventListener('resize', update)
  }, [])
  return isWide
}

/** Words that another page began, unless it has a whole question asked. */
function readDraft(entry: unknown) {
  const draft = (entry as { campusAIDraft?: unknown } | null)?.campusAIDraft
  return typeof draft === 'string' && !readHandOver(entry) ? draft.slice(0, 500) : ''
}

/** The address names the open conversation. Returns what takes handed-over words out of the history's entry. */
function useAddress(conversationId: string, embedded: boolean) {
  const navigate = useNavigate()
  const { pathname, search, hash, state } = useWantedLocation()
  const isHere = !embedded && pathname === page

  const write = useEffectEvent(() => {
    const query = new URLSearchParams(search)
    if (!isHere || query.get('chat') === conversationId) return
    query.set('chat', conversationId)
    navigate({ pathname, search: query.toString(), hash }, { replace: true, state })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a link to this page may leave it out
  useEffect(() => write(), [conversationId, search])

  return () => {
    if (!isHere || !(state?.campusAISubmit || state?.campusAIDraft)) return
    const { campusAISubmit: _, campusAIDraft: __, ...rest } = state
    navigate(createPath({ pathname, search, hash }), { replace: true, state: rest })
  }
}

/** Asks a question that another page handed over, once. */
function useHandOver(
  entry: unknown,
  account: string | undefined,
  ask: (question: string, id: string) => void,
) {
  const handOver = readHandOver(entry)
  const handled = useRef('')
  const send = useEffectEvent(() => {
    if (!handOver || handled.current === handOver.requestId) return
    handled.current = handOver.requestId
    ask(handOver.question, handOver.requestId)
  })
  const id = handOver && handOver.actorId === account ? handOver.requestId : ''
  useEffect(() => {
    if (!id) return
    const timer = setTimeout(() => send())
    return () => clearTimeout(timer)
  }, [id])
}
