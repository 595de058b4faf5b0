const mostPages = 20

/** Looks for one record in a list that has moved on: what is new may have pushed it to a later page. */
export async function findAgain<Item>(
  read: (page: number) => Promise<{ items: Item[]; hasMore: boolean }>,
  isIt: (item: Item) => boolean,
) {
  for (let page = 1; page <= mostPages; page += 1) {
    const { items, hasMore } = await read(page)
    const found = items.find(isIt)
    if (found || !hasMore) return found
  }
}
