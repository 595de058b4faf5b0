/*
 * Checks which entities the index takes in, in what order a query finds them, and what words and
 * addresses the entries carry. All tests read one index built when the file loads.
 */
import { expect, test } from 'vitest'
import { buildSearchIndex, findEntries } from './search-index'

/**
 * The title is the id unless data brings its own, as the room does with 'Run'.
 */
const entity = (id: string, kind: string, data: object, ownerId = 'lin') => ({
  id,
  kind,
  ownerId,
  version: 1,
  createdAt: '',
  updatedAt: '',
  data: { title: id, ...data },
})

const index = buildSearchIndex({
  account: { id: 'me', roles: [] },
  people: [{ id: 'lin', name: '林雨时' }],
  entities: [
    ...['a', 'b', 'c', 'd', 'e'].map((id) =>
      entity(id, 'activity', { status: 'published', location: '湖边' }),
    ),
    entity('draft', 'activity', { status: 'draft' }),
    entity('note', 'post', { status: 'visible', body: '湖边的猫' }),
    entity('mine', 'post', { status: 'pending' }, 'me'),
    entity('theirs', 'post', { status: 'pending' }),
    entity('r/1', 'room', { status: 'open', visibility: 'visible', place: 'T4', title: 'Run' }),
  ],
})

// For '湖边' two activities and the one post come first, then the other activities in index order.
// The draft is not indexed at all.
test.each([
  ['', ['a', 'b', 'c']],
  ['  ', ['a', 'b', 'c']],
  ['湖边', ['a', 'b', 'note', 'c', 'd', 'e']],
  ['社区', ['note', 'mine']],
  ['RUN', ['r/1']],
  ['草稿', []],
])('"%s" finds %j', (query, ids) => {
  expect(findEntries(index, query).map(({ id }) => id)).toEqual(ids)
})

test('says what an entry is and where it leads', () => {
  expect(index.filter(({ kind }) => kind !== 'event').map(({ meta, path }) => [meta, path])).toEqual([
    ['社区 · 林雨时', '/v2/community?item=note'],
    ['社区 · 校园成员', '/v2/community?item=mine'],
    ['找搭子 · T4', '/v2/partners?item=r%2F1'],
  ])
})
