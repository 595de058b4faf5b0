import type { MouseEvent } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useUiLanguage } from '../looks/use-device-preferences'
import { opensElsewhere } from '../moving/opens-elsewhere'
import { translate } from '../words/language'
import { renderEntryFrameHtml } from './entry-markup'
import { HOME_PHOTO, HOME_PHOTO_AVIF_SRCSET, HOME_PHOTO_SIZES, HOME_PHOTO_SRCSET } from './home-photo'

interface Props {
  embedded?: boolean
  pending?: boolean
  error?: string
  onRetry?(): void
}

export const homePhoto = {
  photo: HOME_PHOTO.url,
  srcset: HOME_PHOTO_SRCSET,
  avif: HOME_PHOTO_AVIF_SRCSET,
  sizes: HOME_PHOTO_SIZES,
}

/** The same frame that the entry page painted, while the app still waits. */
export function EntryFrame({ embedded = false, error, pending = !error, onRetry }: Props) {
  const language = useUiLanguage()
  const { pathname, search } = useLocation()
  const navigate = useNavigate()

  function follow(event: MouseEvent) {
    const link = (event.target as Element).closest<HTMLElement>('[data-entry-route]')
    if (!link || opensElsewhere(event)) return
    event.preventDefault()
    navigate(link.dataset.entryRoute!)
  }

  const html = renderEntryFrameHtml(pathname, { embedded, language, pending, search, ...homePhoto })
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the links inside it take part in the app's navigation */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: a link pressed by keyboard clicks too */}
      {/* biome-ignore lint/security/noDangerouslySetInnerHtml: the frame is text of this build alone */}
      <div onClick={follow} dangerouslySetInnerHTML={{ __html: html }} />
      {error && (
        <div className="entry-shell entry-error" role="alert">
          <span>{translate(error)}</span>
          <button type="button" onClick={onRetry}>
            {translate('重试')}
          </button>
        </div>
      )}
    </>
  )
}
