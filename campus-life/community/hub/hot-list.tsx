/*
 * Lists the hot notes with their rank, once as a section beside the feed and once as bare entries
 * for a panel. The ids give the order and the posts give the titles, both out of the same backend
 * state.
 */
import type { CommunityPost } from '../../../contracts/community'
import { translate } from '../../core'
import type { CommunityBackend } from '../use-community-backend'

/** The notes of the list with their places; one that the reader can't see leaves its place empty. */
const hotEntries = (ids: string[], posts: CommunityPost[]) =>
  ids.flatMap((id, index) => {
    // The place is counted before missing notes drop out: for a, b, c without b, the places are 1
    // and 3.
    const post = posts.find((one) => one.id === id)
    return post ? [{ place: index + 1, id, title: post.title }] : []
  })

export function HotEntries({ live, onOpen }: { live: CommunityBackend; onOpen(id: string): void }) {
  // Neither account nor error means no answer yet, so the words for an empty list would be
  // premature.
  if (!live.account.id && !live.error) return null
  const entries = hotEntries(live.hotLists?.overall ?? [], live.hotPosts ?? [])
  if (entries.length === 0) return <p className="ui-soft">{translate('暂无记录')}</p>
  return (
    <ol>
      {entries.map(({ place, id, title }) => (
        <li key={id}>
          <button type="button" title={title} onClick={() => onOpen(id)}>
            <i>{place}</i>
            <span className="ui-clip">{title}</span>
          </button>
        </li>
      ))}
    </ol>
  )
}

export const HotList = (props: Parameters<typeof HotEntries>[0]) => (
  <section className="hot-list">
    <header>
      <h2>{translate('热点榜')}</h2>
      <span>{translate('校园热议')}</span>
    </header>
    <HotEntries {...props} />
  </section>
)
