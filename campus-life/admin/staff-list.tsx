// stays Chinese: what isn't translated here staff know by these words
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { controlsIn, isFocusLost } from '../core'
import './staff-list.css'

const firstPage = ['']

/** Which page of a list is open. Lists that only know where the next page begins give that to `forth`. */
export function usePages() {
  const [begins, setBegins] = useState(firstPage)
  return {
    number: begins.length,
    cursor: begins.at(-1)!,
    restart: () => setBegins(firstPage),
    back: () => setBegins(begins.slice(0, -1)),
    forth: (next = '') => setBegins([...begins, next]),
  }
}

/** What is open of a list. Another page or filter closes it. */
export function useOpen<Item>(path: string) {
  const [open, setOpen] = useState<{ path: string; item: Item } | null>(null)
  return [
    open?.path === path ? open.item : null,
    (item: Item | null) => setOpen(item && { path, item }),
  ] as const
}

/** Scrolled away, or beneath the page's bar. */
export const isCovered = (box: Element) =>
  box.getBoundingClientRect().top < Number.parseFloat(getComputedStyle(box).scrollMarginTop)

const openRow = '[aria-current], [aria-selected="true"], :has([aria-expanded="true"], :checked)'

/**
 * The rows of one page, and the ways to the others. Another page begins at its first row, with the focus still on the
 * way. When what was open of a row closes, the focus is on that row, or on the one that has taken its place.
 */
export function StaffPages({
  pages: { number, back, forth },
  next,
  isReading,
  isOpen = false,
  busy = false,
  label = '分页',
  ways: [backwards, forwards] = ['上一页', '下一页'],
  here = `第 ${number} 页`,
  children,
}: {
  pages: Pick<ReturnType<typeof usePages>, 'number' | 'back' | 'forth'>
  /** Whether there is another page, or where it begins; null if everything stands on one. */
  next: boolean | string | undefined | null
  isReading: boolean
  /** Whether something of a row is open. */
  isOpen?: boolean
  busy?: boolean
  label?: string
  ways?: readonly [back: string, forth: string]
  here?: ReactNode
  children: ReactNode
}) {
  const box = useRef<HTMLDivElement>(null)
  const pressed = useRef<HTMLButtonElement>(null)
  const openAt = useRef(-1)

  useLayoutEffect(() => {
    const way = pressed.current
    if (isReading || !way) return
    pressed.current = null
    if (isCovered(box.current!)) box.current!.scrollIntoView()
    // The last page has no next one.
    const here = way.disabled ? controlsIn(way.parentElement!)[0] : way
    if (isFocusLost()) here?.focus({ preventScroll: true })
  })
  useEffect(() => {
    const rows = [...(box.current!.querySelector('ul, tbody')?.children ?? [])]
    if (isOpen) {
      const now = rows.findIndex((row) => row.matches(openRow))
      if (now >= 0) openAt.current = now
    } else if (openAt.current >= 0 && !busy && !isReading) {
      const row = rows[openAt.current] ?? rows.at(-1)
      openAt.current = -1
      if (row && isFocusLost()) controlsIn(row)[0]?.focus()
    }
  })

  const way = (words: string, isThere: boolean, turn: () => void) => (
    <button
      type="button"
      className="ui-btn is-small"
      disabled={busy || isReading || !isThere}
      onClick={({ currentTarget }) => {
        pressed.current = currentTarget
        turn()
      }}
    >
      {words}
    </button>
  )
  return (
    <div ref={box} className="staff-pages" aria-busy={isReading}>
      {children}
      {next !== null && (
        <nav className="ui-pager" aria-label={label}>
          {way(backwards, number > 1, back)}
          <span>{here}</span>
          {way(forwards, Boolean(next), () => forth(typeof next === 'string' ? next : ''))}
        </nav>
      )}
    </div>
  )
}
