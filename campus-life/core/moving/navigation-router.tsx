import {
  createContext,
  type ReactNode,
  startTransition,
  useContext,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import {
  createPath,
  type Location,
  type NavigationType,
  parsePath,
  Router,
  useLocation,
  useNavigate,
} from 'react-router'
import type { NavigationStack, Shown } from './navigation-stack'
import { backTarget, pageBehind, readNavigationState } from './navigation-state'
import { routeTransitionKey } from './routes'
import { startSharedTransition } from './shared-transition'

type RegisterGuard = (guard: () => boolean) => () => void

/** Lets the screen on top refuse a Back, for instance while a note is half written. */
export const LeaveGuardContext = createContext<RegisterGuard>(() => () => {})

const StackContext = createContext<NavigationStack | null>(null)

/** How long the page that is left may stand in for one whose module is on its way. */
const patience = 800

/** Joins the app's own stack of pages to the router. */
export function NavigationRouter({ stack, children }: { stack: NavigationStack; children: ReactNode }) {
  const [{ location, action }, setShown] = useState(stack.getSnapshot)

  useLayoutEffect(() => {
    let waiting: ReturnType<typeof setTimeout> | undefined
    function show(shown: Shown) {
      clearTimeout(waiting)
      const inTransition = 'sharedTransition' in document.documentElement.dataset
      const key = shown.returnsFrom && !inTransition && routeTransitionKey(shown.returnsFrom)
      if (key) startSharedTransition(key, () => setShown(shown), { reverse: true })
      else if (inTransition) setShown(shown)
      else {
        startTransition(() => setShown(shown))
        waiting = setTimeout(() => setShown(shown), patience)
      }
    }
    setShown(stack.getSnapshot())
    const unsubscribe = stack.subscribe(show)
    return () => {
      clearTimeout(waiting)
      unsubscribe()
    }
  }, [stack])

  return (
    <StackContext value={stack}>
      <LeaveGuardContext value={stack.registerLeaveGuard}>
        <Router location={location} navigationType={action as unknown as NavigationType} navigator={stack}>
          {children}
        </Router>
      </LeaveGuardContext>
    </StackContext>
  )
}

const never = () => () => {}

/** Where somebody wants to be. It is known at once; `useLocation` follows when the page can be shown. */
export function useWantedLocation(): Location {
  const stack = useContext(StackContext)
  const here = useLocation()
  return useSyncExternalStore(stack?.subscribe ?? never, () => stack?.getSnapshot().location ?? here)
}

/** Where the page itself is: while notices or an activity lie over it, the place it had before. */
export function usePageLocation(): Location {
  const location = useLocation()
  const behind = pageBehind(location)
  const open = useRef(location)
  if (!behind) open.current = location
  else if (createPath(open.current) !== behind) {
    open.current = { pathname: '/', search: '', hash: '', state: null, key: 'default', ...parsePath(behind) }
  }
  return open.current
}

/** Where the back button of this page leads. */
export function useBackTarget(fallback?: string) {
  const location = useLocation()
  const navigate = useNavigate()
  const address = createPath(location)
  const { state } = location

  return useMemo(() => {
    const target = backTarget(address, state, fallback)
    return {
      target,
      background: readNavigationState(state)?.background,
      back: () => navigate(target, { replace: true }),
    }
  }, [address, fallback, navigate, state])
}
