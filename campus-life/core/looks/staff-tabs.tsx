/*
 * Draws one toggle button for each item; the parent holds the chosen id, and a click only reports
 * the new one.
 */
import { translate } from '../words/language'
import { useUiLanguage } from './use-device-preferences'

export function StaffTabs<Id extends string>({
  label,
  value,
  items,
  onChange,
}: {
  /**
   * Used as given, so the caller translates it, unlike the labels of the items.
   */
  label: string
  value: Id
  /**
   * A count of 0 is shown too.
   */
  items: readonly { id: Id; label: string; count?: number }[]
  onChange: (id: Id) => void
}) {
  useUiLanguage()
  return (
    <nav className="staff-tabs ui-tabs" aria-label={label}>
      {items.map(({ id, label: words, count }) => (
        <button
          key={id}
          type="button"
          className={id === value ? 'is-active' : undefined}
          aria-pressed={id === value}
          onClick={() => onChange(id)}
        >
          {translate(words)}
          {count !== undefined && <span className="ui-count is-quiet">{count}</span>}
        </button>
      ))}
    </nav>
  )
}
