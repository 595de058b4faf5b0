// stays Chinese: decisions are recorded in these words
import { useState } from 'react'
import type { CaseQueuePage, ModerationCase } from '../../../../contracts/moderation'
import { emptyModerationReasonSelection, ModerationReasonFields } from '../../../community'
import { NoteVideo, OutcomeLine, runCommand, Select, TextArea } from '../../../core'
import { arrive, Choice, campusTime, Photos } from '../pieces'
import { CaseHistoryPanel } from './case-history-panel'

/** The claim of a case, as long as it lasts. */
export const leaseAt = ({ lease }: ModerationCase, now: number) =>
  lease && lease.expiresAt > now ? lease : undefined

const outcomes = { visible: '通过展示', hidden: '人工驳回' }

/**
 * The parent owns the case, the clock and the busy flag; this view keeps only what is typed or
 * ticked. A command is handed to `act` together with the message for its failure, and `onClaimed`
 * or `onDecided` runs as the last step inside that command, so it is reached only if the command
 * itself went through.
 */
interface Props {
  one: ModerationCase
  now: number
  busy: boolean
  reviewers: CaseQueuePage['reviewers']
  canAssign: boolean
  act(command: () => Promise<unknown>, otherwise: string): Promise<void>
  onClaimed(): Promise<void>
  onDecided(): Promise<void>
}

