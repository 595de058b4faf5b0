/** Elements of the page are part of it from the start: one that is missing is a mistake in the page. */
export function byId<Found extends HTMLElement = HTMLElement>(id: string) {
  const element = document.getElementById(id)
  if (!element) throw new Error(`#${id} is missing in the page`)
  return element as Found
}

export const queryElement = <Found extends Element = HTMLElement>(selector: string) =>
  document.querySelector<Found>(selector)

export const isChecked = (id: string) => byId<HTMLInputElement>(id).checked

export function makeElement<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  className?: string,
  text?: string,
) {
  const element = document.createElement(tag)
  if (className) element.className = className
  if (text !== undefined) element.textContent = text
  return element
}

/** Writes words with numbers among them, which no table can hold, together with their English. */
export function writeBoth(element: HTMLElement, chinese: string, english: string) {
  element.dataset.english = english
  element.textContent = chinese
}

const entities: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

export const escapeMarkup = (value: unknown) =>
  String(value ?? '').replace(/[&<>"']/g, (character) => entities[character]!)

/** The stored value, or the fallback when there is none or it can't be read. */
export function readStored<Value>(key: string, fallback: Value): Value {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null') ?? fallback
  } catch {
    return fallback
  }
}

export function writeStored(key: string, value: unknown) {
  try {
    localStorage.setItem(key, JSON.stringify(value))
  } catch {
    // storage that is full or closed keeps nothing
  }
}

/** How the page was opened: by the app's explorer, to pick a point, or plainly. */
export const surface = new URLSearchParams(location.search).get('surface')
