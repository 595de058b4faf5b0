/*
 * Shows who is signed in and offers the ways to change the password, sign out or, for students,
 * delete the account. The account comes from the settings context, and the only state kept here is
 * whether the sign-out dialog is open. Signing out runs inside that dialog, as a task that
 * supplies both the busy flag and the error text.
 */
import { useEffect, useRef, useState } from 'react'
import { Link } from 'react-router'
import {
  AccountDeletion,
  ErrorLine,
  Icon,
  icons,
  signOut,
  TrappedModal,
  translate,
  useTask,
} from '../../core'
import { StaffPasswordChange } from './staff-password'
import { useSettings } from './view'

/**
 * Students are led to the reset by mail, staff change the password in place. Account deletion
 * waits for the workspace data.
 */
export function AccountSection() {
  const { role, account, live } = useSettings()
  const [leaving, setLeaving] = useState(false)
  const isStudent = role === 'student'
  // Values may be absent while the account loads; an absent or empty one shows as a dash.
  const facts = [
    ['当前账号', account?.name],
    ['邮箱', account?.email],
    ['所属机构', account?.organization],
  ] as const

  return (
    <>
      <dl className="settings-facts">
        {facts.map(([label, value]) => (
          <div key={label}>
            <dt>{translate(label)}</dt>
            <dd>{value || '—'}</dd>
          </div>
        ))}
      </dl>
      {isStudent ? (
        <Link className="settings-entry" to="/v2/forgot-password">
          <Icon of={icons.lock} />
          <span className="settings-entry-copy">
            <strong>{translate('修改 / 找回密码')}</strong>
            <small>{translate('通过已验证邮箱重置密码')}</small>
          </span>
          <Icon of={icons.next} className="is-s" />
        </Link>
      ) : (
        <StaffPasswordChange />
      )}
      <button type="button" className="ui-btn settings-leave" onClick={() => setLeaving(true)}>
        <Icon of={icons.exit} />
        {translate('退出登录')}
      </button>
      {isStudent && live.data && <AccountDeletion email={account?.email ?? ''} />}
      {leaving && <LeaveDialog onClose={() => setLeaving(false)} />}
    </>
  )
}

function LeaveDialog({ onClose }: { onClose(): void }) {
  const { role } = useSettings()
  // While the task is busy both buttons are disabled and the modal's own closing is ignored, so
  // the dialog stays to show a failure.
  const { busy, error, run } = useTask()
  const cancel = useRef<HTMLButtonElement>(null)

  // An effect, so that the dialog has noted by then where the focus came from.
  useEffect(() => cancel.current?.focus(), [])

  // Only students are told what the browser keeps after signing out.
  const text =
    role === 'student' ? '退出后需要重新登录，浏览器中的设备偏好和模拟运动记录会保留。' : '退出后需重新登录。'
  return (
    <TrappedModal title="退出当前账号？" onClose={() => !busy && onClose()}>
      <div className="ui-sheet-body">
        <p>{translate(text)}</p>
        <ErrorLine text={error} />
      </div>
      <div className="ui-sheet-foot settings-leave-foot">
        <button ref={cancel} type="button" className="ui-btn" disabled={busy} onClick={onClose}>
          {translate('取消')}
        </button>
        <button
          type="button"
          className="ui-btn is-primary"
          disabled={busy}
          onClick={() => run(signOut, '退出失败，请重试。')}
        >
          {translate(busy ? '正在退出…' : '退出登录')}
        </button>
      </div>
    </TrappedModal>
  )
}
