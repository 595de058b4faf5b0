import type { App } from '../shell/contract'

export const CODE_MAX_LENGTH = 10
export const RESEND_COOLDOWN = 60

export const isCode = (code: string) => /^[0-9]{4,10}$/.test(code)

interface Cooldown {
  /** Whether the form that waits is the one on the page: nothing else may be touched. */
  isShown(): boolean
  tell(secondsLeft: number): void
  label(secondsLeft: number): string
  /** When the code was sent, if not just now. */
  sentAt?: number
}

/**
 * The wait before a code may be sent again. It goes by the clock: a page that rests in the background, while the
 * student reads the mail, is told the right time when it comes back.
 */
export function startCooldown(app: App, { isShown, tell, label, sentAt = Date.now() }: Cooldown) {
  const secondsLeft = () => Math.max(0, Math.ceil((sentAt - Date.now()) / 1000) + RESEND_COOLDOWN)
  tell(secondsLeft())
  const timer = setInterval(() => {
    const left = secondsLeft()
    tell(left)
    if (left === 0) clearInterval(timer)
    if (!isShown()) return
    if (left === 0) return app.render()
    const text = app._viewport?.querySelector('[data-cooldown]')
    if (text) text.textContent = label(left)
  }, 1000)
}
