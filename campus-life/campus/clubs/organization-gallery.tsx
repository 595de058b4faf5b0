// stays Chinese: this page speaks Chinese in both languages
import { useState } from 'react'
import { Icon, icons, TrappedModal } from '../../core'
import { galleryOf, type OrganizationRecord } from './organizations'
import { PhotoSourceCaption } from './photo-source-caption'

/** The photographs of a club, one at a time. */
export function OrganizationGallery({ organization }: { organization: OrganizationRecord }) {
  const { id, name } = organization
  // The main photograph comes first and no image appears twice, so the address can serve as key in
  // the strip below.
  const photos = galleryOf(organization)
  const [index, setIndex] = useState(0)
  // Holds the address of the image that failed, not a flag: the note shows only while that very
  // image is the current one.
  const [failed, setFailed] = useState('')
  const [enlarged, setEnlarged] = useState(false)
  // The list builds the same text for its covers and links; both sides have to agree for a cover
  // and this photograph to count as one.
  const shared = `organization:${id}`
  // Should the list become shorter than the index, the first photograph is shown; undefined is
  // left only for an empty list.
  const photo = photos[index] ?? photos[0]

  // Stands after all the hooks, so their order is the same with and without photographs.
  if (!photo) {
    return (
      <div className="club-gallery">
        <div className="club-photo is-none" data-shared-target={shared}>
          <b>{name}</b>
          资料中暂缺可展示的风采照片。
        </div>
      </div>
    )
  }

  const { image, source } = photo
  // An empty caption counts as none, so the name of the club takes its place.
  const caption = source?.caption || name
  const alt = source?.caption || `${name} 资料配图`
  // Goes round at both ends: with 3 photographs, -1 becomes (−1 + 3) % 3 = 2, and 3 becomes 0.
  // Adding the length first matters, as % keeps the sign in JavaScript. Forgetting the failure
  // lets an image be tried again when one returns to it.
  const show = (next: number) => {
    setIndex((next + photos.length) % photos.length)
    setFailed('')
  }
  // The arrows and the strip appear only from two photographs on. The strip's small images have an
  // empty alt because their buttons already carry a label. The viewer stands outside the large
  // button, so clicks in it don't count as clicks on that button, and it is mounted only while
  // enlarged.
  return (
    <div className="club-gallery">
      <button
        type="button"
        className="club-photo"
        data-shared-target={shared}
        aria-label={`放大查看：${caption}`}
        onClick={() => setEnlarged(true)}
      >
        {failed === image ? (
          <span>图片暂不可用</span>
        ) : (
          <img src={image} alt={alt} onError={() => setFailed(image)} />
        )}
        <Icon of={icons.expand} size={18} />
      </button>
      {source && <PhotoSourceCaption source={source} />}
      {photos.length > 1 && (
        <>
          <div className="club-turn">
            <button
              type="button"
              className="ui-icon-btn"
              aria-label="上一张社团图片"
              onClick={() => show(index - 1)}
            >
              <Icon of={icons.back} size={18} />
            </button>
            <span aria-live="polite">
              {index + 1} / {photos.length}
            </span>
            <button
              type="button"
              className="ui-icon-btn"
              aria-label="下一张社团图片"
              onClick={() => show(index + 1)}
            >
              <Icon of={icons.next} size={18} />
            </button>
          </div>
          <div className="club-strip" role="group" aria-label="社团图片集">
            {photos.map((one, place) => (
              <button
                key={one.image}
                type="button"
                aria-label={`查看第${place + 1}张社团图片`}
                aria-pressed={place === index}
                onClick={() => show(place)}
              >
                <img src={one.image} alt="" loading="lazy" />
              </button>
            ))}
          </div>
        </>
      )}
      {enlarged && (
        <TrappedModal
          className="club-viewer"
          title={caption}
          gesture={false}
          onClose={() => setEnlarged(false)}
        >
          <div className="ui-sheet-body">
            <img src={image} alt={alt} />
            {source && <PhotoSourceCaption source={source} />}
          </div>
        </TrappedModal>
      )}
    </div>
  )
}
