/*
 * Turns a signed-in account into a verified student's, by one of two ways. An account with a
 * school mailbox confirms it with a mailed code; any other files a request with name and student
 * number and sees its status here. The identity resource supplies the status, the session store
 * the address, and together they decide which form shows. A verified account leaves for the campus
 * pages at once.
 */
import { type FormEvent, type ReactNode, useEffect, useState, useSyncExternalStore } from 'react'
import { Link } from 'react-router'
import { HERO_PHOTO_VARIANTS } from '../../contracts/hero-photos'
import { settings } from '../../settings'
import {
  apiRequest,
  Banner,
  CodeField,
  ErrorLine,
  Field,
  Icon,
  icons,
  isSchoolEmail,
  LoadingText,
  mainStore,
  pathTo,
  portalHref,
  SubmitButton,
  translate,
  useResource,
  useTask,
  useUiLanguage,
} from '../core'
import { AccountPage } from './account-page'

/**
 * Headings for an identity with a request. Any status missing here falls back to the text for a
 * revoked one.
 */
const headings: Record<string, string> = {
  verified: '已核验',
  pending: '待核验',
  rejected: '申请已驳回',
}

/**
 * Gives a plain string, which useSyncExternalStore can compare by value; a new object on each call
 * would make it render again and again. It is empty while no account is known.
 */
const ownEmail = () => mainStore.session.getSnapshot().data?.account?.email ?? ''

/**
 * Loads the target as a new document and replaces this entry, so the back button doesn't return to
 * the identity page.
 */
const enterCampus = () => location.replace(portalHref('/v2'))

const StatusBox = ({
  status,
  heading,
  children,
}: {
  status: string
  heading: string
  children: ReactNode
}) => (
  <div className="account-status" data-status={status}>
    <Icon of={status === 'verified' ? icons.check : status === 'pending' ? icons.clock : icons.alert} />
    <div>
      <b>{translate(heading)}</b>
      {children}
    </div>
  </div>
)

/** How an account without a role becomes a student's. */
export function V2Identity() {
  useUiLanguage()
  const { data: identity, error: readError, loading, seed } = useResource(pathTo('GET /api/identity/me'))
  const email = useSyncExternalStore(mainStore.session.subscribe, ownEmail)
  const [code, setCode] = useState('')
  const { busy, info, setInfo, error: taskError, run } = useTask()
  // A failed action hides a failed read, since only one line is shown.
  const error = taskError || readError
  // Undefined until the identity has been read.
  const status = identity?.status

  useEffect(() => {
    // Covers an account that is already verified on arrival as well as one that becomes so while
    // the page is open.
    if (status === 'verified') enterCampus()
  }, [status])

  const sendCode = () =>
    run(async () => {
      // The body is empty: no address goes along, not even the one shown on the page.
      await apiRequest('/api/auth/email/request', {})
      setInfo('验证码已发送，请查看邮箱。')
    }, '邮箱验证失败。')

  function confirmMailbox(event: FormEvent) {
    event.preventDefault()
    run(async () => {
      // The code is sent as it stands. The submit button is disabled until it has exactly six
      // digits, which also stops the Enter key: '12345' does nothing.
      await apiRequest('/api/auth/email/confirm', { code })
      // Reached only if the confirmation did not throw; it doesn't wait for the identity to be
      // read again.
      enterCampus()
    }, '邮箱验证失败。')
  }

  function file(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // Read before the task starts, because currentTarget is only set while the event is being
    // handled.
    const form = new FormData(event.currentTarget)
    // These fields keep no state, so their names must match those asked for here: for an absent
    // one String(null) would send the word null.
    const text = (name: string) => String(form.get(name)).trim()
    run(async () => {
      const answer = await apiRequest(pathTo('POST /api/identity/request'), {
        schoolName: text('schoolName'),
        studentNumber: text('studentNumber'),
      })
      // Hands the answer to the identity resource, so the page can show the new request without a
      // second read.
      seed(answer)
    }, '申请未完成，请重试。')
  }

  // Decides between the two ways; the forms for them never show together.
  const ownMailbox = isSchoolEmail(email)
  // The request form needs a known status that is neither verified nor revoked, and its own
  // condition also rules out pending, so a rejected applicant can file again. While the status is
  // still unknown that form stays away, but the mailbox form may already show.
  const open = status && status !== 'verified' && status !== 'revoked'
  return (
    <AccountPage
      eyebrow="KOLU / IDENTITY"
      title="核验校园身份"
      lead={
        <>
          {translate('验证 @')}
          {settings.schoolMailDomain}
          {translate(' 学校邮箱后，自动获得学生身份。')}
        </>
      }
      exit="切换账号"
      photos={HERO_PHOTO_VARIANTS['campus-clock']}
    >
      <h2 className="ui-title">{translate('学生身份')}</h2>
      <p className="account-help">
        {translate('使用 @')}
        {settings.schoolMailDomain}
        {translate(' 邮箱注册并完成验证码验证，即可进入校园服务。')}
      </p>
      <ErrorLine text={error} />
      {loading && <LoadingText value={translate('正在读取身份状态…')} />}
      <Banner tone="good" text={info} />
      {status === 'verified' && !identity?.request && (
        <StatusBox status={status} heading="身份已核验">
          <p>{translate('当前账号可以进入校园服务。')}</p>
        </StatusBox>
      )}
      {identity?.request && (
        <StatusBox status={identity.status} heading={headings[identity.status] ?? '身份已撤销'}>
          <p>
            {identity.request.schoolName} · {identity.request.studentNumber}
          </p>
          {identity.request.reason && <p>{translate(identity.request.reason)}</p>}
        </StatusBox>
      )}
      {ownMailbox && status !== 'verified' && status !== 'revoked' && (
        <form className="v2-auth-form" onSubmit={confirmMailbox}>
          <div className="account-mail">
            <span>
              <small>{translate('学校邮箱')}</small>
              <b>{email}</b>
            </span>
            <button className="ui-way" type="button" disabled={busy} onClick={sendCode}>
              {translate('获取验证码')}
            </button>
          </div>
          <CodeField
            label="邮箱验证码"
            className="account-code"
            maxLength={6}
            value={code}
            onCode={setCode}
          />
          <button
            type="submit"
            className="ui-btn is-primary is-wide"
            disabled={busy || !/^[0-9]{6}$/.test(code)}
          >
            {translate('验证邮箱')}
          </button>
        </form>
      )}
      {!ownMailbox && open && status !== 'pending' && (
        <form className="v2-auth-form" onSubmit={file}>
          <Field label="学校登记姓名" name="schoolName" required minLength={2} maxLength={80} />
          <Field
            label="完整学号"
            name="studentNumber"
            autoCapitalize="none"
            required
            pattern="[A-Za-z0-9]{5,30}"
          />
          <SubmitButton busy={busy} waiting="正在提交…">
            {translate('提交核验申请')}
          </SubmitButton>
        </form>
      )}
      {!ownMailbox && status === 'pending' && (
        <p className="account-note">
          {translate('校方接口尚未返回完整在读结果时，申请留在审核队列；审核员须查验正式证明后才能授权。')}
        </p>
      )}
      <p className="account-foot">
        <Link className="ui-way" to="/v2/login">
          {translate('切换账号')}
        </Link>
        {status === 'verified' && (
          <Link className="ui-way" to="/v2">
            {translate('进入校园服务')}
          </Link>
        )}
      </p>
    </AccountPage>
  )
}
