/*
 * Gives a text field for a place and, with `map`, the outside map, either behind a button or
 * inline below the field. The parent owns the text and the chosen place and hears of them through
 * two callbacks. Typing reports words without a place, while a pick on the map reports the place's
 * name and then the place itself.
 */
import { useState } from 'react'
import type { MapPlace } from '../../../contracts/places'
import { canPrefetch, Field, Icon, icons, translate, useUiLanguage } from '../../core'
import { prewarmMapPicker } from './map-service'
import { OutsideMapPicker } from './outside-map-picker'
import { keepForm } from './picker-pieces'

export interface LocationFieldProps {
  label: string
  name?: string
  value: string
  onChange(text: string): void
  /** Nothing once the text was typed: a typed text never keeps an earlier place. */
  onSelect?(place?: MapPlace): void
  required?: boolean
  /** Offers the outside map. */
  map?: boolean
  /**
   * Has no effect without `map`.
   */
  inline?: boolean
  compact?: boolean
  placeholder?: string
}

/** A place in words, or from the outside map. */
export function LocationField({
  label,
  name,
  value,
  onChange,
  onSelect,
  required = false,
  map = false,
  inline = false,
  compact = false,
  placeholder = '搜索地点或手动填写集合点',
}: LocationFieldProps) {
  useUiLanguage()
  const [isOpen, setOpen] = useState(false)
  // Hovering and focusing are mere hints, so they load the map ahead only if `canPrefetch` agrees.
  // Pressing the button prewarms without asking, as the map is about to open.
  const prewarm = () => canPrefetch() && prewarmMapPicker()
  const pick = (place: MapPlace) => {
    onChange(place.name)
    onSelect?.(place)
    setOpen(false)
  }
  // Shared by both pickers, which never show together: inline there is no button, so `isOpen`
  // stays false.
  const picker = { label, value, compact, onPick: pick, onClose: () => setOpen(false) }
  return (
    <div className="location-field">
      <Field
        label={label}
        className={compact ? 'is-bare' : undefined}
        name={name}
        value={value}
        maxLength={120}
        required={required}
        placeholder={placeholder}
        onKeyDown={keepForm}
        onChange={(event) => {
          onChange(event.target.value)
          onSelect?.()
        }}
      />
      {map && !inline && (
        <button
          type="button"
          className="ui-btn is-small"
          onPointerEnter={prewarm}
          onFocus={prewarm}
          onPointerDown={prewarmMapPicker}
          onClick={() => setOpen(true)}
        >
          <Icon of={icons.pin} size={16} />
          {translate('搜索地址 / 地图选点')}
        </button>
      )}
      {map && inline && <OutsideMapPicker {...picker} inline />}
      {isOpen && <OutsideMapPicker {...picker} />}
    </div>
  )
}
