/*
 * Lets somebody pick a picture, move and zoom it, and hands the result to `onSave` as a string:
 * the key of a preset or a data URL. `useCropPicture` holds the decoded picture, while zoom and
 * position live here. `cropRect` turns them into one source rectangle, which goes both to
 * `CropBox` and to `encode`. Loading and saving both run through `take`, so one `busy` locks the
 * controls for either.
 */
import { type ChangeEvent, type CSSProperties, useEffect, useState } from 'react'
import { TrappedModal } from '../layers/modal'
import { ErrorLine } from '../looks/feedback'
import { Icon } from '../looks/icon'
import { image as imageIcon } from '../looks/paths'
import { useUiLanguage } from '../looks/use-device-preferences'
import { translate } from '../words/language'
import { COVER_PRESETS, resolveCoverImage } from './cover-presets'
import { CropBox } from './crop-box'
import { cropRect } from './crop-rect'
import { type CropPicture, useCropPicture } from './use-crop-picture'
import './image-crop-editor.css'

const FILE_TYPES = ['image/jpeg', 'image/png', 'image/webp']
/**
 * 5,242,880 bytes, and a file of exactly that size still passes. The notes and the error below
 * name the limit in words, so they change with it.
 */
const MOST_BYTES = 5 * 1024 * 1024
/**
 * Fractions of the way across and down. `save` compares with 0.5 itself, so another centre has to
 * be changed there too.
 */
const CENTRE = { x: 0.5, y: 0.5 }

const COVER_WORDS = {
  title: '自定义封面',
  box: '拖动调整封面位置',
  preview: '封面预览',
  zoom: '封面缩放',
  file: '选择封面图片',
  note: '支持 JPG、PNG、WebP，最大 5 MB。保存后生效。',
  save: '保存封面',
}
/**
 * The keys are the values of `variant`, plus `deferredCover`, which is chosen when the component
 * draws.
 */
const WORDS = {
  cover: COVER_WORDS,
  /** For a form that is saved later. */
  deferredCover: {
    ...COVER_WORDS,
    note: '支持 JPG、PNG、WebP，最大 5 MB。裁剪后点击使用此封面。',
    save: '使用此封面',
  },
  avatar: {
    title: '裁剪头像',
    box: '拖动调整头像位置',
    preview: '头像裁剪预览',
    zoom: '头像缩放',
    file: '选择头像图片',
    note: '拖动和缩放调整圆形头像；确认后点击资料页保存。',
    save: '使用此头像',
  },
}

export interface ImageCropEditorProps {
  /** A stored cover: an image of its own, the key of a preset, or nothing. */
  initial: string
  /** Width over height. */
  aspect?: number
  /** The result goes into a form that is saved later. */
  deferred?: boolean
  presets?: boolean
  variant?: 'cover' | 'avatar'
  /** Opened at once. */
  file?: File
  /**
   * Called when the dialog is closed, but not while something is loading or being saved, and not
   * after a save.
   */
  onClose: () => void
  /** Closes the editor itself when it is done; the message of an error is shown. */
  onSave: (value: string) => Promise<void> | void
}

