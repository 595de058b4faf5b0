/*
 * Shows what can be done with unsaved words: keep them as a draft, go on writing or drop them. It
 * holds no state: the composer's view decides what is enabled, and the callbacks do the work.
 */
import { ErrorLine, TrappedModal, translate } from '../../core'
import type { ComposerView } from './composer'

/** Asks before something that was written gets lost. */
export function LeaveDialog({
  note: { isMediaReady, isSubmitting, save, saveError },
  onSave,
  onGiveUp,
  onStay,
}: {
  note: ComposerView
  onSave(): void
  onGiveUp(): void
  onStay(): void
}) {
  // Staying, also by closing the dialog, remains possible while a save or a publication runs.
  const isBusy = save === 'saving' || isSubmitting
  // A draft takes in ready pictures only, so saving waits until the media are done.
  const words = isMediaReady
    ? '可以存为草稿，下次继续。'
    : '部分媒体尚未完成，请返回编辑并重试，或移除后保存。'
  return (
    <TrappedModal title="保存这次编辑？" className="composer-leaving" onClose={onStay}>
      <div className="ui-sheet-body">
        <p>{translate(words)}</p>
        {save === 'error' && <ErrorLine text={saveError} />}
      </div>
      <div className="ui-sheet-foot">
        <button
          type="button"
          className="ui-btn is-primary"
          disabled={isBusy || !isMediaReady}
          onClick={onSave}
        >
          {translate('保存草稿并离开')}
        </button>
        <button type="button" className="ui-btn" onClick={onStay}>
          {translate('继续编辑')}
        </button>
        <button type="button" className="ui-btn is-plain" disabled={isBusy} onClick={onGiveUp}>
          {translate('放弃未保存更改')}
        </button>
      </div>
    </TrappedModal>
  )
}
