// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { WorkspaceSnapshot } from '../../contracts/workspace'
import type { ActivityRecord } from '../core'
import { type ActivityFilter, filterActivities, rankActivities } from './ranking'
import { activityTopics } from './topics'

/**
 * A Wednesday in Shanghai, which the case for next week relies on.
 */
const now = Date.parse('2026-10-14T12:00:00+08:00')
/**
 * By default a published activity of `me` that starts tomorrow and runs for two months. The host
 * equals the id, so hosts differ unless a test sets them.
 */
const activity = (id: string, more: Partial<ActivityRecord> = {}) =>
  ({
    id,
    title: id,
    subtitle: '',
    description: '',
    location: '',
    category: '校园生活',
    host: id,
    startAt: '2026-10-15T10:00:00+08:00',
    endAt: '2026-12-15T10:00:00+08:00',
    contentType: 'activity',
    local: { status: 'published', ownerId: 'me' },
    ...more,
  }) as ActivityRecord
const ids = (records: ActivityRecord[]) => records.map(({ id }) => id)

/**
 * The neutral choice for each setting; a case overrides just the one it is about.
 */
const everything: ActivityFilter = {
  query: '',
  category: '全部',
  period: '全部时间',
  host: '全部主办方',
  status: '全部状态',
  sort: '推荐顺序',
}

// The last two records, one over and one a draft, are missing from each expected list. The start
// of `later` falls on the Tuesday of next week, and ` LAKE ` has to match despite its spaces and
// capitals.
test.each<{ name: string; filter: Partial<ActivityFilter>; kept: string[] }>([
  { name: 'everything that is not over', filter: {}, kept: ['later', 'soon', 'open'] },
  {
    name: 'the nearest first, those without a time last',
    filter: { sort: '时间最近' },
    kept: ['soon', 'later', 'open'],
  },
  { name: 'next week', filter: { period: '下周' }, kept: ['later'] },
  { name: 'what I host', filter: { status: '我主办' }, kept: ['soon', 'open'] },
  { name: 'words in any text', filter: { query: ' LAKE ' }, kept: ['open'] },
])('a filter keeps $name', ({ filter, kept }) => {
  const records = [
    activity('later', {
      startAt: '2026-10-20T10:00:00+08:00',
      local: { status: 'published', ownerId: 'you' },
    } as never),
    activity('soon'),
    activity('open', { startAt: '', location: 'By the lake' }),
    activity('over', { endAt: '2026-10-01' }),
    activity('draft', { local: { status: 'draft' } } as never),
  ]
  expect(ids(filterActivities(records, { ...everything, ...filter }, 'me', new Date(now)))).toEqual(kept)
})

// Latin letters right beside Chinese ones are recognised, and so are full-width letters. `partner`
// has no topic although it contains "art".
test.each([
  { text: 'AI讲座', topics: ['科技', '学术'] },
  { text: 'Ｓｐｏｒｔｓ Day', topics: ['运动'] },
  { text: 'partner', topics: [] },
])('$text is about $topics', ({ text, topics }) => {
  expect(activityTopics(text)).toEqual(topics)
})

/**
 * The preferences belong to the same account that the snapshot names.
 */
const workspace = (relations: WorkspaceSnapshot['relations'], preferences = {}): WorkspaceSnapshot => ({
  account: { id: 'me', roles: ['student'] },
  relations,
  entities: [
    {
      id: 'p',
      kind: 'preferences',
      ownerId: 'me',
      version: 1,
      createdAt: '',
      updatedAt: '',
      data: preferences,
    },
  ],
})

/** Starts a minute apart, so that the order of time is the order of score. */
const inOrder = (names: string) =>
  [...names].map((name, index) =>
    activity(`${name}${index}`, { host: name, startAt: new Date(now + (index + 1) * 60_000).toISOString() }),
  )

// The second X returns in place five, after Y, Z and W. Once V and U are used up nothing but X is
// left, so the last two stand side by side.
test('a host waits for three others, and the fifth place goes to something else', () => {
  const ranked = rankActivities(inOrder('XXXXYZWVU'), null, now)
  expect(ranked.map(({ host }) => host).join('')).toBe('XYZWXVUXX')
})

// A to E are liked and F is not. F starts last and still has to come first.
test('what was marked steps back, and the fifth place prefers what was not', () => {
  const records = inOrder('ABCDEF')
  const marks = records.slice(0, 5).map(({ id }) => ({ kind: 'like', entityId: id }))
  expect(rankActivities(records, workspace(marks), now)[0]!.host).toBe('F')
})

// The input is reversed, so the expected order can't come from it, and copied first because
// `reverse` works in place. The saved Y isn't moved, and the two X stay next to each other.
test('without personal recommendations time alone decides', () => {
  const records = inOrder('XXY')
  const liked = workspace([{ kind: 'save', entityId: records[2]!.id }], {
    personalizedRecommendations: false,
  })
  expect(ids(rankActivities([...records].reverse(), liked, now))).toEqual(ids(records))
})
