const placeholderRatios = [0.8, 1, 1.25, 0.75]
/** Title and foot of a card. */
const wordsHeight = 140
const columnGap = 16

/** The proportions of a card's cover: always the same for one id, so nothing moves when its picture arrives. */
export const placeholderRatio = (id: string) =>
  placeholderRatios[[...id].reduce((sum, one) => sum + one.charCodeAt(0), 0) % 4]!

export const columnCount = (width: number) => Math.max(2, Math.min(4, Math.floor(width / 220)))

export interface Placed<Item> {
  item: Item
  /** What it is thought to need, in px. */
  height: number
}

/** Each item goes below the shortest column. Items added at the end leave the others where they are. */
export function placeInColumns<Item extends { id: string }>(items: readonly Item[], width: number) {
  const count = columnCount(width)
  const columnWidth = (width - columnGap * (count - 1)) / count
  const columns = Array.from({ length: count }, () => ({ height: 0, placed: [] as Placed<Item>[] }))
  for (const item of items) {
    const height = columnWidth / placeholderRatio(item.id) + wordsHeight
    const shortest = columns.reduce((least, column) => (column.height < least.height ? column : least))
    shortest.placed.push({ item, height })
    shortest.height += height
  }
  return columns.map(({ placed }) => placed)
}
