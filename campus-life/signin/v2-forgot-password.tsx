/*
 * Resets a forgotten password in two steps on one form. The first submission asks for a code by
 * mail; once that is confirmed, the fields for the code and the new password appear and the next
 * submission completes the reset. The flag sent decides which step the form is in. The same form
 * element is placed in the staff frame or in the common account page, and success leads to the
 * sign-in page with a notice.
 */
import { type FormEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { Link, useLocation, useNavigate } from 'react-router'
import {
  apiRequest,
  CodeField,
  currentPortal,
  ErrorLine,
  Field,
  lazyComponent,
  OutcomeLine,
  SubmitButton,
  translate,
  useCountdown,
  useTask,
  useUiLanguage,
} from '../core'
import { AccountPage } from './account-page'

/**
 * Loaded on demand, so the staff frame and its styles are fetched only where a staff portal needs
 * them.
 */
const StaffAccountPage = lazyComponent(async () => (await import('./staff-account-page')).StaffAccountPage)

const failed = '操作未完成，请稍后重试。'

/**
 * Spread into both password fields so that their limits can't drift apart. The browser enforces
 * them before submit runs, as this form is not noValidate.
 */
const newPassword = {
  type: 'password',
  autoComplete: 'new-password',
  required: true,
  minLength: 8,
  maxLength: 128,
}

/** A new password for whoever reads the mail of the account. */
export function V2ForgotPassword() {
  useUiLanguage()
  const portal = currentPortal()
  // Every other portal value gets the common account page.
  const staff = portal === 'teacher' || portal === 'admin'
  const navigate = useNavigate()
  // Where one host serves everybody, this alone tells whose sign-in page it was.
  const returnTo = (useLocation().state as { returnTo?: unknown } | null)?.returnTo
  const [identifier, setIdentifier] = useState('')
  const [code, setCode] = useState('')
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  // Becomes true with the first submission of a new password. The mismatch message waits for that,
  // so it doesn't appear while the second field is still being typed, and afterwards it follows
  // each keystroke.
  const [compared, setCompared] = useState(false)
  const [sent, setSent] = useState(false)
  const { busy, info, setInfo, error, setError, run } = useTask()
  const [wait, setWait] = useCountdown()
  const account = identifier.trim().toLowerCase()
  const codeField = useRef<HTMLInputElement>(null)
  const repeatedField = useRef<HTMLInputElement>(null)

  async function requestCode() {
    const answer = await apiRequest('/api/auth/password-reset/request', { identifier: account })
    // An answer without a literal true counts as a failure, and the form stays in its current
    // step.
    if (answer.sent !== true) throw new Error('邮件服务未确认发送，请稍后重试。')
    // The code field exists only while sent is true. Without the synchronous render its ref would
    // still be null on the next line and the focus would go nowhere. On a repeated request the
    // field is already there.
    flushSync(() => setSent(true))
    codeField.current?.focus()
    setWait(60)
    setInfo(answer.message ?? '')
  }

  async function setNew() {
    const answer = await apiRequest('/api/auth/password-reset/complete', {
      identifier: account,
      code: code.trim(),
      password,
    })
    if (answer.reset !== true) throw new Error('密码重置未完成，请稍后重试。')
    // Replacing the entry keeps the back button from returning to a form whose code is spent. The
    // state tells the sign-in page to confirm the reset and still carries the page that was
    // wanted.
    navigate('/v2/login', { replace: true, state: { returnTo, passwordReset: true } })
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    // False in the first step, true in the second.
    setCompared(sent)
    // Unequal passwords never reach the server: 'abcdefgh' and 'abcdefgi' put the keyboard into
    // the second field, where the message now shows.
    if (sent && password !== repeated) return repeatedField.current?.focus()
    run(sent ? setNew : requestCode, failed)
  }

  // Goes back to the first step and drops everything tied to the old account, the messages
  // included. The name itself stays so that it can be corrected.
  function changeAccount() {
    setSent(false)
    setCompared(false)
    for (const clear of [setCode, setPassword, setRepeated, setInfo, setError]) clear('')
  }

  // Built before the frame is chosen, so both frames share its state and handlers.
  const form = (
    <>
      <h2 className={staff ? 'ui-title' : 'sr-only'}>{translate('找回密码')}</h2>
      {!staff && (
        <p className="account-help is-lead">
          {translate(sent ? '输入邮件中的六位验证码，并设置新密码。' : '填写个人邮箱或独立管理登录账号。')}
        </p>
      )}
      <OutcomeLine text={info} />
      <form className="v2-auth-form" onSubmit={submit}>
        <Field
          label="邮箱或管理登录账号"
          name="username"
          autoComplete="username"
          autoCapitalize="none"
          required
          maxLength={254}
          readOnly={sent || busy}
          value={identifier}
          onChange={(event) => setIdentifier(event.target.value)}
        />
        {sent && (
          <>
            <CodeField
              ref={codeField}
              label="六位验证码"
              name="code"
              className="account-code"
              required
              pattern="[0-9]{6}"
              maxLength={6}
              value={code}
              onCode={setCode}
            />
            <Field
              label="新密码"
              {...newPassword}
              value={password}
              onChange={(event) => setPassword(event.target.value)}
            />
            <Field
              ref={repeatedField}
              label="确认新密码"
              {...newPassword}
              error={compared && password !== repeated ? '两次输入的密码不一致。' : undefined}
              value={repeated}
              onChange={(event) => setRepeated(event.target.value)}
            />
          </>
        )}
        <ErrorLine text={error} />
        <SubmitButton busy={busy} waiting="正在处理…">
          {translate(sent ? '设置新密码' : '发送找回验证码')}
        </SubmitButton>
      </form>
      {sent && <p className="account-note">{translate('验证码 10 分钟内有效，新密码为 8–128 个字符。')}</p>}
      <p className="account-foot">
        <Link className="ui-way" to="/v2/login" state={{ returnTo }}>
          {translate('返回登录')}
        </Link>
        {sent && (
          <>
            <button
              className="ui-way"
              type="button"
              disabled={busy || wait > 0}
              onClick={() => run(requestCode, failed)}
            >
              {wait > 0 && <span className="ui-num">{wait}s ·</span>}
              <span>{translate('重新获取验证码')}</span>
            </button>
            <button className="ui-way" type="button" disabled={busy} onClick={changeAccount}>
              {translate('更换账号')}
            </button>
          </>
        )}
      </p>
    </>
  )
  if (staff) return <StaffAccountPage>{form}</StaffAccountPage>
  return (
    <AccountPage
      eyebrow="KOLU / ACCOUNT"
      title="找回密码"
      lead={translate('通过当前已验证的邮箱设置新密码。成功后，旧登录会话自动失效。')}
      exit="返回登录"
      exitState={{ returnTo }}
    >
      {form}
    </AccountPage>
  )
}
