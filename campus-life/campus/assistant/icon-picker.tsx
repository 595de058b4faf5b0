/*
 * Shows a dialog in which the assistant gets its standard picture or one from the user's device.
 * Both ways end in the same mutation: choose sends the choice alone, while upload first checks and
 * shrinks the file and sends the image along. A save that succeeds closes the dialog; one that
 * fails leaves it open with a message.
 */
import { useState } from 'react'
import type { AssistantIcon } from '../../../contracts/preferences'
import { ErrorLine, Icon, icons, TrappedModal, translate, useUiLanguage, useWorkspace } from '../../core'
import { readAssistantIcon, scaleIcon } from './icon'

/**
 * In bytes, 5,242,880, and measured on the file as it was picked, before it is scaled down.
 */
const sizeLimit = 5 * 1024 * 1024

/** Gives the assistant another face. */
export function IconPicker({ onClose }: { onClose: () => void }) {
  useUiLanguage()
  // Its own hook, so that what fails here is said here.
  const { data, error, busy, mutate } = useWorkspace()
  // custom is '' until a picture was uploaded, which hides the second option. It stays on offer
  // while the standard picture is chosen.
  const { choice, custom, standard } = readAssistantIcon(data)
  // For choose only, whose words come from the hook's error. What goes wrong in upload is put in
  // pictureError, which is shown first.
  const [hasFailed, setHasFailed] = useState(false)
  const [pictureError, setPictureError] = useState('')

  async function choose(choice: AssistantIcon) {
    setPictureError('')
    const isSaved = await mutate('preferences.aiicon', { choice })
    setHasFailed(!isSaved)
    if (isSaved) onClose()
  }

  async function upload(file: File | undefined) {
    if (!file) return
    setHasFailed(false)
    setPictureError('')
    if (!file.type.startsWith('image/') || file.size > sizeLimit) {
      return setPictureError('请选择小于 5 MB 的图片。')
    }
    // Decoding is the real test of the file, as its type is only what the browser reports. A
    // rejection becomes null and so a message.
    const image = await scaleIcon(file).catch(() => null)
    if (!image) return setPictureError('无法读取这张图片，请换一张重试。')
    if (await mutate('preferences.aiicon', { choice: 'custom', image })) onClose()
    else setPictureError('图片保存失败，请重试。')
  }

  const option = (value: AssistantIcon, picture: string, name: string) => (
    <button type="button" aria-pressed={choice === value} disabled={busy} onClick={() => void choose(value)}>
      <img src={picture} width={64} height={64} alt="" />
      {translate(name)}
      {choice === value && <Icon of={icons.check} size={18} />}
    </button>
  )
  return (
    <TrappedModal title="选择Solvan AI的形象" onClose={onClose}>
      <div className="ui-sheet-body ai-icons">
        <div>
          {option('yellow', standard, 'Solvan AI')}
          {custom && option('custom', custom, '我上传的图片')}
        </div>
        <label className="ui-btn is-wide">
          <Icon of={icons.image} size={20} />
          {translate('上传自己的图片')}
          <input
            type="file"
            accept="image/*"
            className="sr-only"
            disabled={busy}
            onChange={({ target }) => {
              const file = target.files?.[0]
              // Emptied so that picking the same file again, say after a failed save, still fires
              // a change. The file is taken out first, because this clears the list.
              target.value = ''
              void upload(file)
            }}
          />
        </label>
        <ErrorLine text={pictureError || (hasFailed ? error || '保存失败' : '')} />
        <p className="ui-small ui-soft">{translate('图片会缩小后保存到当前账号。')}</p>
      </div>
    </TrappedModal>
  )
}
