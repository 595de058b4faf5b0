/*
 * Draws an activity as a card with cover, title, start, place and host, plus a button that saves
 * it. The state in words is worked out from the activity's end and start against the clock at the
 * time of drawing. Cover and title lead to the same page through one shared `link`, and the heart
 * reads and changes the save relation in the live workspace.
 */
import { useLocation } from 'react-router'
import { useRelation } from '../data/use-mark'
import type { LiveWorkspace } from '../data/use-workspace'
import { HOME_BACKGROUND_PHOTO } from '../looks/campus-photographs'
import { ErrorLine } from '../looks/feedback'
import { Icon } from '../looks/icon'
import { calendar, heart, pin } from '../looks/paths'
import { useUiLanguage } from '../looks/use-device-preferences'
import { SharedMediaLink } from '../moving/shared-media-link'
import { readInstant } from '../time/business-time'
import { dateLocale, translate, translateTemplate } from '../words/language'
import { activityImageUrl } from './activity-image'
import type { ActivityRecord } from './activity-record'
import { isActivityExpired } from './expiry'
import './activity-card.css'

export function ActivityCard({
  item,
  live,
  row = false,
}: {
  item: ActivityRecord
  /**
   * `data` may still be absent; the card is drawn all the same, with its save button disabled.
   */
  live: LiveWorkspace
  /** Picture beside the words. */
  row?: boolean
}) {
  useUiLanguage()
  const { pathname, search } = useLocation()
  const saved = useRelation(live.data, 'save', item.id)
  // Nothing here sets a timer, so a card left on screen changes its state only when it is drawn
  // again.
  const isOver = isActivityExpired(item)
  // `NaN` stands for an unknown start, and both the state and the printed time test for it.
  const start = item.startAt ? readInstant(item.startAt) : Number.NaN
  // `from` keeps the query along with the path, so a filtered list can be found again. The cover
  // repeats `transitionKey` as its `data-shared-media`, and the two must stay equal.
  const link = {
    to: `/v2/activities/${encodeURIComponent(item.id)}`,
    state: { from: pathname + search },
    transitionKey: `activity:${item.id}`,
  }
  // The order matters. An ended activity is over even if its start is unknown, and `NaN` has to be
  // caught before the comparison, which would be false and call the activity ongoing.
  const state = isOver
    ? '已结束'
    : Number.isNaN(start)
      ? '时间未提供'
      : start > Date.now()
        ? '即将开始'
        : '进行中'
  // Names what the next press will do, not the present state, and includes the title so that the
  // hearts of a list can be told apart by ear.
  const saveLabel = translateTemplate`${translate(saved.on ? '取消收藏' : '收藏')}：${item.title}`

  return (
    <article className={`activity-card${row ? ' is-row' : ''}`}>
      <SharedMediaLink {...link} className="activity-cover" data-shared-media={link.transitionKey}>
        <img
          className={item.isDefaultCover ? 'is-generated' : undefined}
          src={item.image ? activityImageUrl(item.image) : HOME_BACKGROUND_PHOTO}
          alt={item.isDefaultCover ? translate('活动主题文字封面') : translateTemplate`${item.title}封面`}
          loading="lazy"
        />
        <span>{translate(item.category)}</span>
      </SharedMediaLink>
      <div>
        <h3>
          <SharedMediaLink {...link}>{item.title}</SharedMediaLink>
        </h3>
        {item.subtitle && <p className="activity-subtitle ui-clip">{translate(item.subtitle)}</p>}
        <p>
          <Icon of={calendar} size={15} />
          {Number.isNaN(start) ? translate('时间未提供') : formatStart(start)}
        </p>
        {item.location && (
          <p>
            <Icon of={pin} size={15} />
            <span className="ui-clip">{item.location}</span>
          </p>
        )}
        <footer>
          <b className={isOver ? 'is-over' : undefined}>{translate(state)}</b>
          {item.host}
        </footer>
        <ErrorLine text={saved.error} />
      </div>
      <button
        type="button"
        className="ui-icon-btn"
        aria-pressed={saved.on}
        aria-label={saveLabel}
        disabled={!live.data}
        onClick={() => saved.set(!saved.on)}
      >
        <Icon of={heart} filled={saved.on} />
      </button>
    </article>
  )
}

/**
 * The time zone is fixed, so a start at 10:00Z reads 18:00 on any device; only the wording follows
 * the chosen language.
 */
const formatStart = (start: number) =>
  new Date(start).toLocaleString(dateLocale(), {
    timeZone: 'Asia/Shanghai',
    month: 'long',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
    hour12: false,
  })
