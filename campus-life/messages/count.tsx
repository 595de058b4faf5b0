import { translateTemplate, useUiLanguage } from '../core'

/** How many wait to be read; nothing at 0. */
export function UnreadCount({ of: count }: { of: number }) {
  useUiLanguage()
  if (count <= 0) return null
  return (
    <b className="ui-count" role="img" aria-label={translateTemplate`${count} 条未读`}>
      {count > 99 ? '99+' : count}
    </b>
  )
}
