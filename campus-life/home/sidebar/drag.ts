import { edgeScroll } from './order'

interface Press {
  id: string
  pointerId: number
  hand: string
  start: { x: number; y: number }
  now: { x: number; y: number }
  row: HTMLElement
  timer: ReturnType<typeof setTimeout>
}

interface Listener {
  /** The entry is held over another one. */
  over(id: string, target: string): void
  /** Which entry is being dragged, null when it was let go. */
  drag(id: string | null): void
}

/**
 * Carries one row of a list after a long press on its handle, for a mouse at once. A finger that moves earlier only
 * swipes; a pen is never that still, so it just waits. The list itself catches the
 * pointer, since rows change their places on the way.
 */
export function createRowDrag(list: HTMLElement, listener: Listener) {
  const scrollBox = list.closest<HTMLElement>('.ui-sheet-body') ?? list
  let press: Press | null = null
  let ghost: HTMLElement | null = null
  let frame = 0

  /** By where rows belong, not by where they are gliding through at the moment. */
  function rowAt(y: number) {
    const inList = y - list.getBoundingClientRect().top + list.offsetTop
    const rows = [...list.querySelectorAll<HTMLElement>('[data-sidebar-id]')]
    return rows.find((row) => inList >= row.offsetTop && inList < row.offsetTop + row.offsetHeight)?.dataset
      .sidebarId
  }

  function begin() {
    if (!press || ghost) return
    const { row, id } = press
    const { left, top, width, height } = row.getBoundingClientRect()
    ghost = row.cloneNode(true) as HTMLElement
    ghost.className = 'sidebar-ghost'
    ghost.removeAttribute('data-sidebar-id')
    ghost.inert = true
    ghost.setAttribute('aria-hidden', 'true')
    Object.assign(ghost.style, {
      left: `${left}px`,
      top: `${top}px`,
      width: `${width}px`,
      height: `${height}px`,
    })
    list.closest('.v2-modal-layer')?.append(ghost)
    listener.drag(id)
    follow()
  }

  function follow() {
    if (!press || !ghost) return
    const { start, now, id } = press
    ghost.style.transform = `translate(${now.x - start.x}px, ${now.y - start.y}px) scale(1.035)`
    const target = rowAt(now.y)
    if (target && target !== id) listener.over(id, target)
    frame ||= requestAnimationFrame(scroll)
  }

  function scroll() {
    frame = 0
    if (!press) return
    const before = scrollBox.scrollTop
    scrollBox.scrollTop += edgeScroll(press.now.y, scrollBox.getBoundingClientRect())
    if (scrollBox.scrollTop !== before) follow()
  }

  function end() {
    if (!press) return
    clearTimeout(press.timer)
    cancelAnimationFrame(frame)
    frame = 0
    press = null
    ghost?.remove()
    ghost = null
    listener.drag(null)
  }

  const ending = new AbortController()
  const { signal } = ending
  list.addEventListener(
    'pointermove',
    ({ pointerId, clientX: x, clientY: y }) => {
      if (press?.pointerId !== pointerId) return
      press.now = { x, y }
      if (ghost) return follow()
      const far = Math.hypot(x - press.start.x, y - press.start.y)
      if (press.hand === 'touch' && far > 10) clearTimeout(press.timer)
      if (press.hand === 'mouse' && far > 6) begin()
    },
    { signal },
  )
  for (const name of ['pointerup', 'pointercancel'] as const) {
    list.addEventListener(name, ({ pointerId }) => press?.pointerId === pointerId && end(), { signal })
  }

  return {
    /** A handle was pressed. */
    take(event: PointerEvent, id: string) {
      const row = (event.target as Element).closest<HTMLElement>('[data-sidebar-id]')
      if (press || !row || !event.isPrimary || event.button !== 0) return
      event.preventDefault()
      list.setPointerCapture(event.pointerId)
      const start = { x: event.clientX, y: event.clientY }
      press = {
        id,
        pointerId: event.pointerId,
        hand: event.pointerType,
        start,
        now: start,
        row,
        timer: setTimeout(begin, 180),
      }
    },
    dispose() {
      end()
      ending.abort()
    },
  }
}
