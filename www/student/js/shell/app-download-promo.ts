let isShown = false

/** Offers the phone app once per page, where nothing else asks for attention. */
export function showAppBetaAnnouncement(screenKey: string, blocked = false) {
  const isEligible = !blocked && (screenKey === 'login' || screenKey === 'tab-dashboard')
  document.body.classList.toggle('app-beta-entry-hidden', !isEligible)
  if (isShown || !isEligible || !document.querySelector('.login-screen, .main-shell')) return
  if (document.querySelector('dialog[open], [aria-modal="true"]')) return
  isShown = true
  import('./app-beta-dialog').then(({ openAppBetaDialog }) => openAppBetaDialog()).catch(() => {})
}
