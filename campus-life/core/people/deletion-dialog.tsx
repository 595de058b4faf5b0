/*
 * Asks for proof of identity, a typed phrase and a tick, then sends the request that deletes the
 * account. The proof is either a code sent by mail or the password; both share the one secret
 * field, so switching the method empties it. Sending a code and deleting both go through run from
 * useTask, whose busy and doing steer what is locked and which label shows. The wait before
 * another code belongs to the caller and outlives this dialog.
 */
import { type FormEvent, useEffect, useRef, useState } from 'react'
import { isRefused } from '../data/errors'
import { apiRequest } from '../data/request'
import { CodeField, Field, PasswordField } from '../forms/fields'
import type { useCountdown } from '../forms/use-countdown'
import { useRequestId } from '../forms/use-request-id'
import { useTask } from '../forms/use-task'
import { chooseByArrows } from '../layers/focus'
import { TrappedModal } from '../layers/modal'
import { ErrorLine, OutcomeLine } from '../looks/feedback'
import { portalHref } from '../moving/portal'
import { translate, translateTemplate } from '../words/language'

type Method = 'code' | 'password'

/**
 * The first entry receives the focus on opening and should stay the method chosen at the start:
 * the other radio has tabIndex -1 and is out of the tab order.
 */
const methods: [Method, string][] = [
  ['code', '绑定邮箱验证码'],
  ['password', '当前账号密码'],
]
/**
 * Compared character by character and never translated, so the same four characters are needed in
 * every interface language, without a space before or after.
 */
const confirmation = '注销账户'

