import { Link, useLocation } from 'react-router'
import { BRAND_ICON_URL } from '../../../contracts/pictures'
import { Icon } from '../icons/icon'
import { font, settings } from '../icons/paths'
import { translate } from '../language/language'
import { activeSidebarItem, SIDEBAR_ITEMS_BY_ID } from './navigation'

const states = { ready: '校园生活，随时相伴', failed: '服务暂不可用', connecting: '正在连接服务' }

export function Brand({ to }: { to: string }) {
  return (
    <Link className="v2-brand" to={to}>
      <img src={BRAND_ICON_URL} width="32" height="32" alt="" />
      <span>
        <b>{translate('澜汀舍')}</b>
        <small>KOLU CAMPUS</small>
      </span>
    </Link>
  )
}

export const ServiceState = ({ state }: { state: keyof typeof states }) => (
  <p className="v2-service" role="status" data-state={state}>
    {translate(states[state])}
  </p>
)

interface Props {
  items: string[]
  unread: number
  state: keyof typeof states
  onCustomize(): void
}

export function StudentSidebar({ items, unread, state, onCustomize }: Props) {
  const { pathname, search } = useLocation()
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
