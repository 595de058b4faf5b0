import type { AnchorHTMLAttributes, MouseEventHandler, ReactNode } from 'react'
import { portalHref } from '../moving/portal'

/**
 * The address that a link out of the page may lead to: a website, or a path of this site. Addresses come from
 * people and other services, so anything else (`javascript:`, another site behind two slashes) is none.
 */
export function outwardAddress(address: string | null | undefined) {
  const text = address?.trim() ?? ''
  if (!/^(\/|https?:\/\/)/i.test(text) || !URL.canParse(text, location.origin)) return
  const url = new URL(text, location.origin)
  if (!text.startsWith('/')) return url.href
  return url.origin === location.origin ? portalHref(text) : undefined
}

/** Opens beside the app, which stays as it is. Without a usable address there is no link. */
export function OutwardLink({
  to,
  ...link
}: {
  to: string | null | undefined
  className?: string
  onClick?: MouseEventHandler
  children: ReactNode
} & Pick<AnchorHTMLAttributes<HTMLAnchorElement>, 'aria-label' | 'title' | 'id'>) {
  const href = outwardAddress(to)
  return href ? <a {...link} href={href} target="_blank" rel="noreferrer" /> : null
}
