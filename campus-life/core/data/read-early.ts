/** A question asked before the app's own client is there; it takes the raw answer over. */
export function readEarly(path: string, { signal }: AbortController, priority: RequestPriority = 'high') {
  const response = fetch(path, {
    credentials: 'same-origin',
    cache: 'no-store',
    headers: { Accept: 'application/json' },
    signal,
    priority,
  })
  response.catch(() => {}) // whoever takes it hears of the failure
  return response
}
