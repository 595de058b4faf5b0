// stays Chinese: what isn't translated here staff know by these words
import { useState } from 'react'
import type { AnswerFeedback, ConsoleTicket, TextFilters } from '../../../contracts/console'
import { useUiLanguage } from '../../core'
import { formatConsoleTime } from './labels'
import {
  ConsoleBadge,
  ConsoleFilterField,
  ConsoleRefreshButton,
  ConsoleStatus,
  ConsoleSurface,
  ConsoleTable,
} from './pieces'
import { ReplyDrawer } from './reply-drawer'
import { useConsoleFilters } from './use-console-filters'
import { readConsole, useConsoleResource } from './use-console-resource'

/**
 * Besides being the filters at the start, this is the unfiltered question used to find an open
 * record again.
 */
const initial: TextFilters = { q: '', status: 'all' }

const states = [
  ['all', '全部状态'],
  ['pending', '待处理'],
  ['processing', '处理中'],
  ['resolved', '已处理'],
] as const

export function AdminSupport() {
  useUiLanguage()
  const filters = useConsoleFilters(initial)
  // One state for both kinds of record, so a ticket and a piece of feedback can't be open at once.
  const [open, setOpen] = useState<ConsoleTicket | AnswerFeedback | null>(null)
  // Fetches the open record anew when a write was overtaken. Putting it into open gives the drawer
  // the new version and status, so the next press answers the ticket as it now stands.
  const resource = useConsoleResource('support', filters.applied, async () => {
    if (!open) return
    // Searching by title narrows the read to where the ticket should be; feedback has no title and
    // is looked for without a keyword.
    const q = 'title' in open ? open.title : ''
    // Starts from initial and not from the applied filters: a ticket that a colleague has just
    // settled would be missing from a list filtered by 'pending'.
    const found = await readConsole('support', { ...initial, q, page: '1' })
    const records = [...(found?.items ?? []), ...(found?.legacy ?? [])]
    // Falls back to the record already open if the read gave nothing or the id isn't on this first
    // page, so the drawer and the words in it don't vanish.
    setOpen(records.find(({ id }) => id === open.id) ?? open)
  })
  const { data, saving } = resource
  // Taken from the applied filters, so the empty text speaks of the question that was answered and
  // not of words still being typed.
  const { q, status } = filters.applied

  // The drawer is keyed by id: a newer copy of the same record keeps it mounted with its state,
  // another record gets a fresh one. Closing is ignored while saving, yet a successful submit
  // still closes, because it calls the onClose of the render in which it was pressed, when saving
  // was false.
  return (
    <>
      <ConsoleStatus resource={resource} />
      <ConsoleSurface title="问题反馈" isPage actions={<ConsoleRefreshButton resource={resource} />}>
        <form className="admin-filter" onSubmit={filters.submit}>
          <ConsoleFilterField label="反馈关键词" name="q" values={filters.draft} set={filters.setDraft} />
          <ConsoleFilterField
            label="处理状态"
            name="status"
            options={states}
            values={filters.draft}
            set={filters.setDraft}
          />
          <div className="admin-filter-end">
            <button type="submit" className="ui-btn">
              查询反馈
            </button>
          </div>
        </form>
        <ConsoleTable
          resource={resource}
          pages={filters.pages}
          head={['反馈内容', '类别', '状态', '提交时间', '操作']}
          none={q || status !== 'all' ? '当前筛选没有问题反馈' : '暂无问题反馈'}
          isOpen={open !== null}
        >
          {data?.items.map((ticket) => (
            <tr key={ticket.id} aria-selected={open?.id === ticket.id || undefined}>
              <td className="is-main">
                <b>{ticket.title}</b>
                <small className="ui-clip">{ticket.body.slice(0, 90)}</small>
              </td>
              <td>{ticket.category}</td>
              <td>
                <ConsoleBadge value={ticket.status} />
              </td>
              <td className="ui-num">{formatConsoleTime(ticket.createdAt)}</td>
              <td className="admin-acts">
                <button type="button" className="ui-btn is-small is-plain" onClick={() => setOpen(ticket)}>
                  查看与回复
                </button>
              </td>
            </tr>
          ))}
        </ConsoleTable>
      </ConsoleSurface>
      {!!data?.legacy.length && (
        <ConsoleSurface title="AI 回答反馈">
          <div className="admin-legacy">
            {data.legacy.map((feedback) => (
              <button key={feedback.id} type="button" onClick={() => setOpen(feedback)}>
                <span className="ui-grow">{feedback.reason}</span>
                <ConsoleBadge value={feedback.status} />
              </button>
            ))}
          </div>
        </ConsoleSurface>
      )}
      {open && (
        <ReplyDrawer key={open.id} about={open} resource={resource} onClose={() => saving || setOpen(null)} />
      )}
    </>
  )
}
