import type { ReactNode } from 'react'
import './progress-ring.css'

/** Once around. */
export const ringLength = 2 * Math.PI * 52

/** An empty ring, with what is drawn upon it. */
export function ProgressRing({ children }: { children: ReactNode }) {
  return (
    <svg viewBox="0 0 120 120" aria-hidden="true">
      <circle cx="60" cy="60" r="52" />
      {children}
    </svg>
  )
}
