/** Chinese is typed in steps that live in the field: its words are left alone until they are finished. */
let composing: EventTarget | null = null
globalThis.addEventListener?.('compositionstart', ({ target }) => {
  composing = target
})
globalThis.addEventListener?.('compositionend', () => {
  composing = null
})

/** What tells elements apart: one that says something else in any of these isn't the same one changed. */
const telling =
  /^(id|data-(\w+-id|action|tab|value|field|screen|scroll-key|preview-source|checkin-(page|motion|record|end-dialog|collapse)|electric-logo))$/

/** Nodes with the same name are the same thing, whatever it says or looks like by now. */
function nameOf(node: Node) {
  if (!(node instanceof Element)) return node.nodeName
  const marks = node.getAttributeNames().filter((name) => telling.test(name))
  const own = marks.length > 0 ? marks.map((name) => `${name}=${node.getAttribute(name)}`) : node.classList[0]
  return `${node.nodeName} ${own}`
}

/** For each of the old nodes the new one that goes on in its place: the longest row that both have in this order. */
function pair(old: Node[], next: Node[]) {
  const pairs = new Map<Node, Node>()
  const [before, after] = [old.map(nameOf), next.map(nameOf)]
  let start = 0
  while (start < before.length && before[start] === after[start]) {
    pairs.set(next[start]!, old[start]!)
    start += 1
  }
  let [left, right] = [before.length, after.length]
  while (left > start && right > start && before[left - 1] === after[right - 1]) {
    left -= 1
    right -= 1
    pairs.set(next[right]!, old[left]!)
  }

  const length = Array.from({ length: left + 1 }, () => new Uint16Array(right + 1))
  for (let i = left - 1; i >= start; i -= 1) {
    for (let j = right - 1; j >= start; j -= 1) {
      length[i]![j] =
        before[i] === after[j] ? length[i + 1]![j + 1]! + 1 : Math.max(length[i + 1]![j]!, length[i]![j + 1]!)
    }
  }
  for (let [i, j] = [start, start]; i < left && j < right; ) {
    if (before[i] === after[j]) pairs.set(next[j++]!, old[i++]!)
    else if (length[i + 1]![j]! >= length[i]![j + 1]!) i += 1
    else j += 1
  }
  return pairs
}

/**
 * Makes the page below `old` say what `next` says, and touches nothing else: whatever stays the same keeps its node,
 * and with it a held press, the focus, a selection, a running film and the place it was scrolled to.
 */
export function patch(old: Node, next: Node) {
  const children = [...next.childNodes]
  const pairs = pair([...old.childNodes], children)
  let place = old.firstChild

  function removeUpTo(end: Node | null) {
    while (place !== end) {
      const gone = place!
      place = gone.nextSibling
      gone.remove()
    }
  }

  for (const child of children) {
    const twin = pairs.get(child)
    if (!twin) {
      old.insertBefore(child, place)
      continue
    }
    removeUpTo(twin)
    place = twin.nextSibling
    if (twin instanceof Element) {
      if (!saysTheSame(twin, child as Element)) patchElement(twin, child as Element)
    } else if (twin.nodeValue !== child.nodeValue) twin.nodeValue = child.nodeValue
  }
  removeUpTo(null)
}

const fields = 'input, select, textarea'

/** The browser compares much faster than we do. What a field holds doesn't show in its markup. */
const saysTheSame = (old: Element, next: Element) =>
  old.isEqualNode(next) && !next.matches(fields) && !next.querySelector(fields)

function patchElement(old: Element, next: Element) {
  if (old.hasAttribute('data-electric-logo')) return // its light is drawn by itself
  for (const { name, value } of next.attributes) {
    if (old.getAttribute(name) !== value) old.setAttribute(name, value)
  }
  for (const { name } of [...old.attributes]) {
    if (!next.hasAttribute(name) && !isOwn(old, name)) old.removeAttribute(name)
  }
  const { value } = next as HTMLInputElement // what it began with moves over with its children
  patch(old, next)
  if (old !== composing) patchValue(old, next, value)
}

/** What a student opened stays open, and a title that has the focus keeps it. */
const isOwn = (element: Element, attribute: string) =>
  (attribute === 'open' && element.nodeName === 'DETAILS') ||
  (attribute === 'tabindex' && element === document.activeElement)

/** What a field holds is no longer what its markup began with. One without a value in the markup is its own master. */
function patchValue(old: Element, next: Element, value: string) {
  if (old instanceof HTMLInputElement && next instanceof HTMLInputElement) {
    if (old.checked !== next.checked) old.checked = next.checked
    if (next.hasAttribute('value') && old.value !== value) old.value = value
  } else if (old instanceof HTMLSelectElement || old instanceof HTMLTextAreaElement) {
    if (old.value !== value) old.value = value
  }
}
