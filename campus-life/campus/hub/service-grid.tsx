/*
 * Offers a fixed row of links to campus services and a banner for the assistant, both free of
 * props and workspace data, so that a page can place them anywhere inside a router.
 */
import { Link } from 'react-router'
import { AssistantBanner, Icon, icons, translate, useUiLanguage } from '../../core'
import './services.css'

// stays Chinese: the names of the services, whatever the language
const CAMPUS_SERVICE_LINKS = [
  { title: '我的课表', route: '/v2/campus?service=teaching', icon: icons.table },
  { title: '社团组织', route: '/v2/organizations', icon: icons.flag },
  { title: '校园地图', route: '/v2/campus/explore', icon: icons.pin },
  { title: '找搭子', route: '/v2/partners', icon: icons.users },
  { title: 'Coffee Chat', route: '/v2/coffee', icon: icons.coffee },
  { title: '我的会话', route: '/v2/messages', icon: icons.chat },
  { title: '更多服务', route: '/v2/campus', icon: icons.grid },
]

/**
 * Only the label of the navigation is translated; the titles are printed as they stand. They also
 * serve as React keys, so each must be unique in the table.
 */
export function CampusServiceGrid() {
  useUiLanguage()
  return (
    <nav className="campus-services" aria-label={translate('校园服务')}>
      {CAMPUS_SERVICE_LINKS.map(({ title, route, icon }) => (
        <Link key={title} to={route}>
          <i>
            <Icon of={icon} />
          </i>
          {title}
        </Link>
      ))}
    </nav>
  )
}

export const CampusAssistantBanner = () => (
  <AssistantBanner title="与 AI 一起，更好地校园生活" hint="校园问答 · 信息查询 · 探索校园" />
)
