/*
 * Supplies parts for the creation form: a cover control, a disclosure for optional settings and a
 * select made of words. The cover is a controlled string that the parent keeps, whereas the select
 * is uncontrolled and is read from the form by its name. The disclosure only folds its children
 * away; they stay in the form, so their values are submitted even while it is closed.
 */
import { type ReactNode, useState } from 'react'
import { Icon, ImageCropEditor, icons, Select, translate, useUiLanguage } from '../../core'

interface CoverProps {
  /**
   * Serves as the `src` of the preview and as the editor's first image; an empty string means no
   * cover.
   */
  value: string
  onChange(cover: string): void
  disabled: boolean
}

export function RoomCoverField({ value, onChange, disabled }: CoverProps) {
  useUiLanguage()
  // The editor is mounted only while this is true, so each opening starts from the current
  // `value`.
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="ui-field is-wide room-cover">
      <span>{translate('队伍封面（可选）')}</span>
      {value && <img src={value} alt={translate('队伍封面预览')} />}
      <button type="button" className="ui-btn is-small" disabled={disabled} onClick={() => setOpen(true)}>
        {!value && <Icon of={icons.image} size={16} />}
        {translate(value ? '调整封面' : '添加封面')}
      </button>
      {value && (
        <button
          type="button"
          className="ui-btn is-small is-plain"
          disabled={disabled}
          onClick={() => onChange('')}
        >
          {translate('移除')}
        </button>
      )}
      {isOpen && (
        <ImageCropEditor
          deferred
          initial={value}
          aspect={16 / 9}
          presets={false}
          onClose={() => setOpen(false)}
          onSave={(cover) => {
            onChange(cover)
            setOpen(false)
          }}
        />
      )}
    </div>
  )
}

/** What a team can do without. */
export const CreateOptionsDisclosure = ({ hint, children }: { hint: string; children: ReactNode }) => (
  <details className="ui-more room-options">
    <summary>
      <span>
        <b>{translate('更多设置（可选）')}</b>
        <small>{translate(hint)}</small>
      </span>
    </summary>
    <div className="room-fields">{children}</div>
  </details>
)

interface OptionsProps {
  label: string
  name: string
  /** Their words are what is sent. */
  options: readonly string[]
  required?: boolean
}

/**
 * The word itself is the option's value and only its label is translated, so the team's text is
 * the same in every interface language.
 */
export const WordSelect = ({ label, name, options, required }: OptionsProps) => (
  <Select label={label} name={name} required={required}>
    {options.map((option) => (
      <option key={option} value={option}>
        {translate(option)}
      </option>
    ))}
  </Select>
)
