/*
 * Lets staff go through certification applications by status, read one in detail, and approve,
 * refuse or revoke it. With a `live` workspace the data comes from it and decisions go out through
 * `live.mutate`; otherwise both use the state kept in this browser. The chosen application is
 * remembered by id and looked up again on each render, so its details follow the data after a
 * decision. The typed reason belongs to that one application and is reset when a row is clicked.
 */
import { useState } from 'react'
import type { AlumniProfile } from '../../../contracts/alumni'
import {
  alumniState,
  Banner,
  ErrorLine,
  type LiveWorkspace,
  messageOf,
  reviewAlumniLocally,
  StaffTabs,
  TextArea,
  translate,
  translateTemplate,
  useLocalState,
  useUiLanguage,
} from '../../core'
import { CertificationProofViewer } from '../proofs/certification-proof-viewer'
import { CERTIFICATION_LABELS, fullTime } from './words'
import './alumni.css'

/**
 * `all` is a choice of this panel, not a status a profile can have, so it needs its own case in
 * the filter.
 */
type Tab = AlumniProfile['status'] | 'all'
/**
 * Refusing and revoking both lead to the `rejected` tab, hence its double label.
 */
const tabs: { id: Tab; label: string }[] = [
  { id: 'pending', label: '待审核' },
  { id: 'approved', label: '已通过' },
  { id: 'rejected', label: '未通过 / 已撤销' },
  { id: 'all', label: '全部' },
]

/** On a phone the details stand beneath the whole list, on a wide screen beside its beginning. */
function comeIntoSight(details: HTMLElement | null) {
  // React calls a ref with null when the element is removed. Because this function is the same on
  // each render and the article is keyed by profile id, it otherwise runs when details are opened
  // or another profile is chosen, not while a reason is typed.
  if (!details) return
  const { top } = details.getBoundingClientRect()
  // The scroll margin set in the styles serves as the height to keep free at the top; a computed
  // "80px" parses to 80.
  const bar = Number.parseFloat(getComputedStyle(details).scrollMarginTop)
  // Scrolls just when the details begin above that margin or in the lower half of the window. With
  // a margin of 80 and a height of 900, a top of 300 stays put, while 40 or 700 scrolls.
  if (top < bar || top > innerHeight / 2) details.scrollIntoView()
}

