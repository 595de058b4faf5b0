/** Where a notice leads, or why it leads nowhere. */
export interface NotificationTarget {
  status: 'available' | 'unavailable'
  path?: string
  reason?: string
}

export interface NoticeRoutes {
  'GET /api/notifications/:id/target': { answer: NotificationTarget }
}