export function DeletionDialog({
  email,
  countdown: [wait, setWait],
  onClose,
}: {
  email: string
  /** Until another code may be asked for. */
  countdown: ReturnType<typeof useCountdown>
  onClose(): void
}) {
  const [method, setMethod] = useState<Method>('code')
  const [secret, setSecret] = useState('')
  const [typed, setTyped] = useState('')
  const [agreed, setAgreed] = useState(false)
  // While busy, the fieldset, both buttons at the foot and closing are locked, so the proof can't
  // change under a request that is on its way.
  const { busy, doing, info: status, setInfo: setStatus, error, setError, run } = useTask()
  const requestId = useRequestId()
  const firstField = useRef<HTMLButtonElement>(null)
  useEffect(() => firstField.current?.focus(), [])

  // The code stays a string, so a leading zero survives: "012345" passes, "12345" does not. A
  // password only has to be non-empty here; whether it is right is for the backend to say.
  const proven = method === 'code' ? /^\d{6}$/.test(secret) : secret !== ''
  const ready = !busy && agreed && typed === confirmation && proven

  // Runs also when the method already chosen is pressed again, which empties the field as well.
  // The request id is renewed because the proof it went with is gone.
  function choose(next: Method) {
    setMethod(next)
    setSecret('')
    setError('')
    requestId.renew()
  }

  function sendCode() {
    if (wait > 0) return
    run(
      async () => {
        const answer = await apiRequest('/api/account/deletion/request', {})
        // An answer without sent === true counts as a failure even though the request itself went
        // through. The throw skips the two lines below, so no wait begins and another code can be
        // asked for at once.
        if (answer.sent !== true) throw new Error('验证码发送未完成，请稍后重试。')
        setStatus(answer.message || '注销验证码已发送至本人绑定邮箱。')
        setWait(60)
      },
      '验证码发送失败，请重试。',
      'sending',
    )
  }

  async function remove() {
    // The method's name becomes the field name in the request, for instance { code: "012345" }.
    // Renaming a Method value would therefore change what the backend receives.
    const proof = { [method]: secret }
    const answer = await apiRequest('/api/account/deletion/confirm', {
      requestId: requestId.of(proof),
      confirmed: true,
      ...proof,
    }).catch((failure) => {
      // Only a failure that isRefused recognises renews the request id. After any other, the
      // outcome may be unknown, so the id is left alone for the retry, and the message asks to
      // keep this page open. The failure is thrown on so that run still sees it.
      if (isRefused(failure)) requestId.renew()
      throw failure
    })
    // Only an explicit confirmation leads on to the login page; any other answer keeps the dialog
    // and the typed proof in place.
    if (answer.deleted !== true) throw new Error('注销未完成，请重新核对。')
    setSecret('')
    // Loads the login page afresh, which drops all state held in memory, and replaces the history
    // entry so that Back does not return to the deleted account's page.
    location.replace(`${portalHref('/v2/login')}?accountDeleted=1`)
  }

  function confirm(event: FormEvent) {
    event.preventDefault()
    // Checked here as well as on the button, so a submit that arrives while something is missing
    // or a task is running sends nothing.
    if (ready) run(remove, '结果暂时无法确认，请保留当前页面重试。', 'deleting')
  }

  return (
    <TrappedModal
      title="注销本人账户"
      className="deletion"
      gesture={false}
      onClose={() => !busy && onClose()}
    >
      <form className="deletion-form" onSubmit={confirm}>
        <div className="ui-sheet-body">
          <div className="deletion-note">
            <b>{translate('注销完成后无法恢复')}</b>
            <p>
              {translate(
                '账号、资料、本人内容及相关业务记录将按平台注销规则删除，所有登录会话失效。涉及共同记录的关联信息也会清理；不再保留本人参与关系。',
              )}
            </p>
            <p>{translate('注销范围为澜汀舍账号，学校及外部服务账号由各自平台管理。')}</p>
          </div>
          <fieldset disabled={busy}>
            <legend>{translate('验证本人身份')}</legend>
            <div className="ui-field">
              <span className="label" id="deletion-method">
                {translate('验证方式')}
              </span>
              <div
                className="ui-segment"
                role="radiogroup"
                aria-labelledby="deletion-method"
                onKeyDown={chooseByArrows}
              >
                {methods.map(([id, label], index) => (
                  <button
                    ref={index === 0 ? firstField : undefined}
                    key={id}
                    type="button"
                    role="radio"
                    aria-checked={method === id}
                    tabIndex={method === id ? 0 : -1}
                    onClick={() => choose(id)}
                  >
                    {translate(label)}
                  </button>
                ))}
              </div>
            </div>
            {method === 'code' ? (
              <CodeField
                label="注销验证码"
                help={`${translate('验证码仅发送至本人绑定邮箱：')} ${email}`}
                className="deletion-code"
                pattern="[0-9]{6}"
                maxLength={6}
                required
                value={secret}
                onCode={setSecret}
                end={
                  <button type="button" disabled={wait > 0} onClick={sendCode}>
                    {wait > 0
                      ? translateTemplate`${wait}s 后重发`
                      : translate(doing === 'sending' ? '正在发送…' : '获取注销验证码')}
                  </button>
                }
              />
            ) : (
              <PasswordField
                label="当前账号密码"
                maxLength={128}
                required
                value={secret}
                onChange={(event) => setSecret(event.target.value)}
              />
            )}
            <Field
              label="输入“注销账户”以确认"
              autoComplete="off"
              required
              value={typed}
              onChange={(event) => setTyped(event.target.value)}
            />
            <label className="deletion-agree">
              <input
                type="checkbox"
                className="ui-check"
                required
                checked={agreed}
                onChange={(event) => setAgreed(event.target.checked)}
              />
              <span>{translate('我已了解注销范围和不可恢复的结果，确认注销本人账户。')}</span>
            </label>
          </fieldset>
          <OutcomeLine text={status} />
          <ErrorLine text={error} />
        </div>
        <div className="ui-sheet-foot">
          <button type="button" className="ui-btn" disabled={busy} onClick={onClose}>
            {translate('保留账户')}
          </button>
          <button type="submit" className="ui-btn is-danger" disabled={!ready}>
            {translate(doing === 'deleting' ? '正在注销…' : '永久注销账户')}
          </button>
        </div>
      </form>
    </TrappedModal>
  )
}
