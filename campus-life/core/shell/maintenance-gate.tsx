import type { ReactNode } from 'react'
import { Link, useLocation } from 'react-router'
import { pathTo } from '../data/path-to'
import { useResource } from '../data/use-resource'
import { Icon } from '../looks/icon'
import { tool } from '../looks/paths'
import './maintenance-gate.css'

const alwaysOpen = ['/v2/help', '/v2/settings']

/**
 * Covers the page while the system is maintained. What was open stays as it was behind the notice.
 * Teachers have neither a help page nor student settings, so they get no links to them.
 */
export function MaintenanceGate({ links = true, children }: { links?: boolean; children: ReactNode }) {
  const { pathname } = useLocation()
  const { data, error, refresh } = useResource(pathTo('GET /api/system/status'), {
    interval: 10_000,
    quiet: true,
  })
  const covered = data?.mode === 'MAINTENANCE' && !alwaysOpen.includes(pathname)

  return (
    <>
      {covered && (
        <section className="maintenance-notice ui-page" role="status">
          <Icon of={tool} size={32} />
          <h1 className="ui-title">{data.title}</h1>
          <p className="ui-soft">{data.message}</p>
          {error && <p className="ui-error">状态读取失败，请重试。</p>}
          <div className="maintenance-ways">
            <button type="button" className="ui-btn is-primary" onClick={refresh}>
              重新检查
            </button>
            {links && (
              <>
                <Link className="ui-btn" to="/v2/help">
                  帮助与反馈
                </Link>
                <Link className="ui-btn" to="/v2/settings">
                  账号设置
                </Link>
              </>
            )}
          </div>
        </section>
      )}
      <div className="maintenance-content" hidden={covered} inert={covered}>
        {children}
      </div>
    </>
  )
}
