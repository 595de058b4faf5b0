// stays Chinese: both languages stand side by side
import type { ReactNode } from 'react'
import { Link, useLocation } from 'react-router'
import { settings } from '../../settings'
import { EXPLICIT_NAVIGATION_KEY, legalMetadata, useDevicePreferences } from '../core'
import { IMPORTANT_LEGAL_TITLES, LEGAL_INTRO, type LegalSection } from './legal-texts'
import { PRIVACY_POLICY_SECTIONS } from './privacy-policy'
import { USER_AGREEMENT_SECTIONS } from './user-agreement'
import './legal.css'

/**
 * Read once when the module loads. `version` goes into the links between the two documents, while
 * `operator` and `contact` are shown at the head of the policy.
 */
const { version, operator, contact } = legalMetadata
/**
 * Both carry a Chinese and an English name, which are joined into one line for each language
 * below.
 */
const { host, region } = settings.providers

/**
 * The fixed words around the texts. Both languages need the same fields, because the articles read
 * `words[language]` without a fallback. Dates and provider names are filled in at load, so a
 * change in the metadata reaches both languages at once.
 */
const words = {
  zh: {
    lang: 'zh-CN',
    policyDate: `最近更新：${legalMetadata.dateZh}`,
    agreementDate: `更新及生效日期：${legalMetadata.dateZh}`,
    operator: '运营主体',
    contact: '联系邮箱',
    host: '数据托管服务商',
    hostName: `${host.zh} · ${region.zh}`,
    retention: '保存期限',
    retentionPeriod: '一年，提前删除按下文处理',
    toAgreement: '查看用户协议',
    toPolicy: '查看隐私政策',
  },
  en: {
    lang: 'en',
    policyDate: `Updated: ${legalMetadata.dateEn}`,
    agreementDate: `Updated and effective: ${legalMetadata.dateEn}`,
    operator: 'Operator',
    contact: 'Contact',
    host: 'Hosting provider',
    hostName: `${host.en} · ${region.en}`,
    retention: 'Retention period',
    retentionPeriod: 'One year, with earlier deletion as described below',
    toAgreement: 'Read the user agreement',
    toPolicy: 'Read the Privacy Policy',
  },
}

/**
 * Follows the keys of `words`. A third language needs more than a new key: the choice below
 * returns just two, and the sections pick between two titles and two bodies.
 */
export type LegalLanguage = keyof typeof words

/**
 * For the policy, leaving `language` out also means that it is shown inside the app; the public
 * page always gives one. The link to the agreement depends on that difference.
 */
interface Props {
  /** The device's own unless said otherwise. */
  language?: LegalLanguage
}

/**
 * The given language goes before the device's, and whatever is not `en` becomes `zh`. With `zh`
 * given on an English device the text is Chinese; with none given it is English.
 */
function useArticleLanguage(chosen?: LegalLanguage): LegalLanguage {
  const { language } = useDevicePreferences()
  return (chosen ?? language) === 'en' ? 'en' : 'zh'
}

/** The other document opens in the language that is read here. */
const addressOf = (document: 'terms' | 'privacy', language: LegalLanguage) =>
  `/v2/${document}?lang=${language}&version=${version}`

/** The public pages have no place in the app, so they take that of the settings and lead back to the page below. */
const openedInApp = { [EXPLICIT_NAVIGATION_KEY]: true, openedInApp: true }

/**
 * Used in two places: by the public page and, through the index, by other parts of the app.
 * Everything but the link's state is the same in both.
 */
export function PrivacyPolicy(props: Props) {
  // The state of the current history entry, which says whether the public page was opened from
  // within the app.
  const { state } = useLocation()
  const language = useArticleLanguage(props.language)
  const say = words[language]
  // The link to the agreement has to carry the right state, as a new history entry has none of its
  // own. From the public page the state is passed on as it came; from inside the app `openedInApp`
  // is set, and the back link of the public page then returns to the page below instead of going
  // to the login.
  return (
    <article className="settings-policy" lang={say.lang}>
      <p className="settings-policy-date">{say.policyDate}</p>
      <dl className="settings-account-details settings-policy-operator">
        <Fact term={say.operator}>{operator}</Fact>
        <Fact term={say.contact}>
          <a href={`mailto:${contact}`}>{contact}</a>
        </Fact>
        <Fact term={say.host}>{say.hostName}</Fact>
        <Fact term={say.retention}>{say.retentionPeriod}</Fact>
      </dl>
      <p>
        <Link to={addressOf('terms', language)} state={props.language ? state : openedInApp}>
          {say.toAgreement}
        </Link>
      </p>
      <p>
        <strong>{LEGAL_INTRO[language]}</strong>
      </p>
      <Sections of={PRIVACY_POLICY_SECTIONS} language={language} />
    </article>
  )
}

/**
 * A `div` around each pair is allowed inside `dl` and lets the pair be laid out as one. `children`
 * takes elements too, because the contact is a link while the other facts are plain text.
 */
const Fact = ({ term, children }: { term: string; children: ReactNode }) => (
  <div>
    <dt>{term}</dt>
    <dd>{children}</dd>
  </div>
)

/**
 * Unlike the policy, this article hands its state on unconditionally and never sets the mark
 * itself, so a reader can go to and fro between the two documents without losing where they came
 * from. The operator and the other facts are listed in the policy alone.
 */
export function UserAgreement(props: Props) {
  const { state } = useLocation()
  const language = useArticleLanguage(props.language)
  const say = words[language]
  return (
    <article className="settings-policy" lang={say.lang}>
      <p>{say.agreementDate}</p>
      <p>
        <Link to={addressOf('privacy', language)} state={state}>
          {say.toPolicy}
        </Link>
      </p>
      <p>
        <strong>{LEGAL_INTRO[language]}</strong>
      </p>
      <Sections of={USER_AGREEMENT_SECTIONS} language={language} />
    </article>
  )
}

/**
 * Numbers come from the position, starting at 1, so a section put in between renumbers all that
 * follow, and references by number inside the texts have to be changed with it. The Chinese title
 * is both the React key and the name looked up among the important ones, in English as well: it
 * must be unique within a document, and renaming it here alone silently drops the emphasis.
 */
const Sections = ({ of, language }: { of: readonly LegalSection[]; language: LegalLanguage }) =>
  of.map(([zhTitle, enTitle, zhBody, enBody], index) => (
    <section
      key={zhTitle}
      className={IMPORTANT_LEGAL_TITLES.has(zhTitle) ? 'settings-policy-important' : undefined}
    >
      <h2>
        {index + 1}. {language === 'en' ? enTitle : zhTitle}
      </h2>
      <p>{language === 'en' ? enBody : zhBody}</p>
    </section>
  ))
