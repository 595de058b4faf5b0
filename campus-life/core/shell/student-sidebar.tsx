/*
 * Draws the student's sidebar from a list of item ids and holds no state of its own. The caller
 * decides which ids appear; each is looked up for its label, path and icon, and the wanted
 * location decides which one is marked as current.
 */
import { Link } from 'react-router'
import { Icon } from '../looks/icon'
import { font, settings } from '../looks/paths'
import { useWantedLocation } from '../moving/navigation-router'
import { translate } from '../words/language'
import { Brand, ServiceState, type ServiceStatus } from './brand'
import { activeSidebarItem, SIDEBAR_ITEMS_BY_ID } from './navigation'

interface Props {
  /**
   * Each id must be a key of SIDEBAR_ITEMS_BY_ID, for the lookup below takes the result apart
   * without a check.
   */
  items: string[]
  unread: number
  state: ServiceStatus
  onCustomize(): void
}

export function StudentSidebar({ items, unread, state, onCustomize }: Props) {
  const { pathname, search } = useWantedLocation()
  // Chosen among the given items only, so an item that is not drawn cannot be the current one.
  const active = activeSidebarItem(items, pathname, search)
  return (
    <aside className="v2-sidebar ui-side" aria-label={translate('新版主导航')}>
      <Brand to="/v2" />
      <p className="v2-nav-group">{translate('我的导航')}</p>
      {items.map((id) => {
        const { label, path, icon } = SIDEBAR_ITEMS_BY_ID[id]!
        return (
          <Link key={id} to={path} aria-current={id === active ? 'page' : undefined}>
            <Icon of={icon} size={19} />
            <span className="ui-clip">{translate(label)}</span>
            {id === 'conversations' && unread > 0 && <b className="ui-count">{unread}</b>}
          </Link>
        )
      })}
      <div className="v2-side-foot">
        <ServiceState state={state} />
        <button type="button" onClick={onCustomize}>
          <Icon of={settings} size={19} />
          {translate('侧栏设置')}
        </button>
        <a href="/fonts/NOTICE.html" target="_blank" rel="noreferrer">
          <Icon of={font} size={19} />
          {translate('字体与许可')}
        </a>
      </div>
    </aside>
  )
}
