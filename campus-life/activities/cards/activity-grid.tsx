/*
 * Shows activities as a wall of cards. The grid passes its items to the feed with a function that
 * draws one card, and each card combines the record with what the reader has done: from the live
 * workspace if one is given, otherwise from the state kept on the device. Cover and title lead to
 * the same address and carry the current one along as the place the reader came from.
 */
import { useCallback } from 'react'
import { useLocation } from 'react-router'
import { DiscoveryFeed } from '../../community'
import {
  type ActivityRecord,
  Avatar,
  ErrorLine,
  formatBeijing,
  Icon,
  icons,
  isNewsOrInformation,
  type LiveWorkspace,
  SharedMediaLink,
  translate,
  translateTemplate,
  useLocalState,
  useUiLanguage,
} from '../../core'
import { ActivityCover } from './activity-cover'
import { ActivityReactions } from './activity-reactions'
import './cards.css'

/** A wall of activities, in the order given. Its cards are drawn anew when `live` is another object. */
export function ActivityDiscoveryGrid({
  items,
  basePath,
  live,
}: {
  items: ActivityRecord[]
  basePath: string
  live?: LiveWorkspace
}) {
  useUiLanguage()
  // A failure to save on the device is told once above the wall, not in each card.
  const { persistenceError } = useLocalState()
  // Both are undefined for an empty list and the second for a single item, hence the optional
  // access below.
  const [first, second] = items
  // The function stays the same object until the base path, the live object or one of the first
  // two ids changes. Those two cards load their pictures eagerly, so a new order at the top has to
  // make a new function. Ids are encoded because they become one segment of the path: a/b turns
  // into a%2Fb.
  const renderItem = useCallback(
    (item: ActivityRecord) => (
      <DiscoveryCard
        item={item}
        path={`${basePath}/${encodeURIComponent(item.id)}`}
        live={live}
        priority={item.id === first?.id || item.id === second?.id}
      />
    ),
    [basePath, live, first?.id, second?.id],
  )
  // The entrance scope differs by account, and is that of a visitor while no account data is
  // there.
  return (
    <>
      <ErrorLine text={persistenceError ? '本机保存失败，请检查浏览器存储空间。' : ''} />
      <DiscoveryFeed
        items={items}
        renderItem={renderItem}
        entranceScope={`activities:${live?.data?.account.id ?? 'visitor'}`}
      />
    </>
  )
}

/**
 * The h23 cycle writes midnight as 00:00, not as 24:00.
 */
const startWords = (startAt: string) =>
  formatBeijing(startAt, {
    month: 'numeric',
    day: 'numeric',
    weekday: 'short',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  })

/**
 * One card of the wall. Saving sits beside the category and liking beside the host, as two uses of
 * the same reactions component.
 */
function DiscoveryCard({
  item,
  path,
  live,
  priority,
}: {
  item: ActivityRecord
  path: string
  live?: LiveWorkspace
  priority: boolean
}) {
  useUiLanguage()
  const { pathname, search } = useLocation()
  const { state: local } = useLocalState()
  const { id, title, category, image, startAt, location, tags, host } = item
  // News and information show no time, place or mark of participation, even if their record has
  // such values.
  const isEvent = !isNewsOrInformation(item)
  // An empty string leaves out the whole line of the time.
  const start = isEvent && startAt ? startWords(startAt) : ''
  // With a live workspace only its relations count: while they have not come, the card shows no
  // mark and does not fall back to the device's list. The kind is compared too, since another
  // relation to the same activity is not participation.
  const participates = live
    ? live.data?.relations?.some((one) => one.kind === 'participate' && one.entityId === id)
    : local.participatingActivities.includes(id)

  // The cover's key is its picture, so another picture mounts it anew and its ratio and loading
  // state start afresh. Tags serve as keys of their list, so they should not repeat within one
  // activity.
  return (
    <article className="discovery-card activity-discovery-card ui-card" data-activity-id={id}>
      <ActivityCover key={image} item={item} path={path} priority={priority} />
      <div className="activity-toolbar">
        <span className="ui-clip">{translate(category)}</span>
        <ActivityReactions compact only="savedActivities" item={item} live={live} />
      </div>
      <SharedMediaLink
        className="activity-title"
        to={path}
        state={{ from: pathname + search }}
        transitionKey={`activity:${id}`}
        title={title}
      >
        {title}
      </SharedMediaLink>
      {start && (
        <p className="activity-line">
          <Icon of={icons.clock} />
          <time className="ui-num" dateTime={startAt}>
            {start}
          </time>
        </p>
      )}
      {isEvent && location && (
        <p className="activity-line">
          <Icon of={icons.pin} />
          <span className="ui-clip" title={location}>
            {location}
          </span>
        </p>
      )}
      {tags.length > 0 && (
        <ul className="activity-tags" aria-label={translate('活动标签')}>
          {tags.map((tag) => (
            <li key={tag}>{tag}</li>
          ))}
        </ul>
      )}
      <footer className="activity-meta">
        <span className="activity-host" title={host && translateTemplate`主办方：${host}`}>
          {host && <Avatar name={host} className="is-s" />}
          <span className="ui-clip">{host}</span>
        </span>
        <ActivityReactions compact only="likedActivities" item={item} live={live} />
      </footer>
      {isEvent && participates && (
        <p className="activity-mine">
          <Icon of={icons.check} />
          {translate('已标记参与')}
        </p>
      )}
    </article>
  )
}
