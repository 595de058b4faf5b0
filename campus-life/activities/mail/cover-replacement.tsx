import { Field, translate } from '../../core'
import { PictureButton } from './picture-button'

/** Another cover needs a reason first. */
export const CoverReplacement = ({
  reason,
  busy,
  onReason,
  onPick,
}: {
  reason: string
  busy: boolean
  onReason(reason: string): void
  onPick(file: File): void
}) => (
  <details className="ui-more intake-replace">
    <summary>{translate('更换封面')}</summary>
    <Field label="处理原因" value={reason} onChange={({ target }) => onReason(target.value)} />
    <PictureButton label="选择图片" disabled={busy || !reason.trim()} onPick={onPick} />
  </details>
)
