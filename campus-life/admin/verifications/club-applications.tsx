/*
 * Lists club membership applications by status and opens one in a drawer to be decided. The list
 * holds the filter and the id of the open row; the drawer holds only the reason being typed and
 * hands the decision back up. The list then sends it through the shared live workspace, whose
 * error and busy state both of them show. After a success the drawer closes and the focus moves on
 * to the next row.
 */
import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import {
  Drawer,
  EmptyState,
  ErrorLine,
  Icon,
  icons,
  type LiveWorkspace,
  StaffTabs,
  TextArea,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import { CertificationProofViewer } from '../../people'
import { CERTIFICATION_STATUS_LABELS, type ClubCertificationRow } from './club-certifications'
import './verifications.css'

type Status = ClubCertificationRow['status'] | 'all'
const statuses: { id: Status; label: string }[] = [
  { id: 'pending', label: '待审核' },
  { id: 'approved', label: '已通过' },
  { id: 'rejected', label: '已驳回' },
  { id: 'all', label: '全部' },
]
/**
 * An undefined tone leaves the data-tone attribute off the badge.
 */
const tones = { pending: 'warn', approved: 'good', rejected: undefined }

/** Members of clubs, each with what proves it; one is decided beside the list. */
export function ClubApplications({ rows, live }: { rows: ClubCertificationRow[]; live: LiveWorkspace }) {
  useUiLanguage()
  const [status, setStatus] = useState<Status>('pending')
  const [selected, setSelected] = useState('')
  const section = useRef<HTMLElement>(null)
  const shown = rows.filter((row) => status === 'all' || row.status === status)
  // Looked up among all rows, not those shown, so the drawer stays open when its row no longer
  // fits the filter. If the row itself is gone, the drawer goes with it.
  const row = rows.find(({ id }) => id === selected)

  function close() {
    setSelected('')
    // With no row open the list shows the error itself, so one left over from the drawer prompts a
    // new read.
    if (live.error) live.refresh()
  }

  async function review(id: string, approve: boolean, reason: string) {
    // The place is counted in the list as it stood when the decision was made, before the row may
    // drop out.
    const place = shown.findIndex((one) => one.id === id)
    // On failure the drawer stays open with the typed reason, and shows the error.
    if (!(await live.mutate('certification.review', { id, approve, reason }))) return
    // Rendered at once, so the drawer is gone from the page before the focus is moved; otherwise
    // the update would wait until after this function.
    flushSync(() => setSelected(''))
    const left = [...section.current!.querySelectorAll<HTMLElement>('.ui-row, [aria-pressed=true]')]
    // The first match is taken to be the pressed tab, which stands before the rows, so it is cut
    // off for counting. With A, B and C pending, deciding B (place 1) leaves A and C, and the
    // focus goes to C. Deciding C (place 2) finds nothing there and falls back to the last match,
    // B. When no rows are left, that is the tab.
    const next = left.slice(1)[place] ?? left.at(-1)
    next?.focus()
  }

  return (
    <section ref={section} className="admin-surface" id="club-certification">
      <header>
        <h2 className="ui-head">{translate('社团成员认证')}</h2>
        <span className="ui-small ui-soft">{translateTemplate`${shown.length} 条结果`}</span>
      </header>
      <StaffTabs label={translate('社团认证状态')} value={status} items={statuses} onChange={setStatus} />
      {!row && <ErrorLine text={live.error} />}
      <ul className="ui-list">
        {shown.map(({ id, organization, name, date, note, status }) => (
          <li key={id}>
            <button type="button" className="ui-row club-application" onClick={() => setSelected(id)}>
              <Icon of={icons.medal} />
              <span className="ui-grow">
                <b>{organization}</b>
                <small>
                  {translate(name)} · {moment(date)}
                </small>
                <i>{note}</i>
              </span>
              <span className="ui-badge" data-tone={tones[status]}>
                {translate(CERTIFICATION_STATUS_LABELS[status])}
              </span>
              <Icon of={icons.next} size={18} />
            </button>
          </li>
        ))}
      </ul>
      {shown.length === 0 && <EmptyState icon={icons.medal} title="当前筛选下没有申请" />}
      {row && <Application key={row.id} row={row} live={live} onClose={close} onReview={review} />}
    </section>
  )
}

function Application({
  row,
  live,
  onClose,
  onReview,
}: {
  row: ClubCertificationRow
  live: LiveWorkspace
  onClose(): void
  onReview(id: string, approve: boolean, reason: string): void
}) {
  // The drawer is keyed by the row's id, so a reason typed for one application never carries over
  // to another.
  const [typed, setTyped] = useState('')
  const { id, status, reviewNote } = row
  // Spaces alone don't count as a reason, which keeps the button to reject or revoke locked.
  const reason = typed.trim()
  const isPending = status === 'pending'

  // False for a rejected row, which has nothing left to decide: the drawer then gets no buttons
  // and no field for a reason, and the error line moves into its body. Revoking an approved row
  // sends the same refusal as rejecting a pending one. Only approving works without a reason.
  const decision = status !== 'rejected' && (
    <>
      <ErrorLine text={live.error} />
      <button
        type="button"
        className="ui-btn"
        disabled={live.busy || !reason}
        onClick={() => onReview(id, false, reason)}
      >
        {translate(isPending ? '驳回' : '撤销社团成员认证')}
      </button>
      {isPending && (
        <button
          type="button"
          className="ui-btn is-primary ui-grow"
          disabled={live.busy}
          onClick={() => onReview(id, true, reason)}
        >
          {translate('通过社团成员认证')}
        </button>
      )}
    </>
  )
  return (
    <Drawer
      title={row.organization}
      eyebrow={CERTIFICATION_STATUS_LABELS[status]}
      foot={decision}
      onClose={onClose}
    >
      <div className="ui-stack">
        <p className="ui-soft">
          {translate('申请人：')}
          {translate(row.name)}
        </p>
        <p className="ui-read">{row.note}</p>
        <CertificationProofViewer
          proofs={row.proofs}
          count={row.proofCount}
          target={{ kind: 'club', id }}
          revision={row.proofSetId}
        />
        {reviewNote && (
          <p>
            {translate('审核备注：')}
            {reviewNote}
          </p>
        )}
        {decision ? (
          <TextArea
            label="审核原因（驳回或撤销必填）"
            rows={3}
            maxLength={1000}
            value={typed}
            onChange={({ target }) => setTyped(target.value)}
          />
        ) : (
          <ErrorLine text={live.error} />
        )}
      </div>
    </Drawer>
  )
}

/** Written the same way in both languages, as in the records. */
const moment = (time: string) => new Date(time).toLocaleString('zh-CN', { timeZone: 'Asia/Shanghai' })
