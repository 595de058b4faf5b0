/*
 * Draws a page's title with an optional way back, followed by its tools. The way back is settled
 * in order: the page's own `onBack`, then the `back` address, then the parent of the current
 * route, which top-level pages skip. The language hook makes the header draw again when the
 * language changes.
 */
import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { useBackTarget } from '../moving/navigation-router'
import { parentRoute } from '../moving/routes'
import { CampusSearch } from '../shell/campus-search'
import { StudentUtilityLinks } from '../shell/utility-links'
import { translate } from '../words/language'
import { Icon } from './icon'
import { back as backIcon } from './paths'
import { useUiLanguage } from './use-device-preferences'
import './reference-header.css'

/** The first line of pages that bring their own. */
export function ReferenceHeader({
  title,
  titleIcon,
  brand = false,
  back,
  onBack,
  backDisabled = false,
  backLabel = '返回',
  actions,
  settings = false,
  search = true,
  hideConversations = false,
}: {
  title: string
  titleIcon?: ReactNode
  /** A top-level page: no way back of its own. */
  brand?: boolean
  /**
   * Takes the place of the parent route, even with `brand`. An empty string counts as given, and
   * then only `onBack` can bring the button.
   */
  back?: string
  onBack?: () => void
  backDisabled?: boolean
  backLabel?: string
  /** Instead of search and settings. */
  actions?: ReactNode
  /**
   * Leaves out the search; the utility links stay.
   */
  settings?: boolean
  search?: boolean
  hideConversations?: boolean
}) {
  useUiLanguage()
  const { pathname, search: query } = useLocation()
  const target = back ?? (brand ? undefined : parentRoute(pathname + query))
  // Called even without a target, because hooks must run in the same order at each drawing.
  const way = useBackTarget(target)
  const goBack = onBack ?? (target ? way.back : undefined)

  return (
    <header className={`ref-header${brand ? ' ref-brand' : ''}`}>
      <div>
        {goBack && (
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate(backLabel)}
            disabled={backDisabled}
            onClick={() => goBack()}
          >
            <Icon of={backIcon} />
          </button>
        )}
        {titleIcon}
        <h1>{translate(title)}</h1>
      </div>
      <div role="group" aria-label={translate('页面工具')}>
        {actions ?? (
          <>
            {search && !settings && <CampusSearch />}
            <StudentUtilityLinks hideConversations={hideConversations} />
          </>
        )}
      </div>
    </header>
  )
}