/** Where reviewers decide who is an alumnus. Without a workspace it works on the record of this browser. */
export function AlumniReviewPanel({ live }: { live?: LiveWorkspace }) {
  useUiLanguage()
  // Called even when `live` is given, because a hook can't be called conditionally; the state then
  // goes unused for the list.
  const { state, setState } = useLocalState()
  const [tab, setTab] = useState<Tab>('pending')
  const [selected, setSelected] = useState('')
  const [reason, setReason] = useState('')
  const [message, setMessage] = useState('')
  const { profiles, history } = alumniState(live ? live.data : state)
  const shown = profiles.filter(({ status }) => tab === 'all' || status === tab)
  // Looked up among all profiles, not in `shown`. Approving from the pending tab takes the row out
  // of the list, yet the details stay open with the new status.
  const profile = profiles.find(({ id }) => id === selected)

  // `approve` false means refusal for a pending application and revocation for an approved one;
  // the call is the same, just the button's label differs.
  async function review(id: string, approve: boolean) {
    // The live path ends here and leaves `message` alone. Its errors are displayed from
    // `live.error`: inside the details when a profile is open, above the list otherwise.
    if (live) return void (await live.mutate('alumni.review', { id, approve, reason }))
    try {
      // If the local review throws, `setState` is not reached and the banner shows the error
      // instead of the success text.
      setState(reviewAlumniLocally(state, { role: state.role, id: 'administrator' }, id, approve, reason))
      // stays Chinese: shown as it stands
      setMessage('认证处理已保存并通知相关人员。')
    } catch (error) {
      // stays Chinese: shown as it stands
      setMessage(messageOf(error, '操作失败。'))
    }
  }

  return (
    <section className="ui-section alumni-review" id="alumni-review">
      <div className="ui-section-head">
        <div>
          <h2 className="ui-head">{translate('校友认证')}</h2>
          <p className="ui-small ui-soft">{translateTemplate`${shown.length} 条结果`}</p>
        </div>
      </div>
      <Banner text={message} />
      <StaffTabs label={translate('校友认证状态')} value={tab} items={tabs} onChange={setTab} />
      {!profile && <ErrorLine text={live?.error} />}
      <div className="alumni-review-body">
        <ul className="ui-list">
          {shown.map(({ id, name, major, graduationYear, status }) => (
            <li key={id}>
              <button
                type="button"
                className="ui-row"
                aria-pressed={id === selected}
                onClick={() => {
                  setSelected(id)
                  // Without this, a reason written for the previous application could be sent with
                  // a decision on this one.
                  setReason('')
                  if (live?.error) live.refresh() // it was said of another application
                }}
              >
                <span className="ui-grow">
                  <b>{name}</b>
                  <small>
                    {major} · {graduationYear} {translate('届')}
                  </small>
                </span>
                <span className="ui-badge" data-tone={status === 'pending' ? 'warn' : undefined}>
                  {CERTIFICATION_LABELS[status]}
                </span>
              </button>
            </li>
          ))}
          {shown.length === 0 && <li className="ui-soft">{translate('当前没有此状态的申请。')}</li>}
        </ul>
        {profile && (
          <article
            key={profile.id}
            ref={comeIntoSight}
            className="alumni-review-detail"
            aria-labelledby="alumni-review-name"
          >
            <h3 id="alumni-review-name">
              {profile.name} · {CERTIFICATION_LABELS[profile.status]}
            </h3>
            <p>
              {profile.major} · {profile.graduationYear} {translate('届 ·')} {profile.city}
            </p>
            <p>
              {translate('学号：')}
              {profile.studentNumber || translate('旧申请未提供')}
              {profile.studentNumber && translate(sources[profile.studentNumberSource ?? 'typed'])}
            </p>
            <p>
              {translate('核验说明：')}
              {profile.evidence}
            </p>
            <CertificationProofViewer
              proofs={profile.proofs}
              count={profile.proofCount}
              target={{ kind: 'alumni', id: profile.id }}
              revision={profile.proofSetId}
            />
            <p>
              {translate('自述经历：')}
              {profile.experience}
            </p>
            <p>
              {translate('审核记录：')}
              {profile.reviewNote || translate('暂无')}
            </p>
            <TextArea
              label="审核原因（驳回或撤销必填，通过可不填）"
              placeholder="撤销认证前，请说明原因"
              rows={2}
              maxLength={300}
              value={reason}
              onChange={({ target }) => setReason(target.value)}
            />
            <ErrorLine text={live?.error} />
            <div className="ui-cluster">
              {profile.status === 'pending' && (
                <button type="button" className="ui-btn is-primary" onClick={() => review(profile.id, true)}>
                  {translate('通过校友认证')}
                </button>
              )}
              {profile.status !== 'rejected' && (
                <button
                  type="button"
                  className="ui-btn is-danger"
                  disabled={live?.busy || !reason.trim()}
                  onClick={() => review(profile.id, false)}
                >
                  {translate(profile.status === 'approved' ? '撤销校友认证' : '驳回校友认证')}
                </button>
              )}
            </div>
            <details className="ui-more">
              <summary>{translate('查看处理历史')}</summary>
              <ul className="ui-small">
                {history
                  .filter(({ objectId }) => objectId === profile.id)
                  .map(({ id, at, actor, action, reason: why }) => (
                    <li key={id}>
                      {fullTime(at)} · {actor} · {action} {why}
                    </li>
                  ))}
              </ul>
            </details>
          </article>
        )}
      </div>
    </section>
  )
}

/**
 * Keyed by `studentNumberSource`; a number without a recorded source is treated as `typed`. Each
 * text says that the number is still to be checked. The constant stands below the component that
 * reads it, which works because rendering starts after the module has been evaluated.
 */
const sources = {
  enrollment: '（入班填写，待学校名单核对）',
  'verified-email': '（历史邮箱前缀，待重新核对）',
  typed: '（申请人填写，待核对）',
}
