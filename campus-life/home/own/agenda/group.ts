import { type AgendaItem, isDeadlineItem, shanghaiDateKey } from '../../../core'

// stays Chinese: the kinds stand in the address as they are
export const AGENDA_KINDS = ['全部', '课程', 'DDL', '活动', '交流', '搭子', '个人'] as const
export type AgendaKind = (typeof AGENDA_KINDS)[number]
export type AgendaRange = 'today' | 'week' | 'all'

const day = 86_400_000
// stays Chinese: as above
const kinds: Record<AgendaItem['kind'], AgendaKind> = {
  personal: '个人',
  course: '课程',
  activity: '活动',
  coffee: '交流',
  room: '搭子',
}

export function agendaKindOf(item: AgendaItem): AgendaKind {
  return item.kind !== 'personal' && isDeadlineItem(item) ? 'DDL' : kinds[item.kind]
}

const startOf = ({ startAt = '' }: AgendaItem) => Date.parse(startAt)

export interface AgendaDay {
  /** A date on campus, or `undated`. */
  key: string
  items: AgendaItem[]
}

/** What is planned, by day. Something without a time is always there, after everything else. */
export function groupAgendaByDay(
  items: AgendaItem[],
  kind: AgendaKind,
  range: AgendaRange,
  now: number,
): AgendaDay[] {
  const from = Date.parse(`${shanghaiDateKey(now)}T00:00:00+08:00`)
  const to = from + (range === 'today' ? 1 : 7) * day
  const isWanted = (item: AgendaItem) => {
    if (kind !== '全部' && agendaKindOf(item) !== kind) return false
    const start = startOf(item)
    if (Number.isNaN(start) || range === 'all') return true
    const end = Date.parse(item.endAt ?? '')
    return start < to && (Number.isNaN(end) ? start : end) >= from
  }
  const orLast = (start: number) => (Number.isNaN(start) ? Number.MAX_VALUE : start)
  const sorted = items
    .filter(isWanted)
    .sort((one, other) => orLast(startOf(one)) - orLast(startOf(other)) || (one.id < other.id ? -1 : 1))
  const days = new Map<string, AgendaItem[]>()
  for (const item of sorted) {
    const key = Number.isNaN(startOf(item)) ? 'undated' : shanghaiDateKey(startOf(item))
    days.set(key, [...(days.get(key) ?? []), item])
  }
  return [...days].map(([key, planned]) => ({ key, items: planned }))
}

/** The first so many items, in their days. */
export function firstOfDays(days: AgendaDay[], count: number): AgendaDay[] {
  let left = count
  return days.flatMap(({ key, items }) => {
    const shown = items.slice(0, left)
    left -= shown.length
    return shown.length ? { key, items: shown } : []
  })
}
