/*
 * Gives components two live flags, network connection and page visibility, which share one
 * subscription to browser events.
 */
import { useSyncExternalStore } from 'react'

function subscribe(listener: () => void) {
  // One abort removes all three listeners together.
  const changes = new AbortController()
  const { signal } = changes
  window.addEventListener('online', listener, { signal })
  window.addEventListener('offline', listener, { signal })
  document.addEventListener('visibilitychange', listener, { signal })
  return () => changes.abort()
}

/**
 * Anything but an explicit false counts as online.
 */
export const useOnline = () => useSyncExternalStore(subscribe, () => navigator.onLine !== false)
export const useVisible = () => useSyncExternalStore(subscribe, () => !document.hidden)
