/*
 * Renders the sign-in form for one audience, with a tab for each method that METHODS lists for it.
 * The chosen method decides the labels, the check of the name, whether a code or a password is
 * asked for, and how the form is submitted. Sending a code and signing in both pass through check
 * and then attempt, which sorts failures into the errors beside the fields. A successful sign-in
 * continues in useEntrance, which reads the session and moves on.
 */
import { type FormEvent, useEffect, useRef, useState } from 'react'
import { Link } from 'react-router'
import {
  CodeField,
  chooseByArrows,
  ErrorLine,
  Field,
  legalMetadata,
  messageOf,
  OutcomeLine,
  OutwardLink,
  PasswordField,
  SubmitButton,
  translate,
  translateTemplate,
  useCountdown,
  useTask,
  useUiLanguage,
} from '../core'
import { authService } from './auth-service'
import { type Audience, METHODS, type Method } from './methods'
import { useEntrance } from './use-entrance'

interface Props {
  audience: Audience
  requireAgreement?: boolean
  /**
   * Called after mounting and whenever the busy state changes. It must return nothing, because the
   * effect passes its result on to React, which would take a function for a cleanup.
   */
  onBusyChange?(busy: boolean): void
}

interface Errors {
  name?: string
  secret?: string
  agreement?: string
  form?: string
}

/**
 * Keyed by the secret kind of a method, so a new kind needs its text here.
 */
const missingSecret = { code: '请填写邮件里的验证码。', password: '请填写密码。' }

function errorsOf(failure: unknown): Errors {
  const text = messageOf(failure, '登录未完成，请稍后重试。')
  // A 401 speaks of the credentials and goes beside the code or password; everything else, such as
  // a 429 or a failure without a status, goes to the line above the submit button.
  return (failure as { status?: number } | null)?.status === 401 ? { secret: text } : { form: text }
}

