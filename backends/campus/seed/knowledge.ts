/*
 * Stores entries of campus knowledge for the assistant, two published and one draft, under fixed
 * ids and one owner.
 */
import type { Knowledge } from '../../../contracts/assistant'
import type { Campus } from '../campus'

/**
 * Keywords are one string divided by full-width commas, and source is free text that may be a
 * department or a web address.
 */
const entries: [id: string, knowledge: Knowledge][] = [
  [
    'knowledge-lake-path',
    {
      title: '环湖步道夜间照明',
      body: '环湖步道的灯每天亮到 23:30，北岸木栈道在雨天和维护时关闭。',
      keywords: '步道，路灯，照明，木栈道',
      source: '校园管理处，2026 年 9 月',
      status: 'published',
    },
  ],
  [
    'knowledge-instruments',
    {
      title: '琴房预约',
      body: '琴房在艺术中心二层，每人每天可以预约两小时，提前一天的 20:00 开放。',
      keywords: '琴房，练琴，钢琴',
      source: 'https://www.kolu.example/arts/practice-rooms',
      status: 'published',
    },
  ],
  [
    'knowledge-winter-bus',
    {
      title: '寒假班车',
      body: '寒假期间的班车时刻还在和车队核对，确认后公开。',
      keywords: '班车，寒假',
      source: '校园管理处',
      status: 'draft',
    },
  ],
]

export function seed(campus: Campus) {
  // Computed once, so all entries share the same date of 20 days ago.
  const at = new Date(campus.clock.now() - 20 * 86_400_000).toISOString()
  for (const [id, knowledge] of entries) campus.create('knowledge', 'he-qing', knowledge, { id, at })
}
