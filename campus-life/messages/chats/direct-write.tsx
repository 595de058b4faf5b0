/*
 * Holds the words and at most one picture of a private message until they are handed to `onSend`.
 * The words live in a draft named after the person, the picture in the state of this box alone. A
 * chosen file is checked by type and size, then decoded as a trial, and last read into a data URL,
 * which serves both as preview and as what is sent.
 */
import { type ChangeEvent, type SubmitEvent, useRef, useState } from 'react'
import { Icon, icons, LoadingText, translate, useDraft, useUiLanguage } from '../../core'
import { TalkBox } from './talk-box'

/**
 * Used twice: to narrow the file picker and to check what was chosen.
 */
const types = ['image/jpeg', 'image/png', 'image/webp']
/**
 * In bytes, 5 × 1,048,576 = 5,242,880; a file of exactly this size still passes.
 */
const largest = 5 * 2 ** 20

/**
 * Wraps the events of `FileReader` in a promise, so that `pick` can await it and catch its error.
 */
const readPicture = (file: File) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })

/** Where a private message is written. It keeps its own words, so that a key press draws this box alone. */
export function DirectWrite({
  person,
  maySend,
  online,
  placeholder,
  onSend,
  onError,
}: {
  person: string
  maySend: boolean
  online: boolean
  placeholder: string
  onSend(body: string, images: string[]): void
  onError(text: string): void
}) {
  useUiLanguage()
  const { words, write, forget } = useDraft(`chat ${person}`, { text: '' })
  const [picture, setPicture] = useState('')
  const [isReading, setReading] = useState(false)
  const box = useRef<HTMLTextAreaElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const body = words.text.trim()
  // Words or a picture are enough, but nothing goes out while a picture is still being read.
  const isReady = maySend && online && !isReading && (body !== '' || picture !== '')

  function submit(event: SubmitEvent) {
    event.preventDefault()
    // A form can be submitted without its button, so the button being disabled isn't enough.
    if (!isReady) return
    onSend(body, picture ? [picture] : [])
    // The box is emptied without waiting for a result; from `onSend` on, the message is the
    // caller's to keep.
    forget()
    setPicture('')
    box.current?.focus()
  }

  async function pick({ currentTarget }: ChangeEvent<HTMLInputElement>) {
    const file = currentTarget.files?.[0]
    // Emptied so that choosing the same file again counts as a change; `file` has been taken out
    // before.
    currentTarget.value = ''
    if (!file) return
    // `accept` is a hint to the picker, which may still let other files through.
    if (!types.includes(file.type) || file.size > largest) {
      return onError('请选择不超过5MB的JPG、PNG或WebP图片。')
    }
    setReading(true)
    onError('')
    try {
      const bitmap = await createImageBitmap(file) // whatever its name says, it may be no picture
      // The decoded pixels were needed just for the trial, so their memory is given back at once.
      bitmap.close()
      setPicture(await readPicture(file))
    } catch {
      onError('图片读取失败，请重新选择。')
    }
    // Reached after success and failure alike, as the error is caught above; otherwise the box
    // would stay locked.
    setReading(false)
  }

  return (
    <form className="talk-write" data-corner="" onSubmit={submit}>
      {picture && (
        <div className="talk-picked">
          <img src={picture} alt={translate('待发送图片')} />
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('移除图片')}
            onClick={() => {
              setPicture('')
              box.current?.focus()
            }}
          >
            <Icon of={icons.close} size={16} />
          </button>
        </div>
      )}
      {isReading && (
        <p className="talk-note" role="status">
          <LoadingText value={translate('正在读取图片…')} />
        </p>
      )}
      <input ref={input} type="file" accept={types.join()} hidden onChange={pick} />
      <button
        type="button"
        className="ui-icon-btn"
        aria-label={translate('发送图片')}
        disabled={!maySend || isReading}
        onClick={() => input.current?.click()}
      >
        <Icon of={icons.image} />
      </button>
      <TalkBox
        box={box}
        value={words.text}
        placeholder={placeholder}
        disabled={!maySend}
        isReady={body !== '' || picture !== ''}
        onChange={(text) => write({ text })}
      />
      <button type="submit" className="talk-send" aria-label={translate('发送私信')} disabled={!isReady}>
        <Icon of={icons.send} size={21} />
      </button>
    </form>
  )
}
