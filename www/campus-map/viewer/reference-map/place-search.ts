/*
 * Filters the campus places as the search box changes and lists the matches as buttons that open a
 * place.
 */
import { filterPlaces } from '../places/find'
import type { CampusPlace } from '../places/records'
import { byId, makeElement } from '../shared/page'
import { isSmall } from './panel'

function resultRow({ id, name, phase, floor }: CampusPlace, open: () => void) {
  const row = makeElement('button', 'result', name)
  row.type = 'button'
  const facts = [`${phase}期`, ...(floor ? [`${floor}层`] : []), id]
  row.append(makeElement('small', '', facts.join(' · ')))
  row.addEventListener('click', open)
  return row
}

/** Lists what matches while somebody types. */
export function createPlaceSearch(places: CampusPlace[], open: (place: CampusPlace) => void) {
  const box = byId<HTMLInputElement>('search')
  const results = byId('results')

  function choose(place: CampusPlace) {
    if (isSmall()) results.replaceChildren() // they would cover what was chosen
    open(place)
  }
  function searchReferencePlaces() {
    const query = box.value.trim()
    // A blank query gives an empty list, not all places, and doesn't bring up the message below.
    const found = query ? filterPlaces(places, { query }) : []
    results.replaceChildren(...found.map((place) => resultRow(place, () => choose(place))))
    if (query && !found.length) results.textContent = '没有找到匹配地点'
  }
  box.addEventListener('input', searchReferencePlaces)
  // Coming back to the box searches again, which restores the list that choosing a place emptied
  // on a small screen.
  box.addEventListener('focus', searchReferencePlaces)
}