/** One version of a note beside what can be done about it. What was typed outlasts the claim. */
export function CaseView({ one, now, busy, reviewers, canAssign, act, onClaimed, onDecided }: Props) {
  const { id, version, images = [], videoUrl } = one
  // Undefined once the claim has run out, even though `one.lease` may still hold the old record.
  // What the holder may do depends on this value, so the decision form disappears when `now`
  // reaches `expiresAt`, without a new read of the case.
  const lease = leaseAt(one, now)
  // Cases that are resolved or superseded show their source and history only; the whole column for
  // claiming, deciding and assigning is left out.
  const isOpen = one.status === 'waiting_human' || one.status === 'claimed'
  const [outcome, setOutcome] = useState<keyof typeof outcomes>('visible')
  // The function is passed uncalled, so React runs it once for the first state.
  const [selection, setSelection] = useState(emptyModerationReasonSelection)
  const [reason, setReason] = useState('')
  /** The version of the case in which everything was looked at: a newer one has to be looked at again. */
  const [reviewed, setReviewed] = useState(0)
  const [assigneeId, setAssigneeId] = useState('')
  const [note, setNote] = useState('')
  const hasMedia = images.length > 0 || videoUrl !== undefined
  // Ticking stores the revision itself. A tick made at revision 3 counts while the case shows 3,
  // and the box is empty again as soon as a reread brings 4. Unticking stores 0, which works as
  // long as no revision has that number.
  const isReviewed = reviewed === one.subjectRevision

  // Four operations share one command. `expectedVersion` names the version on screen, so the
  // request says which state of the case it was based on.
  const claim = (operation: 'claim' | 'renew' | 'release' | 'assign') =>
    act(async () => {
      // Only handing over sends a person and a reason. That reason is `note`, kept apart from the
      // `reason` of the decision so that neither text ends up in the other's request.
      const handed = operation === 'assign' ? { assigneeId, reason: note } : {}
      // Taken from `one.lease` and not from the checked `lease`, so the token goes along even
      // after the claim has run out on this clock. With no token the key is left out altogether.
      const leaseToken = one.lease?.token
      await runCommand('case.claim', {
        id,
        expectedVersion: version,
        operation,
        ...(leaseToken && { leaseToken }),
        ...handed,
      })
      // The operation may have changed the version and the lease. The reread brings both, and the
      // next command needs them for its `expectedVersion` and token.
      await onClaimed()
    }, '认领失败')
  // Sends the decision for the version on screen. `mediaReviewed` is true only if there are images
  // or a video and the box was ticked for this revision; a case with text alone sends false. The
  // chosen reason fields go along for `hidden` only, while the free text is sent with either
  // outcome.
  const decide = () =>
    act(async () => {
      await runCommand('case.decide', {
        id,
        expectedVersion: version,
        leaseToken: one.lease?.token ?? '',
        status: outcome,
        reason,
        mediaReviewed: hasMedia && isReviewed,
        ...(outcome === 'hidden' && selection),
      })
      await onDecided()
    }, '审核失败')

  // Keeps what follows the last space of the formatted time: a text like "05-01 14:30" would give
  // "14:30".
  const until = one.lease && campusTime(one.lease.expiresAt).split(' ').at(-1)
  const holder = one.lease
    ? `${one.lease.owned ? '由你认领，' : `${one.lease.reviewerName} 正在处理，`}有效至 ${until}`
    : '当前未被有效认领'
  // Remembers the wording from when the view was mounted. While `holder` still equals it, a plain
  // paragraph is enough; once a reread changes the holder or the end time, the line is shown as an
  // outcome. The parent keys this view by case id, so another case starts with its own first
  // wording.
  const [firstHolder] = useState(holder)
  return (
    <article ref={arrive} tabIndex={-1} className="mod-case" aria-label={one.title}>
      <div className="mod-source">
        <CaseHistoryPanel id={id} version={version} />
        <h3 className="ui-title">{one.title}</h3>
        {one.subjectRevision !== one.contentVersion && (
          <p className="ui-small">内容已有新版本，历史原稿仅供追溯，不能按旧版本裁决。</p>
        )}
        {one.bodySource === 'unavailable' && (
          <p className="ui-small">未保存当时的原稿，不能用当前正文代替。</p>
        )}
        <p className="mod-prose">{one.body}</p>
        {Boolean(one.unavailableImageCount) && <p className="ui-small">部分旧图片未保留可核验原件。</p>}
        {one.unavailableVideo && <p className="ui-small">旧视频原件不可用。</p>}
        <Photos addresses={images} alt={() => '待审内容图片'} />
        {videoUrl && <NoteVideo src={videoUrl} />}
      </div>
      {isOpen && (
        <div className="mod-decide">
          <div className="mod-lease">
            {/* Handing the case over happens far below this line: there it says who has it now. */}
            {holder === firstHolder ? <p>{holder}</p> : <OutcomeLine text={holder} />}
            <div className="mod-end">
              <button
                type="button"
                className="ui-btn is-small"
                disabled={busy || (lease !== undefined && !lease.owned)}
                onClick={() => claim(lease?.owned ? 'renew' : 'claim')}
              >
                {lease?.owned ? '续期认领' : '认领案件'}
              </button>
              {lease?.owned && (
                <button
                  type="button"
                  className="ui-btn is-small is-plain"
                  disabled={busy}
                  onClick={() => claim('release')}
                >
                  释放案件
                </button>
              )}
            </div>
          </div>
          {lease?.owned && (
            <form
              className="ui-stack"
              onSubmit={(event) => {
                // Without this the browser would submit the form itself and load the page anew.
                event.preventDefault()
                void decide()
              }}
            >
              <Choice
                label="审核结论"
                options={outcomes}
                value={outcome}
                disabled={busy}
                onChange={(next) => {
                  setOutcome(next)
                  // Reason fields belong to one choice of outcome. Going from `hidden` to
                  // `visible` and back starts with none chosen, while the text in `reason` stays.
                  setSelection(emptyModerationReasonSelection())
                }}
              />
              {outcome === 'hidden' && (
                <ModerationReasonFields
                  value={selection}
                  disabled={busy}
                  onChange={setSelection}
                  onSuggestReason={(next, before) => {
                    // A suggestion may replace only an empty text or the previous suggestion left
                    // as it was. If "A" was suggested and stands unchanged, choosing another
                    // reason puts "B" there; if it was edited to "A, see picture 2", the edited
                    // text stays.
                    if (reason === '' || reason === before) setReason(next)
                  }}
                />
              )}
              <TextArea
                label="审核说明"
                required
                maxLength={2000}
                rows={4}
                value={reason}
                onChange={({ target }) => setReason(target.value)}
              />
              {hasMedia && (
                <label className="mod-check">
                  <input
                    type="checkbox"
                    className="ui-check"
                    checked={isReviewed}
                    disabled={busy}
                    onChange={({ target }) => setReviewed(target.checked ? one.subjectRevision : 0)}
                  />
                  <span>已查看全部图片及视频</span>
                </label>
              )}
              <button type="submit" className="ui-btn is-primary" disabled={busy}>
                提交人工审核
              </button>
            </form>
          )}
          {canAssign && (
            <details className="ui-more mod-assign">
              <summary>转派审核员</summary>
              <div className="ui-stack">
                <Select
                  label="转派审核员"
                  value={assigneeId}
                  disabled={busy}
                  onChange={({ target }) => setAssigneeId(target.value)}
                >
                  <option value="">请选择</option>
                  {reviewers.map((reviewer) => (
                    <option key={reviewer.id} value={reviewer.id}>
                      {reviewer.name}
                    </option>
                  ))}
                </Select>
                <TextArea
                  label="转派说明"
                  maxLength={1000}
                  rows={2}
                  value={note}
                  onChange={({ target }) => setNote(target.value)}
                />
                <button
                  type="button"
                  className="ui-btn"
                  disabled={busy || !assigneeId || !note.trim()}
                  onClick={() => claim('assign')}
                >
                  确认转派
                </button>
              </div>
            </details>
          )}
        </div>
      )}
    </article>
  )
}
