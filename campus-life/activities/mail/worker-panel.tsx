// stays Chinese: operators know the worker by these words
import type { MailJob } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { entitiesOf, Icon, icons, SectionHeading, useNow } from '../../core'
import { fullTime } from './times'
import { jobError, jobWords, shownStatus, workerHeadline } from './worker-state'
import './worker.css'

interface Props {
  /**
   * Entities of mixed kinds; the panel picks mails, retry requests and the worker from them.
   */
  entities: WorkspaceEntity[]
  /** The mailbox has been set up. */
  configured: boolean
  busy: boolean
  onRefresh(): void
  onRetry(jobId: string): void
  /**
   * Gets the id of the job, not that of a mail record.
   */
  onOpen(jobId: string): void
}

/** Whether the worker that collects the school's mail is alive, and what became of the last letters. */
export function MailWorkerPanel({ entities, configured, busy, onRefresh, onRetry, onOpen }: Props) {
  // The heartbeat is measured against this time: one that is 180 seconds old or older counts as
  // silent.
  const now = useNow()
  // `entitiesOf` takes an answer with an account, so the entities are wrapped in one with a blank
  // account.
  const answer = { account: { id: '', roles: [] }, entities }
  // Keyed by `autoKey` because that is what a job's id is matched with below. If two mails share a
  // key, the later one wins.
  const mails = new Map(entitiesOf(answer, 'mail').map(({ data }) => [data.autoKey, data]))
  // Requests that are no longer pending drop out, so a job that is still failed can be retried
  // again.
  const retries = entitiesOf(answer, 'mailRetry').filter(({ data }) => data.status === 'pending')
  // The first worker counts. Without one this is undefined, which the headline and the job list
  // both allow for.
  const worker = entitiesOf(answer, 'mailWorker')[0]?.data
  const headline = workerHeadline(worker, configured, now)
  // The status comes from the job and its mail together: a job at `needs-review` whose mail an
  // operator has settled becomes `reviewed`, and so stops counting as waiting. Counts, labels and
  // buttons below all use this status rather than `job.status`.
  const jobs = (worker?.jobs ?? []).map((job) => {
    const status = shownStatus(job, mails.get(job.id))
    return { job, status, words: jobWords(status) }
  })
  const failed = jobs.filter(({ status }) => status === 'failed').length
  // Covers `needs-review` and `time-review`. One job of each plus a failed one give 2 waiting and
  // 1 failed.
  const waiting = jobs.filter(({ words }) => words.waits).length

  return (
    <section className="worker" aria-label="自动收信状态">
      <SectionHeading
        title="自动收信与整理"
        action={
          <button type="button" className="ui-btn is-small is-plain" disabled={busy} onClick={onRefresh}>
            <Icon of={icons.refresh} size={16} />
            刷新状态
          </button>
        }
      />
      <div className="worker-now" data-state={headline.tone}>
        <b>{headline.text}</b>
        {worker?.autoDisplayEnabled && <p>每 10 分钟收取邮件 · 未结束活动自动展示 · 已结束自动下线</p>}
        {worker?.lastCollectedAt && (
          <p className="worker-last">
            最近成功收取：<time className="ui-num">{fullTime(worker.lastCollectedAt)}</time>
          </p>
        )}
        {worker?.autoDisplayEnabled && worker.nextCollectionAt && (
          <>
            <i aria-hidden="true" />
            <p className="worker-next">
              下次收取：<time className="ui-num">{fullTime(worker.nextCollectionAt)}</time>
            </p>
          </>
        )}
      </div>
      {jobs.length > 0 && (
        <details className="worker-jobs ui-more">
          <summary>
            <span>
              <b>最近处理记录（{jobs.length}）</b> ·{' '}
              <em data-state={failed ? 'bad' : undefined}>失败 {failed}</em> ·{' '}
              <em data-state={waiting ? 'warn' : undefined}>待人工核对 {waiting}</em>
            </span>
          </summary>
          <ul>
            {jobs.map(({ job, status, words }) => (
              <li key={job.id} data-state={words.tone}>
                <b>{words.label}</b>
                <JobFacts job={job} waitsForRetry={status === 'retry'} />
                {status === 'failed' && (
                  <RetryButton
                    isAsked={retries.some(({ data }) => data.jobId === job.id)}
                    busy={busy}
                    onRetry={() => onRetry(job.id)}
                  />
                )}
                {words.opens && (
                  <button type="button" className="ui-btn is-small is-plain" onClick={() => onOpen(job.id)}>
                    查看活动记录
                  </button>
                )}
              </li>
            ))}
          </ul>
        </details>
      )}
    </section>
  )
}

/**
 * The id is cut to ten characters for display only; the buttons pass the whole one. The time of
 * the next attempt appears just for jobs shown as `retry`.
 */
const JobFacts = ({ job, waitsForRetry }: { job: MailJob; waitsForRetry: boolean }) => (
  <div>
    <p className="ui-num">
      任务 {job.id.slice(0, 10)} · 已尝试 {job.attempts} 次 · {fullTime(job.updated_at)}
    </p>
    {job.error && <p className="worker-error">{jobError(job.error)}</p>}
    {waitsForRetry && <p className="ui-num">下次重试：{fullTime(job.next_at)}</p>}
  </div>
)

/**
 * A pending request keeps the button disabled, so the same job isn't asked for twice.
 */
const RetryButton = ({ isAsked, busy, onRetry }: { isAsked: boolean; busy: boolean; onRetry(): void }) => (
  <button type="button" className="ui-btn is-small" disabled={isAsked || busy} onClick={onRetry}>
    {isAsked ? '重试请求已提交' : '重试此任务'}
  </button>
)
