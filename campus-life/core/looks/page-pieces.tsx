/*
 * Lays out the recurring text blocks of a page: its header, the heads of its sections and the
 * notice for an empty place. Titles and descriptions arrive untranslated and are translated while
 * rendering, so callers should not translate them first. Each piece calls `useUiLanguage` before
 * any early return, since hooks must run on every render.
 */
import type { ReactNode } from 'react'
import { BackLink } from '../moving/back-link'
import { translate } from '../words/language'
import { isLoadingStatusText, LoadingText } from '../words/loading-text'
import { Icon } from './icon'
import { useUiLanguage } from './use-device-preferences'

interface SectionProps {
  title: string
  detail?: string
  action?: ReactNode
  hideTitle?: boolean
}

export function SectionHeading({ title, detail, action, hideTitle = false }: SectionProps) {
  useUiLanguage()
  // Without this, a hidden title with no detail or action would leave an empty wrapper in the
  // page.
  if (hideTitle && !detail && !action) return null
  return (
    <div className="ui-section-head">
      <div>
        {!hideTitle && <h2 className="ui-head">{translate(title)}</h2>}
        {detail && <p className="ui-small ui-soft">{translate(detail)}</p>}
      </div>
      {action}
    </div>
  )
}

interface EmptyProps {
  /** A path out of the icons. */
  icon: string
  /**
   * Also decides the form: a text that `isLoadingStatusText` recognises is shown as loading, and
   * then the icon and the description are left out.
   */
  title: string
  description?: string
}

export function EmptyState({ icon, title, description }: EmptyProps) {
  useUiLanguage()
  return (
    <div className="ui-empty">
      {isLoadingStatusText(title) ? (
        <LoadingText value={translate(title)} />
      ) : (
        <>
          <Icon of={icon} size={26} />
          <b>{translate(title)}</b>
          {description && <p>{translate(description)}</p>}
        </>
      )}
    </div>
  )
}

interface HeaderProps {
  /** Where back leads when the address has no page above it. */
  back?: string
  /**
   * Handed to `BackLink` as it is, without translation here, and unused when `back` is missing.
   */
  backLabel?: string
  /** Shown in the staff's layout only. */
  eyebrow?: string
  title: string
  description?: string
  action?: ReactNode
  /**
   * Takes the eyebrow and the description away too, as they share the title's block. The back link
   * and the action stay.
   */
  hideTitle?: boolean
}

/** The first lines of a page. On phones the student shell may carry its title instead. */
export function PageHeader({
  back,
  backLabel = '返回',
  eyebrow,
  title,
  description,
  action,
  hideTitle,
}: HeaderProps) {
  useUiLanguage()
  return (
    <header className="v2-page-heading v2-first-line">
      {back && <BackLink to={back} label={backLabel} />}
      {!hideTitle && (
        <div className="v2-page-title">
          {eyebrow && <small className="v2-page-eyebrow">{eyebrow}</small>}
          <h1 className="ui-title">{translate(title)}</h1>
          {description && <p className="ui-soft">{translate(description)}</p>}
        </div>
      )}
      {action && <div className="v2-page-action">{action}</div>}
    </header>
  )
}
