// stays Chinese: as the tools
import { useState } from 'react'
import type {
  GovernanceJobPage,
  GovernanceJobQuery,
  GovernanceJobStatus,
} from '../../../../contracts/moderation'
import { Field, Icon, icons, pathTo, Select } from '../../../core'
import { usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { DeskList } from '../desk-list'
import { deviceTime, RefreshButton } from '../pieces'
import { JobDetail } from './job-detail'
import { jobStatuses, jobText } from './job-texts'
import { useJobDetail } from './use-job-detail'
import './jobs.css'

export type AnalysisFilter = Required<
  Pick<
    GovernanceJobQuery,
    'policyVersion' | 'modelVersion' | 'promptVersion' | 'policyHash' | 'recommendation'
  >
>

/**
 * Both the first value of the two filter states and what clearing returns to. The one object is
 * shared, which works because edits copy it with a spread and never change it in place.
 */
const ANALYSIS_FILTER_DEFAULTS: AnalysisFilter = {
  policyVersion: '',
  modelVersion: '',
  promptVersion: '',
  policyHash: '',
  recommendation: '',
}

/**
 * Key in the filter, label and longest input for each text field. The const assertion keeps the
 * keys literal, so draft[key] stays typed. The recommendation is left out because it is picked
 * from a list.
 */
const versions = [
  ['policyVersion', '策略版本', 200],
  ['modelVersion', '模型版本', 200],
  ['promptVersion', '提示版本', 200],
  ['policyHash', '规则目录摘要', 64],
] as const

/** The analyses of what was submitted, each with its history. */
export function GovernanceJobsTool() {
  // What is in the form, sent nowhere until it is submitted. Keeping it apart from the applied
  // filter means that typing does not change the path and so does not ask for a new list at each
  // key.
  const [draft, setDraft] = useState(ANALYSIS_FILTER_DEFAULTS)
  const [applied, setApplied] = useState(ANALYSIS_FILTER_DEFAULTS)
  // Has no draft: picking a status takes effect at once, together with the filter last applied.
  // Words typed but not submitted stay out of that query.
  const [status, setStatus] = useState<'all' | GovernanceJobStatus>('all')
  const pages = usePages()
  // Built anew on each render from the cursor, the status and the applied filter, so changing one
  // of them is all it takes to ask for another list.
  const path = pathTo('GET /api/admin/community/jobs', {
    query: { cursor: pages.cursor, status, ...applied },
  })
  const list = useStaffRead<GovernanceJobPage>(path, { scope: 'jobs' })
  // Missing until a list has been read. The uses below allow for it, and retrying is offered only
  // if the page says canRetry is exactly true.
  const { data } = list
  // Gets the applied filter, not the draft, so the history opened belongs to the same conditions
  // as the list beside it.
  const detail = useJobDetail(applied, path)
  // This is the detail's state, not the list's. While it is set, the status, the filter form, the
  // refresh button and the buttons of the jobs are disabled, so the list is not changed from here
  // under a detail that is still being worked on.
  const { busy } = detail

  function apply(filter: AnalysisFilter) {
    // Takes the filter as an argument because a draft set in the same handler is not visible until
    // the next render; clearing depends on that.
    setApplied(filter)
    // A cursor belongs to the query it came from. Without the restart, a place in the old list
    // would be sent along with the new conditions.
    pages.restart()
  }

  // The detail is keyed by the id of its first item, so opening another job mounts a fresh
  // JobDetail and carries over no state from the last one. This relies on detail.data having at
  // least one item whenever it is set. The same id marks the open job in the list. An empty page
  // has two meanings: with a total above zero the reader has gone past the jobs and is told to go
  // back, otherwise nothing matches.
  return (
    <section aria-label="治理任务运行状态">
      <p className="ui-small ui-soft">
        模型结果与人工复核均保留记录。技术失败保持待审；服务状态和发布规则见DeepSeek审核。
      </p>
      <div className="ui-toolbar mod-bar">
        <label>
          任务状态
          <select
            className="ui-input"
            value={status}
            disabled={busy}
            onChange={({ target }) => {
              // The cast holds because the options are 'all' and the keys of jobStatuses. Paging
              // restarts here as well, for the same reason as in apply.
              setStatus(target.value as typeof status)
              pages.restart()
            }}
          >
            <option value="all">全部</option>
            {Object.entries(jobStatuses).map(([value, label]) => (
              <option key={value} value={value}>
                {label}
              </option>
            ))}
          </select>
        </label>
        <RefreshButton busy={busy} onPress={list.refresh}>
          刷新治理任务
        </RefreshButton>
        <details className="mod-fold">
          <summary>
            <Icon of={icons.filter} className="is-s" />
            分析版本筛选
          </summary>
          <form
            className="mod-filter"
            aria-label="分析版本筛选"
            onSubmit={(event) => {
              // Keeps the browser from submitting the form itself, which would reload the page and
              // lose the state. Being a real form, it also applies on Enter in a field.
              event.preventDefault()
              apply(draft)
            }}
          >
            {versions.map(([key, label, maxLength]) => (
              <Field
                key={key}
                label={label}
                maxLength={maxLength}
                disabled={busy}
                value={draft[key]}
                onChange={({ target }) => setDraft({ ...draft, [key]: target.value })}
              />
            ))}
            <Select
              label="已保存建议"
              disabled={busy}
              value={draft.recommendation}
              onChange={({ target }) =>
                setDraft({ ...draft, recommendation: target.value as AnalysisFilter['recommendation'] })
              }
            >
              <option value="">全部建议</option>
              <option value="approve">建议通过</option>
              <option value="reject">建议驳回</option>
              <option value="escalate">建议转人工</option>
            </Select>
            <div className="mod-end">
              <button type="submit" className="ui-btn is-small" disabled={busy}>
                应用分析筛选
              </button>
              <button
                type="button"
                className="ui-btn is-small is-plain"
                disabled={busy}
                onClick={() => {
                  // Both are needed: apply changes only what is queried and would leave the old
                  // words in the fields. The task status is not part of this filter and stays as
                  // chosen.
                  setDraft(ANALYSIS_FILTER_DEFAULTS)
                  apply(ANALYSIS_FILTER_DEFAULTS)
                }}
              >
                清除分析筛选
              </button>
            </div>
            <p className="ui-small ui-soft mod-whole">
              版本与摘要精确匹配；组合条件须来自同一次分析，建议不代表已经执行。
            </p>
          </form>
        </details>
      </div>
      {data && (
        <p className="mod-sum">
          {`符合条件共 ${data.total} 个任务，本页 ${data.items.length} 个；查询于 ${deviceTime(data.checkedAt)}。`}
        </p>
      )}
      <DeskList
        of="任务"
        none={data?.total ? '当前页没有任务，请返回前页。' : '暂无符合条件的任务。'}
        list={list}
        refusal={detail.error}
        pages={pages}
        next={data?.nextCursor}
        ways={['上一页任务', '下一页任务']}
        label="任务分页"
        busy={busy}
        beside={
          detail.data && (
            <JobDetail
              key={detail.data.items[0]!.id}
              detail={detail.data}
              busy={busy}
              canRetry={data?.canRetry === true}
              onOlder={detail.loadOlder}
              onRetry={detail.retry}
            />
          )
        }
      >
        {data?.items.map((job) => (
          <li key={job.id} aria-current={job.id === detail.data?.items[0]?.id || undefined}>
            <b>{job.title}</b>
            <small>{`${jobText(job.status)} · 内容版本 ${job.subjectRevision}`}</small>
            <small>{`第 ${job.cycle} 轮 · 已尝试 ${job.attempt} 次`}</small>
            {job.reasonCode && <small>{jobText(job.reasonCode)}</small>}
            {job.nextAttemptAt && (
              <small className="ui-num">{`计划重试：${deviceTime(job.nextAttemptAt)}`}</small>
            )}
            <button
              type="button"
              className="ui-btn is-small is-plain"
              disabled={busy}
              onClick={() => detail.open(job.id)}
            >
              查看任务记录
            </button>
          </li>
        ))}
      </DeskList>
    </section>
  )
}
