/*
 * Shows a ranked list that mixes activities and community posts, read from the hot endpoint and
 * refreshed on an interval. Choosing an activity leaves for its own page, whereas choosing a post
 * opens its detail in place through the shared community backend. An error takes the place of the
 * list.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import type { DiscoverHotItem } from '../../../contracts/activities'
import { type CommunityBackend, PostDetail } from '../../community'
import {
  ErrorLine,
  Icon,
  icons,
  LoadingText,
  pathTo,
  translate,
  useResource,
  useUiLanguage,
} from '../../core'

/** What the campus made much of in the last seven days. */
export function DiscoverHotList({ community }: { community: CommunityBackend }) {
  useUiLanguage()
  const navigate = useNavigate()
  const { data, error } = useResource(pathTo('GET /api/discover/hot'), { interval: 60_000 })
  const [openId, setOpenId] = useState('')

  function open({ kind, id }: DiscoverHotItem) {
    if (kind === 'activity') {
      // Encoding keeps an id within one path segment: "a/b" becomes "a%2Fb".
      navigate(`/v2/activities/${encodeURIComponent(id)}`)
      return
    }
    // Posts stay on this page. The detail renders once `community.detailPost` matches this id, and
    // closing it resets the id to empty.
    setOpenId(id)
    community.recordOpen(id)
  }

  return (
    <section className="discover-hot" aria-label={translate('发现热度榜')}>
      <div className="ui-section-head">
        <h2>
          <Icon of={icons.flame} size={20} />
          {translate('热度榜')}
        </h2>
        <p className="ui-small ui-soft">{translate('最近 7 天 · 活动与社区')}</p>
      </div>
      {error ? (
        <ErrorLine text={error || '榜单暂时无法读取。'} />
      ) : (
        <HotItems items={data?.items} onOpen={open} />
      )}
      {openId && community.detailPost?.id === openId && (
        <PostDetail live={community} id={openId} onClose={() => setOpenId('')} />
      )}
    </section>
  )
}

function HotItems({ items, onOpen }: { items?: DiscoverHotItem[]; onOpen(item: DiscoverHotItem): void }) {
  // Undefined items mean the answer has not arrived, and an empty array means it arrived with
  // nothing to rank, so the two get different texts.
  if (!items?.length) {
    return <LoadingText value={translate(items ? '最近 7 天暂无可上榜的互动。' : '正在读取热度榜…')} />
  }
  // Ranks follow the array order, starting at 1. The key joins kind and id because an activity and
  // a post could share an id.
  return (
    <ol className="ui-list">
      {items.map((item, index) => (
        <li key={`${item.kind}-${item.id}`}>
          <button type="button" className="ui-row" onClick={() => onOpen(item)}>
            <b className="ui-num discover-place" data-place={index + 1}>
              {index + 1}
            </b>
            <span className="ui-grow">
              <b>{item.title}</b>
              <small className="ui-small ui-soft">
                {translate(item.kind === 'activity' ? '活动' : '社区')} · {item.subtitle}
              </small>
            </span>
            <Icon of={icons.next} size={18} />
          </button>
        </li>
      ))}
    </ol>
  )
}
