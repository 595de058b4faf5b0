/*
 * Draws a short list of links to the coming agenda items, either the next two or up to three for
 * one day of the current week. A clock that ticks every half minute feeds both the agenda reader
 * and the week strip, so ended items drop out and the strip moves on without a reload. The reader
 * returns the items already sorted, so this code only filters and cuts. The chosen day is the one
 * piece of state kept here.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { Icon } from '../looks/icon'
import { next, pin } from '../looks/paths'
import { ReferenceEmpty } from '../looks/small-pieces'
import { useUiLanguage } from '../looks/use-device-preferences'
import { translate } from '../words/language'
import { LoadingText } from '../words/loading-text'
import { type AgendaItem, isDeadlineItem } from './agenda-item'
import { shanghaiDateKey } from './business-time'
import { monthDay, timeOfDay, useNow } from './clock'
import { readLiveSchedule } from './live-schedule'
import { currentWeek } from './week-days'
import './agenda-preview.css'

/**
 * An item without a start gives an empty string, which equals no day key. Such items can appear in
 * the plain list but not under a day of the calendar.
 */
const dayOf = ({ startAt }: AgendaItem) => (startAt ? shanghaiDateKey(startAt) : '')

/** What comes next; with `calendar`, what comes on a day of this week. */
export function AgendaPreview({
  data,
  calendar = false,
}: {
  /**
   * Null or undefined counts as still loading: the agenda is then empty and the loading text takes
   * the place of the "nothing planned" one.
   */
  data?: WorkspaceSnapshot | null
  calendar?: boolean
}) {
  useUiLanguage()
  const now = useNow()
  const today = shanghaiDateKey(now)
  // The choice remembers the day on which it was made. A click on the 21st made on the 27th holds
  // while today is the 27th and is ignored from the 28th on, with no effect or timer to reset it.
  const [choice, setChoice] = useState({ on: today, day: today })
  const chosen = choice.on === today ? choice.day : today // at midnight the page turns to the new day
  const items = readLiveSchedule(data, now)
  const shown = calendar ? items.filter((item) => dayOf(item) === chosen).slice(0, 3) : items.slice(0, 2)

  return (
    <div className="agenda-preview">
      {calendar && (
        <div className="week-strip" role="group" aria-label={translate('本周日期')}>
          {currentWeek(now).map(({ key, number, label }) => (
            <button
              key={key}
              type="button"
              className={key === today ? 'is-today' : undefined}
              aria-pressed={key === chosen}
              onClick={() => setChoice({ on: today, day: key })}
            >
              <span>{translate(label)}</span>
              <b>{number}</b>
              <i className={items.some((item) => dayOf(item) === key) ? 'has-event' : undefined} />
            </button>
          ))}
        </div>
      )}
      {shown.length > 0 ? (
        <ol>
          {shown.map((item) => (
            <li key={item.id}>
              <AgendaRow item={item} />
            </li>
          ))}
        </ol>
      ) : (
        <ReferenceEmpty>
          {data ? (
            translate(calendar ? '这一天暂时没有安排。' : '近期暂无安排，给生活留一点自由。')
          ) : (
            <LoadingText value="正在读取个人日程…" />
          )}
        </ReferenceEmpty>
      )}
    </div>
  )
}

/**
 * One agenda entry as a link. Without a start, the time reads as still to be agreed; deadlines
 * show no place line at all.
 */
function AgendaRow({ item }: { item: AgendaItem }) {
  const { startAt, path, title, location } = item
  return (
    <Link to={path}>
      {startAt ? (
        <time dateTime={startAt}>
          {timeOfDay(startAt)}
          <small>{monthDay(startAt)}</small>
        </time>
      ) : (
        <time>{translate('待商定')}</time>
      )}
      <span className="ui-grow">
        <b>{title}</b>
        {!isDeadlineItem(item) && (
          <small>
            <Icon of={pin} size={14} />
            <span>{translate(location || '地点待商定')}</span>
          </small>
        )}
      </span>
      <Icon of={next} size={16} />
    </Link>
  )
}
