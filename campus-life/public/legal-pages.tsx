// stays Chinese: both languages stand side by side
import { useEffect, useRef } from 'react'
import { Link, useLocation, useNavigate, useNavigationType, useSearchParams } from 'react-router'
import {
  currentPortal,
  Icon,
  icons,
  isFocusLost,
  legalMetadata,
  saveDevicePreferences,
  useDevicePreferences,
} from '../core'
import { PrivacyPolicy, UserAgreement } from './legal-articles'
import { useSettingsTranslation } from './settings-translation'

/**
 * `privacy` and `terms` must match the values of `kind`, since the title is picked by that name.
 * `other` is the label of the switch and is written in the language it leads to; `otherLang` tells
 * a screen reader how to pronounce it.
 */
const words = {
  zh: {
    lang: 'zh-CN',
    back: '返回',
    privacy: '隐私政策',
    terms: '用户协议',
    other: 'English',
    otherLang: 'en',
  },
  en: {
    lang: 'en',
    back: 'Back',
    privacy: 'Privacy policy',
    terms: 'User agreement',
    other: '中文',
    otherLang: 'zh-CN',
  },
}

/** A legal text for anyone, signed in or not, in the language of the address or else of the device. */
export function PublicPrivacyPage({ kind = 'privacy' }: { kind?: 'privacy' | 'terms' }) {
  // The address decides before the device does, so a link shows the same language to everyone who
  // opens it.
  const [query] = useSearchParams()
  const navigate = useNavigate()
  const { state } = useLocation()
  const device = useDevicePreferences()
  const say = useSettingsTranslation()
  const wanted = query.get('lang')
  // Only the two known values are taken from the address. With `?lang=fr`, or with no `lang` at
  // all, the device's language is used, so the lookup in `words` always finds an entry.
  const language = wanted === 'en' || wanted === 'zh' ? wanted : device.language
  // The computed key takes the title from the field that `kind` names: `terms` in English gives
  // “User agreement”.
  const { lang, back, other, otherLang, [kind]: title } = words[language]
  const portal = currentPortal()
  // Only the two staff portals get staff styles; any other value counts as the student app. For a
  // teacher the result is `v2-app-staff v2-app-teacher`.
  const role = portal === 'admin' || portal === 'teacher' ? `v2-app-staff v2-app-${portal}` : 'v2-app-student'

  // The heading takes focus from the script below. Its `tabIndex` of -1 makes that possible
  // without adding it to the tab order.
  const heading = useRef<HTMLHeadingElement>(null)
  const arrival = useNavigationType()
  // Going back or forward, and the first load, arrive as `POP`; then the page keeps its scroll
  // position. The effect depends on the kind of arrival alone, so a render for another reason
  // doesn't move the reader.
  useEffect(() => {
    if (arrival === 'POP') return
    // The link that led here is gone, and may have stood further down.
    scrollTo(0, 0)
    // Focus is moved only if it was lost with the page before; somebody who already has it on an
    // element here keeps it. The heading is the place from which the new page can be read on.
    if (isFocusLost()) heading.current?.focus()
  }, [arrival])

  // Both steps are needed. The address wins over the device, so saving alone would change nothing
  // on a page opened with `lang`, and the address alone would leave the rest of the app in the old
  // language. If saving fails, the text still switches, and the banner tells why the choice won't
  // last. `state` is passed along because a navigation without it would drop the `openedInApp`
  // mark.
  function switchLanguage() {
    const next = language === 'en' ? 'zh' : 'en'
    saveDevicePreferences({ language: next })
    navigate(`?lang=${next}&version=${legalMetadata.version}`, { state })
  }

  // Both articles take the same props. The language is always given here, which is how the policy
  // knows that it stands on the public page.
  const Article = kind === 'terms' ? UserAgreement : PrivacyPolicy
  // The banner carries the language of the device and not that of the page, because the address
  // can show the text in one language while the device is set to the other.
  return (
    <div className={`v2-app settings-public-policy ${role}`}>
      <main className="v2-page settings-page" lang={lang}>
        <header className="settings-heading">
          <Link
            to="/v2/login"
            onClick={(event) => {
              // Without the mark this stays an ordinary link to the login, which suits somebody
              // who came from outside and has no page of the app to return to.
              if (!state?.openedInApp) return
              // The router's `Link` skips its own navigation once the default is prevented;
              // otherwise the step back and the way to the login would both run.
              event.preventDefault()
              navigate(-1)
            }}
          >
            <Icon of={icons.back} className="is-s" />
            {back}
          </Link>
          <h1 ref={heading} tabIndex={-1}>
            {title}
          </h1>
          <button
            type="button"
            className="settings-language-shortcut"
            lang={otherLang}
            onClick={switchLanguage}
          >
            {other}
          </button>
        </header>
        <Article language={language} />
        {device.error && (
          <p className="ui-banner" data-tone="bad" role="alert" lang={words[device.language].lang}>
            {say('当前浏览器无法保存偏好，请检查存储权限后重试。')}
          </p>
        )}
      </main>
    </div>
  )
}

/**
 * The same page with its kind fixed, so that a route can use it without passing props.
 */
export const PublicTermsPage = () => <PublicPrivacyPage kind="terms" />
