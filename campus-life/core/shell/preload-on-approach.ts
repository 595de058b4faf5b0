import type { SyntheticEvent } from 'react'
import { portalRoleOfHost, toAppPath } from '../moving/portal'
import { preloadRoute } from './preload-route'

function preload({ target }: SyntheticEvent) {
  const link = (target as Element).closest<HTMLAnchorElement>('a[href]')
  if (link?.origin !== location.origin) return
  preloadRoute(toAppPath(link.pathname, portalRoleOfHost(link.hostname)), true)
}

/** Spread over a layout: its links load their screens when a pointer, a finger or the focus comes near. */
export const preloadOnApproach = { onPointerOver: preload, onFocus: preload, onTouchStart: preload }
