/*
 * Draws the list of photographs, the video and the tiles that add them, and passes each change to
 * the composer. Photographs can be reordered by dragging a tile, by pulling its grip or with the
 * two arrow buttons. All three ways end in `composer.moveImage(id, onto)`, and the new order comes
 * back through `note.images`. Apart from the id of the photograph being pulled, the sorting keeps
 * no state here.
 */
import { type DragEvent, type PointerEvent, type ReactNode, useRef } from 'react'
import { ErrorLine, Icon, icons, translate, translateTemplate } from '../../core'
import type { Composer, ComposerView } from './composer'
import { type ComposerImage, MOST_PHOTOS, PHOTO_TYPES } from './photos'
import { communityVideoUrl, VIDEO_TYPES } from './video'

interface Props {
  composer: Composer
  note: ComposerView
}

/** The photographs in their order, and the video. */
export function ComposerMedia({ composer, note }: Props) {
  const { images, video, videoId, isLocked } = note
  const sorting = useSorting(composer)
  return (
    <section className="composer-media" aria-label={translate('笔记媒体')}>
      <ul {...sorting.list}>
        {images.map((image, index) => (
          <Photo key={image.id} {...{ composer, note, image, index }} {...sorting.tile(image.id)}>
            <button
              type="button"
              className="composer-grip"
              aria-label={translateTemplate`拖动图片 ${index + 1} 排序`}
              disabled={isLocked}
              onPointerDown={(event) => sorting.grip(event, image.id)}
            >
              <Icon of={icons.grip} className="is-s" />
            </button>
          </Photo>
        ))}
        {images.length < MOST_PHOTOS && (
          <AddTile
            label="添加图片"
            note={`${images.length}/${MOST_PHOTOS}`}
            icon={icons.image}
            types={PHOTO_TYPES}
            isLocked={isLocked}
            multiple
            onChoose={composer.addImages}
          />
        )}
        {video || videoId ? (
          <Video composer={composer} note={note} />
        ) : (
          <AddTile
            label="添加视频"
            note={translate('最多1个')}
            icon={icons.camera}
            types={VIDEO_TYPES}
            isLocked={isLocked}
            onChoose={([file]) => file && composer.addVideo(file)}
          />
        )}
      </ul>
      <div>
        <p>{translate('最多9张图片、1个视频 · 第一张图片为封面，可拖动排序')}</p>
        <details>
          <summary>{translate('格式与大小限制')}</summary>
          <p>{translate('图片支持JPG、PNG、WebP，单张不超过20MB；视频支持MP4、WebM，最大50MB。')}</p>
        </details>
      </div>
    </section>
  )
}

/** Photographs are pulled by their tile, or by the grip where a finger would scroll. */
function useSorting(composer: Composer) {
  // The id of the photograph held by its grip, empty while none is held. A ref is enough, since
  // nothing drawn depends on it.
  const pulled = useRef('')

  // Runs on every pointer move, so the order changes during the pull and not at its end. The
  // captured pointer reports the list as its target, so the tile beneath has to be looked up by
  // coordinates.
  function pull(event: PointerEvent) {
    if (!pulled.current) return
    const under = document.elementFromPoint(event.clientX, event.clientY)
    const onto = under?.closest<HTMLElement>('[data-photo]')?.dataset.photo
    // Over a gap, the video or an add tile there is no `data-photo`, and the order stays as it is.
    if (onto) composer.moveImage(pulled.current, onto)
  }
  // Serves release, cancel and lost capture alike, so a pull also ends when the browser takes the
  // pointer away.
  const letGo = () => {
    pulled.current = ''
  }
  return {
    /** The list holds the pointer: a tile that changes its place would lose it. */
    list: { onPointerMove: pull, onPointerUp: letGo, onPointerCancel: letGo, onLostPointerCapture: letGo },
    grip(event: PointerEvent, id: string) {
      // Button 0 is the main mouse button, and also what a finger or pen reports on contact.
      if (event.button !== 0) return
      pulled.current = id
      event.currentTarget.closest('ul')?.setPointerCapture(event.pointerId)
    },
    // Spread onto each photograph's list item. `pull` reads `data-photo`; the handlers serve the
    // browser's own drag and drop.
    tile: (id: string) => ({
      'data-photo': id,
      onDragStart(event: DragEvent) {
        // The grip lies inside a draggable tile. If a native drag began during a pull, the browser
        // would cancel the pointer and end the pull.
        if (pulled.current) return event.preventDefault()
        event.dataTransfer.setData('text/plain', id)
        event.dataTransfer.effectAllowed = 'move'
      },
      // Elements refuse drops by default; without this `onDrop` would not be called.
      onDragOver: (event: DragEvent) => event.preventDefault(),
      onDrop(event: DragEvent) {
        event.preventDefault()
        // The id read here is the one `onDragStart` stored as plain text; the tile dropped on
        // supplies the target.
        composer.moveImage(event.dataTransfer.getData('text/plain'), id)
      },
    }),
  }
}

/**
 * Covers just the two statuses under which `Photo` looks up a text.
 */
const waiting = { queued: '等待处理', processing: '正在处理图片…' }

/**
 * `dragging` collects what `sorting.tile` returned and goes onto the list item. `children` is the
 * grip, drawn beside the arrow buttons.
 */
