import { toUserFacingError } from '../api'
import { tx } from '../i18n'
import { userFacingErrorPanel } from '../ui'
import type { CheckinHost } from './checkin-host'

/** The one way in which the check-in says that something failed. */
export function apiFailureDialog(app: CheckinHost, error: unknown, title?: string) {
  const shown = toUserFacingError(error)
  app.showDialog({
    title: title ?? shown.title,
    contentHtml: userFacingErrorPanel(shown, { compact: true }) || undefined,
    buttons: [{ label: tx('我知道了', 'Got it'), action: 'dialog.close' }],
  })
}
