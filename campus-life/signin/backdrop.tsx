import { useEffect, useState } from 'react'
import { CAMPUS_LAKE_PHOTOS, NIGHT_LOGIN_PHOTOS } from '../../contracts/pictures'
import { isLoginNight } from '../core'

/** Day or night outside; looked up again while the page stays open. */
export function useLoginNight() {
  const [night, setNight] = useState(isLoginNight)
  useEffect(() => {
    const look = () => setNight(isLoginNight())
    const timer = setInterval(look, 30_000)
    window.addEventListener('focus', look)
    document.addEventListener('visibilitychange', look)
    return () => {
      clearInterval(timer)
      window.removeEventListener('focus', look)
      document.removeEventListener('visibilitychange', look)
    }
  }, [])
  return night
}

export type Photos = readonly { url: string; width: number }[]

/** The photograph that the entry page has asked for already, unless a page has one of its own. */
export function LoginBackdrop({ night, day = CAMPUS_LAKE_PHOTOS }: { night: boolean; day?: Photos }) {
  const photos: Photos = night ? NIGHT_LOGIN_PHOTOS : day
  return (
    <div className="auth-campus-backdrop" aria-hidden="true">
      <img
        src={photos.at(-1)!.url}
        srcSet={photos.map(({ url, width }) => `${url} ${width}w`).join(', ')}
        sizes={night ? '(max-width: 850px) 100vw, 100vh' : '(max-width: 850px) 178vh, 100vw'}
        alt=""
        fetchPriority="high"
        decoding="async"
        style={{ objectPosition: night ? '50% 68%' : '50% 50%' }}
      />
    </div>
  )
}
