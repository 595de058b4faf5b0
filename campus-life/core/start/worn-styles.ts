function worn(link: HTMLLinkElement) {
  return new Promise<void>((resolve, reject) => {
    if (link.sheet) return resolve()
    if (link.hasAttribute('data-failed')) return reject(new Error(link.href))
    const ending = new AbortController()
    const timer = setTimeout(fail, 30_000)
    function fail() {
      clearTimeout(timer)
      ending.abort()
      reject(new Error(link.href))
    }
    function check() {
      if (!link.sheet) return // it was loaded, but isn't worn yet: the link loads once more as a style sheet
      clearTimeout(timer)
      ending.abort()
      resolve()
    }
    link.addEventListener('load', check, { signal: ending.signal })
    link.addEventListener('error', fail, { signal: ending.signal })
  })
}

/** Every sheet of the app is worn and the first frame was painted once. */
export async function waitForStyles() {
  await Promise.all([...document.querySelectorAll<HTMLLinkElement>('link[data-app-style]')].map(worn))
  await window.__quelmarisEntryPaint
}
