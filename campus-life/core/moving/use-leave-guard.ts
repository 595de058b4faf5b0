import { useContext, useEffect, useEffectEvent } from 'react'
import { LeaveGuardContext } from './navigation-router'

/** Back, Forward and closing the page ask first while something would be lost. */
export function useLeaveGuard(canLeave: () => boolean, ask: () => void) {
  const register = useContext(LeaveGuardContext)
  const guard = useEffectEvent(() => {
    const passes = canLeave()
    if (!passes) ask()
    return passes
  })
  const warn = useEffectEvent((event: BeforeUnloadEvent) => {
    if (canLeave()) return
    event.preventDefault()
    event.returnValue = true // what older web views look at
  })
  useEffect(() => {
    const release = register(() => guard())
    const listen = (event: BeforeUnloadEvent) => warn(event)
    window.addEventListener('beforeunload', listen)
    return () => {
      release()
      window.removeEventListener('beforeunload', listen)
    }
  }, [register])
}
