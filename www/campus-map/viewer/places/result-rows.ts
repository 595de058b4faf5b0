/*
 * Builds the buttons of the result list and the line of details under each name. A row is cloned
 * from a draft the first time its entry appears and is kept for that entry object; later calls
 * only refresh its details, highlight and selection. The list is then brought into the new order
 * by moving as few elements as it can manage in one pass from the top.
 */
import { PLACE_CATEGORIES } from '../../../../contracts/place-kinds'
import { englishFor } from '../panels/english'
import { makeIcon } from '../shared/icons'
import { makeElement, writeBoth } from '../shared/page'
import { BUILDING_CATEGORIES, buildingCategory } from './find'
import {
  type CampusBuilding,
  distanceTo,
  type Entry,
  isPlace,
  isUnnamed,
  nameOf,
  type Point,
  whereOf,
} from './records'

/** A house that fits no list of houses may still be known for what it holds, such as a canteen. */
function kindOf(building: CampusBuilding) {
  // Only the category "service" gives way: a service building whose place is in "dining" is
  // described as dining, while a building with a category of its own keeps it.
  const category = buildingCategory(building)
  const held = building.publicPlace?.category ?? 'other'
  return category === 'service' && held !== 'other' ? PLACE_CATEGORIES[held]! : BUILDING_CATEGORIES[category]!
}

/** What stands under the name, from the nearest to the most particular. */
export function metaLine(entry: Entry, location: Point | null | undefined, inEnglish = false) {
  // A word without an English counterpart stays in Chinese.
  const say = (word: string) => (inEnglish && englishFor(word)) || word
  // Without a location this is empty and is filtered out at the end. A distance of zero survives,
  // because "0m" is a non-empty text.
  const distance = location && `${Math.round(distanceTo(location)(entry))}m`
  const parts = [distance, say(whereOf(entry))]
  if (isPlace(entry)) {
    const { building_name: building = '', floor } = entry
    parts.push(say(PLACE_CATEGORIES[entry.category] ?? '地点'))
    if (!isUnnamed(building)) parts.push(building)
    if (floor) parts.push(inEnglish ? `Floor ${floor}` : `${floor}层`)
  } else {
    parts.push(say(kindOf(entry)))
  }
  return parts.filter(Boolean).join(' · ')
}

interface Row {
  button: HTMLButtonElement
  meta: HTMLElement
  text?: string
}

/** The rows of the list. Each is made once: while somebody types, most of them come back. */
export function createResultRows(list: HTMLElement, choose: (entry: Entry) => void) {
  // The key is the entry object and not its id, so a new object with the same id gets a new row.
  // Rows of entries that nobody holds any more can be collected.
  const rows = new WeakMap<Entry, Row>()
  const drafts = { place: draft('pin'), building: draft('building') }

  function draft(icon: 'pin' | 'building') {
    const button = Object.assign(makeElement('button', 'search-result'), { type: 'button' })
    const symbol = makeElement('span', 'result-symbol')
    symbol.append(makeIcon(icon))
    const copy = makeElement('span', 'result-copy')
    copy.append('', makeElement('small'))
    button.append(symbol, copy, makeIcon('arrow'))
    return button
  }

  function makeRow(entry: Entry): Row {
    const button = drafts[isPlace(entry) ? 'place' : 'building'].cloneNode(true) as HTMLButtonElement
    // Relies on the order in the draft: symbol, text, arrow. The name goes before the small
    // element, which stays last and receives the details.
    const copy = button.children[1]!
    copy.prepend(nameOf(entry))
    button.dataset.category = isPlace(entry) ? entry.category : 'buildings'
    // Cloning does not copy listeners, so each row needs its own.
    button.addEventListener('click', () => choose(entry))
    return { button, meta: copy.lastElementChild as HTMLElement }
  }

  function rowOf(entry: Entry, location: Point | null | undefined, selected: string | null) {
    const row = rows.get(entry) ?? makeRow(entry)
    rows.set(entry, row)
    const text = metaLine(entry, location)
    // Comparing the Chinese text is enough, since the English one is made from the same entry and
    // location. Rows whose details did not change are not written again.
    if (row.text !== text) {
      row.text = text
      writeBoth(row.meta, text, metaLine(entry, location, true))
    }
    // The row may come from an earlier list in which the arrow keys had marked it.
    row.button.classList.remove('keyboard-active')
    if (entry.id === selected) row.button.setAttribute('aria-current', 'true')
    else row.button.removeAttribute('aria-current')
    return row.button
  }

  return {
    /** Rows that stay keep their place under the finger, and the focus. */
    show(entries: Entry[], location: Point | null | undefined, selected: string | null, end: Element[]) {
      const next = [...entries.map((entry) => rowOf(entry, location, selected)), ...end]
      // The children are live, and inserting an element that is already in the list moves it. From
      // A, B, C to B, C: B goes before A, then C goes before A, and A is left at the end, where
      // the loop below removes it.
      next.forEach((element, index) => {
        if (list.children[index] !== element) list.insertBefore(element, list.children[index] ?? null)
      })
      while (list.children.length > next.length) list.lastElementChild!.remove()
    },
  }
}
