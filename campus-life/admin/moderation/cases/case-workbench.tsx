// stays Chinese: decisions are recorded in these words
import { useEffect, useRef, useState } from 'react'
import type { CaseDetail, CaseQuery, CaseQueuePage, ModerationCase } from '../../../../contracts/moderation'
import { apiRequest, Field, Icon, icons, messageOf, orReadAgain, pathTo, Select, useNow } from '../../../core'
import { usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { DeskList } from '../desk-list'
import { campusTime, deviceTime, RefreshButton } from '../pieces'
import { useTaskAbout } from '../use-task-about'
import { CaseView, leaseAt } from './case-view'

/**
 * Lists cases by page and opens one beside the list to be claimed and decided. Scope, assignment,
 * applied filters and page cursor are joined into one path, which feeds the list read and also
 * closes the open case when it changes. Commands about the open case go through `act`, which can
 * reread that case quietly. A claim rereads only the open case, whereas a decision closes it and
 * refreshes the list. Rows and open case get the same `now`, so they agree on whether a claim
 * still holds.
 */
type Filters = Required<
  Pick<CaseQuery, 'createdFrom' | 'createdThrough' | 'visibility' | 'resolution' | 'handledBy'>
>

/**
 * The untouched state of the form, shared by `draft` and `applied`. Clearing puts this same object
 * back into both.
 */
const EMPTY_CASE_FILTERS: Filters = {
  createdFrom: '',
  createdThrough: '',
  visibility: 'all',
  resolution: 'all',
  handledBy: 'all',
}

/**
 * The keys are sent as `status` in the query and the values are what the select shows, so a key
 * can't be renamed for the sake of its wording.
 */
const scopes = {
  open: '待人工处理',
  all: '全部案件',
  resolved: '已处理',
  superseded: '已被新版本取代',
}
const assignments = {
  all: '全部认领状态',
  mine: '我认领的',
  available: '当前可认领',
  claimed: '有效认领中',
}
/**
 * Each key has to be a field of `Filters`: the form makes one select per entry, reads `draft[key]`
 * and writes the choice back under the same key. A further entry here therefore needs a field and
 * a starting value as well.
 */
const choices = {
  visibility: {
    label: '当前内容状态',
    options: {
      all: '全部状态',
      pending: '待审核',
      visible: '正在展示',
      hidden: '已隐藏',
      deleted: '已删除',
    },
  },
  resolution: {
    label: '案件结案结果',
    options: { all: '全部结果', visible: '通过展示', hidden: '驳回或隐藏', deleted: '删除结案' },
  },
  handledBy: {
    label: '结案处理人',
    options: { all: '全部记录', me: '我处理的', recorded: '已记录处理人', unrecorded: '未记录处理人' },
  },
} as const

/**
 * Typed by the status of a case, so a new status fails to compile until it has a label. These are
 * states of one case, unlike `scopes`, which are choices for the list.
 */
const caseStatuses: Record<ModerationCase['status'], string> = {
  waiting_human: '待认领',
  claimed: '已认领',
  resolved: '已处理',
  superseded: '已有新版本',
}

/**
 * Turns a table of labels into options in the order in which the table is written; the key becomes
 * the value that `onChange` gets back.
 */
const optionsOf = (labels: Record<string, string>) =>
  Object.entries(labels).map(([value, label]) => (
    <option key={value} value={value}>
      {label}
    </option>
  ))

/** Versions of notes that need a person: one claims them, and then decides. */
export function CaseWorkbench() {
  const [status, setStatus] = useState<keyof typeof scopes>('open')
  const [assignment, setAssignment] = useState<keyof typeof assignments>('all')
  // What stands in the filter form. It is not part of the query, so typing a date reads nothing.
  const [draft, setDraft] = useState(EMPTY_CASE_FILTERS)
  // The filters the list is read with. It takes over the draft on submit, so a half-filled form
  // never narrows the list.
  const [applied, setApplied] = useState(EMPTY_CASE_FILTERS)
  const pages = usePages()
  const { cursor } = pages
  // Untouched filters are sent too, with `all` or an empty date. Only the cursor is left out when
  // there is none, as on a first page.
  const query = { status, assignment, ...applied, ...(cursor && { cursor }) }
  const path = pathTo('GET /api/admin/community/cases', { query })
  const list = useStaffRead<CaseQueuePage>(path, { scope: 'cases' })
  const { data } = list
  // The hook gets the full path, cursor included, so turning a page closes the open case just as a
  // changed filter does.
  const { open, show, setOpen, error: detailError } = useOpenCase(path)
  const { busy, error: refusal, run } = useTaskAbout(open?.id)
  const now = useNow(5000)

  /** One command about the open case. Somebody who was quicker has changed it: it is shown as it is now. */
  const act = (command: () => Promise<unknown>, otherwise: string) =>
    run(() => orReadAgain(command, () => show(open!.id, { quietly: true })), otherwise)

  // A cursor belongs to the query that produced it. Each change of scope, assignment or applied
  // filters goes through here, so that the new query isn't read from a place in the old list.
  const choose = (change: () => void) => {
    change()
    pages.restart()
  }

  return (
    <>
      <p className="ui-small ui-soft">争议、媒体及技术失败的内容由人工复核。认领有效期十分钟，可续期。</p>
      <div className="ui-toolbar mod-bar">
        <label>
          案件范围
          <select
            className="ui-input"
            value={status}
            disabled={busy}
            onChange={({ target }) => choose(() => setStatus(target.value as typeof status))}
          >
            {optionsOf(scopes)}
          </select>
        </label>
        <label>
          认领范围
          <select
            className="ui-input"
            value={assignment}
            disabled={busy}
            onChange={({ target }) => choose(() => setAssignment(target.value as typeof assignment))}
          >
            {optionsOf(assignments)}
          </select>
        </label>
        <RefreshButton onPress={list.refresh}>刷新案件</RefreshButton>
        <details className="mod-fold">
          <summary>
            <Icon of={icons.filter} className="is-s" />
            案件条件筛选
          </summary>
          <form
            className="mod-filter"
            aria-label="案件条件筛选"
            onSubmit={(event) => {
              event.preventDefault()
              // `draft` is passed on as the object it is. That is sound because the fields replace
              // it with a copy on each change and don't write into it.
              if (!busy) choose(() => setApplied(draft))
            }}
          >
            <Field
              label="案件创建起日（上海时间）"
              type="date"
              value={draft.createdFrom}
              disabled={busy}
              onChange={({ target }) => setDraft({ ...draft, createdFrom: target.value })}
            />
            <Field
              label="案件创建止日（含当日）"
              type="date"
              value={draft.createdThrough}
              disabled={busy}
              onChange={({ target }) => setDraft({ ...draft, createdThrough: target.value })}
            />
            {(Object.keys(choices) as (keyof typeof choices)[]).map((key) => (
              <Select
                key={key}
                label={choices[key].label}
                value={draft[key]}
                disabled={busy}
                onChange={({ target }) => setDraft({ ...draft, [key]: target.value })}
              >
                {optionsOf(choices[key].options)}
              </Select>
            ))}
            <div className="mod-end">
              <button type="submit" className="ui-btn is-small" disabled={busy}>
                应用案件筛选
              </button>
              <button
                type="button"
                className="ui-btn is-small is-plain"
                disabled={busy}
                onClick={() =>
                  choose(() => {
                    setDraft(EMPTY_CASE_FILTERS)
                    // Clearing `draft` alone would empty the fields and leave the list filtered
                    // until the next submit.
                    setApplied(EMPTY_CASE_FILTERS)
                  })
                }
              >
                清除案件筛选
              </button>
            </div>
          </form>
        </details>
      </div>
      {data && <Summary page={data} />}
      <DeskList
        of="案件"
        none={data?.total ? '当前页没有案件，请返回前页查看。' : '此筛选范围暂无案件。'}
        list={list}
        refusal={refusal || detailError}
        pages={pages}
        next={data?.nextCursor}
        busy={busy}
        beside={
          open &&
          data && (
            <CaseView
              key={open.id}
              one={open}
              now={now}
              busy={busy}
              reviewers={data.reviewers}
              canAssign={data.canAssign}
              act={act}
              onClaimed={() => show(open.id, { quietly: true })}
              onDecided={() => {
                // The decided case is closed at once. The refresh is returned so that the command
                // in `CaseView`, which awaits `onDecided`, ends only after the list was read.
                setOpen(null)
                return list.refresh()
              }}
            />
          )
        }
      >
        {data?.items.map((one) => (
          <li key={one.id} aria-current={one.id === open?.id || undefined}>
            <b>{one.title}</b>
            <small className="ui-num">
              {`案件创建：${campusTime(one.createdAt)}${one.status === 'resolved' ? ` · 结案处理人：${one.resolvedByName ?? '未记录'}` : ''}`}
            </small>
            <small>{`内容版本 ${one.subjectRevision} · ${caseStatuses[one.status]}`}</small>
            <LeaseLine one={one} now={now} />
            <button
              type="button"
              className="ui-btn is-small is-plain"
              disabled={busy}
              onClick={() => show(one.id)}
            >
              查看案件
            </button>
          </li>
        ))}
      </DeskList>
    </>
  )
}

/** The case beside the list. Another list closes it; only the latest answer about a case counts. */
function useOpenCase(list: string) {
  const [open, setOpen] = useState<ModerationCase | null>(null)
  const [error, setError] = useState('')
  // Number of the latest read. A ref and not state, because a running read has to see the current
  // number and changing it needs no new render.
  const latest = useRef(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another list shows no open case
  useEffect(() => {
    // The open case was picked from the former list and need not be in the new one.
    setOpen(null)
    return () => {
      // A read begun beside the former list would otherwise put its case next to the new one when
      // it answers.
      latest.current += 1
    }
  }, [list])

  // Reads one case and makes it the open one. The usual call empties the place first, so the
  // former case isn't taken for the new one while waiting. A quiet call leaves `CaseView` mounted,
  // which keeps the typed reason and the chosen outcome through a reread. If case A is asked for
  // and then B, A's answer finds the number raised from 1 to 2 and is dropped.
  async function show(id: string, { quietly = false } = {}) {
    latest.current += 1
    const mine = latest.current
    if (!quietly) setOpen(null)
    setError('')
    try {
      const path = pathTo('GET /api/admin/community/cases', { query: { id } })
      const { items } = (await apiRequest(path, undefined, { force: true })) as CaseDetail
      if (mine !== latest.current) return
      // An empty answer closes the case even on a quiet reread, as there is nothing left to act
      // on.
      setOpen(items[0] ?? null)
      if (!items[0]) setError('案件已不可访问')
    } catch (failure) {
      // A failed quiet reread leaves the open case standing and adds the message; an overtaken
      // failure says nothing.
      if (mine === latest.current) setError(messageOf(failure, '详情读取失败'))
    }
  }
  return { open, setOpen, show, error }
}

/**
 * Says who holds a claim and until when, as long as `now` is before its end. The check uses the
 * clock passed in, so a row changes to the expired wording without reading the list again.
 */
function LeaseLine({ one, now }: { one: ModerationCase; now: number }) {
  const lease = leaseAt(one, now)
  if (lease) {
    const until = new Date(lease.expiresAt).toLocaleTimeString('zh-CN', { timeStyle: 'short' })
    return (
      <small className="ui-num">{`认领人：${lease.owned ? '你' : lease.reviewerName}，有效至 ${until}`}</small>
    )
  }
  // The status can still be `claimed` after the lease has run out, and only then is there a hint.
  // For other statuses the result is `false`, which React renders as nothing.
  return one.status === 'claimed' && <small className="is-warn">认领已过期，可重新认领。</small>
}

/**
 * Puts two counts side by side that need not agree: `pendingCount` comes from the queue summary,
 * `total` from the page of the chosen filters.
 */
function Summary({ page: { items, total, queueSummary } }: { page: CaseQueuePage }) {
  const { pendingCount, checkedAt, oldestPendingAt, missingCount, lastScan } = queueSummary
  // Both times come from the answer, so the clock of the device plays no part. Checked at 10:07:30
  // with the oldest from 10:00:00 gives 450,000 ms, shown as 7 minutes; a negative difference is
  // shown as 0. The test below names the empty cases one by one because a wait of 0 is a number
  // worth showing.
  const waited = oldestPendingAt && Date.parse(checkedAt) - Date.parse(oldestPendingAt)
  return (
    <section className="mod-sum" aria-label="待审队列概况">
      <p>{`待审帖子共 ${pendingCount} 条；当前案件范围共 ${total} 条，本页 ${items.length} 条。`}</p>
      {waited !== undefined && waited !== '' && (
        <p>{`最久等待约 ${Math.max(0, Math.floor(waited / 60_000))} 分钟（从该待审版本最后更新时间起算）。`}</p>
      )}
      <p>
        {missingCount > 0
          ? `还有 ${missingCount} 条待审帖子缺少当前版本案件或任务，等待后台补扫。`
          : '查询时的待审帖子均已有当前版本案件和任务；不表示已经审核。'}
      </p>
      <p>
        {lastScan
          ? `最近后台扫描成功：${deviceTime(lastScan.completedAt)}，该批处理 ${lastScan.processedCount} 条，上限 ${lastScan.batchLimit} 条。`
          : '尚无后台扫描成功记录。'}
      </p>
    </section>
  )
}
