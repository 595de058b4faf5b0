/*
 * Renders the sign-in page for teachers and administrators: one frame whose words and icon come
 * from a table, with a different form inside for each portal. Teachers get the shared sign-in
 * methods, while administrators get a name and password form that also demands a staff role. Both
 * forms explain why somebody was sent back, and a finished password reset is announced above
 * either of them.
 */
import { type FormEvent, useEffect, useRef, useState } from 'react'
import { Link, useLocation, useSearchParams } from 'react-router'
import { BRAND_ICON_URL } from '../../contracts/pictures'
import { settings } from '../../settings'
import {
  Banner,
  CAMPUS_SERVICES_PHOTO,
  ErrorLine,
  Field,
  Icon,
  icons,
  isStaff,
  OutcomeLine,
  OutwardLink,
  PasswordField,
  StaffStyles,
  SubmitButton,
  translate,
  useFrameColour,
  useTask,
  useUiLanguage,
} from '../core'
import { authService } from './auth-service'
import { StudentLoginMethods } from './student-login-methods'
import { useEntrance } from './use-entrance'
import './sign-in.css'
import './staff-login.css'

type Portal = 'teacher' | 'admin'

/**
 * The keys are the portal names, so another portal needs an entry here as well as a form in
 * StaffLogin.
 */
const portals = {
  teacher: {
    mark: 'FACULTY',
    heading: '教师工作台',
    title: '教师端登录',
    note: '尚未开通教师账号？请联系平台管理员。',
    icon: icons.book,
  },
  admin: {
    mark: 'CONSOLE',
    heading: '校园管理工作台',
    title: '管理端登录',
    note: '账号及职责由超级管理员分配。',
    icon: icons.shield,
  },
}

export function StaffLogin({ portal }: { portal: Portal }) {
  useUiLanguage()
  const { mark, heading, title, note, icon } = portals[portal]
  // The router state carries passwordReset from the reset page, and returnTo and roleMismatch for
  // the forms below.
  const { state } = useLocation()
  // Teachers pass undefined, so only the admin portal asks for a frame colour of its own.
  useFrameColour(portal === 'admin' ? '#14232f' : undefined)

  return (
    <StaffStyles>
      <div className="staff-login" data-portal={portal}>
        <header>
          <a href={settings.website}>
            <img src={BRAND_ICON_URL} width="32" height="32" alt="澜汀舍" />
            <span>
              <b>澜汀舍</b>
              <small>QUELMARIS · {mark}</small>
            </span>
          </a>
        </header>
        <section className="staff-intro">
          <img src={CAMPUS_SERVICES_PHOTO} alt={translate('KOLU 校园')} />
          <h1>{translate(heading)}</h1>
        </section>
        <main>
          <section className="staff-panel">
            <span className="mark">
              <Icon of={icon} size={28} />
            </span>
            <h2 className="ui-title">{translate(title)}</h2>
            {state?.passwordReset && <OutcomeLine text="密码已重置，请重新登录。" />}
            {portal === 'teacher' ? <TeacherForm /> : <AdminForm />}
          </section>
          <p className="staff-note">{translate(note)}</p>
          <footer>
            <OutwardLink to="/v2/privacy">{translate('隐私政策')}</OutwardLink>
          </footer>
        </main>
      </div>
    </StaffStyles>
  )
}

/** Somebody was sent back here whose account doesn't open this portal. */
function useMismatch() {
  const [query] = useSearchParams()
  const { state } = useLocation()
  // The reason can come in the router state or in the address. In the state anything truthy
  // counts, in the address only the exact value 1: roleMismatch=0 shows nothing.
  return !!(state as { roleMismatch?: unknown } | null)?.roleMismatch || query.get('roleMismatch') === '1'
}

const TeacherForm = () => (
  <>
    {useMismatch() && (
      <Banner tone="warn" text="当前账号没有此页面的身份权限，请切换到对应的学生、教师或管理员账号。" />
    )}
    <StudentLoginMethods audience="teacher" />
  </>
)

/**
 * Shown for a refused sign-in as well as for somebody who was sent back to the admin form.
 */
const noRight = '当前账号没有管理权限，请使用已授权的管理账号。'

/**
 * Signs in with the isStaff test handed to useEntrance, so an account can be signed in correctly
 * and still be refused here. An error of the current attempt takes the place of the mismatch
 * notice.
 */
function AdminForm() {
  const [name, setName] = useState('')
  const [password, setPassword] = useState('')
  const { busy, error, run } = useTask()
  const errorLine = useRef<HTMLParagraphElement>(null)
  const enter = useEntrance(isStaff)
  const mismatch = useMismatch()
  const { state } = useLocation()

  useEffect(() => {
    if (!error) return
    // Moves the keyboard to the message in the next frame. The cleanup cancels that if the error
    // changes or the form goes away first.
    const frame = requestAnimationFrame(() => errorLine.current?.focus())
    return () => cancelAnimationFrame(frame)
  }, [error])

  function submit(event: FormEvent) {
    event.preventDefault()
    run(async () => {
      // The form is noValidate, so empty fields are caught here. A name of spaces counts as empty,
      // a password of spaces does not.
      if (!name.trim() || !password) throw new Error('请填写管理账号和密码。')
      // The name as typed is the key by which useEntrance recognises a retry; the service gets it
      // trimmed and in lower case. On true the navigation is already settled and nothing is left
      // to do.
      if (await enter(name, () => authService.signIn(name.trim().toLowerCase(), password))) return
      // The account exists but may not enter: the password goes, the name stays, and the throw
      // hands the refusal to run like any other failure.
      setPassword('')
      throw new Error(noRight)
    }, '登录未完成，请稍后重试。')
  }

  return (
    <form className="v2-auth-form" noValidate aria-busy={busy} onSubmit={submit}>
      <Field
        label="管理账号"
        name="username"
        autoComplete="username"
        autoCapitalize="none"
        spellCheck={false}
        placeholder="请输入管理账号或绑定邮箱"
        value={name}
        disabled={busy}
        onChange={(event) => setName(event.target.value)}
      />
      <PasswordField
        label="密码"
        name="password"
        placeholder="请输入密码"
        value={password}
        disabled={busy}
        onChange={(event) => setPassword(event.target.value)}
      />
      <p className="v2-auth-help">
        <Link to="/v2/forgot-password" state={{ returnTo: state?.returnTo }}>
          {translate('忘记密码？')}
        </Link>
      </p>
      {error ? <ErrorLine ref={errorLine} text={error} /> : mismatch && <OutcomeLine text={noRight} />}
      <SubmitButton busy={busy} waiting="正在登录…">
        {translate('进入管理端')}
        <Icon of={icons.next} size={16} />
      </SubmitButton>
    </form>
  )
}
