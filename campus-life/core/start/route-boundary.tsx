import { Component, type ReactNode, Suspense } from 'react'
import { useLocation } from 'react-router'
import { float, isSeen } from '../looks/answers'
import { LoadingText } from '../words/loading-text'
import { forgetFailures } from './lazy-component'
import './route-boundary.css'

interface Props {
  children: ReactNode
  /** What stands here while a screen's module is on its way. */
  fallback?: ReactNode
}

/** Holds a screen that is loaded when it is first shown, and says so when it can't be. */
export function RouteBoundary({ children, fallback = <RoutePlaceholder /> }: Props) {
  const { pathname } = useLocation()
  return (
    <FailureCatcher path={pathname}>
      <Suspense fallback={fallback}>{children}</Suspense>
    </FailureCatcher>
  )
}

const RoutePlaceholder = () => (
  <div className="route-placeholder" role="status" aria-label="正在加载页面">
    <LoadingText value="正在加载页面…" />
  </div>
)

interface CatcherProps {
  path: string
  children: ReactNode
}

/** Another page is another try, and so is the return of the line; a change of query alone is not. */
class FailureCatcher extends Component<CatcherProps, { failedOn: string | null }> {
  override state = { failedOn: null }

  static getDerivedStateFromProps({ path }: CatcherProps, { failedOn }: { failedOn: string | null }) {
    return failedOn !== null && failedOn !== '' && failedOn !== path ? { failedOn: null } : null
  }

  static getDerivedStateFromError() {
    return { failedOn: '' }
  }

  retry = () => this.setState({ failedOn: null })

  override componentDidMount() {
    window.addEventListener('online', this.retry)
  }

  override componentWillUnmount() {
    window.removeEventListener('online', this.retry)
  }

  override componentDidCatch() {
    forgetFailures()
    this.setState({ failedOn: this.props.path })
  }

  override render() {
    if (this.state.failedOn === null) return this.props.children
    return (
      <div ref={showAbove} className="route-failure ui-banner" data-tone="bad" role="alert">
        <span>页面加载失败，请重新加载。</span>
        <button type="button" className="ui-way" onClick={() => location.reload()}>
          重新加载
        </button>
      </div>
    )
  }
}

/** What would have opened above a page has its place at the end of it, out of sight. */
function showAbove(failure: HTMLElement | null) {
  if (failure && !isSeen(failure)) float(failure)
}
