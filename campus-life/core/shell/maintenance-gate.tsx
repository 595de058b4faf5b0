import { type ReactNode, useCallback, useEffect, useState } from 'react'
import { Link, useLocation } from 'react-router'
import { apiRequest } from '../data/request'
import { Icon } from '../looks/icon'
import { tool } from '../looks/paths'
import './maintenance-gate.css'

interface SystemStatus {
  mode: 'NORMAL' | 'MAINTENANCE'
  title: string
  message: string
}

const alwaysOpen = ['/v2/help', '/v2/settings']

function useSystemStatus() {
  const [status, setStatus] = useState<SystemStatus | null>(null)
  const [failed, setFailed] = useState(false)
  const [round, setRound] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another round starts the reading anew
  useEffect(() => {
    let shown = true
    const read = () =>
      apiRequest('/api/system/status').then(
        (answer) => {
          if (!shown) return
          setStatus(answer as SystemStatus)
          setFailed(false)
        },
        () => shown && setFailed(true),
      )
    read()
    const timer = setInterval(read, 10_000)
    return () => {
      shown = false
      clearInterval(timer)
    }
  }, [round])

  return { status, failed, checkAgain: useCallback(() => setRound((before) => before + 1), []) }
}

/**
 * Covers the page while the system is maintained. What was open stays as it was behind the notice.
 * Teachers have neither a help page nor student settings, so they get no links to them.
 */
export function MaintenanceGate({ links = true, children }: { links?: boolean; children: ReactNode }) {
  const { pathname } = useLocation()
  const { status, failed, checkAgain } = useSystemStatus()
  const covered = status?.mode === 'MAINTENANCE' && !alwaysOpen.includes(pathname)

  return (
    <>
      {covered && (
        <section className="maintenance-notice ui-page" role="status">
          <Icon of={tool} size={32} />
          <h1 className="ui-title">{status.title}</h1>
          <p className="ui-soft">{status.message}</p>
          {failed && <p className="ui-error">状态读取失败，请重试。</p>}
          <div className="maintenance-ways">
            <button type="button" className="ui-btn is-primary" onClick={checkAgain}>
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
