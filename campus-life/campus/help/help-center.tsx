// stays Chinese: guides and reports are written for readers of Chinese; only the heading follows the language
import { type FormEvent, useRef, useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { type HelpGuide, SUPPORT_CATEGORIES, type SupportTicket } from '../../../contracts/help'
import {
  Banner,
  ErrorLine,
  Field,
  Icon,
  icons,
  LoadingText,
  pathTo,
  runCommand,
  Select,
  TextArea,
  translate,
  useDraft,
  useResource,
  useTask,
  useUiLanguage,
} from '../../core'
import '../campus.css'
import './help.css'

interface Props {
  /** Inside the settings, which have a heading of their own. */
  compact?: boolean
  /** Only the reports, with the form open. */
  supportOnly?: boolean
}

/** Guides to read, and the account's own reports with what staff have answered. */
export function HelpCenter({ compact = false, supportOnly = false }: Props) {
  // Only the call matters here and its value is dropped; translate() below is handed no language.
  useUiLanguage()
  const [address] = useSearchParams()
  // The address is read for the first tab only; a later change of it doesn't switch the view. A
  // link to one ticket therefore needs tab=support beside the ticket, unless supportOnly is set.
  const [tab, setTab] = useState(supportOnly || address.get('tab') === 'support' ? 'support' : 'help')
  // One page number serves both tabs, so whatever changes the list has to set it back to 1.
  const [page, setPage] = useState(1)
  const [words, setWords] = useState('')
  // What is typed lives in words and what is asked for in query. Only a submit copies one to the
  // other, so the path of the guides stays the same while somebody is typing.
  const [query, setQuery] = useState('')
  const [notice, setNotice] = useState('')
  const isHelp = tab === 'help'

  // Hooks can't be called conditionally, so both resources are set up on each render and the one
  // for the tab out of sight is handed null in place of a path.
  const guides = useResource(isHelp ? pathTo('GET /api/help', { query: { q: query, page } }) : null, {
    keepsLast: true,
  })
  const tickets = useResource(isHelp ? null : pathTo('GET /api/support', { query: { page } }), {
    keepsLast: true,
  })
  // Error, loading text and pager below all follow the list in view, so a failure of the guides
  // isn't shown above the reports.
  const shown = isHelp ? guides : tickets

  // Without the reset, somebody on page 4 of the guides would land on page 4 of the reports.
  function open(tab: string) {
    setTab(tab)
    setPage(1)
  }
  const start = useRef<HTMLDivElement>(null)
  /** The next page is read from its start, by eyes and by keyboard. */
  function turnTo(next: number) {
    setPage(next)
    start.current?.scrollIntoView({ block: 'start' })
    // The target has tabIndex -1, so a script can focus it though the Tab key passes it by.
    // preventScroll leaves the position to the line above.
    start.current?.focus({ preventScroll: true })
  }
  function search(event: FormEvent) {
    // The browser would otherwise submit the form itself and load the page anew, losing the state
    // held here.
    event.preventDefault()
    setQuery(words)
    // A new query may have fewer pages than the one before it.
    setPage(1)
  }

  // compact leaves out the header with its way back, and supportOnly leaves out the tab switch. As
  // nothing but that switch opens 'help', a view with supportOnly stays on the reports.
  return (
    <section className={compact ? 'help is-compact' : 'help campus-page is-reading'}>
      {!compact && (
        <header className="v2-first-line">
          <Link className="ui-icon-btn" to="/v2/me" aria-label={translate('返回')}>
            <Icon of={icons.back} />
          </Link>
          <h1 className="ui-head">{translate('帮助与反馈')}</h1>
        </header>
      )}
      <div className="help-start" lang="zh-CN" ref={start} tabIndex={-1}>
        {!supportOnly && (
          <div className="ui-segment" role="group" aria-label="帮助与反馈">
            <button type="button" aria-pressed={isHelp} onClick={() => open('help')}>
              使用指南
            </button>
            <button type="button" aria-pressed={!isHelp} onClick={() => open('support')}>
              我的反馈
            </button>
          </div>
        )}
        <Banner text={isHelp ? '' : notice} tone="good" icon={icons.done} />
        <Banner text={shown.error} tone="bad">
          <button type="button" onClick={() => void shown.refresh()}>
            重新读取
          </button>
        </Banner>
        {isHelp && (
          <>
            <form className="help-search" role="search" onSubmit={search}>
              <div className="ui-search is-sunk">
                <Icon of={icons.search} size={20} />
                <input
                  type="search"
                  maxLength={100}
                  autoComplete="off"
                  enterKeyHint="search"
                  aria-label="搜索使用指南"
                  placeholder="搜索使用指南"
                  value={words}
                  onChange={({ target }) => setWords(target.value)}
                />
              </div>
              <button type="submit" className="ui-btn" aria-label="查询指南">
                查询
              </button>
            </form>
            {guides.data?.items.map((guide) => (
              <Guide key={guide.id} guide={guide} />
            ))}
            {guides.data?.items.length === 0 && (
              <p className="ui-empty">
                {query
                  ? '没有找到相关指南，可以向管理员提交反馈。'
                  : '暂无已发布指南，可以向管理员提交反馈。'}
              </p>
            )}
          </>
        )}
        {/* It stays, so that a report half written is still there after a look at the guides. */}
        <div hidden={isHelp} onSubmit={() => setNotice('')}>
          <Support
            tickets={tickets.data?.items}
            opened={address.get('ticket')}
            startsOpen={supportOnly}
            onSent={() => {
              // The submit event bubbles from the form to the wrapper and clears the former notice
              // at once. This runs later, after the command has been answered, so the new notice
              // isn't wiped by its own submit.
              setNotice('反馈已提交，可在这里查看处理进展。')
              // Also leads back to page 1 when the report was written from a later page.
              open('support')
            }}
          />
        </div>
        {!shown.data && !shown.error && <LoadingText value="正在读取…" />}
        {shown.data && (page > 1 || shown.data.hasMore) && (
          <nav className="campus-pager" aria-label="分页">
            <button type="button" className="ui-btn" disabled={page === 1} onClick={() => turnTo(page - 1)}>
              上一页
            </button>
            <span>第 {page} 页</span>
            <button
              type="button"
              className="ui-btn"
              disabled={!shown.data.hasMore}
              onClick={() => turnTo(page + 1)}
            >
              下一页
            </button>
          </nav>
        )}
      </div>
    </section>
  )
}

/**
 * Title and body fall back to Chinese separately, so a guide with only its title translated shows
 * an English title over a Chinese body.
 */
function Guide({ guide: { title, titleEn, body, bodyEn, category } }: { guide: HelpGuide }) {
  const isEnglish = useUiLanguage() === 'en'
  // Marks text as English only when English is really shown. With undefined the attribute is left
  // out, and the zh-CN of the surrounding block applies.
  const languageOf = (english: string) => (isEnglish && english ? 'en' : undefined)
  return (
    <details className="ui-more help-guide">
      <summary>
        <span>
          <b lang={languageOf(titleEn)}>{(isEnglish && titleEn) || title}</b>
          <small>{category}</small>
        </span>
      </summary>
      <p lang={languageOf(bodyEn)}>{(isEnglish && bodyEn) || body}</p>
    </details>
  )
}

/**
 * A status that isn't listed is shown as it came, on a badge without a tone.
 */
const statuses: Record<string, { label: string; tone: string }> = {
  pending: { label: '待处理', tone: 'warn' },
  processing: { label: '处理中', tone: 'info' },
  resolved: { label: '已处理', tone: 'good' },
}

/** As a device in China writes it, in the zone of the device. */
const timeOf = (instant: string) =>
  new Date(instant).toLocaleString('zh-CN', { dateStyle: 'short', timeStyle: 'short' })

/**
 * The button only hides the form and never unmounts it, so closing and reopening it loses nothing.
 * Below it stand the reports, with the one whose id equals opened unfolded.
 */
function Support({
  tickets,
  opened,
  startsOpen,
  onSent,
}: {
  /**
   * Undefined while there is no data. The line for an empty list therefore waits for a real list
   * of length 0, and for the form to be closed.
   */
  tickets: SupportTicket[] | undefined
  /** The ticket that a link leads to. */
  opened: string | null
  /**
   * Only the first state of the form; later changes of this value have no effect.
   */
  startsOpen: boolean
  onSent: () => void
}) {
  const [isOpen, setIsOpen] = useState(startsOpen)
  return (
    <>
      <button
        type="button"
        className={`ui-btn help-write${isOpen ? '' : ' is-primary'}`}
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        {isOpen ? '收起反馈表单' : '提交问题反馈'}
      </button>
      <TicketForm
        hidden={!isOpen}
        onSent={() => {
          // Closes the form first; the caller then sets the notice and the page.
          setIsOpen(false)
          onSent()
        }}
      />
      {tickets?.map(({ id, title, body, status, createdAt, replies }) => (
        <details key={id} className="ui-more help-ticket" open={id === opened}>
          <summary>
            <span>
              <b>{title}</b>
              <time dateTime={createdAt}>{timeOf(createdAt)}</time>
            </span>
            <span className="ui-badge" data-tone={statuses[status]?.tone}>
              {statuses[status]?.label ?? status}
            </span>
          </summary>
          <div>
            <p>{body}</p>
            {replies?.map((reply) => (
              <div key={reply.id} className="help-reply">
                <small>管理员回复 · {timeOf(reply.at)}</small>
                <p>{reply.body}</p>
              </div>
            ))}
          </div>
        </details>
      ))}
      {tickets?.length === 0 && !isOpen && <p className="ui-empty">你还没有提交过问题反馈。</p>}
    </>
  )
}

/**
 * Writes one report. Title and body come from the draft, while the category is state of this form
 * alone.
 */
function TicketForm({ hidden, onSent }: { hidden: boolean; onSent: () => void }) {
  const { words, write, forget } = useDraft('support', { title: '', body: '' })
  const { title, body } = words
  // Not part of the draft: a newly mounted form starts with the first category, and after a report
  // is sent the last choice stays, since forget() doesn't touch it.
  const [category, setCategory] = useState<(typeof SUPPORT_CATEGORIES)[number]>(SUPPORT_CATEGORIES[0])
  const { busy, error, run } = useTask()

  function send(event: FormEvent) {
    event.preventDefault()
    return run(async () => {
      // A failure here skips the two lines below, so the draft survives and the form stays open
      // for another try. Title and body go out as typed, spaces included.
      await runCommand('console.support.create', { title, body, category })
      forget()
      onSent()
    }, '提交失败，请重试。')
  }

  // A required field accepts mere spaces, hence the trimmed check on the button. While the button
  // is disabled, Enter in the title field doesn't submit either, so a busy form isn't sent twice
  // that way.
  return (
    <form className="help-form" hidden={hidden} onSubmit={send}>
      <Field
        label="问题标题"
        required
        maxLength={150}
        value={title}
        onChange={({ target }) => write({ title: target.value })}
      />
      <Select
        label="问题类别"
        value={category}
        onChange={({ target }) => setCategory(target.value as typeof category)}
      >
        {SUPPORT_CATEGORIES.map((name) => (
          <option key={name}>{name}</option>
        ))}
      </Select>
      <TextArea
        label="问题描述"
        required
        rows={6}
        maxLength={5000}
        placeholder="描述发生问题的页面、操作步骤和实际结果"
        value={body}
        onChange={({ target }) => write({ body: target.value })}
      />
      <ErrorLine text={error} />
      <button type="submit" className="ui-btn is-primary" disabled={busy || !title.trim() || !body.trim()}>
        {busy ? '正在提交…' : '发送反馈'}
      </button>
    </form>
  )
}
