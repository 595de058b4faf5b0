import type { ViewerAppearance } from '../../../../contracts/viewer-messages'
import { isFromHost } from '../host/messages'
import { englishFor } from './english'

const ROOTS =
  '.explore, dialog, .panel, #loading, #map-toast, .map-tools, .view-dock, #stage, #map-labels, #locate-user, .map-hint'
/** Data, not words of the page. */
const UNTOUCHED = '#map-labels, #search-results, #building option:not([value=""]), script, style'
const ATTRIBUTES = ['aria-label', 'title', 'placeholder'] as const

/** The Chinese text that somebody wrote, and what stands there now. */
interface Shown {
  source: string
  rendered: string
}

/** Shows the page's words in the language, colours and sizes that the app around it uses. */
export function followCompanionPreferences() {
  const root = document.documentElement
  const texts = new WeakMap<Text, Shown>()
  const attributes = new WeakMap<Element, Map<string, Shown>>()
  let isEnglish = false
  let scheduled = false

  function translated(value: string, own?: string) {
    const key = value.trim()
    const english = own ?? englishFor(key)
    return isEnglish && key && english ? value.replace(key, () => english) : value
  }
  /** A text that isn't the one shown last was changed by the page: it is the new source. */
  function render(current: string, known: Shown | undefined, own?: string): Shown {
    const source = known?.rendered === current ? known.source : current
    return { source, rendered: translated(source, own) }
  }

  function applyTexts(element: Element) {
    const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
    while (walker.nextNode()) {
      const text = walker.currentNode as Text
      // Words that mean something else here, or stand among data, bring their own English.
      const own = text.parentElement?.closest<HTMLElement>('[data-english]')?.dataset.english
      if (own === undefined && text.parentElement?.closest(UNTOUCHED)) continue
      const shown = render(text.data, texts.get(text), own)
      if (text.data !== shown.rendered) text.data = shown.rendered
      texts.set(text, shown)
    }
  }

  function applyAttributes(element: Element) {
    const known = attributes.get(element) ?? new Map<string, Shown>()
    attributes.set(element, known)
    for (const name of ATTRIBUTES) {
      const current = element.getAttribute(name)
      if (current === null) continue
      const shown = render(current, known.get(name))
      if (current !== shown.rendered) element.setAttribute(name, shown.rendered)
      known.set(name, shown)
    }
  }

  function apply() {
    scheduled = false
    for (const element of document.querySelectorAll(ROOTS)) {
      applyTexts(element)
      const labelled = element.querySelectorAll('[aria-label], [title], [placeholder]')
      for (const one of [element, ...labelled]) applyAttributes(one)
    }
  }

  /** In Chinese everything already reads as it was written. */
  function schedule() {
    if (scheduled || !isEnglish) return
    scheduled = true
    requestAnimationFrame(apply)
  }

  window.addEventListener('message', (event: MessageEvent<ViewerAppearance>) => {
    if (!isFromHost(event) || event.data?.type !== 'quelmaris-map-appearance') return
    const { language, theme, textSize, reducedMotion } = event.data
    isEnglish = language === 'en'
    root.lang = isEnglish ? 'en' : 'zh-CN'
    root.dataset.companionTheme = theme === 'dark' ? 'dark' : 'light'
    root.dataset.companionText = textSize === 'large' ? 'large' : 'standard'
    root.dataset.companionMotion = reducedMotion ? 'reduce' : 'normal'
    apply()
  })
  new MutationObserver(schedule).observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
  })
}
