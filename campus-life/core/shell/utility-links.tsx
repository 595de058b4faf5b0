import { Link, useLocation } from 'react-router'
import { useWorkspace } from '../data/use-workspace'
import { Icon } from '../looks/icon'
import { settings } from '../looks/paths'
import { useUiLanguage } from '../looks/use-device-preferences'
import { translate } from '../words/language'

/** The links at the end of a student page's first line. */
export function StudentUtilityLinks({
  hideSettings = false,
}: {
  hideSettings?: boolean
  /** Conversations have their place in the navigation; callers may still say so. */
  hideConversations?: boolean
}) {
  useUiLanguage()
  useWorkspace(10_000)
  const { pathname, search } = useLocation()
  return (
    <div className="student-utilities">
      {!hideSettings && (
        <Link
          to="/v2/settings"
          className={`ui-icon-btn${pathname + search === '/v2/settings' ? ' is-active' : ''}`}
          aria-label={translate('设置')}
          title={translate('设置')}
        >
          <Icon of={settings} />
        </Link>
      )}
    </div>
  )
}
