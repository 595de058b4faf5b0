/*
 * Three pieces that pages share: a banner that links to the assistant, a titled section with an
 * optional link to more, and a notice for places with nothing to show. Each takes untranslated
 * Chinese texts, translates them while drawing and calls the language hook, so that it follows a
 * change of language.
 */
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { translate } from '../words/language'
import { Icon } from './icon'
import { next } from './paths'
import { useUiLanguage } from './use-device-preferences'
import './small-pieces.css'

export function AssistantBanner({
  title = '与Solvan AI一起',
  hint = '校园问答、信息查询、学习与生活',
}: {
  title?: string
  hint?: string
}) {
  useUiLanguage()
  return (
    <Link className="assistant-banner" to="/v2/ai">
      <span className="assistant-mark">
        <img src="/promo/solvan-ai-icon.svg" alt="" width={44} height={44} />
        <span className="sr-only">Solvan AI</span>
      </span>
      <span className="ui-grow">
        <b>{translate(title)}</b>
        <small>{translate(hint)}</small>
      </span>
      <Icon of={next} />
    </Link>
  )
}

/**
 * `children` are drawn as they come, so whoever passes them must translate them; title and hint
 * are translated here.
 */
export function ReferenceSection({
  title,
  hint,
  to,
  children,
}: {
  title: string
  hint?: string
  /** Where there is more of it. */
  to?: string
  children: ReactNode
}) {
  useUiLanguage()
  return (
    <section className="ref-section">
      <header>
        <h2>
          {translate(title)}
          {hint && <small>{translate(hint)}</small>}
        </h2>
        {to && (
          <Link className="ui-way" to={to}>
            {translate('更多')}
            <Icon of={next} />
          </Link>
        )}
      </header>
      {children}
    </section>
  )
}

/**
 * A plain string is translated, any other node is drawn as given. Without `to` there is no link,
 * and `label` has no effect.
 */
export function ReferenceEmpty({
  children,
  to,
  label = '去看看',
}: {
  children: ReactNode
  to?: string
  label?: string
}) {
  useUiLanguage()
  return (
    <div className="ref-empty">
      <p>{typeof children === 'string' ? translate(children) : children}</p>
      {to && (
        <Link className="ui-way" to={to}>
          {translate(label)}
          <Icon of={next} />
        </Link>
      )}
    </div>
  )
}
