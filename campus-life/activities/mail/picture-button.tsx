/*
 * Wraps a visually hidden file input in a label styled as a button, so that a click on it opens
 * the browser's file dialog.
 */
import { Icon, icons, translate } from '../../core'

/** A button that asks for one file; the same file can be chosen again. */
export function PictureButton({
  label,
  accept = 'image/jpeg,image/png,image/webp',
  disabled,
  onPick,
}: {
  label: string
  accept?: string
  disabled: boolean
  onPick(file: File): void
}) {
  return (
    <label className="ui-btn intake-pick" aria-disabled={disabled || undefined}>
      <Icon of={icons.image} size={18} />
      {translate(label)}
      <input
        type="file"
        className="sr-only"
        accept={accept}
        disabled={disabled}
        onChange={({ target }) => {
          const [file] = target.files ?? []
          // Without this, choosing the same file again would fire no change event. The file is
          // taken out first because emptying the input also empties its list.
          target.value = ''
          if (file) onPick(file)
        }}
      />
    </label>
  )
}
