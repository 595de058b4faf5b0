import { useEffect, useRef, useState } from 'react'
import { loadPrivateImage } from '../data/app-stores'
import { Icon } from '../looks/icon'
import { check } from '../looks/paths'
import { translate } from '../words/language'
import { isOfficialAccount } from './official-accounts'
import './avatar.css'

/** A person's picture, or the first character of the name on a quiet ground that is always the same for them. */
export function Avatar({
  name,
  avatar,
  className,
  personId,
}: {
  name: string
  avatar?: string | null
  /** A size, for instance `is-s`. */
  className?: string
  personId?: string
}) {
  const element = useRef<HTMLSpanElement>(null)
  const [isNear, setNear] = useState(false)
  const source = usePrivateImage(isNear && avatar ? avatar : '')
  const isOfficial = isOfficialAccount(personId)

  // Most people have no picture: in a long list their letters needn't be watched nor drawn twice.
  const hasPicture = Boolean(avatar)
  useEffect(() => {
    if (!hasPicture) return
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return
        setNear(true)
        observer.disconnect()
      },
      { rootMargin: '100px' },
    )
    if (element.current) observer.observe(element.current)
    return () => observer.disconnect()
  }, [hasPicture])

  const names = ['ui-avatar v2-display-avatar', isOfficial && 'is-official', className].filter(Boolean)
  return (
    <span
      ref={element}
      className={names.join(' ')}
      data-tone={toneOf(personId || name)}
      aria-hidden={isOfficial ? undefined : true}
    >
      {avatar ? <img src={source} alt="" loading="eager" decoding="async" /> : [...name][0]}
      {isOfficial && (
        <span
          className="v2-official-badge"
          role="img"
          aria-label={translate('官方认证')}
          title={translate('官方认证')}
        >
          <Icon of={check} size={10} />
        </span>
      )}
    </span>
  )
}

const toneOf = (text: string) => 1 + ([...text].reduce((sum, one) => sum + one.charCodeAt(0), 0) % 3)

/** Pictures of the community need the session; until one has come there is no address. */
function usePrivateImage(url: string) {
  const [loaded, setLoaded] = useState<{ url: string; source: string } | null>(null)
  useEffect(() => {
    if (!url) return
    let isCurrent = true
    const { promise, release } = loadPrivateImage(url)
    promise
      .catch(() => url)
      .then((source) => {
        if (isCurrent) setLoaded({ url, source })
      })
    return () => {
      isCurrent = false
      release()
    }
  }, [url])
  return url && loaded?.url === url ? loaded.source : undefined
}
