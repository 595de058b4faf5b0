// stays Chinese: as the tools
import { useState } from 'react'
import type { GovernanceJobDetail, ModelAssessment } from '../../../../contracts/moderation'
import { TextArea } from '../../../core'
import { arrive, deviceTime } from '../pieces'
import { AnalysisEvidencePanel } from './evidence/analysis-evidence-panel'
import { jobText } from './job-texts'

/**
 * Shows the job in detail.items[0] with its events and assessments and hands each wish to a
 * callback; it loads nothing itself. The two histories page independently: each button for older
 * entries appears only while its own cursor is set, so one history can be exhausted while the
 * other still offers more.
 */
export function JobDetail({
  detail,
  busy,
  canRetry,
  onOlder,
  onRetry,
}: {
  detail: GovernanceJobDetail
  busy: boolean
  canRetry: boolean
  /**
   * The kind names the history to extend; the caller picks the matching cursor from the detail it
   * holds, which is why no cursor is passed here.
   */
  onOlder(kind: 'events' | 'assessments'): void
  onRetry(reason: string): void
}) {
  // Nothing clears this after onRetry, so a failed attempt keeps its text as long as this
  // component stays mounted.
  const [reason, setReason] = useState('')
  // Callers must pass a detail with at least one item. useJobDetail keeps to this by turning an
  // answer without items into null data.
  const job = detail.items[0]!
  return (
    <article ref={arrive} tabIndex={-1} className="mod-job" aria-label={job.title}>
      <h3 className="ui-title">{`${job.title} · ${jobText(job.status)}`}</h3>
      <ol className="mod-events">
        {detail.events.map(({ id, createdAt, event, reasonCode, reason: words }) => (
          <li key={id}>
            {[deviceTime(createdAt), jobText(event), reasonCode ? jobText(reasonCode) : words]
              .filter(Boolean)
              .join(' · ')}
          </li>
        ))}
      </ol>
      {detail.nextEventCursor && (
        <button type="button" className="ui-btn is-small" disabled={busy} onClick={() => onOlder('events')}>
          加载更早任务事件
        </button>
      )}
      {canRetry && job.status === 'dead' && (
        <form
          className="ui-stack mod-retry"
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and load a new page.
            event.preventDefault()
            onRetry(reason)
          }}
        >
          <TextArea
            label="重新排队说明"
            required
            maxLength={1000}
            value={reason}
            disabled={busy}
            onChange={({ target }) => setReason(target.value)}
          />
          <p className="ui-small ui-soft">重新排队将按当前启用的规则重新初审，处理结果会保存记录。</p>
          <button type="submit" className="ui-btn" disabled={busy}>
            重新排队
          </button>
        </form>
      )}
      {detail.assessments.map((assessment) => (
        <Assessment key={assessment.id} assessment={assessment} />
      ))}
      {detail.nextAssessmentCursor && (
        <button
          type="button"
          className="ui-btn is-small"
          disabled={busy}
          onClick={() => onOlder('assessments')}
        >
          加载更早分析记录
        </button>
      )}
    </article>
  )
}

/**
 * Renders one stored model result. The policyHash decides what the rule catalogue section shows:
 * without one the reader gets the sentence about the missing catalogue, whatever policySnapshot
 * holds. The applied flag only changes the wording here and is passed on to the evidence panel.
 */
function Assessment({ assessment }: { assessment: ModelAssessment }) {
  const { applied, result, policyHash, policySnapshot } = assessment
  return (
    <article className="mod-assessment">
      <p className="ui-small ui-soft">
        {`模型版本：${assessment.modelVersion}；${applied ? '已用于自动初审' : '待人工复核'}`}
        <br />
        {`策略版本：${assessment.policyVersion} · 分析内容版本：${assessment.subjectRevision}`}
        <br />
        {`提示版本：${assessment.promptVersion ?? '未记录'}`}
      </p>
      <AnalysisEvidencePanel
        result={result}
        snapshot={assessment.sourceSnapshot}
        mediaContext={assessment}
        applied={applied}
      />
      <details className="ui-more">
        <summary>规则目录快照</summary>
        {policyHash ? (
          <>
            <p className="ui-small mod-digest">{`目录摘要：${policyHash}`}</p>
            <pre>{JSON.stringify(policySnapshot, null, 2)}</pre>
          </>
        ) : (
          <p>此记录未保存独立规则目录；不能据此推断规则已获批准。</p>
        )}
      </details>
      <details className="ui-more">
        <summary>分析结果</summary>
        <pre>{JSON.stringify(result, null, 2)}</pre>
      </details>
    </article>
  )
}
