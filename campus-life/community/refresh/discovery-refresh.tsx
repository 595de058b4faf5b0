/*
 * Reads a panel's content anew after a downward pull or a press of the button. A panel inside the
 * region hands its reload function up through context, and the region keeps the newest one in a
 * ref. The touch listeners and the button both end in the same refresh function, which runs one
 * reload at a time and reports trouble in a status line for screen readers. Until the finger
 * lifts, a pull changes nothing but the height, turn and opacity of the indicator.
 */
import {
  createContext,
  type ReactNode,
  type RefObject,
  useContext,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react'
import { Icon, icons, translate, useUiLanguage } from '../../core'
import { drifts, indicatorHeight, isAtTop, type PullStart, refreshes } from './pull'
import './discovery-refresh.css'

type Reload = () => unknown
type Register = (reload: Reload) => () => void

const RefreshContext = createContext<Register | null>(null)

/** Tells the region around a panel how the panel's content is read anew. Outside a region it does nothing. */
export function useDiscoveryRefresh(reload: Reload) {
  const register = useContext(RefreshContext)
  const latest = useEffectEvent(reload)
  // The wrapper calls the newest reload, so a panel may pass an inline function without
  // registering again on every render. What register returns becomes the effect's cleanup.
  useEffect(() => register?.(() => latest()), [register])
}

/** Content that is read anew when it is pulled down from the top of the page, or by a button for the keyboard. */
export function DiscoveryRefreshRegion({ children }: { children: ReactNode }) {
  useUiLanguage()
  const region = useRef<HTMLDivElement>(null)
  const reload = useRef<Reload | null>(null)
  const isBusy = useRef(false)
  const [isRefreshing, setRefreshing] = useState(false)
  const [pull, setPull] = useState(0)
  const [status, setStatus] = useState('')
  const [register] = useState(
    (): Register => (next) => {
      reload.current = next
      return () => {
        // If panel B registers before panel A cleans up, A's cleanup finds B's function here and
        // leaves it alone.
        if (reload.current === next) reload.current = null
      }
    },
  )

  async function refresh() {
    // The ref changes at once, while the state waits for a render, so a second call in the same
    // tick already stops here.
    if (isBusy.current || !reload.current) return
    if (!navigator.onLine) return setStatus('当前离线，联网后重试。')
    isBusy.current = true
    setRefreshing(true)
    setStatus('')
    try {
      await reload.current()
    } catch {
      setStatus('刷新失败，请重试。')
    } finally {
      isBusy.current = false
      setRefreshing(false)
    }
  }
  usePull(region, { isBusy, onPull: setPull, onRefresh: refresh })

  return (
    <div ref={region} className="discovery-refresh-region" aria-busy={isRefreshing}>
      <div
        className="discovery-refresh-pull"
        aria-hidden="true"
        data-refreshing={isRefreshing || undefined}
        style={{ height: isRefreshing ? 48 : pull, opacity: isRefreshing || pull > 0 ? 1 : 0 }}
      >
        <span style={{ rotate: `${pull * 4}deg` }}>
          <Icon of={icons.refresh} size={21} />
        </span>
      </div>
      <button
        type="button"
        className="discovery-refresh-button"
        aria-label={translate('刷新当前发现板块')}
        disabled={isRefreshing}
        onClick={refresh}
      >
        <Icon of={icons.refresh} size={18} />
      </button>
      <p className="sr-only" role="status">
        {translate(status)}
      </p>
      <RefreshContext value={register}>{children}</RefreshContext>
    </div>
  )
}

const UNTOUCHED = 'input, textarea, select, button, [role="dialog"], .v2-modal-layer, .note-detail'

function usePull(
  region: RefObject<HTMLElement | null>,
  {
    isBusy,
    onPull,
    onRefresh,
  }: { isBusy: RefObject<boolean>; onPull(distance: number): void; onRefresh(): void },
) {
  const finish = useEffectEvent(onRefresh)
  useEffect(() => {
    const element = region.current!
    // The running pull lives in this closure, so moves cause no renders except through onPull.
    let start: PullStart | null = null

    function forget() {
      start = null
      onPull(0)
    }
    function begin({ touches, target }: TouchEvent) {
      // A second finger fires touchstart again, so forgetting first ends the pull that was under
      // way.
      forget()
      const [touch] = touches
      if (!touch || touches.length > 1 || isBusy.current || (target as Element).closest(UNTOUCHED)) return
      start = { x: touch.clientX, y: touch.clientY, at: performance.now(), atTop: isAtTop(element) }
    }
    function move(event: TouchEvent) {
      const [touch] = event.touches
      if (!start) return
      const at = { x: touch?.clientX ?? 0, y: touch?.clientY ?? 0 }
      // A pull dropped here stays dropped: later moves find no start until the next touchstart.
      if (!start.atTop || event.touches.length !== 1 || !isAtTop(element) || drifts(start, at)) {
        return forget()
      }
      const down = at.y - start.y
      // The first 8 px are left to the browser. A move that cannot be cancelled belongs to a
      // scroll already running.
      if (down > 8 && event.cancelable) event.preventDefault()
      onPull(indicatorHeight(down))
    }
    function end({ changedTouches: [touch] }: TouchEvent) {
      const asks =
        start && touch && refreshes(start, { x: touch.clientX, y: touch.clientY }, performance.now())
      // The answer is worked out before this call, because forget clears start.
      forget()
      if (asks) finish()
    }

    const listeners = new AbortController()
    const { signal } = listeners
    element.addEventListener('touchstart', begin, { passive: true, signal })
    element.addEventListener('touchmove', move, { passive: false, signal }) // it holds the page while it is pulled
    element.addEventListener('touchend', end, { signal })
    element.addEventListener('touchcancel', forget, { signal })
    return () => listeners.abort()
  }, [region, isBusy, onPull])
}
