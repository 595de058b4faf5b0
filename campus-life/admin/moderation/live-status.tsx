// stays Chinese: as the tools
import { useEffect, useState } from 'react'
import { GOVERNANCE_SCOPES } from '../../../contracts/moderation'
import { GOVERNANCE_CHANGE } from '../../community'

const connected = '实时通知已连接'
const polling = '定时查询模式'
const broken = '连接中断，定时查询中'
/** A stream that was refused, as during a restart, is over for good: another one is opened. */
const pause = 5000

const timeNow = () => new Date().toLocaleTimeString('zh-CN', { timeZone: 'Asia/Shanghai', hourCycle: 'h23' })

function scopesOf(data: string) {
  try {
    const { scopes } = JSON.parse(data) as { scopes?: unknown }
    const isKnown = (scope: unknown) => GOVERNANCE_SCOPES.some((one) => one === String(scope))
    return Array.isArray(scopes) && scopes.every(isKnown) ? scopes : null
  } catch {
    return null
  }
}

/** Listens to what other desks do, and tells the tools of it. */
export function ModerationLiveStatus() {
  const [status, setStatus] = useState('正在连接')
  const [heard, setHeard] = useState('')

  useEffect(() => {
    if (typeof EventSource === 'undefined') return setStatus(polling)
    let stream: EventSource | undefined
    let timer: ReturnType<typeof setTimeout>
    function hear({ data }: MessageEvent<string>) {
      const scopes = scopesOf(data)
      if (!scopes) return setStatus(polling)
      setHeard(timeNow())
      window.dispatchEvent(new CustomEvent(GOVERNANCE_CHANGE, { detail: scopes }))
    }
    function leave() {
      clearTimeout(timer)
      stream?.close()
    }
    /** A browser keeps six connections to a host, so tabs in the back must not hold one. */
    function listen() {
      leave()
      if (document.hidden) return
      const mine = new EventSource('/api/admin/community/events')
      stream = mine
      mine.onopen = () => setStatus(connected)
      mine.onerror = () => {
        setStatus(broken)
        if (mine.readyState === EventSource.CLOSED) timer = setTimeout(listen, pause)
      }
      mine.addEventListener('unavailable', () => setStatus(broken))
      mine.addEventListener('reset', hear)
      mine.addEventListener('change', hear)
    }
    listen()
    document.addEventListener('visibilitychange', listen)
    return () => {
      document.removeEventListener('visibilitychange', listen)
      leave()
    }
  }, [])

  return (
    <div className="mod-live" role="status" data-connected={status === connected}>
      <b>{status}</b>
      <small className="ui-num">
        {heard && (
          <>
            <span>最近通知 {heard}</span>
            <i> · </i>
          </>
        )}
        <span>每15秒补查</span>
      </small>
    </div>
  )
}
