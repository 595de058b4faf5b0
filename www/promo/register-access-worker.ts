/** Keeps the page's scripts and styles for bad moments, on the product's own hosts only. */
export function registerAccessWorker(hosts: string[]) {
  if (!hosts.includes(location.hostname)) return
  addEventListener(
    'load',
    () => {
      const options: RegistrationOptions = { scope: '/', updateViaCache: 'none' }
      navigator.serviceWorker?.register('/access-worker.js', options).catch(() => {})
    },
    { once: true },
  )
}
