import { z } from 'zod'
import type { ConsolePage } from '../../../contracts/console'
import { beijingDay } from '../../core/clock'

const pageSize = 20

/** A page as the console asks for it. */
export const page = z.string().regex(/^[1-9]\d{0,5}$/)

export function pageOf<Item>(all: Item[], asked: string): ConsolePage<Item> {
  const page = Number(asked)
  return {
    items: all.slice((page - 1) * pageSize, page * pageSize),
    total: all.length,
    page,
    hasMore: all.length > page * pageSize,
  }
}

/** "all" and an empty filter let everything through. */
export const passes = (filter: string, value: string) => ['', 'all', value].includes(filter.trim())

/** Whether one of the texts holds the words. */
export const mentions = (words: string, ...texts: (string | null | undefined)[]) =>
  texts.join('\n').toLowerCase().includes(words.trim().toLowerCase())

/** Whether an instant lies within days of UTC+8, both included; an empty end is open. */
export function isWithin(instant: string, from: string, through: string) {
  const day = beijingDay(Date.parse(instant))
  return (!from || day >= from) && (!through || day <= through)
}

export const newestFirst = <Item extends { createdAt: string }>(items: Item[]) =>
  items.toReversed().sort((one, other) => other.createdAt.localeCompare(one.createdAt))
