/*
 * Lets a verified teacher or admin change the account's password in a form that folds out under a
 * button. The companion identity found in the live workspace data supplies the version that goes
 * out with the three typed values; without it the save button stays disabled. A submit compares
 * the two new passwords locally, then awaits the mutation, and only success closes the form and
 * shows the good outcome.
 */
import { type FormEvent, useState } from 'react'
import { Link, useLocation } from 'react-router'
import { ErrorLine, OutcomeLine, translate } from '../../core'
import { useSettings } from './view'

/**
 * The first column is both the input's name and the key sent with the command, so renaming it
 * changes the payload. The last is minLength; undefined leaves the attribute off, so a current
 * password shorter than 8 can still be entered.
 */
const fields = [
  ['currentPassword', '当前密码', 'current-password', undefined],
  ['newPassword', '新密码', 'new-password', 8],
  ['confirmPassword', '确认新密码', 'new-password', 8],
] as const

export function StaffPasswordChange() {
  const { live } = useSettings()
  const { pathname } = useLocation()
  const [open, setOpen] = useState(false)
  const [error, setError] = useState('')
  const [done, setDone] = useState(false)
  const { data, busy } = live
  const identity = data?.entities?.find(
    ({ kind, ownerId, data: { status, role } }) =>
      kind === 'companionIdentity' &&
      ownerId === data.account.id &&
      status === 'verified' &&
      (role === 'teacher' || role === 'admin'),
  )

  async function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const form = event.currentTarget
    // The inputs are uncontrolled: the passwords are read from the form here and are not kept in
    // React state.
    const input = Object.fromEntries(new FormData(form)) as Record<(typeof fields)[number][0], string>
    if (!identity) return setError('账号资料尚未读取，请刷新后重试。')
    if (input.newPassword !== input.confirmPassword) return setError('两次新密码不一致。')
    // A local message outranks live.error in the error line, so a leftover one would hide why the
    // mutation failed.
    setError('')
    // On failure the form stays open with what was typed.
    if (!(await live.mutate('accounts.password.change', { version: identity.version, ...input }))) return
    setOpen(false)
    setDone(true)
  }

  return (
    <div className="settings-password">
      <button
        type="button"
        className="ui-btn"
        aria-expanded={open}
        onClick={() => {
          // Folding the form unmounts it, which drops the typed passwords.
          setOpen(!open)
          setDone(false)
        }}
      >
        {translate('修改密码')}
      </button>
      {done && <OutcomeLine tone="good" text="密码已更新，其他设备已退出登录。" />}
      {open && (
        <form onSubmit={submit}>
          {fields.map(([name, label, autoComplete, minLength]) => (
            <label key={name} className="ui-field">
              <span className="label">{translate(label)}</span>
              <input
                className="ui-input"
                type="password"
                name={name}
                autoComplete={autoComplete}
                minLength={minLength}
                maxLength={128}
                required
              />
            </label>
          ))}
          <ErrorLine text={error || live.error} />
          <button type="submit" className="ui-btn is-primary" disabled={busy || !identity}>
            {translate('保存密码')}
          </button>
          <Link className="ui-way" to="/v2/forgot-password" state={{ returnTo: pathname }}>
            {translate('忘记当前密码？')}
          </Link>
        </form>
      )}
    </div>
  )
}
