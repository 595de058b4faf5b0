// stays Chinese: as the tools
import { Fragment, type ReactNode, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { AIAnalysisEvidence, AIAnalysisResult } from '../../../../../contracts/moderation'
import { useDevicePreferences } from '../../../../core'
import type { MediaContext } from './check-evidence-image'
import { EvidenceImageViewer } from './evidence-image-viewer'
import {
  type Evidence,
  normalizeAnalysisResult,
  type Snapshot,
  type SourceField,
} from './normalize-analysis-result'

/**
 * The value type includes undefined because the key is whatever text the model gave: a missing or
 * unknown recommendation finds nothing here, and the header then says that the advice is not
 * recognisable.
 */
const recommendations: Record<string, string | undefined> = {
  approve: '建议通过',
  reject: '建议驳回',
  escalate: '建议交人工核对',
}
const fields: Record<string, string | undefined> = { title: '标题', body: '正文', board: '板块' }
const contexts = {
  dailyVenting: '日常吐槽',
  reasonableCriticism: '合理批评',
  complaintOrFeedback: '投诉或反馈',
  quotationOrReporting: '引用或报道',
  satireOrIrony: '反讽',
}
/**
 * An id without a name in fields, such as image:0, is shown as it is. An empty list gives an empty
 * string, which lets the caller's fallback words appear.
 */
const sources = (ids: string[]) => ids.map((id) => fields[id] ?? id).join('、')
/**
 * Stands in when no text was kept. Every text quote then fails the exact comparison, so it gets a
 * problem instead of a button.
 */
const nothing: Snapshot = { title: '', body: '' }

/** A model's advice beside the words it is about: what it quotes is looked up, not believed. */
export function AnalysisEvidencePanel({
  result,
  snapshot = nothing,
  mediaContext = {},
  applied = false,
}: {
  result: Partial<AIAnalysisResult>
  snapshot?: Snapshot
  mediaContext?: MediaContext
  applied?: boolean
}) {
  // Entry n of read.evidence is made from entry n of result.evidence, also when that entry was
  // unreadable. The chosen index, the numbers on screen and placeOf all rely on this.
  const read = normalizeAnalysisResult(result, snapshot)
  // Holds a position, not the evidence itself. Zero is the first entry, so "nothing chosen" has to
  // be tested against null and not by truthiness.
  const [chosen, setChosen] = useState<number | null>(null)
  const { reducedMotion } = useDevicePreferences()
  const source = useRef<HTMLElement>(null)
  const evidence = chosen === null ? undefined : read.evidence[chosen]

  // A long note is taller than the window: the quote itself comes to the middle.
  function locate(index: number) {
    // The highlight exists only after React has rendered the choice. Without the flush the query
    // below would run on the old markup and find the previous mark, or none.
    flushSync(() => setChosen(index))
    // Focus moves to the manuscript for keyboard and screen reader users. Its own scrolling is
    // held back, since it would compete with the scroll to the mark.
    source.current?.focus({ preventScroll: true })
    const behavior = reducedMotion ? 'auto' : 'smooth'
    source.current?.querySelector('mark')?.scrollIntoView({ block: 'center', behavior })
  }

  // Evidence is handed only to the field it was found in, and the others render plainly. So there
  // is at most one mark in the manuscript, which is what lets locate take the first it finds.
  // Evidence with a problem has a null field and therefore marks nothing.
  const words = (field: SourceField) => (
    <Marked text={snapshot[field] ?? ''} evidence={evidence?.field === field ? evidence : undefined} />
  )
  return (
    <section className="mod-proof" aria-label="分析证据核对">
      <header>
        <p className="mod-advice">
          <b>{recommendations[read.recommendation] ?? '建议类型不可识别'}</b>
          {` · ${applied ? '已用于自动初审' : '未自动执行'}`}
        </p>
        {read.summary && <p>{read.summary}</p>}
        <p className="ui-small ui-soft">
          {`${read.complete ? '记录中的材料覆盖完整' : '记录中的材料覆盖不完整'}；已查看：${sources(read.inspected) || '未记录'}。`}
          {read.missing.length > 0 && `未查看：${sources(read.missing)}`}
        </p>
        {read.uncertain && (
          <p className="ui-small ui-soft">
            {`存在不确定性：${read.uncertaintyReasons.join('；') || '未提供具体说明'}`}
          </p>
        )}
        {read.protectedContexts.length > 0 && (
          <p className="ui-small ui-soft">
            {`记录中的保护性语境：${read.protectedContexts.map((name) => contexts[name]).join('、')}。请结合原文核对。`}
          </p>
        )}
      </header>
      <section
        ref={source}
        className="mod-manuscript"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: a quote is looked up here, also by keyboard
        tabIndex={0}
        aria-label="被分析原稿"
      >
        <h4>{words('title')}</h4>
        <p>{words('body')}</p>
        {snapshot.board && (
          <small>
            板块：
            {words('board')}
          </small>
        )}
      </section>
      <div>
        {read.evidence.length === 0 && (
          <p className="ui-small ui-soft">没有提供可定位证据，不代表人工已确认内容合规。</p>
        )}
        <ol className="mod-evidence">
          {read.evidence.map((item) => (
            <li key={item.index} data-chosen={item.index === chosen ? '' : undefined}>
              <h4>{`证据 ${item.index + 1} · ${item.sourceId ? (fields[item.sourceId] ?? item.sourceId) : '来源未记录'}`}</h4>
              {item.quote && <blockquote>{item.quote}</blockquote>}
              {item.explanation && <p>{item.explanation}</p>}
              {placeOf(item)}
            </li>
          ))}
        </ol>
        {chosen !== null && (
          <button type="button" className="ui-btn is-small is-plain" onClick={() => setChosen(null)}>
            清除证据定位
          </button>
        )}
      </div>
      {read.rules.length > 0 && (
        <dl className="mod-rules">
          {read.rules.map((rule, index) => (
            <div key={`${index} ${rule.code}`}>
              <dt>{`规则：${rule.code}`}</dt>
              <dd>{rule.explanation}</dd>
              <dd>{`关联证据：${rule.evidenceIndexes.map((one) => one + 1).join('、') || '无有效关联'}`}</dd>
            </div>
          ))}
        </dl>
      )}
    </section>
  )

  function placeOf({ index, kind, problem }: Evidence): ReactNode {
    // Has to come before the test for a problem: normalizing gives each entry that is not text a
    // problem, pictures included. A picture without a contentVersionId falls through and shows
    // that problem.
    if (kind === 'image' && mediaContext.contentVersionId) {
      // The viewer needs the asset ids, the digest and the region, which the normalized entry no
      // longer has. The index is sure to exist, because read.evidence was mapped from this very
      // array. The cast proves nothing about the members; checkEvidenceImage compares them later.
      const raw = result.evidence![index] as AIAnalysisEvidence
      return <EvidenceImageViewer evidence={raw} context={mediaContext} index={index} />
    }
    if (problem) {
      return (
        <p className="is-wrong" role="status">
          {problem}
        </p>
      )
    }
    // Reached only by text evidence whose quote was found exactly at its offsets, so pressing it
    // has a mark to scroll to.
    return (
      <button
        type="button"
        className="ui-btn is-small"
        aria-pressed={index === chosen}
        onClick={() => locate(index)}
      >
        {`定位证据 ${index + 1}`}
      </button>
    )
  }
}

/** The text with what is quoted of it highlighted. */
function Marked({ text, evidence }: { text: string; evidence: Evidence | undefined }) {
  if (!evidence) return text
  // Offsets count UTF-16 units, as slice does, and were already checked to lie inside this text.
  // With the body 灯亮了😀，很安静。 and the offsets 6 and 9, the three parts are 灯亮了😀， then 很安静 and the
  // final 。
  const { start, end } = evidence
  return (
    <Fragment>
      {text.slice(0, start)}
      <mark>{text.slice(start, end)}</mark>
      {text.slice(end)}
    </Fragment>
  )
}
