// stays Chinese: reviewers and authors read the same words
import { type FormEvent, type ReactNode, useEffect, useState } from 'react'
import type { ContentAppeal, ContentAppealPage } from '../../../contracts/community'
import { ErrorLine, Icon, icons, runCommand, Select, TextArea } from '../../core'
import { Pager } from './pager'
import { newVerdict, ReviewerFields, type Verdict, verdictInput } from './reviewer-fields'
import { usePages, withOpen } from './use-pages'
import './moderation.css'

/**
 * Keyed by the status type, so a status added to the contract fails type checking until it has a
 * label and tone here.
 */
const statuses: Record<ContentAppeal['status'], [label: string, tone: string]> = {
  pending: ['等待人工复核', 'warn'],
  accepted: ['已改判并恢复', 'good'],
  denied: ['维持原处理', 'bad'],
}

/** Appeals against decisions on published content: for its author, or for reviewers. */
export function ContentAppealsPanel({ review = false }: { review?: boolean }) {
  // One list serves both roles: review goes to usePages along with the path, and below it decides
  // between the verdict form and the form for a new appeal.
  const { page, number, turnTo, error, setError, load, busy, act } = usePages<ContentAppealPage>(
    '/api/community/appeals?',
    review,
  )
  // Holds the appeal object as it was when the reviewer pressed the button, not just its id. The
  // versions sent with the verdict are therefore those the reviewer had in view, even if the list
  // has been read again since.
  const [chosen, setChosen] = useState<ContentAppeal | null>(null)
  const items = withOpen(page?.items, chosen)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another page shows nothing chosen
  useEffect(() => setChosen(null), [number])

  function run(command: () => Promise<unknown>) {
    // An earlier error goes away before the new attempt.
    setError('')
    void act(async () => {
      await command()
      // Reached only when the command succeeds. If it rejects, the form stays open with everything
      // that was entered.
      setChosen(null)
    }, '提交失败')
  }

  // The key gives each appeal a fresh form, so a verdict begun for one can't carry over to
  // another. The element is built here but placed inside the matching row, as a child of Appeal.
  const form = review && chosen && (
    <Review key={chosen.id} appeal={chosen} busy={busy} run={run} onCancel={() => setChosen(null)} />
  )

  return (
    <section className="refused" aria-label={review ? '申诉复核' : '我的申诉'} lang="zh-CN">
      <ErrorLine text={error} />
      <button type="button" className="ui-way" disabled={busy} onClick={load}>
        <Icon of={icons.refresh} className="is-s" />
        刷新申诉
      </button>
      {!page && !error && (
        <p role="status" aria-busy="true">
          正在读取申诉…
        </p>
      )}
      {page && items.length === 0 && <p>暂无申诉记录。</p>}
      <Pager number={number} hasMore={page?.hasMore} busy={busy} onTurn={turnTo} />
      <ul>
        {items.map((appeal) => (
          <Appeal
            key={appeal.id}
            appeal={appeal}
            review={review}
            busy={busy}
            onReview={() => setChosen(appeal)}
          >
            {appeal.id === chosen?.id && form}
          </Appeal>
        ))}
      </ul>
      {!review && page && page.decisions.length > 0 && (
        <NewAppeal decisions={page.decisions} busy={busy} run={run} />
      )}
    </section>
  )
}

/**
 * One row of the list. Reviewers also get the original reason and the snapshot, and a button while
 * the appeal is pending; the snapshot may be absent, hence the fallback text for its body. The
 * children slot holds the verdict form when this row is the chosen one.
 */
