/** One stroke in a box of 24 by 24. */
export const ICON_PATHS = {
  road: 'M8 3 4 21M16 3l4 18M12 4v3M12 10.5v3M12 17v3',
  dining: 'M7 3v7a2.5 2.5 0 0 0 5 0V3M9.5 12.5V21M17 21v-7h-2.5c0-6 .8-9.6 2.5-11z',
  shop: 'M5 9v11h14V9M3.5 9l2-5h13l2 5a2.8 2.8 0 0 1-5.6.6 2.9 2.9 0 0 1-5.8 0A2.8 2.8 0 0 1 3.5 9zM10 20v-5.5h4V20',
  bus: 'M5 16.5V6.5C5 4.6 7.5 4 12 4s7 .6 7 2.5v10zM5 11h14M7.5 16.5V19M16.5 16.5V19M8.2 13.8h.1M15.7 13.8h.1',
  medical: 'M9.5 4.5h5v5h5v5h-5v5h-5v-5h-5v-5h5z',
  leaf: 'M5 19c0-9 5-14 15-14 0 10-5 15-12 14M5 20c2-5 5-8 9-10',
  culture: 'M4 9.5 12 4.5l8 5M5.5 9.5v8M9.8 9.5v8M14.2 9.5v8M18.5 9.5v8M4 20h16M4 17.5h16',
  gate: 'M4.5 20V7h15v13M8.5 20v-7a3.5 3.5 0 0 1 7 0v7M3 7l9-3 9 3',
  water:
    'M3.5 9c2.1 0 2.1 1.7 4.2 1.7S9.9 9 12 9s2.1 1.7 4.2 1.7S18.3 9 20.5 9M3.5 15c2.1 0 2.1 1.7 4.2 1.7S9.9 15 12 15s2.1 1.7 4.2 1.7S18.3 15 20.5 15',
  search: 'M10.8 17.3a6.5 6.5 0 1 0 0-13 6.5 6.5 0 0 0 0 13zM15.6 15.6 20 20',
  pin: 'M12 20.5c4-4.6 6-7.9 6-10.5a6 6 0 0 0-12 0c0 2.6 2 5.9 6 10.5zM12 12.2a2.2 2.2 0 1 0 0-4.4 2.2 2.2 0 0 0 0 4.4z',
  plus: 'M12 5v14M5 12h14',
  minus: 'M5 12h14',
  close: 'M6 6l12 12M18 6 6 18',
  star: 'M12 4.2l2.4 5 5.4.7-4 3.8 1 5.4-4.8-2.7-4.8 2.7 1-5.4-4-3.8 5.4-.7z',
  share: 'M12 14.5V4M8 7.5 12 3.7l4 3.8M6 11.5v8h12v-8',
  comment: 'M4.5 5.5h15v10.5h-8L7 19.5V16H4.5z',
  location:
    'M12 18.5a6.5 6.5 0 1 0 0-13 6.5 6.5 0 0 0 0 13zM12 2.5v3M12 18.5v3M2.5 12h3M18.5 12h3M12 13.6a1.6 1.6 0 1 0 0-3.2 1.6 1.6 0 0 0 0 3.2z',
  north: 'M12 4 17 19l-5-3.2L7 19z',
  fullscreen: 'M4.5 9V4.5H9M15 4.5h4.5V9M19.5 15v4.5H15M9 19.5H4.5V15',
  layers: 'M12 4 3.5 8.5 12 13l8.5-4.5zM3.5 12.5 12 17l8.5-4.5M3.5 16.2 12 20.7l8.5-4.5',
  top: 'M12 3.5v9M8.5 9 12 12.5 15.5 9M5 16h14M7.5 20h9',
  reset: 'M5 12a7 7 0 1 0 2.4-5.3M5 4.5v4h4',
  hand: 'M8 12.5V6.2a1.4 1.4 0 0 1 2.8 0v4.8-6.3a1.4 1.4 0 0 1 2.8 0V11 6.2a1.4 1.4 0 0 1 2.8 0v7.3c0 4-2 6.5-5.2 6.5-2.6 0-3.9-1.2-5.2-3.8l-1.6-3.1c-.7-1.5 1-2.4 2-1.2z',
  rotate: 'M19.5 12c0 2.2-3.4 4-7.5 4s-7.5-1.8-7.5-4 3.4-4 7.5-4c1.8 0 3.5.4 4.8 1M17.5 5.5l-.5 3.7-3.7-.3',
  sun: 'M12 16a4 4 0 1 0 0-8 4 4 0 0 0 0 8zM12 2.8v2.4M12 18.8v2.4M2.8 12h2.4M18.8 12h2.4M5.5 5.5l1.7 1.7M16.8 16.8l1.7 1.7M18.5 5.5l-1.7 1.7M7.2 16.8l-1.7 1.7',
  more: 'M5.5 12h.1M12 12h.1M18.5 12h.1',
  filter: 'M4.5 6.5h15M7.5 12h9M10.5 17.5h3',
  building: 'M5 20V5.5h9V20M14 10h5v10M3 20h18M8 9h3M8 12.5h3M8 16h3',
  arrow: 'M9.5 5.5 16 12l-6.5 6.5',
} as const

/**
 * Taken from the keys of the table, so a path added there is a valid name at once.
 */
export type IconName = keyof typeof ICON_PATHS

/**
 * Builds a new element on each call, since a node can stand in only one place of the page. The SVG
 * namespace is essential: a plain createElement('svg') gives an unknown HTML element that draws
 * nothing.
 */
export function makeIcon(name: IconName) {
  const icon = document.createElementNS('http://www.w3.org/2000/svg', 'svg')
  // With currentColor the lines take on the text colour around them, and without fill 'none' the
  // shapes would be filled in black. The icon is hidden from screen readers, so a button that
  // holds nothing else needs a label of its own.
  const attributes = {
    class: 'ui-icon',
    viewBox: '0 0 24 24',
    fill: 'none',
    stroke: 'currentColor',
    'stroke-width': '1.8',
    'stroke-linecap': 'round',
    'stroke-linejoin': 'round',
    'aria-hidden': 'true',
    focusable: 'false',
  }
  // Set as attributes, because names such as stroke-width aren't properties of the element and
  // className of an SVG element can't be assigned like that of an HTML one.
  for (const [key, value] of Object.entries(attributes)) icon.setAttribute(key, value)
  const path = document.createElementNS(icon.namespaceURI, 'path')
  path.setAttribute('d', ICON_PATHS[name])
  icon.append(path)
  return icon
}

/** Shows an icon and, unless it is empty, a text. */
export function setIconLabel<Shown extends Element>(element: Shown, name: IconName, text: string) {
  // Everything inside the element goes first, so a second call changes the icon and text instead
  // of adding to them.
  element.replaceChildren(makeIcon(name))
  // textContent keeps the text plain: a `<` in it is shown and not read as markup.
  if (text) element.append(Object.assign(document.createElement('span'), { textContent: text }))
  return element
}

/** Gives every element that names an icon and has none yet its own. */
export function decoratePageIcons(root: ParentNode = document) {
  // Looks only below the root; a root that names an icon itself gets none.
  for (const element of root.querySelectorAll<HTMLElement>('[data-ui-icon]')) {
    // The test for an existing icon lets this run again after new elements have been added. The
    // attribute must hold a key of ICON_PATHS, as the cast checks nothing at run time.
    if (!element.querySelector('.ui-icon')) element.prepend(makeIcon(element.dataset.uiIcon as IconName))
  }
}
