// stays Chinese: as the tools
import { useState } from 'react'
import type { LearningSample } from '../../../../contracts/moderation'
import { runCommand, Select, TextArea } from '../../../core'
import { arrive } from '../pieces'
import { reasonLabels } from './learning-samples-tool'

/**
 * A stretch of one text, with start included and end excluded, counted as JavaScript string
 * indices. The quote has to be exactly the characters between them, so offsets and quote are only
 * valid for the text they were taken from.
 */
interface Selected {
  field: 'title' | 'body'
  start: number
  end: number
  quote: string
}

/**
 * For a text: notes what is selected in it; a mere cursor is nothing. React's own event hears of mouse and keys alone,
 * not of the handles on a touch screen.
 */
const noteSelection =
  (field: Selected['field'], note: (selected: Selected) => void) => (text: HTMLTextAreaElement | null) => {
    function read() {
      const { selectionStart: start, selectionEnd: end, value } = text!
      // In 请加微信, selecting the last two characters gives start 2, end 4 and the quote 微信. A click
      // gives equal offsets and is ignored, so the last real selection survives moving to another
      // field.
      if (start < end) note({ field, start, end, quote: value.slice(start, end) })
    }
    text?.addEventListener('select', read)
    // Each render of SampleForm makes a new ref callback, so React detaches the old one and
    // attaches the new one. Without this removal the listeners would pile up on the same element.
    return () => text?.removeEventListener('select', read)
  }

/** One sample: its words without names and numbers, and the place in them that the decision rests on. */
export function SampleForm({
  sample,
  busy,
  save,
  onCancel,
}: {
  sample: LearningSample
  busy: boolean
  save(command: () => Promise<unknown>): Promise<void>
  onCancel(): void
}) {
  const { sourceInput, ineligibility } = sample
  // An ineligible sample starts as excluded. This is read on mount only, so a sample replaced
  // after a conflict keeps the status chosen here.
  const [status, setStatus] = useState<'verified' | 'excluded'>(ineligibility ? 'excluded' : 'verified')
  // Continues from an earlier redacted version if there is one; otherwise it starts from the
  // original words, which then have to be redacted by hand.
  const [input, setInput] = useState(sample.modelInput ?? sourceInput)
  const [explanation, setExplanation] = useState(sample.supervision?.reason ?? '')
  const [note, setNote] = useState('')
  /** The numbers of the sample that was looked at: a newer one has to be looked at again. */
  const revision = `${sample.labelRevision} ${sample.sampleRevision}`
  // Stores which revision was confirmed instead of a plain yes. With label revision 3 and sample
  // revision 5, ticking stores "3 5"; once a newer sample with revision 6 arrives, the current
  // value is "3 6" and the box shows unticked.
  const [confirmed, setConfirmed] = useState('')
  // Selections in the original and in the redacted text are kept apart, as their offsets count in
  // different strings.
  const [source, setSource] = useState<Selected | null>(null)
  const [redacted, setRedacted] = useState<Selected | null>(null)

  // An edit in either field shifts or changes the words, so the noted redacted selection and the
  // confirmation no longer hold. The selection in the original stays, because that text is
  // read-only.
  const redact = (field: Selected['field'], text: string) => {
    setInput({ ...input, [field]: text })
    setRedacted(null)
    setConfirmed('')
  }
  // Hands save a command that has not yet run, so the caller decides how to run it and what
  // follows. When excluding, the redaction fields are unmounted and their required marks can't
  // block the form, but their state is still sent.
  function submit() {
    // Evidence needs both halves from the same field. A title quote with a body quote, or one half
    // alone, sends an empty list. In a pair, start, end and quote belong to the redacted text, and
    // the names beginning with source belong to the original.
    const isPair = source && redacted && source.field === redacted.field
    return save(() =>
      runCommand('content.sample.verify', {
        id: sample.targetId,
        labelRecordId: sample.recordId,
        expectedLabelRevision: sample.labelRevision,
        expectedSampleRevision: sample.sampleRevision,
        status,
        note,
        inputTitle: input.title,
        inputBody: input.body,
        explanation,
        redactionConfirmed: confirmed === revision,
        evidence: isPair
          ? [{ ...redacted, sourceStart: source.start, sourceEnd: source.end, sourceQuote: source.quote }]
          : [],
      }),
    )
  }

  return (
    <article ref={arrive} tabIndex={-1} aria-label={sourceInput.title}>
      <form
        className="ui-stack"
        onSubmit={(event) => {
          // Keeps the browser from submitting the form and leaving the page.
          event.preventDefault()
          void submit()
        }}
      >
        <p>
          {`人工结论：${sample.disposition === 'violation' ? '违规处置' : '通过或复核恢复'}；${reasonLabels(sample.reasonTags) || '无违规标签'}。${sample.reasonText}`}
        </p>
        <Select
          label="核验结果"
          value={status}
          disabled={busy}
          onChange={({ target }) => setStatus(target.value as typeof status)}
        >
          <option value="verified" disabled={ineligibility !== undefined}>
            核验通过
          </option>
          <option value="excluded">排除样本</option>
        </Select>
        {status === 'verified' && (
          <>
            <p className="ui-small ui-soft">违规样本请分别在原文和脱敏正文中选中对应证据。</p>
            <TextArea
              label="原始标题"
              readOnly
              rows={1}
              value={sourceInput.title}
              ref={noteSelection('title', setSource)}
            />
            <TextArea
              label="原始正文"
              readOnly
              rows={4}
              value={sourceInput.body}
              ref={noteSelection('body', setSource)}
            />
            <TextArea
              label="脱敏标题"
              maxLength={200}
              rows={1}
              disabled={busy}
              value={input.title}
              onChange={({ target }) => redact('title', target.value)}
              ref={noteSelection('title', setRedacted)}
            />
            <TextArea
              label="脱敏正文"
              required
              maxLength={20_000}
              rows={4}
              disabled={busy}
              value={input.body}
              onChange={({ target }) => redact('body', target.value)}
              ref={noteSelection('body', setRedacted)}
            />
            <p className="ui-small">
              {`原文证据：${source?.quote ?? '未选择'}`}
              <br />
              {`脱敏证据：${redacted?.quote ?? '未选择'}`}
            </p>
            <TextArea
              label="核验后的简洁理由"
              required
              maxLength={2000}
              disabled={busy}
              value={explanation}
              onChange={({ target }) => {
                setExplanation(target.value)
                // The confirmation also covers the conclusion, so rewording the explanation
                // withdraws it. The internal note further down is not part of it and leaves the
                // tick alone.
                setConfirmed('')
              }}
            />
            <label className="mod-check">
              <input
                type="checkbox"
                className="ui-check"
                checked={confirmed === revision}
                disabled={busy}
                onChange={({ target }) => setConfirmed(target.checked ? revision : '')}
              />
              <span>已核对脱敏、原文对应关系与结论，未把答案混入正文</span>
            </label>
          </>
        )}
        <TextArea
          label="内部核验说明"
          required
          maxLength={1000}
          value={note}
          disabled={busy}
          onChange={({ target }) => setNote(target.value)}
        />
        <div className="mod-end">
          <button type="submit" className="ui-btn is-primary" disabled={busy}>
            保存样本核验
          </button>
          <button type="button" className="ui-btn is-plain" disabled={busy} onClick={onCancel}>
            取消
          </button>
        </div>
      </form>
    </article>
  )
}
