/** Cards mark their picture as media, detail pages mark theirs as target; the key says which belong together. */
export type SharedMark = 'media' | 'target'

const attributes = {
  media: 'data-shared-media',
  target: 'data-shared-target',
  trigger: 'data-shared-trigger',
}

/** Keys come from addresses, so they are compared as text and never become part of a selector. */
export function markedElements(mark: keyof typeof attributes, key: string, within: ParentNode = document) {
  const name = attributes[mark]
  return [...within.querySelectorAll<HTMLElement>(`[${name}]`)].filter(
    (element) => element.getAttribute(name) === key,
  )
}

export const hasBox = (element: Element | undefined | null): element is HTMLElement => {
  const box = element?.getBoundingClientRect()
  return !!box && box.width > 0 && box.height > 0
}

function isInView(element: Element) {
  const { top, bottom, left, right } = element.getBoundingClientRect()
  return hasBox(element) && bottom > 0 && right > 0 && top < innerHeight && left < innerWidth
}

export function visibleSharedElement(mark: SharedMark, key: string) {
  const marked = markedElements(mark, key)
  return marked.find(isInView) ?? marked[0]
}

export const surfaceOf = (element: Element) =>
  element.closest<HTMLElement>(
    '.note-detail, .coffee-schedule, .own-profile-editor, .shop-detail, .campus-explore-panel',
  )

/** Puts the focus back on the link that opened the page. */
export function focusCard(destination: HTMLElement | undefined, key: string) {
  const card =
    destination?.closest<HTMLElement>('a, button, [role="button"]') ??
    markedElements('trigger', key)[0] ??
    destination
  card?.focus({ preventScroll: true })
}

export const scrollAtOnce = (top: number) => scrollTo({ top, behavior: 'instant' })

export function reducesMotion() {
  return (
    document.documentElement.dataset.uiMotion === 'reduce' ||
    matchMedia('(prefers-reduced-motion: reduce)').matches
  )
}

/** A map that forgets what was stored first. */
export function createRecent<Value>(limit: number) {
  const entries = new Map<string, Value>()
  return {
    get: (key: string) => entries.get(key),
    has: (key: string) => entries.has(key),
    delete: (key: string) => entries.delete(key),
    set(key: string, value: Value) {
      entries.delete(key)
      if (entries.size >= limit) entries.delete(entries.keys().next().value!)
      entries.set(key, value)
    },
  }
}

/** The first element that `find` gives, now or as the page changes, for at most some milliseconds. */
export function whenFound<Found>(find: () => Found | undefined, milliseconds: number) {
  return new Promise<Found | undefined>((resolve) => {
    const found = find()
    if (found) return resolve(found)
    const watcher = new MutationObserver(() => {
      const late = find()
      if (late) finish(late)
    })
    const timer = setTimeout(() => finish(undefined), milliseconds)
    function finish(result: Found | undefined) {
      clearTimeout(timer)
      watcher.disconnect()
      resolve(result)
    }
    watcher.observe(document.body, { childList: true, subtree: true })
  })
}

export const within = (milliseconds: number, promise: Promise<unknown>) =>
  Promise.race([promise.catch(() => {}), new Promise((resolve) => setTimeout(resolve, milliseconds))])

export const frames = (count: number) =>
  new Promise<void>((resolve) => {
    const next = (left: number) => (left > 0 ? requestAnimationFrame(() => next(left - 1)) : resolve())
    next(count)
  })