function Photo({
  composer,
  note: { images, isLocked },
  image,
  index,
  children,
  ...dragging
}: Props & { image: ComposerImage; index: number; children: ReactNode }) {
  const { id, status } = image
  const number = index + 1

  /** The button stays under the keyboard while its photograph travels. */
  function move(button: HTMLElement, step: number) {
    // The neighbour must exist: the buttons are disabled at both ends, so index 0 never gets step
    // -1. With three photographs, index 1 and step 1, the target is `images[2]`.
    composer.moveImage(id, images[index + step]!.id)
    // Waits a frame so that the new order and the buttons' new disabled states are drawn before
    // focus is set.
    requestAnimationFrame(() => {
      const buttons = [...(button.parentElement?.querySelectorAll('button') ?? [])]
      // Prefers the button that was pressed. If the photograph has just become the first, its back
      // button is disabled and can't hold focus, so the next enabled one in the group takes it.
      const next = [button as HTMLButtonElement, ...buttons].find(({ disabled }) => !disabled)
      next?.focus({ preventScroll: true })
    })
  }

  return (
    <li className={`composer-photo is-${status}`} draggable={!isLocked} {...dragging}>
      <img src={image.shown ?? image.src} alt={translateTemplate`待发布图片 ${number}`} draggable={false} />
      {index === 0 && status === 'ready' && <b>{translate('封面')}</b>}
      {(status === 'queued' || status === 'processing') && (
        <p role="status">
          {status === 'processing' && <span className="ui-wait" aria-hidden="true" />}
          <span>{translate(waiting[status])}</span>
        </p>
      )}
      {status === 'error' && (
        <p role="alert">
          <span>{translate(image.error)}</span>
          <button type="button" disabled={isLocked} onClick={() => composer.retryImage(id)}>
            {translate('重试')}
          </button>
        </p>
      )}
      <button
        type="button"
        className="composer-drop"
        aria-label={translateTemplate`移除第 ${number} 张图片`}
        disabled={isLocked}
        onClick={() => composer.removeImage(id)}
      >
        <Icon of={icons.close} className="is-s" />
      </button>
      <span className="composer-move">
        <button
          type="button"
          aria-label={translateTemplate`向前移动图片 ${number}`}
          disabled={isLocked || index === 0}
          onClick={(event) => move(event.currentTarget, -1)}
        >
          <Icon of={icons.back} className="is-s" />
        </button>
        <button
          type="button"
          aria-label={translateTemplate`向后移动图片 ${number}`}
          disabled={isLocked || index === images.length - 1}
          onClick={(event) => move(event.currentTarget, 1)}
        >
          <Icon of={icons.next} className="is-s" />
        </button>
        {children}
      </span>
    </li>
  )
}

function AddTile({
  label,
  note,
  icon,
  types,
  multiple,
  isLocked,
  onChoose,
}: {
  label: string
  /**
   * Shown as it is, unlike `label`, so the caller translates it where needed.
   */
  note: string
  icon: string
  /**
   * Joined with commas for `accept`. That only filters the picker; other files can still be chosen
   * there.
   */
  types: string[]
  multiple?: boolean
  isLocked: boolean
  onChoose(files: File[]): void
}) {
  const picker = useRef<HTMLInputElement>(null)
  return (
    <li className="composer-add">
      <button type="button" disabled={isLocked} onClick={() => picker.current?.click()}>
        <Icon of={icon} />
        <span>{translate(label)}</span>
        <small>{note}</small>
      </button>
      <input
        ref={picker}
        type="file"
        hidden
        accept={types.join()}
        multiple={multiple}
        onChange={({ target }) => {
          // Copied into an array first, because resetting the value below empties the input's own
          // file list.
          const files = [...(target.files ?? [])]
          target.value = '' // so the same file can be chosen again
          if (files.length > 0) onChoose(files)
        }}
      />
    </li>
  )
}

/**
 * Drawn only when `video` or `videoId` is set, which is what makes `videoId!` hold. A video chosen
 * in this editor comes before the stored one.
 */
function Video({ composer, note }: Props) {
  const { video, videoId, videoFailed, images, isLocked } = note
  // The first photograph that is ready, not simply the first: while number one is still
  // processing, number two serves as the poster. With none ready there is no poster.
  const cover = images.find(({ status }) => status === 'ready')
  return (
    <li className="composer-video">
      {/* biome-ignore lint/a11y/useMediaCaption: members upload their videos without captions */}
      <video
        src={video?.src ?? communityVideoUrl(videoId!)}
        poster={cover && (cover.shown ?? cover.src)}
        controls
        playsInline
        preload="metadata"
        aria-label={translate('待发布视频')}
        onError={composer.failVideo}
      />
      <div>
        <b>{translate('视频')}</b>
        {videoFailed && <p>{translate('视频预览暂不可用，可移除后重新选择。')}</p>}
        {video?.status === 'uploading' && (
          <Uploading progress={video.progress} onCancel={composer.cancelUpload} />
        )}
        {video?.status === 'error' && (
          <>
            <ErrorLine text={video.error || '视频上传失败，请重试。'} />
            <button type="button" disabled={isLocked} onClick={composer.retryVideo}>
              {translate('重试上传')}
            </button>
          </>
        )}
      </div>
      <button
        type="button"
        className="ui-icon-btn"
        aria-label={translate('移除视频')}
        disabled={isLocked}
        onClick={composer.removeVideo}
      >
        <Icon of={icons.close} />
      </button>
    </li>
  )
}

/**
 * At 100 the file is sent but the upload isn't confirmed, so the text changes: 99 shows the
 * percentage, 100 shows that confirmation is awaited. Cancelling stays possible in both.
 */
const Uploading = ({ progress, onCancel }: { progress: number; onCancel(): void }) => (
  <>
    <p role="status">
      {progress < 100 ? `${translate('正在上传视频')} ${progress}%` : translate('上传完成，正在确认…')}
    </p>
    <progress aria-label={translate('视频上传进度')} max={100} value={progress} />
    <button type="button" onClick={onCancel}>
      {translate('取消上传')}
    </button>
  </>
)
