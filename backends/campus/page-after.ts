interface Row {
  id: string
  createdAt: string
}

/** Where a row stands in its list: a page that follows it goes on there though rows come and go, even this one. */
const placeOf = ({ createdAt, id }: Row) => `${createdAt} ${id}`

/** One page of a list, its newest rows first unless said otherwise, and the place after which the next begins. */
export function pageAfter<Item extends Row>(
  all: Item[],
  { place, size, oldestFirst = false }: { place: string | undefined; size: number; oldestFirst?: boolean },
) {
  const order = (one: string, other: string) => one.localeCompare(other) * (oldestFirst ? 1 : -1)
  const sorted = all.toSorted((one, other) => order(placeOf(one), placeOf(other)))
  const rest = place ? sorted.filter((row) => order(placeOf(row), place) > 0) : sorted
  const rows = rest.slice(0, size)
  return { rows, next: rest.length > size ? placeOf(rows.at(-1)!) : undefined }
}