export function ImageCropEditor({
  initial,
  aspect = 3.2,
  deferred = false,
  presets = true,
  variant = 'cover',
  file,
  onClose,
  onSave,
}: ImageCropEditorProps) {
  useUiLanguage()
  // `deferred` changes the words of a cover alone; an avatar has the same words either way.
  const words = WORDS[variant === 'cover' && deferred ? 'deferredCover' : variant]
  const { picture, busy, error, setError, take, loadFile, loadAddress, loadPreset } = useCropPicture()
  const [zoom, setZoom] = useState(1)
  const [position, setPosition] = useState(CENTRE)

  useEffect(() => {
    // A given file goes before `initial`. Without presets, a stored data URL is opened so that it
    // can be cropped again. The load functions keep their identity between renders; if they
    // didn't, this effect would load the picture again after each one.
    if (file) loadFile(file)
    else if (!presets && initial.startsWith('data:image/')) loadAddress(initial)
  }, [initial, presets, file, loadFile, loadAddress])

  const [shown, setShown] = useState<CropPicture | null>(null)
  // Set while rendering, not in an effect: React then draws anew before anything reaches the page,
  // so a new picture isn't seen with the old zoom. The comparison ends the loop. It goes by
  // identity, so choosing the same preset again also resets zoom and position.
  if (shown !== picture) {
    setShown(picture)
    setZoom(1)
    setPosition(CENTRE)
  }

  const { width = 0, height = 0 } = picture?.bitmap ?? {}
  // Until a picture is there this runs with a width and height of 0, which `cropRect` has to bear.
  const part = cropRect(width, height, aspect, zoom, position.x, position.y)

  function upload({ target }: ChangeEvent<HTMLInputElement>) {
    // Taken before the input is emptied, since that empties its list of files as well.
    const chosen = target.files?.[0]
    target.value = '' // so that the same file can be chosen again
    if (!chosen || busy) return
    // Checked here too, because `accept` is just a hint to the file dialog. A refused file starts
    // no turn, so the picture that is already there stays.
    if (!FILE_TYPES.includes(chosen.type) || chosen.size > MOST_BYTES) {
      setError('请选择不超过 5 MB 的 JPG、PNG 或 WebP 图片。')
    } else loadFile(chosen)
  }

  // The key has to be in `COVER_PRESETS`. The reset button passes `lakeside`, so that entry must
  // stay, or resetting ends in an error message.
  function choosePreset(key: string) {
    if (!busy) loadPreset(key)
  }

  // `encode` runs inside `take`, so what it throws is shown in the editor like a failed request.
  // If `onSave` closes the editor, the hook's cleanup ends the turn and no state is set
  // afterwards.
  const save = () =>
    picture &&
    !busy &&
    take(async () => {
      // Values count here, not history: a preset zoomed to 1.2 and back to 1 is saved as its key
      // again, while one at 1.01 becomes an image of its own. An uploaded picture has no preset
      // and is encoded even when untouched.
      const isUntouched = zoom === 1 && position.x === 0.5 && position.y === 0.5
      await onSave(picture.preset && isUntouched ? picture.preset : encode(picture, part, aspect, variant))
    }, '封面保存失败，请重试。')

  return (
    <TrappedModal title={words.title} className="image-crop" onClose={() => !busy && onClose()}>
      <div className="ui-sheet-body">
        <CropBox
          picture={picture}
          part={part}
          aspect={aspect}
          round={variant === 'avatar'}
          words={words}
          busy={busy}
          onMove={setPosition}
        >
          {presets || initial ? (
            <img className="crop-current" src={resolveCoverImage(initial)} alt={translate('当前封面')} />
          ) : (
            <p>{translate('选择图片后预览裁剪效果')}</p>
          )}
        </CropBox>
        <p className="crop-hint">{translate(hintOf(Boolean(picture), presets))}</p>

        {presets && (
          <div className="crop-presets" role="group" aria-label={translate('原始封面')}>
            <h3>{translate('原始封面')}</h3>
            {COVER_PRESETS.map(({ key, label, picture: source }) => (
              <button
                key={key}
                type="button"
                aria-pressed={picture ? picture.preset === key : key === initial}
                aria-label={translate(label)}
                disabled={busy}
                onClick={() => choosePreset(key)}
              >
                <img src={source} alt="" />
                <span>{translate(label)}</span>
              </button>
            ))}
          </div>
        )}

        {picture && (
          <label className="crop-zoom">
            <span>{translate('缩放')}</span>
            <input
              className="ui-range"
              type="range"
              min={1}
              max={3}
              step={0.01}
              value={zoom}
              aria-label={translate(words.zoom)}
              disabled={busy}
              style={{ '--at': `${(zoom - 1) * 50}%` } as CSSProperties}
              onChange={(event) => setZoom(Number(event.target.value))}
            />
            <output className="ui-num">{Math.round(zoom * 100)}%</output>
          </label>
        )}

        <label className="ui-btn crop-file">
          <Icon of={imageIcon} />
          {translate(busy ? '处理中…' : picture ? '重新选择图片' : '上传自己的图片')}
          <input
            type="file"
            className="sr-only"
            accept={FILE_TYPES.join()}
            aria-label={translate(words.file)}
            disabled={busy}
            onChange={upload}
          />
        </label>
        <p className="crop-note">{translate(words.note)}</p>
        <ErrorLine text={error} />
      </div>
      <div className="ui-sheet-foot">
        {presets && (
          <button type="button" className="ui-btn" disabled={busy} onClick={() => choosePreset('lakeside')}>
            {translate('重置封面')}
          </button>
        )}
        <button
          type="button"
          className="ui-btn is-primary ui-grow"
          disabled={busy || !picture}
          onClick={save}
        >
          {translate(busy ? '处理中…' : words.save)}
        </button>
      </div>
    </TrappedModal>
  )
}

function hintOf(hasPicture: boolean, presets: boolean) {
  if (hasPicture) return '拖动图片调整位置，也可用方向键微调。'
  return presets ? '选择原始封面，或上传自己的图片。' : '上传图片后可拖动、缩放，调整封面位置。'
}

/**
 * The size of the result doesn't depend on the source: a cover at 3.2 becomes 1600 by 500. An
 * avatar is 512 wide and needs an `aspect` of 1 from its caller to be square, as the default of
 * 3.2 would make it 160 high.
 */
function encode(
  { bitmap }: CropPicture,
  { sx, sy, sw, sh }: ReturnType<typeof cropRect>,
  aspect: number,
  variant: 'cover' | 'avatar',
) {
  const canvas = document.createElement('canvas')
  canvas.width = variant === 'avatar' ? 512 : 1600
  canvas.height = Math.round(canvas.width / aspect)
  const surface = canvas.getContext('2d')
  if (!surface) throw new Error('图片无法读取')
  // Stretches the part over the whole canvas, so `sw` to `sh` has to have the ratio `aspect`, or
  // the picture is distorted.
  surface.drawImage(bitmap, sx, sy, sw, sh, 0, 0, canvas.width, canvas.height)
  // A browser that can't write WebP gives a PNG here instead, so the type in the data URL may
  // differ.
  return canvas.toDataURL('image/webp', 0.85)
}
