/*
 * Shows notifications in one of two layouts and opens what they are about. The address holds the
 * category and the notice on display, and `go` rewrites it; the workspace in `live` holds the
 * notices and their read state. Both layouts share the filtered `notices`, the status block and
 * the dialog. Pressing a notice runs `open` from useNoticeOpening, which either leaves for the
 * target or puts the notice's id in the address, and that id brings up the dialog with the reason.
 */
import { Link, useLocation, useNavigate } from 'react-router'
import type { InteractionGroup } from '../../../contracts/messages'
import type { WorkspaceNotification } from '../../../contracts/workspace'
import {
  countsAsUnread,
  dateLocale,
  EmptyState,
  ErrorLine,
  formatBeijing,
  Icon,
  icons,
  type LiveWorkspace,
  LoadingText,
  PageHeader,
  ReferenceHeader,
  SectionHeading,
  TrappedModal,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import { UnreadCount } from '../count'
import { INTERACTION_PAGES } from '../interactions/pages'
import {
  countNotices,
  NOTICE_CATEGORIES,
  NOTICE_KINDS,
  noticeCategory,
  noticeLinkLabel,
  placeOf,
} from './classify'
import { useNoticeOpening } from './use-notice-opening'
import './notices.css'

const kindOf = ({ event }: WorkspaceNotification) => translate(NOTICE_KINDS[noticeCategory(event)])
/**
 * No time zone is passed, so this shows the device's own zone, unlike the letters further down,
 * which use formatBeijing.
 */
const deviceTime = (instant: string) => new Date(instant).toLocaleString(dateLocale())

/** Official notices, as short letters; or, where the address names a group, as a list by category. */
export function NoticesView({ live }: { live: LiveWorkspace }) {
  useUiLanguage()
  const navigate = useNavigate()
  const query = new URLSearchParams(useLocation().search)
  const group = query.get('group')
  // An unknown or absent category falls back to 全部, so the code below can rely on a listed value.
  const category = NOTICE_CATEGORIES.find((one) => one === query.get('category')) ?? '全部'
  const { data, error, busy } = live

  // Starts from fresh parameters, so go({}) closes the dialog by leaving `notice` out, while the
  // category stays unless changed. With category 活动, go({ notice: 'n1' }) gives
  // view=notifications, category=活动 and notice=n1. Replacing the history entry keeps these steps
  // from piling up behind the back button.
  function go(change: { category?: string; notice?: string }) {
    const next = new URLSearchParams({ view: 'notifications', category: change.category ?? category })
    if (query.get('presentation') === 'page') next.set('presentation', 'page')
    if (change.notice) next.set('notice', change.notice)
    navigate(`/v2/messages?${next}`, { replace: true })
  }

  // A failed opening writes the id into the address; `shown` below then finds the notice.
  const { open, opening, failure } = useNoticeOpening(live, category, (notice) => go({ notice }))
  // No group in the address means the place 'other'. Before data arrives the list is empty, which
  // is why the empty state also tests `data`.
  const notices = (data?.notifications ?? []).filter((notice) => placeOf(notice, data) === (group || 'other'))
  // Goes by `readAt` and covers the whole place, so marking as read reaches beyond the chosen
  // category.
  const unread = notices.filter(({ readAt }) => !readAt).map(({ id }) => id)
  const readAll = () => void live.mutate('notification.readmany', { ids: unread })
  // Searched among all notifications, not just `notices`, so the address may name one that stands
  // elsewhere.
  const shown = data?.notifications?.find(({ id }) => id === query.get('notice'))

  const state = (
    <>
      <ErrorLine text={error} />
      {!data && !error && <LoadingText value={translate('正在读取本人通知…')} />}
      <Elsewhere data={data} />
    </>
  )
  const dot = (notice: WorkspaceNotification) =>
    countsAsUnread(data, notice) && <i className="ui-dot" role="img" aria-label={translate('未读')} />
  const nothing = <EmptyState icon={icons.bell} title="暂无此类通知" />

  // The reason appears only under the notice it belongs to: `failure.id` is compared with the one
  // shown, since the dialog can also come straight from the address. The button waits for any
  // running opening, whereas a letter or row waits for its own.
  const dialog = shown && (
    <TrappedModal title={kindOf(shown)} onClose={() => go({})}>
      <div className="ui-sheet-body notice-open">
        <time dateTime={shown.createdAt}>{deviceTime(shown.createdAt)}</time>
        <p>{shown.body}</p>
        <ErrorLine text={error} />
        {failure.id === shown.id && (
          <p className="ui-help" role="status">
            {translate(failure.reason)}
          </p>
        )}
      </div>
      <footer className="ui-sheet-foot">
        <button
          type="button"
          className="ui-btn is-primary is-wide"
          disabled={opening !== ''}
          onClick={() => void open(shown)}
        >
          {translate('重新检查关联内容')}
        </button>
      </footer>
    </TrappedModal>
  )

  if (group) {
    // Narrows the list but not the chip numbers, which are counted from `notices`. With 3 activity
    // and 2 system notices the chips read 全部 5, 活动 3 and 系统 2 whichever is pressed.
    const listed = notices.filter(({ event }) => category === '全部' || noticeCategory(event) === category)
    return (
      <section className="ui-page">
        <PageHeader eyebrow="MESSAGES" title="互动消息" description="校园里的新消息，都在这里。" />
        <SectionHeading
          title="校园通知"
          detail={data ? translateTemplate`${notices.length} 条通知` : undefined}
          action={
            <button type="button" className="ui-way" disabled={unread.length === 0 || busy} onClick={readAll}>
              {translate('全部标为已读')}
            </button>
          }
        />
        {state}
        <div className="ui-chips" role="group" aria-label={translate('通知筛选')}>
          {NOTICE_CATEGORIES.map((one) => (
            <button
              key={one}
              type="button"
              className="ui-chip"
              aria-pressed={one === category}
              onClick={() => go({ category: one })}
            >
              {translate(one)}{' '}
              {one === '全部'
                ? notices.length
                : notices.filter(({ event }) => noticeCategory(event) === one).length}
            </button>
          ))}
        </div>
        <div className="ui-list">
          {listed.map((notice) => (
            <NoticeRow
              key={notice.id}
              notice={notice}
              label={noticeLinkLabel(notice, data)}
              isUnread={countsAsUnread(data, notice)}
              busy={opening === notice.id}
              onOpen={() => void open(notice)}
            />
          ))}
        </div>
        {data && listed.length === 0 && nothing}
        {dialog}
      </section>
    )
  }

  return (
    <section className="ref-page notices">
      <ReferenceHeader
        title="系统消息"
        backLabel="返回消息"
        onBack={() => navigate('/v2/messages', { replace: true })}
        actions={
          unread.length > 0 && (
            <button type="button" className="ui-way" disabled={busy} onClick={readAll}>
              {translate('全部标为已读')}
            </button>
          )
        }
      />
      {state}
      {notices.map((notice) => (
        <article key={notice.id} className="notice">
          <h2>
            {kindOf(notice)}
            {dot(notice)}
          </h2>
          <time dateTime={notice.createdAt}>
            {formatBeijing(notice.createdAt, {
              month: 'numeric',
              day: 'numeric',
              hour: '2-digit',
              minute: '2-digit',
            })}
          </time>
          <p>{notice.body}</p>
          <button
            type="button"
            className="ui-way"
            disabled={opening === notice.id}
            onClick={() => void open(notice)}
          >
            {translate(opening === notice.id ? '正在打开…' : '查看详情')}
            <Icon of={icons.next} />
          </button>
        </article>
      ))}
      {data && notices.length > 0 && <p className="notices-end">{translate('— 到底了 —')}</p>}
      {data && notices.length === 0 && nothing}
      {dialog}
    </section>
  )
}

/** Unread notices that stand on other pages; what counts them leads here. */
function Elsewhere({ data }: Pick<LiveWorkspace, 'data'>) {
  const counts = countNotices(data)
  const pages = Object.entries(INTERACTION_PAGES).map(([group, { title }]) => ({
    title,
    to: `/v2/messages?interaction=${group}`,
    count: counts[group as InteractionGroup],
  }))
  // Places with nothing unread drop out: reactions 2, followers 0, comments 0 and chat 1 leave two
  // links. `counts.other` is left aside, as those are the notices of this page.
  const waiting = [...pages, { title: '私信', to: '/v2/messages?filter=direct', count: counts.chat }].filter(
    ({ count }) => count > 0,
  )
  if (waiting.length === 0) return null
  return (
    <nav className="notices-elsewhere" aria-label={translate('其他未读')}>
      <span>{translate('其他未读')}</span>
      {waiting.map(({ title, to, count }) => (
        <Link key={to} className="ui-way" to={to}>
          {translate(title)}
          <UnreadCount of={count} />
        </Link>
      ))}
    </nav>
  )
}

/**
 * NoticeRow indexes this by the result of noticeCategory, so each category it can return needs an
 * entry here.
 */
const looks = {
  活动: { tone: 1, icon: icons.calendar },
  交流: { tone: 3, icon: icons.coffee },
  社区: { tone: 2, icon: icons.group },
  系统: { tone: 1, icon: icons.bell },
}

function NoticeRow({
  notice,
  label,
  isUnread,
  busy,
  onOpen,
}: {
  notice: WorkspaceNotification
  /**
   * Read out after the body as part of the button's aria-label, not shown on screen; undefined
   * leaves the body alone.
   */
  label?: string
  isUnread: boolean
  busy: boolean
  onOpen(): void
}) {
  const category = noticeCategory(notice.event)
  const { tone, icon } = looks[category]
  return (
    <div>
      <button
        type="button"
        className={`ui-row notice-row${isUnread ? ' is-unread' : ''}`}
        aria-label={label ? `${notice.body}，${translate(label)}` : notice.body}
        disabled={busy}
        onClick={onOpen}
      >
        <span className="ui-avatar" data-tone={tone} data-category={category} aria-hidden="true">
          <Icon of={icon} size={21} />
        </span>
        <span className="ui-grow">
          <b>
            {kindOf(notice)}
            {isUnread && <i className="ui-dot" />}
          </b>
          <span>{notice.body}</span>
          <time dateTime={notice.createdAt}>{deviceTime(notice.createdAt)}</time>
        </span>
      </button>
    </div>
  )
}
