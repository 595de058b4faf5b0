// stays Chinese: decisions are recorded in these words
import { useId, useRef } from 'react'
import type { ModerationReasonSelection } from '../../../contracts/community'
import { ErrorLine, pathTo, Select, TextArea, useResource } from '../../core'
import './moderation.css'

/** The primary reason counts too. */
const most = 3

/**
 * A function, so that each caller gets an object and array of its own.
 */
export const emptyModerationReasonSelection = (): ModerationReasonSelection => ({
  primaryReasonTag: '',
  reasonTags: [],
  reasonDetail: '',
  reasonTaxonomyVersion: '',
})

/** The chosen reason first. The one it replaces doesn't stay among the others. */
export function choosePrimary(selection: ModerationReasonSelection, code: string, version: string) {
  const { primaryReasonTag: before, reasonTags } = selection
  // With A primary in A, C, D, choosing B leaves C and D and gives B, C, D. Choosing C leaves only
  // D and gives C, D.
  const others = reasonTags.filter((tag) => tag !== code && tag !== before)
  // Without a primary reason there can be no others, so an empty code empties the list. The
  // written detail survives through the spread.
  return {
    ...selection,
    primaryReasonTag: code,
    reasonTags: code ? [code, ...others].slice(0, most) : [],
    reasonTaxonomyVersion: version,
  }
}

interface Props {
  value: ModerationReasonSelection
  onChange(selection: ModerationReasonSelection): void
  disabled?: boolean
  /** Offers a wording; whoever holds the text takes it while it is empty or still the wording before. */
  onSuggestReason?(suggestion: string, before: string): void
}

/** Why something is taken down or kept back, in terms that can be counted. */
export function ModerationReasonFields({ value, onChange, disabled, onSuggestReason }: Props) {
  const path = pathTo('GET /api/admin/community/reason-taxonomy')
  const { data: taxonomy, error, refresh } = useResource(path, { quiet: true })
  // The wording offered last, by which the holder of the text can tell whether it was edited
  // since. A ref is enough, as nothing rendered depends on it.
  const suggested = useRef('')
  const others = useId()

  // An error replaces the fields only while there is no taxonomy; once one is loaded, they stay
  // usable.
  if (!taxonomy && error) {
    return (
      <div className="reason-failure">
        <ErrorLine text={error} />
        <button type="button" className="ui-btn is-small" onClick={refresh}>
          重试
        </button>
      </div>
    )
  }
  if (!taxonomy) return <p role="status">正在读取原因目录…</p>

  const { entries, version } = taxonomy
  const { primaryReasonTag: primary, reasonTags: tags, reasonDetail: detail } = value
  // One chosen reason that asks for detail is enough, primary or not. Here it switches the hint in
  // the label.
  const needsDetail = entries.some((entry) => entry.requiresReasonDetail && tags.includes(entry.code))

  function suggest(code: string, facts: string) {
    const entry = entries.find((one) => one.code === code)
    // The blank option has no entry, so nothing is offered and the last wording stays remembered.
    if (!entry) return
    const suggestion = entry.defaultReasonTemplate.text + facts
    // The ref must change after this call, or before would equal the new wording. With template
    // "T", detail growing from "x" to "xy" offers "Txy" and names "Tx" as before.
    onSuggestReason?.(suggestion, suggested.current)
    suggested.current = suggestion
  }
  function toggle(code: string, isChosen: boolean) {
    // New tags go to the end, which keeps the primary reason first.
    const reasonTags = isChosen ? [...tags, code] : tags.filter((tag) => tag !== code)
    onChange({ ...value, reasonTags, reasonTaxonomyVersion: version })
  }

  return (
    <fieldset className="reason-fields" disabled={disabled}>
      <legend>人工原因分类</legend>
      <Select
        label="主要原因"
        value={primary}
        onChange={({ target }) => {
          // Takes the code from the event, since value still holds the previous choice during this
          // call.
          suggest(target.value, detail)
          onChange(choosePrimary(value, target.value, version))
        }}
      >
        <option value="">请选择</option>
        {entries.map(({ code, label }) => (
          <option key={code} value={code}>
            {label}
          </option>
        ))}
      </Select>
      <div role="group" aria-labelledby={others} className="reason-others">
        <span id={others}>其他原因（合计最多三项）</span>
        {entries
          .filter(({ code }) => code !== primary)
          .map(({ code, label }) => {
            // Other reasons need a primary one first. At three tags the unticked boxes lock, while
            // ticked ones can still be cleared: with A, C and D chosen, B is disabled.
            const isChosen = tags.includes(code)
            return (
              <label key={code}>
                <input
                  type="checkbox"
                  className="ui-check"
                  checked={isChosen}
                  disabled={!primary || (!isChosen && tags.length >= most)}
                  onChange={({ target }) => toggle(code, target.checked)}
                />
                {label}
              </label>
            )
          })}
      </div>
      <TextArea
        label={`具体事实或上下文${needsDetail ? '（至少十个字符）' : '（可选）'}`}
        maxLength={1000}
        value={detail}
        onChange={({ target }) => {
          // Each edit of the detail rebuilds the offered wording from the primary reason's
          // template.
          suggest(primary, target.value)
          onChange({ ...value, reasonDetail: target.value })
        }}
      />
    </fieldset>
  )
}
