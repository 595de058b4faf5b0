/** Cards ask for a small version of the pictures that the backend keeps; every other address stays as it is. */
export function activityImageUrl(address: string): string {
  if (!/^\/api\/activity\/[^/?#]+\/image(?=[?#]|$)/.test(address)) return address
  const url = new URL(address, 'https://app.invalid')
  url.searchParams.set('width', '640')
  return url.pathname + url.search + url.hash
}
