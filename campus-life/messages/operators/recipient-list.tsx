/*
 * Draws recipients as checkbox rows in steps of 100 and adds a step whenever a marker below the
 * last row comes within 600px of the viewport. Rows are memoized and report presses through a ref,
 * so a new handler in the parent does not redraw them.
 */
import { memo, type RefObject, useEffect, useRef, useState } from 'react'
import { translate, useUiLanguage } from '../../core'
import type { Recipient } from './deliveries'

const step = 100

/** Thousands of names: the list grows while somebody scrolls, and a press draws one row alone. */
export function RecipientList({
  recipients,
  selected,
  onToggle,
}: {
  recipients: Recipient[]
  selected: ReadonlySet<string>
  onToggle: RefObject<(id: string) => void>
}) {
  useUiLanguage()
  const [shown, setShown] = useState({ of: recipients, count: step })
  // The count is stored with the array it was reached for, so a new array starts at 100 again
  // within the same render.
  const count = shown.of === recipients ? shown.count : step
  const end = useRef<HTMLDivElement>(null)

  // Each growth builds a new observer, which reports at once, so a marker still in range adds
  // another step. With 250 recipients the count goes 100, 200, 300, and then the marker is gone.
  useEffect(() => {
    const observer = new IntersectionObserver(
      ([entry]) => entry?.isIntersecting && setShown({ of: recipients, count: count + step }),
      { rootMargin: '600px' },
    )
    if (end.current) observer.observe(end.current)
    return () => observer.disconnect()
  }, [recipients, count])

  if (recipients.length === 0) return <p className="ui-help">{translate('没有符合条件的接收人。')}</p>
  return (
    <div className="recipient-list">
      {recipients.slice(0, count).map(({ id, name }) => (
        <RecipientRow key={id} id={id} name={name} isSelected={selected.has(id)} onToggle={onToggle} />
      ))}
      {count < recipients.length && <div ref={end} />}
    </div>
  )
}

const RecipientRow = memo(function RecipientRow({
  id,
  name,
  isSelected,
  onToggle,
}: Recipient & { isSelected: boolean; onToggle: RefObject<(id: string) => void> }) {
  return (
    <label>
      <input
        type="checkbox"
        className="ui-check"
        checked={isSelected}
        onChange={() => onToggle.current?.(id)}
      />
      <span>{name}</span>
    </label>
  )
})
