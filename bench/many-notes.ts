import type { Campus } from '../backends/campus/campus'
import { firstNotes } from '../backends/campus/community/first-notes'

const quarter = 15 * 60_000
const people = ['lu-zhou', 'tang-yinuo', 'wen-zhixia', 'pei-nanxing']

/** Brings the community up to so many notes: the words of the first ones again and again, older each time. */
export function fillCommunity(campus: Campus, count: number) {
  const first = campus.ofKind('post')
  const oldest = Math.min(...first.map(({ createdAt }) => Date.parse(createdAt)))
  for (let index = first.length; index < count; index += 1) {
    const { board, title, body } = firstNotes[index % firstNotes.length]!
    const { images } = first[(index * 7) % first.length]!.data
    const note = { title: `${title}（${index}）`, body, board, images, videoId: null, views: 0 }
    const at = new Date(oldest - index * quarter).toISOString()
    const { id } = campus.create(
      'post',
      people[index % people.length]!,
      { ...note, status: 'visible' },
      { at },
    )
    for (const accountId of people.slice(index % 4)) {
      campus.setRelation({ accountId, kind: 'like', entityId: id }, true)
    }
  }
}

/** Brings so many notes that wait for a reviewer. */
export function fillReviews(campus: Campus, count: number) {
  const waiting = campus.ofKind('post').filter(({ data }) => data.status === 'pending').length
  for (let index = waiting; index < count; index += 1) {
    const { board, title, body } = firstNotes[index % firstNotes.length]!
    const note = { title: `${title}（${index}）`, body, board, images: [], videoId: null, views: 0 }
    campus.create('post', people[index % people.length]!, { ...note, status: 'pending' })
  }
}
