/*
 * Lists mails with a search box, a status filter and a button for more rows. Search and filter
 * narrow the mails handed in, then `size` cuts the list, so the count in the toolbar covers all
 * matches and not just the visible rows. A change of search or filter goes back to the first page.
 * Opening a row passes the id of its record to the parent.
 */
import { useState } from 'react'
import type { SchoolMailRecord } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import {
  EmptyState,
  formatBeijing,
  icons,
  SearchBox,
  SectionHeading,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'

const PAGE = 30

/**
 * Pending and hidden mails read the same here, as they do in the filter. The drawer shows these
 * labels, too.
 */
export const MAIL_RECORD_STATUS_LABELS = { pending: '未展示', published: '已展示', hidden: '未展示' } as const

const FILTERS = [
  ['all', '全部'],
  ['published', '已展示'],
  ['hidden', '未展示'],
] as const

type Filter = (typeof FILTERS)[number][0]

/** Every mail that isn't settled, whatever it holds. */
export function RecordList({
  mails,
  onOpen,
}: {
  mails: WorkspaceEntity<SchoolMailRecord>[]
  onOpen(recordId: string): void
}) {
  useUiLanguage()
  const [search, setSearch] = useState('')
  const [filter, setFilter] = useState<Filter>('all')
  const [size, setSize] = useState(PAGE)

  function find(words: string) {
    setSearch(words)
    // Otherwise a new search would start with as many rows as were loaded for the previous one.
    setSize(PAGE)
  }

  const matching = mails.filter(({ data: { record } }) => {
    // The default keeps the word "undefined" out of the searched text when a mail has no message
    // id.
    const { subject, messageId = '' } = record.source
    // Compares two booleans. With `hidden` the left one is false, which equals the right one for
    // pending and hidden mails alike, so both are kept. A further filter value would behave like
    // `hidden` until it is handled here.
    const isWanted = filter === 'all' || (filter === 'published') === (record.status === 'published')
    return (
      isWanted && `${subject}${record.fields.title}${messageId}`.toLowerCase().includes(search.toLowerCase())
    )
  })
  // With 70 matches the list shows 30 rows, then 60, then all 70; the size is 90 by then and the
  // button disappears.
  return (
    <section className="intake-records">
      <h2 className="sr-only">{translate('邮件记录')}</h2>
      <div className="ui-toolbar">
        <SearchBox
          text={search}
          value={search}
          aria-label={translate('搜索邮件或活动')}
          placeholder={translate('搜索邮件或活动')}
          clearLabel={translate('清空')}
          onChange={({ target }) => find(target.value)}
          onClear={() => find('')}
        />
        <select
          className="ui-input"
          aria-label={translate('处理状态')}
          value={filter}
          onChange={({ target }) => {
            // The cast holds because the options are built from `FILTERS`.
            setFilter(target.value as Filter)
            setSize(PAGE)
          }}
        >
          {FILTERS.map(([value, label]) => (
            <option key={value} value={value}>
              {translate(label)}
            </option>
          ))}
        </select>
        <SectionHeading title="邮件记录" hideTitle detail={translateTemplate`${matching.length} 条记录`} />
      </div>
      {matching.length === 0 && (
        <EmptyState icon={icons.mail} title={mails.length ? '没有符合条件的邮件' : '暂无邮件记录'} />
      )}
      <ul>
        {matching.slice(0, size).map(({ id, data: { record, purpose } }) => (
          <li key={id}>
            <button type="button" onClick={() => onOpen(record.id)}>
              <span className="ui-grow">
                <b className="ui-clip">{record.fields.title || record.source.subject}</b>
                <small className="ui-num">
                  {translate(purpose === 'screenshot' ? '截图识别' : '学校邮件')} ·{' '}
                  {arrival(record.importedAt)}
                </small>
              </span>
              <span className="ui-badge" data-tone={record.status === 'published' ? 'good' : undefined}>
                {translate(MAIL_RECORD_STATUS_LABELS[record.status])}
              </span>
            </button>
          </li>
        ))}
      </ul>
      {matching.length > size && (
        <button type="button" className="ui-btn is-wide" onClick={() => setSize(size + PAGE)}>
          {translate('加载更多记录')}
        </button>
      )}
    </section>
  )
}

const arrival = (importedAt: string) =>
  formatBeijing(importedAt, {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  })
