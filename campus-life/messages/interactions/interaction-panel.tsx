/*
 * Shows one group of interactions with its tabs, filters, rows and paging, and connects the list's
 * logic to the API, the router and the language. The address decides what is read: tabs and chips
 * only navigate, and `kindOf` takes the kind from the query. The list object is created once per
 * mount and started by an effect; from then on the buttons call its methods and the screen is
 * drawn from its snapshots. Rows get the list itself, along with flags that say when it is busy.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import type { InteractionGroup } from '../../../contracts/messages'
import {
  apiRequest,
  ErrorLine,
  Icon,
  icons,
  LoadingText,
  messageOf,
  pathTo,
  runCommand,
  translate,
  useUiLanguage,
} from '../../core'
import { createInteractionList } from './interaction-list'
import { InteractionRow } from './interaction-row'
import { INTERACTION_PAGES } from './pages'
import './interactions.css'

/**
 * The keys serve as values of `kind` in both the address and the request, the values as texts to
 * translate. Another entry here becomes a chip at once, but `kindOf` has to accept it as well.
 */
const kinds = { all: '全部', like: '点赞', save: '收藏' } as const
type Kind = keyof typeof kinds

/** The page of an address; only likes and saves are told apart. */
export function kindOf(group: InteractionGroup, search: string): Kind {
  // `kind=save` gives 'save' under reactions and 'all' under another group. A missing or unknown
  // value also gives 'all', so nothing unchecked from the address reaches the request.
  const kind = new URLSearchParams(search).get('kind')
  return group === 'reactions' && (kind === 'like' || kind === 'save') ? kind : 'all'
}

/** What others did with the student's notes and comments. It begins anew for each group and kind. */
export function InteractionPanel({
  group,
  showBadges = true,
}: {
  group: InteractionGroup
  /**
   * Only handed on to the rows.
   */
  showBadges?: boolean
}) {
  useUiLanguage()
  const navigate = useNavigate()
  const kind = kindOf(group, useLocation().search)
  // The initializer runs on the first render alone, and its functions keep the `group` and `kind`
  // of that moment. Another group or kind therefore needs a new mount, for example by a `key` at
  // the parent; new props alone would go on reading the old page.
  const [list] = useState(() =>
    createInteractionList({
      // The first page has no cursor, and spreading undefined adds nothing, so the query then
      // leaves the field out entirely.
      read: (cursor, signal) =>
        apiRequest(
          pathTo('GET /api/notifications/interactions', {
            query: { group, kind, ...(cursor && { cursor }) },
          }),
          undefined,
          { signal },
        ),
      readTarget: (id, signal) =>
        apiRequest(pathTo('GET /api/notifications/:id/target', { params: { id } }), undefined, { signal }),
      // No signal is passed here: leaving the panel aborts the reads, but a marking already sent
      // runs on.
      markRead: (ids) => runCommand('notification.readmany', { ids }),
      // The page that opens receives this group's address as `from` in its router state. The
      // chosen kind is not part of it.
      show: (path) => navigate(path, { state: { from: `/v2/messages?interaction=${group}` } }),
      explain: messageOf,
      now: () => new Date().toISOString(),
    }),
  )
  // Both functions are made once with the list, so the subscription isn't renewed at each render.
  const { page, loading, error, retry, marking, opening } = useSyncExternalStore(
    list.subscribe,
    list.getSnapshot,
  )
  // `start` returns its own cleanup, which the effect passes on: unmounting closes the list and
  // aborts what it is reading, and a second start opens it again.
  useEffect(() => list.start(), [list])

  const { title, icon, empty } = INTERACTION_PAGES[group]
  // `page` is null until the first answer, and also after a first read that failed.
  const items = page?.items ?? []
  // These are the unread ids of all pages loaded so far, not just the latest. With three pages
  // read, the button for marking covers all three, and it is disabled once none are left.
  const unread = items.flatMap(({ id, readAt }) => (readAt ? [] : [id]))

  // Rows already loaded stay while more are read or after an error. The empty notice waits until
  // loading has ended without an error, so a failed read isn't taken for an empty list. The button
  // for more depends on `nextCursor` of the latest answer and disappears with the last page.
  return (
    <section className="interactions">
      <header>
        <Link className="ui-icon-btn" to="/v2/messages" aria-label={translate('返回消息')}>
          <Icon of={icons.back} />
        </Link>
        <h1 className="sr-only">{translate(title)}</h1>
        <nav className="ui-tabs" aria-label={translate('互动分类')}>
          {Object.entries(INTERACTION_PAGES).map(([one, tab]) => (
            <Link
              key={one}
              to={`/v2/messages?interaction=${one}`}
              replace
              aria-current={one === group ? 'page' : undefined}
            >
              {translate(tab.title)}
            </Link>
          ))}
        </nav>
        <button
          type="button"
          className="ui-icon-btn"
          aria-label={translate('刷新互动')}
          disabled={loading}
          onClick={() => void list.load()}
        >
          <Icon of={icons.refresh} />
        </button>
      </header>
      <div className="interaction-tools">
        {group === 'reactions' && (
          <div className="message-filters" role="group" aria-label={translate('赞与收藏筛选')}>
            {Object.entries(kinds).map(([one, name]) => (
              <button
                key={one}
                type="button"
                className="ui-chip"
                aria-pressed={one === kind}
                onClick={() =>
                  navigate(`/v2/messages?interaction=reactions${one === 'all' ? '' : `&kind=${one}`}`, {
                    replace: true,
                  })
                }
              >
                {translate(name)}
              </button>
            ))}
          </div>
        )}
        <button
          type="button"
          className="ui-way interaction-link"
          disabled={marking || unread.length === 0}
          onClick={() => void list.mark(unread)}
        >
          {translate(marking ? '保存中…' : '标记本页已读')}
        </button>
      </div>
      {error && (
        <div className="talk-trouble">
          <ErrorLine text={error} />
          <button type="button" className="ui-way" disabled={loading || marking} onClick={() => retry?.()}>
            {translate('重试')}
          </button>
        </div>
      )}
      <ul className="interaction-list" aria-busy={loading}>
        {items.map((item) => (
          <InteractionRow
            key={item.id}
            item={item}
            showBadges={showBadges}
            busy={opening !== '' || marking}
            marking={marking}
            list={list}
          />
        ))}
      </ul>
      {loading && (
        <p className="talk-note" role="status">
          <LoadingText value={translate('正在读取互动…')} />
        </p>
      )}
      {!loading && !error && items.length === 0 && (
        <div className="ui-empty">
          <Icon of={icon} size={26} />
          <b>{translate(empty)}</b>
        </div>
      )}
      {page?.nextCursor && (
        <button
          type="button"
          className="ui-btn is-wide interaction-next"
          disabled={loading}
          onClick={() => void list.load(page.nextCursor)}
        >
          {translate(loading ? '读取中…' : '加载更多')}
        </button>
      )}
    </section>
  )
}
