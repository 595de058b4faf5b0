import { lazyComponent } from '../core'

/** With it operators write to chosen students. */
export const NotificationCenter = lazyComponent(
  async () => (await import('./operators/notification-center')).NotificationCenter,
)