function Appeal({
  appeal: { title, status, reason, reviewReason, originalReason, snapshot },
  review,
  busy,
  onReview,
  children,
}: {
  appeal: ContentAppeal
  review: boolean
  busy: boolean
  onReview(): void
  children: ReactNode
}) {
  const [label, tone] = statuses[status]
  return (
    <li>
      <div className="refused-line">
        <div>
          <h3>{title || '内容申诉'}</h3>
          <p>
            <span className="ui-badge" data-tone={tone}>
              {label}
            </span>
          </p>
        </div>
        {review && status === 'pending' && (
          <button type="button" className="ui-btn is-small" disabled={busy} onClick={onReview}>
            人工复核
          </button>
        )}
      </div>
      <div className="refused-note">
        <p>{reason}</p>
        {reviewReason && <p>复核说明：{reviewReason}</p>}
        {review && (
          <details className="ui-more">
            <summary>原处理与内容</summary>
            <p>{originalReason}</p>
            <b>{snapshot?.title}</b>
            <p>{snapshot?.body || '原始快照缺失，请核实历史资料。'}</p>
          </details>
        )}
        {children}
      </div>
    </li>
  )
}

interface FormProps {
  busy: boolean
  run(command: () => Promise<unknown>): void
}

function Review({ appeal, busy, run, onCancel }: FormProps & { appeal: ContentAppeal; onCancel(): void }) {
  // newVerdict is passed uncalled, so React runs it once when the form mounts.
  const [verdict, setVerdict] = useState<Verdict>(newVerdict)
  // Both versions go along with the verdict: that of the appeal and that of the content it
  // concerns. They are sent as expectations, to be compared with what is stored.
  const { id, version: expectedVersion, targetVersion: expectedTargetVersion } = appeal

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    const input = { id, expectedVersion, expectedTargetVersion, ...verdictInput(verdict) }
    run(() => runCommand('content.appeal.resolve', input))
  }
  return (
    <form className="refused-form" onSubmit={submit}>
      <ReviewerFields
        verdict={verdict}
        busy={busy}
        upheld="维持原处理"
        overturned="改判并恢复内容"
        onChange={setVerdict}
      />
      <button type="submit" className="ui-btn is-primary" disabled={busy}>
        提交复核
      </button>
      <button type="button" className="ui-btn is-plain" disabled={busy} onClick={onCancel}>
        取消
      </button>
    </form>
  )
}

/**
 * The fixed time zone makes a decision read the same wherever the browser is: 20:00 UTC on 1 May
 * shows as 04:00 on 2 May.
 */
const decidedAt = (instant: string) =>
  new Date(instant).toLocaleString('zh-CN', {
    dateStyle: 'medium',
    timeStyle: 'short',
    timeZone: 'Asia/Shanghai',
  })

/**
 * Shown to authors only, and only when the page lists decisions to appeal against. It shares run
 * with the verdict form, so busy locks both kinds in the same way.
 */
function NewAppeal({ decisions, busy, run }: FormProps & { decisions: ContentAppealPage['decisions'] }) {
  // The empty string selects the placeholder option.
  const [decisionId, setDecisionId] = useState('')
  const [reason, setReason] = useState('')

  function submit(event: FormEvent) {
    event.preventDefault()
    run(async () => {
      // The fields are emptied after the command has succeeded; a failed attempt keeps the written
      // text for another try.
      await runCommand('content.appeal', { decisionId, reason })
      setDecisionId('')
      setReason('')
    })
  }
  return (
    <form className="refused-form" onSubmit={submit}>
      <Select
        label="选择处理记录"
        required
        disabled={busy}
        value={decisionId}
        onChange={({ target }) => setDecisionId(target.value)}
      >
        <option value="">请选择</option>
        {decisions.map((decision) => (
          <option key={decision.id} value={decision.id}>
            {decidedAt(decision.createdAt)} · {decision.reason}
          </option>
        ))}
      </Select>
      <TextArea
        label="申诉说明"
        required
        maxLength={2000}
        disabled={busy}
        value={reason}
        onChange={({ target }) => setReason(target.value)}
      />
      <button type="submit" className="ui-btn is-primary" disabled={busy}>
        提交申诉
      </button>
    </form>
  )
}
