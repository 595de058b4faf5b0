import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'

/** Opens the camera of the phone; what it brings becomes a draft. */
export const openCapture = (_app: CheckinHost, _mode: 'photo' | 'video') => {}

export const captureActions: CheckinActions = {}
