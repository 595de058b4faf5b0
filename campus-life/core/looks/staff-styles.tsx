import { type ReactNode, useLayoutEffect } from 'react'
import '../styles/portals.css'

/** Brings the compact look of the staff portals, also for dialogs, which open outside of the layout. */
export function StaffStyles({ children }: { children: ReactNode }) {
  useLayoutEffect(() => {
    document.body.classList.add('ui-portal')
    return () => document.body.classList.remove('ui-portal')
  }, [])
  return children
}
