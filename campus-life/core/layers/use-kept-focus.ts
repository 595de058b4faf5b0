import { useEffectEvent, useLayoutEffect, useRef } from 'react'

/**
 * Controls lose the focus while they are disabled. This gives it back once they work again, or to what `next` finds
 * if the control has gone meanwhile. Whoever went elsewhere stays there.
 */
export function useKeptFocus(isLocked: boolean, next?: () => HTMLElement | null | undefined) {
  const held = useRef<Element | null>(null)
  const giveBack = useEffectEvent(() => {
    const control = held.current
    held.current = null
    const isElsewhere = document.activeElement && !document.activeElement.matches('body, :disabled')
    if (!control || isElsewhere) return
    const target = control.isConnected ? control : next?.()
    if (target instanceof HTMLElement) target.focus()
  })
  useLayoutEffect(() => {
    if (!isLocked) return giveBack()
    const active = document.activeElement
    if (active?.matches(':disabled')) held.current = active
  }, [isLocked])
}
