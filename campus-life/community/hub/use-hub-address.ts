/*
 * Treats the query string as the hub's state: fields are parsed from it on each render, and set
 * writes changes back by navigating. Unknown feed or board values fall back to the defaults.
 */
import { useLocation, useNavigate } from 'react-router'
import { COMMUNITY_BOARDS, type CommunityBoard } from '../../../contracts/community'

export type FeedView = '' | 'following' | 'saved' | 'liked'

const views: FeedView[] = ['following', 'saved', 'liked']
const boards: CommunityBoard[] = ['全部', ...COMMUNITY_BOARDS]

export type HubKey = 'q' | 'feed' | 'board' | 'panel' | 'person' | 'item' | 'edit' | 'draft' | 'compose'

/** All that a link can say about the hub, and the one way to change it. */
export function useHubAddress(ownContent: boolean) {
  const { pathname, search, state } = useLocation()
  const navigate = useNavigate()
  const query = new URLSearchParams(search)
  const text = (key: HubKey) => query.get(key) ?? ''

  // Starts from the query of the current render, so changes that belong together must go into one
  // call; a second call would start from the same old query and lose the first.
  function set(changes: Partial<Record<HubKey, string>>) {
    const next = new URLSearchParams(search)
    const covers = changes.item || changes.draft || changes.compose
    // On one's own page, opening something closes the panel: {item: '7'} becomes {panel: '', item:
    // '7'}. A panel named in changes still wins, as it is spread last.
    for (const [key, value] of Object.entries(ownContent && covers ? { panel: '', ...changes } : changes)) {
      if (value) next.set(key, value)
      else next.delete(key)
    }
    // Passing state on keeps what the history entry carried, such as profileReturnTo.
    navigate({ pathname, search: next.toString() }, { state })
  }

  return {
    query,
    set,
    q: text('q'),
    view: views.find((view) => view === text('feed')) ?? '',
    board: boards.find((board) => board === text('board')) ?? '全部',
    panel: text('panel'),
    /** Even an empty one asks for a profile. */
    person: query.get('person'),
    item: text('item'),
    edit: text('edit'),
    draft: text('draft'),
    isComposing: query.has('compose') || text('edit') !== '' || text('draft') !== '',
  }
}

export type HubAddress = ReturnType<typeof useHubAddress>
export { boards }
