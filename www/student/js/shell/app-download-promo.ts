let isShown = false

const isModalOpen = () => document.querySelector('dialog[open], [aria-modal="true"]') !== null

/** Offers the phone app once per page, where nothing else asks for attention. A load may still lead elsewhere. */
export function showAppBetaAnnouncement(screenKey: string, blocked = false, isLoading = false) {
  const { classList } = document.body
  const isEligible = !blocked && (screenKey === 'login' || screenKey === 'tab-dashboard')
  classList.toggle('app-beta-entry-hidden', !isEligible)
  if (isShown || !isEligible || isLoading) return
  if (!document.querySelector('.login-screen, .main-shell') || isModalOpen()) return
  isShown = true
  import('./app-beta-dialog')
    .then(({ openAppBetaDialog }) => {
      // Whoever has gone on meanwhile isn't interrupted there.
      isShown = !classList.contains('app-beta-entry-hidden') && !isModalOpen()
      if (isShown) openAppBetaDialog()
    })
    .catch(() => {})
}
