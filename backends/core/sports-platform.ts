import { settings } from '../../settings'

/**
 * The sports platform's origin for a page on `host`. While none is set, this machine's other name stands for it:
 * a real second origin without a second server.
 */
export function sportsOriginFor(host = '') {
  if (settings.sports.origin) return settings.sports.origin
  const port = /:\d+$/.exec(host)?.[0] ?? ''
  return `http://${host.startsWith('127.0.0.1') ? 'localhost' : '127.0.0.1'}${port}`
}
