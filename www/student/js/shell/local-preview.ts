/**
 * Decides whether the account-free preview is available, from the configured environment and the
 * host name, and separately whether the page's query asks for it.
 */
export const LOCAL_PREVIEW_ACCOUNT_ID = 'LOCAL-REVIEW-STUDENT'
export const LOCAL_PREVIEW_SESSION_KIND = 'local-preview'

export const isLoopback = (hostname: string) =>
  ['localhost', '127.0.0.1', '::1', '[::1]'].includes(hostname.toLowerCase())

/** Developers may look at every screen without an account; no public host offers it. */
export function localPreviewEnabled(
  config = globalThis.__KOLU_PUBLIC_CONFIG__,
  hostname = globalThis.location?.hostname ?? '',
) {
  const environment = String(config?.appEnv ?? '').toLowerCase()
  if (environment === 'local') return true
  // A missing appEnv becomes '' and passes on localhost only; 'production' fails even there.
  return isLoopback(hostname) && ['', 'unknown', 'development', 'test'].includes(environment)
}

export function localPreviewRequested(search = globalThis.location?.search ?? '') {
  const parameters = new URLSearchParams(search)
  return ['preview', 'mock'].some((name) => parameters.get(name)?.trim().toLowerCase() === 'student')
}
