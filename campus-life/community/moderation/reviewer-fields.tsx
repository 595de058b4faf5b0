// stays Chinese: as the panels
import type { Dispatch, SetStateAction } from 'react'
import type { ModerationReasonSelection } from '../../../contracts/community'
import { Select, TextArea } from '../../core'
import { emptyModerationReasonSelection, ModerationReasonFields } from './reason-selection'

export interface Verdict {
  outcome: 'upheld' | 'overturned'
  selection: ModerationReasonSelection
  reason: string
  /** The wording that was offered last. */
  suggestion: string
}

export const newVerdict = (): Verdict => ({
  outcome: 'upheld',
  selection: emptyModerationReasonSelection(),
  reason: '',
  suggestion: '',
})

/** What a verdict adds to its command: only one that upholds names rules. */
export const verdictInput = ({ outcome, selection, reason }: Verdict) => ({
  outcome,
  reason,
  ...(outcome === 'upheld' && selection),
})

/** The verdict of a reviewer upon a decision: it stands, or it is taken back. */
export function ReviewerFields({
  verdict,
  busy,
  upheld,
  overturned,
  onChange,
}: {
  verdict: Verdict
  busy: boolean
  /** What the two outcomes are called here. */
  upheld: string
  overturned: string
  onChange: Dispatch<SetStateAction<Verdict>>
}) {
  const { outcome, selection, reason, suggestion } = verdict
  const ownReason = reason === suggestion ? '' : reason
  return (
    <>
      <Select
        label="复核结论"
        value={outcome}
        disabled={busy}
        onChange={({ target }) =>
          onChange({ ...newVerdict(), reason: ownReason, outcome: target.value as Verdict['outcome'] })
        }
      >
        <option value="upheld">{upheld}</option>
        <option value="overturned">{overturned}</option>
      </Select>
      {outcome === 'upheld' && (
        <ModerationReasonFields
          value={selection}
          disabled={busy}
          onChange={(next) => onChange((before) => ({ ...before, selection: next }))}
          onSuggestReason={(next) =>
            onChange((before) => ({ ...before, suggestion: next, reason: ownReason || next }))
          }
        />
      )}
      <TextArea
        label="复核说明"
        required
        maxLength={2000}
        disabled={busy}
        value={reason}
        onChange={({ target }) => onChange({ ...verdict, reason: target.value })}
      />
    </>
  )
}
