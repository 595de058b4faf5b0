// stays Chinese: as the panels
import { type MouseEvent, useEffect, useRef } from 'react'
import { controlsIn, isFocusLost } from '../../core'

export function Pager({
  number,
  hasMore,
  busy,
  onTurn,
}: {
  number: number
  hasMore: boolean | undefined
  busy: boolean
  onTurn(page: number): void
}) {
  const pressed = useRef<HTMLButtonElement>(null)
  // The last page has no next one: the keyboard goes on with the way back.
  useEffect(() => {
    const way = pressed.current
    if (hasMore === undefined || !way?.disabled) return
    pressed.current = null
    if (isFocusLost()) controlsIn(way.parentElement!)[0]?.focus({ preventScroll: true })
  })
  function turn({ currentTarget }: MouseEvent<HTMLButtonElement>, page: number) {
    pressed.current = currentTarget
    // The next page is read from its beginning.
    currentTarget.closest('section')?.firstElementChild?.scrollIntoView({ block: 'nearest' })
    onTurn(page)
  }
  return (
    <div className="refused-pages">
      <button type="button" disabled={busy || number === 1} onClick={(event) => turn(event, number - 1)}>
        上一页
      </button>
      <span>第 {number} 页</span>
      <button type="button" disabled={busy || !hasMore} onClick={(event) => turn(event, number + 1)}>
        下一页
      </button>
    </div>
  )
}
