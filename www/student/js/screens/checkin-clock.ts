import type { CheckinHost } from '../checkin/checkin-host'

export function checkinTick(_app: CheckinHost) {}
