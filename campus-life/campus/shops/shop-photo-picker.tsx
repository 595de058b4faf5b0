/*
 * Shows the chosen photographs and lets people add, remove or, with `cover`, put one first. The
 * list belongs to the owner: each change goes out as a new array through `onChange`. Files are
 * checked, made smaller and then added together, while `onBusy` tells the owner to hold back
 * sending.
 */
import type { ChangeEvent } from 'react'
import { useState } from 'react'
import { compressCommunityImage, Icon, icons, messageOf, translate, useUiLanguage } from '../../core'
import { withCover } from './rules'

const MOST = 9
/**
 * In bytes, compared with the file as chosen, before it is made smaller.
 */
const LARGEST = 20 * 1024 * 1024

interface Props {
  images: string[]
  onChange(images: string[]): void
  onError(text: string): void
  /** While photographs are made smaller, their owner waits. */
  onBusy(isBusy: boolean): void
  /** The first one is the cover, and any can become it. */
  cover?: boolean
}

export function ShopPhotoPicker({ images, onChange, onError, onBusy, cover = false }: Props) {
  useUiLanguage()
  const [isWorking, setWorking] = useState(false)
  // Keeps the own state, which disables the buttons, and that of the owner in step.
  const work = (isBusy: boolean) => {
    setWorking(isBusy)
    onBusy(isBusy)
  }

  async function add({ target }: ChangeEvent<HTMLInputElement>) {
    // Copied before the input is cleared, because clearing empties the file list too. The clearing
    // lets the same file be chosen again and still raise a change.
    const files = [...(target.files ?? [])]
    target.value = ''
    if (files.length === 0) return
    onError('')
    // The whole choice is taken or refused: with 7 photographs 2 more make 9 and pass, 3 more make
    // 10 and none is added.
    if (images.length + files.length > MOST || files.some(({ size }) => size > LARGEST)) {
      return onError('最多9张图片，单张不超过20MB。')
    }
    work(true)
    try {
      // The order of choosing is kept, and one failure adds none of them. `images` is from before
      // the wait, which works because removing, reordering and adding are disabled meanwhile.
      onChange([...images, ...(await Promise.all(files.map(compressCommunityImage)))])
    } catch (error) {
      onError(messageOf(error, '图片处理失败。'))
    } finally {
      work(false)
    }
  }

  // stays Chinese: pictures go by their number, as on the covers
  const names = { image: '图片', remove: '移除图片', first: '设为封面' }
  return (
    <ul className="shop-picker">
      {images.map((image, index) => (
        <li key={`${index} ${image.slice(-40)}`}>
          <img src={image} alt={`${names.image} ${index + 1}`} />
          {cover && index === 0 && <b>{translate('封面')}</b>}
          {cover && index > 0 && (
            <button
              type="button"
              className="shop-first"
              aria-label={`${names.first} ${index + 1}`}
              disabled={isWorking}
              onClick={() => onChange(withCover(images, index))}
            >
              {translate('设为封面')}
            </button>
          )}
          <button
            type="button"
            className="shop-drop"
            aria-label={`${names.remove} ${index + 1}`}
            disabled={isWorking}
            onClick={() => onChange(images.toSpliced(index, 1))}
          >
            <Icon of={icons.close} size={16} />
          </button>
        </li>
      ))}
      {images.length < MOST && (
        <li>
          <label className="shop-add">
            <Icon of={icons.image} />
            {translate(isWorking ? '处理中…' : '添加图片')}
            <input
              type="file"
              className="sr-only"
              accept="image/jpeg,image/png,image/webp"
              multiple
              disabled={isWorking}
              onChange={add}
            />
          </label>
        </li>
      )}
    </ul>
  )
}