/** Every way in for one audience, up to the page that somebody wanted. */
export function StudentLoginMethods({ audience, requireAgreement = false, onBusyChange }: Props) {
  useUiLanguage()
  const methods = METHODS[audience]
  // Only the first render takes the method from the audience. A parent that changes the audience
  // must remount this component, as V2Auth does with a key.
  const [method, setMethod] = useState<Method>(methods[0])
  const [name, setName] = useState('')
  // Holds the code or the password, whichever the current method asks for.
  const [secret, setSecret] = useState('')
  const [agreed, setAgreed] = useState(false)
  const [errors, setErrors] = useState<Errors>({})
  const { busy, doing, info: notice, setInfo: setNotice, run } = useTask()
  const [wait, setWait] = useCountdown()
  const form = useRef<HTMLFormElement>(null)
  const enter = useEntrance()

  useEffect(() => onBusyChange?.(busy), [busy, onBusyChange])

  function choose(next: Method) {
    // Pressing the selected tab again must not wipe what was typed.
    if (next === method) return
    setMethod(next)
    // Code and password share one state, so a password would otherwise turn up in the code field.
    // The name is kept for the next method.
    setSecret('')
    setErrors({})
    setNotice('')
  }

  function rename(next: string) {
    setName(next)
    setErrors((before) => ({ ...before, name: undefined }))
    // A code belongs to the address that it was sent to.
    if (method.secret === 'code') {
      setSecret('')
      // The wait belonged to the old address; the new one may ask for a code at once.
      setWait(0)
      setNotice('')
    }
  }

  /** Shows what is wrong and goes to the first field that has it. */
  function refuse(found: Errors) {
    setErrors(found)
    focusOn('[aria-invalid]')
  }

  // Waits a frame so that React has rendered the new errors or enabled the field before the form
  // is searched. A selector that matches nothing leaves the focus where it is.
  const focusOn = (selector: string) =>
    requestAnimationFrame(() => form.current?.querySelector<HTMLElement>(selector)?.focus())

  // Tests everything at once, so all missing parts are marked together. Sending a code passes
  // false, since there is no secret yet, but the name and any required agreement must already be
  // in order.
  function check(withSecret: boolean) {
    const found: Errors = {
      name: method.refuse(name),
      secret: withSecret && !secret ? missingSecret[method.secret] : undefined,
      agreement: requireAgreement && !agreed ? '请先阅读并勾选同意，再登录。' : undefined,
    }
    if (Object.values(found).some(Boolean)) {
      refuse(found)
      return false
    }
    setErrors({})
    return true
  }

  // Failures are caught here and shown through refuse, so run never sees them and needs no
  // fallback text. The kind comes back as doing, which tells the two buttons which of them is at
  // work.
  const attempt = (kind: 'sending' | 'signing-in', task: () => Promise<void>) =>
    run(() => task().catch((failure) => refuse(errorsOf(failure))), '', kind)

  function sendCode() {
    // Repeats the condition of the disabled button and stops before any request if the address or
    // the agreement is refused.
    if (wait > 0 || !check(false)) return
    attempt('sending', async () => {
      const message = await authService.sendCode(name.trim().toLowerCase())
      setNotice(message ?? '验证码已发送，请查看邮箱。')
      // Set only after a successful send, so a failed one can be repeated at once. For 60 seconds
      // the button shows the time left instead.
      setWait(60)
      focusOn('[name="code"]')
    })
  }

  function signIn(event: FormEvent) {
    event.preventDefault()
    // The submit button shows only its own task as busy, so the Enter key could otherwise start a
    // sign-in while a code is being sent.
    if (busy || !check(true)) return
    attempt('signing-in', async () => {
      // The accepted version goes along only if the box was ticked. Without requireAgreement there
      // is no box, and this stays undefined.
      const agreement = agreed ? legalMetadata.version : undefined
      await enter(name, () => method.submit({ name, secret, agreement }, audience))
    })
  }

  return (
    <>
      <div
        className="ui-tabs v2-auth-methods"
        role="tablist"
        aria-label={translate('登录方式')}
        onKeyDown={chooseByArrows}
      >
        {methods.map((one) => (
          <button
            key={one.title}
            type="button"
            role="tab"
            aria-selected={one === method}
            tabIndex={one === method ? 0 : -1}
            disabled={busy}
            onClick={() => choose(one)}
          >
            {translate(one.title)}
          </button>
        ))}
      </div>
      <form ref={form} className="v2-auth-form" noValidate aria-busy={busy} onSubmit={signIn}>
        <Field
          label={method.nameLabel}
          type={method.isMail ? 'email' : 'text'}
          name={method.isMail ? 'email' : 'username'}
          inputMode={method.isMail ? 'email' : undefined}
          autoComplete={method.isMail ? 'email' : 'username'}
          autoCapitalize="none"
          spellCheck={false}
          placeholder={method.example}
          value={name}
          readOnly={busy}
          error={errors.name}
          onChange={(event) => rename(event.target.value)}
        />
        {method.secret === 'code' ? (
          <CodeField
            label="验证码"
            name="code"
            className="v2-auth-code"
            placeholder="邮件里的数字"
            maxLength={10}
            value={secret}
            readOnly={doing === 'signing-in'}
            error={errors.secret}
            onCode={setSecret}
            end={
              <button type="button" disabled={busy || wait > 0} onClick={sendCode}>
                {wait > 0
                  ? translateTemplate`${wait}s 后可重发`
                  : translate(doing === 'sending' ? '正在发送…' : '获取验证码')}
              </button>
            }
          />
        ) : (
          <PasswordField
            label="密码"
            name="password"
            value={secret}
            readOnly={doing === 'signing-in'}
            error={errors.secret}
            onChange={(event) => setSecret(event.target.value)}
          />
        )}
        <OutcomeLine text={notice} />
        {method.isMail && method.secret === 'password' && (
          <p className="v2-auth-help">
            <Link to="/v2/forgot-password">{translate('忘记密码？')}</Link>
          </p>
        )}
        {requireAgreement && (
          <div>
            <label className="v2-auth-agree">
              <input
                type="checkbox"
                className="ui-check"
                checked={agreed}
                aria-invalid={errors.agreement ? true : undefined}
                onChange={(event) => {
                  setAgreed(event.target.checked)
                  // Takes the mark off at once. The attribute above is left out rather than false,
                  // because refuse looks for its mere presence.
                  setErrors((before) => ({ ...before, agreement: undefined }))
                }}
              />
              <span>
                {translate('我已阅读并同意')}
                <OutwardLink to="/v2/terms">{translate('《用户协议》')}</OutwardLink>
                {translate('和')}
                <OutwardLink to="/v2/privacy">{translate('《隐私政策》')}</OutwardLink>
              </span>
            </label>
            <ErrorLine text={errors.agreement} />
          </div>
        )}
        <ErrorLine text={errors.form} />
        <SubmitButton busy={doing === 'signing-in'} waiting="正在登录…">
          {translate('登录')}
        </SubmitButton>
      </form>
    </>
  )
}
