/** How a person came: in a browser, or in the phone app. */
export const USAGE_CLIENTS = ['desktop_web', 'mobile_web', 'ios_app', 'android_app', 'unknown'] as const
export type UsageClient = (typeof USAGE_CLIENTS)[number]

/** The days for which usage is kept, today included, and how many of them one report may span. */
export const USAGE_DAYS = { kept: 365, reported: 93 }

/** Today so far, yesterday, and the 7 and the 30 days that end today. */
export type UsageWindow = 'today' | 'yesterday' | 'wau' | 'mau'

/** Who used the app. Days are those of UTC+8, and nobody counts twice in a figure. */
export interface UserActivityReport {
  /** Without those of which nothing was collected. */
  metrics: Partial<Record<UsageWindow, number>>
  /** Whether the whole window was collected. */
  coverage: Record<UsageWindow, boolean>
  generatedAt: string
  collectionStartedAt: string
  start: string
  end: string
  /** Null, here and below, where nothing was collected. */
  rangeUsers: number | null
  /** Every day of the range, the oldest first. */
  trend: { date: string; users: number | null }[]
  clients: { client: UsageClient; users: number | null }[]
}

export interface UsageRoutes {
  'POST /api/usage/active': {
    body: { event: 'page' | 'interaction'; path: string; visible: true }
    answer: { day: string }
  }
  /** Both dates as "YYYY-MM-DD", both included. */
  'GET /api/admin/user-activity': { query: { start: string; end: string }; answer: UserActivityReport }
}
