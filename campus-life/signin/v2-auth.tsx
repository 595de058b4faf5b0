/*
 * Renders the sign-in page for students and alumni: a landing view with a start button, and a card
 * with the form that opens over the same backdrop. The audience lives in the address, while the
 * reasons for being sent here come from the address and the router state. The card moves from
 * closed to open to closing and back to closed, with a timer ending the last step. The form
 * reports when it is busy, which locks the buttons that would unmount it.
 */
import { useEffect, useRef, useState } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import {
  Banner,
  Icon,
  icons,
  LOGIN_HEADLINE,
  OutwardLink,
  saveDevicePreferences,
  translate,
  useDevicePreferences,
} from '../core'
import { AuthHeader } from './auth-header'
import { LoginBackdrop, useLoginNight } from './backdrop'
import { StudentLoginMethods } from './student-login-methods'
import './sign-in.css'

/**
 * The words follow the language key directly instead of going through translate. Both languages
 * need the same keys, and student and alumni must keep their names because the audience buttons
 * look them up.
 */
const texts = {
  // stays Chinese: its English stands below
  zh: {
    start: '登录',
    privacy: '隐私政策',
    terms: '用户协议',
    back: '返回',
    audiences: '选择登录身份',
    student: '在校学生',
    alumni: '校友 / 游客',
    language: '语言',
  },
  en: {
    start: 'Log in',
    privacy: 'Privacy policy',
    terms: 'User agreement',
    back: 'Back',
    audiences: 'Choose login identity',
    student: 'Students',
    alumni: 'Alumni / Visitors',
    language: 'Language',
  },
}

/**
 * Milliseconds for which the closing card stays mounted. The class login-form-closing is set for
 * that time, so a change to its styles may need one here.
 */
const closing = 320

/** What was pressed goes away, so the keyboard goes on in what takes its place. */
const takeFocus = (element: HTMLElement | null) => element?.focus({ preventScroll: true })

/** The campus at its hour, and one quiet card. */
export function V2Auth() {
  const { language, reducedMotion } = useDevicePreferences()
  const words = texts[language]
  const night = useLoginNight()
  // Set when the card is closed by its button, so the start button takes the focus only then and
  // not on first load. takeFocus stands outside the component to keep its identity: React would
  // call a new ref function on every render and pull the keyboard out of the field being typed in.
  const wasOpen = useRef(false)
  // Mirrors the task of the form below. Going back or switching the audience would unmount that
  // form in the middle of a request.
  const [busy, setBusy] = useState(false)
  const [query, setQuery] = useSearchParams()
  const { state } = useLocation() as { state: { roleMismatch?: unknown; passwordReset?: boolean } | null }
  // Any other value, or none, means student.
  const audience = query.get('audience') === 'alumni' ? 'alumni' : 'student'
  // Conditions that don't hold leave false, null or undefined in the list, and the filter keeps
  // only the texts. The school notice is for students alone; several notices can show together.
  const notices = [
    state?.passwordReset && '密码已重置，请重新登录。',
    (state?.roleMismatch || query.get('roleMismatch') === '1') &&
      '当前账号没有此页面的身份权限，请切换到对应的学生、教师或管理员账号。',
    query.get('accountDeleted') === '1' && '账户已注销，所有登录会话已失效。',
    audience === 'student' &&
      query.get('schoolRequired') === '1' &&
      '请验证本人学校邮箱，或使用学校账号登录。',
  ].filter((text) => typeof text === 'string')
  // Whoever was sent here reads why at once.
  const [card, setCard] = useState<'closed' | 'open' | 'closing'>(notices.length ? 'open' : 'closed')

  useEffect(() => {
    if (card !== 'closing') return
    // The card is taken down only after its closing time. With reduced motion the delay is 0, but
    // it still passes through the same states.
    const timer = setTimeout(() => setCard('closed'), reducedMotion ? 0 : closing)
    return () => clearTimeout(timer)
  }, [card, reducedMotion])

  function switchTo(next: 'student' | 'alumni') {
    // Works on a copy and keeps the other parameters. From schoolRequired=1, choosing alumni gives
    // audience=alumni, and going back to student leaves neither.
    const changed = new URLSearchParams(query)
    changed.delete('schoolRequired')
    if (next === 'alumni') changed.set('audience', next)
    else changed.delete('audience')
    // Replacing keeps the switches out of the browser history. The state is handed on because a
    // navigation without it would lose returnTo and the notices that depend on it.
    setQuery(changed, { replace: true, state })
  }

  // A closing card still counts as open, so it stays on the page until the timer ends.
  const open = card !== 'closed'
  const marks = [open ? 'login-form-open' : 'login-landing', card === 'closing' && 'login-form-closing']
  return (
    <div
      className={['v2-auth-page v2-auth-welcome campus-login', ...marks].filter(Boolean).join(' ')}
      data-login-night={night ? '' : undefined}
    >
      <LoginBackdrop night={night} />
      <AuthHeader>
        <label className="v2-auth-language">
          <span className="sr-only">{words.language}</span>
          <select
            value={language}
            onChange={(event) => saveDevicePreferences({ language: event.target.value as 'zh' | 'en' })}
          >
            <option value="zh">简体中文</option>
            <option value="en">English</option>
          </select>
          <Icon of={icons.down} size={16} />
        </label>
      </AuthHeader>
      <section className="v2-auth-intro" aria-label={translate('澜汀舍校园')}>
        <h1 id="auth-title">
          {LOGIN_HEADLINE[language][0]}
          <br />
          {LOGIN_HEADLINE[language][1]}
        </h1>
      </section>
      {open ? (
        <section ref={takeFocus} className="v2-auth-card" aria-labelledby="auth-title" tabIndex={-1}>
          <button
            type="button"
            className="v2-auth-back"
            disabled={busy || card === 'closing'}
            onClick={() => {
              // Set before the card closes, so that the start button finds it when it is mounted
              // again.
              wasOpen.current = true
              setCard('closing')
            }}
          >
            <Icon of={icons.back} size={16} />
            {words.back}
          </button>
          {notices.map((text) => (
            <Banner key={text} icon={icons.info} text={text} />
          ))}
          <div className="ui-segment" role="group" aria-label={words.audiences}>
            {(['student', 'alumni'] as const).map((one) => (
              <button
                key={one}
                type="button"
                aria-pressed={one === audience}
                disabled={busy}
                onClick={() => switchTo(one)}
              >
                {words[one]}
              </button>
            ))}
          </div>
          <StudentLoginMethods key={audience} audience={audience} requireAgreement onBusyChange={setBusy} />
        </section>
      ) : (
        <div className="v2-auth-start">
          <button
            ref={wasOpen.current ? takeFocus : undefined}
            type="button"
            className="ui-btn is-primary"
            onClick={() => setCard('open')}
          >
            {words.start}
          </button>
          <OutwardLink to="/v2/privacy">{words.privacy}</OutwardLink>
        </div>
      )}
      <footer className="v2-auth-footer">
        {/* They stay beside what was typed here; in this tab they would take the page's place in the history. */}
        <OutwardLink to="/v2/terms">{words.terms}</OutwardLink>
        <OutwardLink to="/v2/privacy">{words.privacy}</OutwardLink>
        <p>
          KOLU CAMPUS · {translate('澜汀舍')}
          <br />
          {translate('清晰连接校园生活')}
        </p>
      </footer>
    </div>
  )
}
