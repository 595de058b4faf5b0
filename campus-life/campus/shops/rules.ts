import type { ShopRecord } from '../../../contracts/shops'

export const SCOPES = { '': '全部', campus: '校内', outside: '校外' }
export type Scope = keyof typeof SCOPES

/** What narrows the list, as the address says it. */
export interface ShopFilters {
  q: string
  scope: Scope
  category: string
}

export function readFilters(query: URLSearchParams): ShopFilters {
  const scope = query.get('scope') ?? ''
  return {
    q: query.get('q') ?? '',
    scope: scope === 'campus' || scope === 'outside' ? scope : '',
    category: query.get('category') ?? '',
  }
}

/** Pages are counted from 1; anything else in an address means the first. */
export function pageNumber(text: string | null) {
  const page = Number(text)
  return Number.isSafeInteger(page) && page > 0 ? page : 1
}

/** Without what stands in brackets, such as the floor. */
export const shortName = (name: string) => name.split('（')[0]!

/** Those with the most photographs first, otherwise in the order in which they came. */
export const byPhotos = (shops: ShopRecord[]) =>
  shops.toSorted((one, other) => other.data.images.length - one.data.images.length)

/** Puts one picture at the front; the others keep their order. */
export const withCover = (images: string[], index: number) => [
  ...images.slice(index, index + 1),
  ...images.toSpliced(index, 1),
]

/** What an empty list says, by what was asked for. */
export function emptyWords({ q, scope, category }: ShopFilters, admin: boolean) {
  const title = q
    ? '还没找到这家小店'
    : scope === 'outside'
      ? '暂无校外店铺'
      : category
        ? '该分类暂无店铺'
        : '小店正在路上'
  if (q) return { title, hint: '换个关键词，或看看其他分类。' }
  return { title, hint: admin ? '添加有来源的店铺资料，让同学发现下一站。' : '等新的小店加入，再来逛逛。' }
}
