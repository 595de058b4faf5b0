import type { ReactNode } from 'react'
import { settings } from '../../../settings'
import { translate } from '../../core'

/** The platform's own page, which is for teachers. A setting that no link should follow leads nowhere. */
export function sportsPlatformLink(role: string, address: string = settings.sportsTeacherAdminAddress) {
  const text = address.trim()
  if (role !== 'teacher' || !URL.canParse(text)) return
  const { protocol, username, password, href } = new URL(text)
  return /^https?:$/.test(protocol) && !username && !password ? href : undefined
}

/** Opens beside the console. Whoever has no page there is told why the link does nothing. */
export function PlatformLink({
  role,
  className,
  children,
}: {
  role: string
  className?: string
  children: ReactNode
}) {
  const href = sportsPlatformLink(role)
  return href ? (
    <a
      className={className}
      href={href}
      target="_blank"
      rel="noopener noreferrer"
      title={translate('打开独立体育平台')}
    >
      {children}
    </a>
  ) : (
    // biome-ignore lint/a11y/useValidAnchor: a link that has nowhere to lead says so
    <a className={className} role="link" aria-disabled="true" title={translate('体育平台入口待部署配置')}>
      {children}
    </a>
  )
}
