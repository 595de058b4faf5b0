import { Component, type ReactNode, Suspense } from 'react'
import { type Location, useLocation } from 'react-router'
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
  return (
    <FailureCatcher at={useLocation()}>
      <Suspense fallback={fallback}>{children}</Suspense>
    </FailureCatcher>
  )
}

/** What opens above a page waits above it, too. */
export const RoutePlaceholder = ({ above = false }) => (
  <div className={`route-placeholder${above ? ' is-above' : ''}`} role="status" aria-label="正在加载页面">
    <LoadingText value="正在加载页面…" />
  </div>
)

interface CatcherProps {
  at: Location
  children: ReactNode
}

interface Failure {
  hasFailed: boolean
  /** Where it did. */
  on?: Location
}

/** Another page is another try, so is the same link pressed again or the return of the line; another query is not. */
class FailureCatcher extends Component<CatcherProps, Failure> {
  override state: Failure = { hasFailed: false }

  static getDerivedStateFromProps({ at }: CatcherProps, { on }: Failure) {
    const isAnotherTry = on && (at.pathname !== on.pathname || (at.search === on.search && at.key !== on.key))
    return isAnotherTry ? { hasFailed: false, on: undefined } : null
  }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  retry = () => this.setState({ hasFailed: false, on: undefined })

  override componentDidMount() {
    window.addEventListener('online', this.retry)
  }

  override componentWillUnmount() {
    window.removeEventListener('online', this.retry)
  }

  override componentDidCatch() {
    forgetFailures()
    this.setState({ on: this.props.at })
  }

  override render() {
    if (!this.state.hasFailed) return this.props.children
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
