/** The phone app shows these pages and listens to links of its own scheme. */
export const phoneShell = {
  /** Other browsers may answer such a link with an error page, so they never get one unasked. */
  isAround: () => typeof window.__androidSystemDark === 'boolean' || /; wv\)/.test(navigator.userAgent),
  open(address: string) {
    location.href = address
  },
}

/** False when there is nobody to tell. */
export function tellShell(message: string) {
  const isAround = phoneShell.isAround()
  if (isAround) phoneShell.open(`kolu-app://${message}`)
  return isAround
}

export const isElement = (node: unknown): node is Element => node instanceof Element

/** Whether one of these nodes is such an element or holds one. */
export const holds = (nodes: Iterable<Node>, selector: string) =>
  [...nodes].some((node) => isElement(node) && (node.matches(selector) || node.querySelector(selector)))
