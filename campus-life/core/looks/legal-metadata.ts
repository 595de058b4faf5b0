import { settings } from '../../../settings'

/** Version and dates of the privacy policy and the user agreement, and who stands behind them. */
export const legalMetadata = {
  version: '2026-11-08',
  // stays Chinese: its English stands below
  dateZh: '2026年11月8日',
  dateEn: '8 November 2026',
  operator: settings.operator.name,
  contact: settings.operator.mail,
} as const
