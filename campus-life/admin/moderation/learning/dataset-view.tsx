// stays Chinese: as the tools
import { useState } from 'react'
import type { DatasetDetail } from '../../../../contracts/moderation'
import { TextArea } from '../../../core'
import { arrive, deviceTime } from '../pieces'
import { splits } from './freeze-form'

/**
 * Serves both the present state and each past event. It returns an array, so an empty list renders
 * nothing; the key needs each sampleId at most once per list.
 */
const Invalid = ({ items }: { items: DatasetDetail['invalid'] }) =>
  items.map(({ sampleId, reason }) => (
    <p key={sampleId} className="ui-small">
      {`${sampleId}：${reason}`}
    </p>
  ))

/** What a dataset holds, whether it still stands, and when that has changed. */
export function DatasetView({
  dataset,
  busy,
  onDownload,
  onWithdraw,
}: {
  /**
   * Its exportable can be stricter than what was read: LearningDatasetsTool sets it to false while
   * the detail read has an error.
   */
  dataset: DatasetDetail
  busy: boolean
  onDownload(): void
  /**
   * Reached only while the status is frozen and the reason holds more than spaces; the text is
   * passed on untrimmed. It doesn't depend on exportable, so a dataset that can't be downloaded
   * can still be withdrawn.
   */
  onWithdraw(reason: string): void
}) {
  // LearningDatasetsTool keys this view by dataset id, so another dataset starts with an empty
  // reason instead of inheriting this one.
  const [reason, setReason] = useState('')
  // Here invalid and isolationError describe the dataset as just read, while each entry of
  // impactEvents carries its own copies from the time it was observed, so the two may differ. A
  // missing impactState shows the waiting text instead of a check time.
  const { name, manifestHash, exportable, invalid, isolationError, impactState, impactEvents } = dataset
  return (
    <article ref={arrive} tabIndex={-1} className="mod-dataset" aria-label={name}>
      <h3 className="ui-title">{name}</h3>
      <p className="ui-small ui-soft">{`清单校验值：${manifestHash}`}</p>
      <p>
        <b>{exportable ? '当前可下载内部复核包' : '当前不能下载'}</b>
      </p>
      <Invalid items={invalid} />
      {isolationError && <p className="ui-small">{isolationError}</p>}
      <details className="ui-more">
        <summary>影响追踪记录</summary>
        <p className="ui-small ui-soft">
          {impactState
            ? `最近后台核对：${deviceTime(impactState.checkedAt)}`
            : '等待后台核对；下载仍实时核验全部样本。'}
        </p>
        {impactEvents.map((event) => (
          <div key={event.id} className="mod-impact">
            <p className="ui-small">
              {`第 ${event.revision} 次状态记录 · ${deviceTime(event.observedAt)} · ${event.exportable ? '核对通过' : '停止导出'}`}
            </p>
            <Invalid items={event.invalid} />
            {event.isolationError && <p className="ui-small">{event.isolationError}</p>}
            {!event.manifestValid && <p className="ui-small">冻结清单校验失败。</p>}
            {event.status === 'withdrawn' && <p className="ui-small">数据集已撤回。</p>}
          </div>
        ))}
        {dataset.hasMoreImpactEvents && (
          <p className="ui-small ui-soft">仅显示最近 20 次，较早记录仍保留。</p>
        )}
      </details>
      <details className="ui-more">
        <summary>原冻结清单</summary>
        <ul className="ui-small">
          {dataset.manifest.members.map(({ sampleId, group, split }) => (
            <li key={sampleId}>{[sampleId, group, splits[split]].join(' · ')}</li>
          ))}
        </ul>
      </details>
      <div className="ui-stack">
        <button type="button" className="ui-btn" disabled={busy || !exportable} onClick={onDownload}>
          下载内部复核包
        </button>
        <TextArea
          label="撤回说明"
          maxLength={1000}
          disabled={busy}
          value={reason}
          onChange={({ target }) => setReason(target.value)}
        />
        <button
          type="button"
          className="ui-btn is-danger"
          disabled={busy || dataset.status !== 'frozen' || !reason.trim()}
          onClick={() => onWithdraw(reason)}
        >
          撤回数据集
        </button>
      </div>
    </article>
  )
}
