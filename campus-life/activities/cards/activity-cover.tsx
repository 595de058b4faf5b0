/*
 * Draws an activity's cover as a link, with its picture or, where there is none or it fails to
 * load, with the category, title and a line of text. The picture's proportions decide the shape of
 * the box. They are remembered outside the component once it has loaded, so a later mount can
 * start with the right shape.
 */
import { useState } from 'react'
import { useLocation } from 'react-router'
import { getImageAspectRatio, rememberImageAspectRatio } from '../../community'
import {
  type ActivityRecord,
  activityImageUrl,
  SharedMediaLink,
  translate,
  translateTemplate,
} from '../../core'
import { activityCoverAspect } from './cover-aspect'

export function ActivityCover({
  item: { id, title, subtitle, category, image, isDefaultCover },
  path,
  priority = false,
}: {
  item: ActivityRecord
  path: string
  /** Among the first that are seen. */
  priority?: boolean
}) {
  const { pathname, search } = useLocation()
  // Read only at mount: a caller that changes the picture has to give another key, or the old
  // ratio and state remain.
  const [ratio, setRatio] = useState(() => getImageAspectRatio(image))
  // A known ratio means that the picture has loaded before, so the loading look is skipped.
  const [state, setState] = useState<'loading' | 'loaded' | 'failed'>(ratio ? 'loaded' : 'loading')
  const aspect = activityCoverAspect(ratio, isDefaultCover)
  // Without a picture the state stays at loading, so the picture is tested as well. The text then
  // ends with the subtitle; after a failure it says that the cover is unavailable.
  const showsPicture = image && state !== 'failed'
  const names = [
    'activity-card-cover',
    image && state === 'loading' && 'is-loading',
    isDefaultCover && 'is-generated',
    !showsPicture && 'is-text',
  ]

  return (
    <SharedMediaLink
      className={names.filter(Boolean).join(' ')}
      to={path}
      state={{ from: pathname + search }}
      transitionKey={`activity:${id}`}
      data-shared-media={`activity:${id}`}
      data-cover-format={aspect.format}
      aria-label={translateTemplate`查看活动：${title}`}
      style={{ aspectRatio: aspect.ratio }}
    >
      {showsPicture ? (
        <img
          src={activityImageUrl(image)}
          alt={isDefaultCover ? translate('活动主题文字封面') : ''}
          loading={priority ? 'eager' : 'lazy'}
          fetchPriority={priority ? 'high' : 'auto'}
          decoding="async"
          onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
            // A picture of 1200 by 800 is remembered as 1.5, and the box takes its shape from that
            // on the next drawing.
            rememberImageAspectRatio(image, naturalWidth / naturalHeight)
            setRatio(naturalWidth / naturalHeight)
            setState('loaded')
          }}
          onError={() => setState('failed')}
        />
      ) : (
        <>
          <small>{translate(category)}</small>
          <b>{title}</b>
          <small>{translate(image ? '封面暂不可用' : subtitle)}</small>
        </>
      )}
    </SharedMediaLink>
  )
}
