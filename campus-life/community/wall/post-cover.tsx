import { type CSSProperties, useState } from 'react'
import type { CommunityPost } from '../../../contracts/community'
import { Icon, icons, translate } from '../../core'
import { getCoverRatio, rememberPicture } from './aspect-ratios'
import { placeholderRatio } from './columns'
import { postImages } from './post-images'

/** How many lines of words have room in a cover of these proportions. */
const linesIn: Record<number, number> = { 0.75: 6, 0.8: 5, 1: 4, 1.25: 3 }

/** More than any cover can show. */
const mostLetters = 400

/** The face of a card: a picture, or the first words. Its size is known before the picture. */
export function PostCover({ post, photoIndex }: { post: CommunityPost; photoIndex: number }) {
  const images = postImages(post)
  const image = images[Math.min(photoIndex, images.length - 1)]
  const [failed, setFailed] = useState<string>()
  const showsPicture = image && image !== failed
  const ratio = placeholderRatio(post.id)
  return (
    <span
      className={`post-cover${showsPicture ? '' : ' is-text'}`}
      data-shared-media={`post:${post.id}`}
      data-tone={showsPicture ? undefined : toneOf(post.id)}
      style={{ aspectRatio: ratio, '--lines': linesIn[ratio] } as CSSProperties}
    >
      {showsPicture ? (
        <Picture key={image} src={image} onError={() => setFailed(image)} />
      ) : (
        <>
          <small>{translate(post.board)}</small>
          <span>{post.body.slice(0, mostLetters)}</span>
          {image && <small>{translate('封面暂不可用')}</small>}
        </>
      )}
      {post.videoUrl ? (
        <i className="post-mark">
          <Icon of={icons.play} />
          {translate('视频')}
        </i>
      ) : (
        images.length > 1 && (
          <i className="post-mark">
            <Icon of={icons.copy} />
          </i>
        )
      )}
    </span>
  )
}

/** It shows itself when it has come: drawing the card anew for that would double the work of scrolling. */
function Picture({ src, onError }: { src: string; onError(): void }) {
  const [isNew] = useState(() => getCoverRatio(src) === undefined)
  return (
    <img
      src={src}
      alt=""
      loading="lazy"
      decoding="async"
      data-loading={isNew || undefined}
      onLoad={({ currentTarget }) => {
        rememberPicture(src, currentTarget)
        delete currentTarget.dataset.loading
      }}
      onError={onError}
    />
  )
}

const toneOf = (id: string) => 1 + ([...id].reduce((sum, one) => sum + one.charCodeAt(0), 0) % 3)
