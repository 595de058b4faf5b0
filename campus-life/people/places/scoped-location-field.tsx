/*
 * A foldable form field for one place, taken from the campus map or from the outside map. The
 * parent owns the text and the place; this component keeps only whether it is open and, unless the
 * scope is fixed, which map is chosen. The details element leads: its toggle event sets isOpen,
 * and the pickers are mounted only while that is true. Closed, or on the campus map, a hidden
 * input carries the value into the form; an open outside field is given the name instead.
 */
import { useRef, useState } from 'react'
import type { MapPlace } from '../../../contracts/places'
import { type CampusSceneSelection, Icon, icons, translate, useUiLanguage } from '../../core'
import { CampusPlacePicker } from './campus-place-picker'
import { LocationField } from './location-field'
import './places.css'

export type PlaceScope = 'campus' | 'outside'

interface Props {
  label: string
  name?: string
  value: string
  onChange(text: string): void
  /**
   * Called without a place when the text no longer has a point on the map.
   */
  onSelect(place?: MapPlace): void
  required?: boolean
  placeholder?: string
  /** Fixed to one of the two maps; else one chooses. */
  scope?: PlaceScope
  compact?: boolean
  onScopeChange?(scope: PlaceScope): void
}

/** Two whole maps in one form are too much for a phone: what is closed gives its map back. */
export function ScopedLocationField({
  label,
  name,
  value,
  onChange,
  onSelect,
  required = false,
  placeholder = '搜索校外地点或手动填写',
  scope: fixed,
  compact = false,
  onScopeChange,
}: Props) {
  useUiLanguage()
  const [chosen, setChosen] = useState<PlaceScope>('campus')
  const [isOpen, setOpen] = useState(false)
  const section = useRef<HTMLDetailsElement>(null)
  // A fixed scope wins over the state, so the buttons that change the state are not drawn then.
  const scope = fixed ?? chosen

  const closeOthers = () => {
    const others =
      section.current!.parentElement!.querySelectorAll<HTMLDetailsElement>('details.place-field[open]')
    // Closing the element fires its own toggle event, by which that field unmounts its map. Only
    // fields under the same parent are reached.
    for (const other of others) if (other !== section.current) other.open = false
  }
  const toggle = ({ currentTarget }: React.SyntheticEvent<HTMLDetailsElement>) => {
    setOpen(currentTarget.open)
    // The event also comes on closing, when the other fields must be left alone.
    if (currentTarget.open && compact) closeOthers()
  }
  const collapse = () => {
    section.current!.open = false
    // The button or map that had the focus vanishes with the content, so the focus moves to the
    // summary, which remains.
    section.current!.querySelector('summary')!.focus()
  }
  const turnTo = (next: PlaceScope) => {
    // Pressing the current map again must not wipe the value, as a real change does below: a place
    // from one map does not carry over to the other.
    if (next === scope) return
    setChosen(next)
    onScopeChange?.(next)
    onChange('')
    onSelect()
  }
  const pickOnCampus = ({ name: place, coordinates }: CampusSceneSelection) => {
    onChange(place)
    // A building without coordinates still gives its name as text, but clears the place. Otherwise
    // the name serves as address too.
    onSelect(coordinates && { name: place, address: place, coordinates, coordinateSystem: 'WGS84' })
    onScopeChange?.('campus')
    if (compact) collapse()
  }
  const invitation = fixed === 'campus' ? '选择校内楼栋' : '选择地点（校内 / 校外）'

  return (
    <details ref={section} className="ui-more place-field" onToggle={toggle}>
      <summary>
        <Icon of={icons.pin} />
        <span className="ui-grow">
          <b>{translate(label)}</b>
          <small className={value ? 'ui-clip' : 'ui-clip ui-soft'}>{value || translate(invitation)}</small>
        </span>
      </summary>
      {name && scope === 'campus' && <input type="hidden" name={name} value={value} />}
      {name && scope === 'outside' && !isOpen && <input type="hidden" name={name} value={value} />}
      {isOpen && (
        <div className="place-content">
          {!fixed && (
            <fieldset className="ui-segment" aria-label={translate(label)}>
              {(['campus', 'outside'] as const).map((one) => (
                <button key={one} type="button" aria-pressed={one === scope} onClick={() => turnTo(one)}>
                  {translate(one === 'campus' ? '校内地图' : '校外地图')}
                </button>
              ))}
            </fieldset>
          )}
          {scope === 'campus' ? (
            <CampusPlacePicker embedded label={label} value={value} onPick={pickOnCampus} />
          ) : (
            <LocationField
              map
              inline
              compact={compact}
              label={label}
              name={name}
              value={value}
              required={required}
              placeholder={placeholder}
              onChange={(text) => {
                onChange(text)
                // Emptying the text says nothing about the scope, so only real text reports it.
                if (text) onScopeChange?.('outside')
              }}
              onSelect={(place) => {
                onSelect(place)
                if (!place) return
                onScopeChange?.('outside')
                collapse()
              }}
            />
          )}
          {compact && (
            <div className="place-end">
              <b>{value}</b>
              <button type="button" className="ui-btn is-small" onClick={collapse}>
                {translate(value ? '完成地点选择' : '收起地点选择')}
              </button>
            </div>
          )}
        </div>
      )}
    </details>
  )
}
