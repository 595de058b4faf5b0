/*
 * Lists moderated content page by page and opens one entry in a drawer. Filters, settled search
 * words and the page number form one query, and the path built from it is what gets read. The
 * entry that is open is kept apart from the list, so a fresh reading of it can replace it without
 * touching the filters. The drawer reports back through callbacks: a decision closes it and
 * refreshes the list, while plain closing refreshes only if the open entry is no longer one of the
 * list's own.
 */
import { useEffect, useState } from 'react'
import type { ModerationQueueItem } from '../../../../contracts/moderation'
import {
  apiRequest,
  EmptyState,
  ErrorLine,
  icons,
  pathTo,
  SearchBox,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../../core'
import { StaffPages, usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { findAgain } from '../find-again'
import { RefreshButton } from '../pieces'
import { useSearchWords } from '../use-search-words'
import { QueueItemDrawer } from './queue-item-drawer'

/**
 * Values for the query with their labels, in the order of the buttons. `as const` keeps the values
 * literal, so the state below accepts these five and no other text.
 */
const statuses = [
  ['pending', '待审核'],
  ['visible', '已展示'],
  ['hidden', '已下架'],
  ['deleted', '已删除'],
  ['all', '全部'],
] as const
const kinds = [
  ['all', '帖子与评论'],
  ['post', '帖子'],
  ['comment', '评论'],
] as const

/**
 * Typed by the status of an item, so a status added to the contract fails to compile until it has
 * a label here. Without a tone the badge gets no `data-tone` attribute.
 */
const chips: Record<ModerationQueueItem['status'], [label: string, tone?: string]> = {
  pending: ['待审', 'warn'],
  visible: ['展示中', 'good'],
  hidden: ['已下架'],
  deleted: ['已删除'],
}

/**
 * The drawer imports this while this module imports the drawer. The circle works because each uses
 * the other only while rendering; a use at module level could meet a value not yet set.
 */
export const kindOf = ({ kind }: ModerationQueueItem) => (kind === 'post' ? '帖子' : '评论')

/** Notes and comments that wait, and those that were decided. */
export function ContentModerationQueue({ mayDecide }: { mayDecide: boolean }) {
  useUiLanguage()
  const [status, setStatus] = useState<(typeof statuses)[number][0]>('pending')
  const [kind, setKind] = useState<(typeof kinds)[number][0]>('all')
  const [isUnlabeled, setUnlabeled] = useState(false)
  const pages = usePages()
  // Both searches restart the paging, as the page number counts within the results of the words
  // before.
  const words = useSearchWords(pages.restart)
  const author = useSearchWords(pages.restart)
  const query = {
    status,
    kind,
    q: words.words,
    author: author.words,
    page: pages.number,
    unlabeled: String(isUnlabeled) as 'true' | 'false',
  }
  const { data, error, isReading, refresh } = useStaffRead(
    pathTo('GET /api/admin/community/moderation', { query }),
  )
  // Holds the object itself, not its id: closing the drawer compares by identity to see whether it
  // was replaced.
  const [open, setOpen] = useState<ModerationQueueItem | null>(null)

  // The last page is worked off: the one before it is the last now.
  const isPast = pages.number > 1 && data?.items.length === 0 && data.total > 0
  // Without a dependency list this looks again after each render, and waits while a read is
  // running. Page 3 with no items and a total of 40 steps back to page 2. A total of 0 stays where
  // it is and shows the empty state, and page 1 has nowhere to go back to.
  useEffect(() => {
    if (isPast && !isReading) pages.back()
  })

  const filter =
    <Value,>(set: (value: Value) => void) =>
    (value: Value) => {
      // Both changes happen in one event, so React renders them together. Setting the filter alone
      // would ask for, say, page 4 of a list that may have only one.
      set(value)
      pages.restart()
    }
  /** As it is now, whatever the filters say: what was typed about it stays on the screen. */
  async function readAgain({ id, kind: its, author: by }: ModerationQueueItem) {
    // Status, words and the unlabeled filter are opened wide, because a decision or an edit may
    // have moved the item out of them. Kind and author stay, to leave fewer pages to look through.
    const same = { status: 'all', kind: its, q: '', author: by, unlabeled: 'false' } as const
    const now = await findAgain(
      (number) =>
        apiRequest(
          pathTo('GET /api/admin/community/moderation', { query: { ...same, page: number } }),
          undefined,
          { force: true },
        ),
      (item) => item.id === id,
    )
    // The same id keeps the drawer mounted with its state, while its `item` becomes the fresh one.
    // If nothing is found the old item stays open, and the caller gets `undefined`.
    if (now) setOpen(now)
    return now
  }

  // On a page past the end neither the list nor the empty state is drawn: there are no items, yet
  // the total isn't 0. `isPast` is passed on as reading, so the pager counts this moment as part
  // of the read.
  return (
    <section className="mod-surface" aria-label={translate('帖子与评论')}>
      <header className="mod-head">
        <h2 className="ui-head">{translate('帖子与评论')}</h2>
        <span className="ui-small ui-soft ui-grow">
          {translateTemplate`${data?.total ?? '—'} 条符合条件的内容`}
        </span>
        <RefreshButton busy={isReading} onPress={refresh}>
          {/* stays Chinese: as written */}
          {isReading ? '读取中…' : '刷新数据'}
        </RefreshButton>
      </header>
      <div className="ui-chips mod-pills" role="group" aria-label={translate('状态')}>
        {statuses.map(([value, label]) => (
          <button
            key={value}
            type="button"
            className="ui-chip"
            aria-pressed={status === value}
            onClick={() => filter(setStatus)(value)}
          >
            {translate(label)}
          </button>
        ))}
      </div>
      <div className="ui-toolbar mod-bar">
        <select
          className="ui-input"
          aria-label={translate('内容类型')}
          value={kind}
          onChange={({ target }) => filter(setKind)(target.value as typeof kind)}
        >
          {kinds.map(([value, label]) => (
            <option key={value} value={value}>
              {translate(label)}
            </option>
          ))}
        </select>
        <SearchBox
          className=""
          text={words.text}
          onClear={words.clear}
          clearLabel={translate('清除搜索词')}
          aria-label={translate('搜索内容关键词')}
          placeholder={translate('搜索标题或正文')}
          maxLength={200}
          {...words.field}
        />
        <SearchBox
          className="is-short"
          text={author.text}
          onClear={author.clear}
          clearLabel={translate('清除搜索词')}
          aria-label={translate('搜索作者')}
          placeholder={translate('搜索作者')}
          maxLength={100}
          {...author.field}
        />
        <label className="mod-check">
          <input
            type="checkbox"
            className="ui-check"
            checked={isUnlabeled}
            onChange={({ target }) => filter(setUnlabeled)(target.checked)}
          />
          {/* stays Chinese: as written */}
          <span>仅看有未标注历史的内容</span>
        </label>
      </div>
      {error && (
        <div className="mod-failure">
          <ErrorLine text={error} />
          <button type="button" className="ui-btn is-small" onClick={refresh}>
            {/* stays Chinese: as written */}
            重新读取
          </button>
        </div>
      )}
      {data && (
        <StaffPages
          pages={pages}
          next={data.hasMore}
          isReading={isReading || isPast}
          isOpen={open !== null}
          label={translate('分页')}
          ways={[translate('上一页'), translate('下一页')]}
          here={translateTemplate`第 ${pages.number} 页`}
        >
          {data.total === 0 && <EmptyState icon={icons.check} title="当前队列没有内容" />}
          {data.items.length > 0 && (
            <ul className="mod-rows">
              {data.items.map((item) => {
                // A chip without a tone leaves `tone` undefined here.
                const [label, tone] = chips[item.status]
                return (
                  <li key={item.id}>
                    <button
                      type="button"
                      aria-expanded={item.id === open?.id || undefined}
                      disabled={isReading}
                      onClick={() => setOpen(item)}
                    >
                      <span className="ui-grow">
                        <small>{`${translate(kindOf(item))} · ${item.author}`}</small>
                        <b>{item.title}</b>
                        <span className="ui-clip">{item.body}</span>
                      </span>
                      <span className="ui-badge" data-tone={tone}>
                        {translate(label)}
                      </span>
                    </button>
                  </li>
                )
              })}
            </ul>
          )}
        </StaffPages>
      )}
      {open && (
        <QueueItemDrawer
          key={open.id}
          item={open}
          mayDecide={mayDecide}
          readAgain={() => readAgain(open)}
          onClose={() => {
            // The check is by identity. An item opened from a row is in `data.items`, so closing
            // costs no read. One put there by `readAgain` is another object, even with the same
            // id, and so is a row's item once the list has been replaced; then the list is read
            // again.
            setOpen(null)
            // A colleague has changed it meanwhile, and maybe others.
            if (!data?.items.includes(open)) void refresh()
          }}
          onDecided={() => {
            // Closes first, so the decided item isn't open for a second decision while the list is
            // read.
            setOpen(null)
            void refresh()
          }}
        />
      )}
    </section>
  )
}
