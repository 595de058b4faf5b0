/*
 * Shows the sports platform inside an iframe. Each attempt asks the backend for a launch address,
 * checks it, loads it and waits for the page to post 'ready' or 'failed'; until 'ready' a cover
 * lies over the frame and the frame is inert. One timer spans the whole way from request to
 * message. Reconnecting raises the attempt number, which reruns the effect and so cleans up the
 * former attempt first.
 */
import { useEffect, useRef, useState } from 'react'
import { messageOf, translate, useUiLanguage } from '../../core'
import { movementCommand } from './movement-command'
import { checkSportsLaunchUrl, originOf } from './sports-addresses'

/** The only message taken from the frame. */
interface SportsEntryFrameMessage {
  type: 'kolu-sports-entry'
  status: 'ready' | 'failed'
}

const PATIENCE_MS = 30_000

/** The sports platform's own page. It is covered until it says that it is ready. */
export function SportsPlatformFrame({ sportsOrigin }: { sportsOrigin: string }) {
  useUiLanguage()
  const frame = useRef<HTMLIFrameElement>(null)
  const [attempt, setAttempt] = useState(0)
  const [address, setAddress] = useState('')
  const [ready, setReady] = useState(false)
  const [error, setError] = useState('')

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt begins anew
  useEffect(() => {
    // A new attempt starts blank: clearing the address takes the old iframe away, so its page
    // can't speak for the new one.
    setAddress('')
    setReady(false)
    setError('')
    const launch = new AbortController()
    const timer = setTimeout(() => setError('体育页面连接超时，请重新连接。'), PATIENCE_MS)

    function hear({ origin, source, data }: MessageEvent<SportsEntryFrameMessage | null>) {
      // Both the origin and the window must match, so another tab or frame of the same origin
      // isn't heard.
      const isTheirs = origin === originOf(sportsOrigin) && source && source === frame.current?.contentWindow
      if (!isTheirs || data?.type !== 'kolu-sports-entry') return
      if (data.status !== 'ready' && data.status !== 'failed') return
      clearTimeout(timer)
      if (data.status === 'ready') setReady(true)
      // A 'ready' that comes after the timeout still counts: it clears the timeout message and
      // uncovers the page.
      setError(data.status === 'ready' ? '' : '体育页面连接失败，请重新连接。')
    }
    // Listening starts before the launch request, so the page can't speak too early to be heard.
    window.addEventListener('message', hear)

    movementCommand('launch', { destination: 'sports' }, launch.signal)
      .then(({ url }) => {
        // A refused address throws here and lands in the catch below, like a failed request.
        if (!launch.signal.aborted) setAddress(checkSportsLaunchUrl(url, sportsOrigin))
      })
      .catch((failure) => {
        if (launch.signal.aborted) return
        // Without this the timeout message would later replace the real reason.
        clearTimeout(timer)
        setError(messageOf(failure, '体育平台暂时无法连接。'))
      })
    return () => {
      launch.abort()
      clearTimeout(timer)
      window.removeEventListener('message', hear)
    }
  }, [sportsOrigin, attempt])

  return (
    <div className="sport-frame" aria-busy={!ready && !error}>
      {address && (
        <iframe
          key={address}
          ref={frame}
          title="KOLU Sports"
          src={address}
          referrerPolicy="no-referrer"
          allow="camera; microphone; geolocation; fullscreen"
          inert={!ready || Boolean(error)}
        />
      )}
      {(!ready || error) && (
        <div className="sport-waiting">
          {error ? (
            <>
              <p role="alert">{translate(error)}</p>
              <button type="button" className="ui-btn is-primary" onClick={() => setAttempt(attempt + 1)}>
                {translate('重新连接')}
              </button>
            </>
          ) : (
            <p role="status">
              <span className="ui-wait" aria-hidden="true" />
              {translate('正在连接 KOLU Sports')}
            </p>
          )}
        </div>
      )}
    </div>
  )
}
