/*
 * Lists a student's coming arrangements by day, with filters for kind and range that live in the
 * address. The live schedule is read from the workspace, grouped and filtered by groupAgendaByDay,
 * then cut to the current page size by firstOfDays before each item becomes a Card. A click on a
 * card with a lesson hands its id and position up to the page, which opens the timetable in its
 * details-only form over the list. Personal plans, coffee changes and hosted activities have their
 * own parts around that list.
 */
import { type MouseEvent, useMemo, useState } from 'react'
import { Link, useLocation, useSearchParams } from 'react-router'
import type { WorkspaceSnapshot } from '../../../../contracts/workspace'
import {
  type AgendaItem,
  addDays,
  cleanDeadlineTitle,
  dateLocale,
  ErrorLine,
  Icon,
  icons,
  LoadingText,
  lazyComponent,
  RouteBoundary,
  readLiveActivities,
  readLiveSchedule,
  shanghaiDateKey,
  timeOfDay,
  translate,
  translateTemplate,
  useNow,
  useUiLanguage,
  useWorkspace,
} from '../../../core'
import { StudentCoffeeChanges } from '../../../people'
import {
  AGENDA_KINDS,
  type AgendaKind,
  type AgendaRange,
  agendaKindOf,
  firstOfDays,
  groupAgendaByDay,
} from './group'
import { PersonalSchedulePanel } from './personal-schedule'
import './agenda.css'

/**
 * The timetable's code is fetched only when it is first rendered here, which happens once a lesson
 * has been chosen.
 */
const StudentTimetable = lazyComponent(async () => (await import('../../timetable')).StudentTimetable)

/**
 * How many more items each press of the button brings. It counts items, not days, so a long day
 * may be cut in the middle and continued by the next press.
 */
const step = 24
const ranges: { id: AgendaRange; label: string }[] = [
  { id: 'today', label: '今天' },
  { id: 'week', label: '未来7天' },
  { id: 'all', label: '全部日期' },
]
// stays Chinese: the kinds stand in the address as they are
const kindIcons: Record<AgendaKind, string> = {
  全部: icons.calendar,
  课程: icons.book,
  DDL: icons.flag,
  活动: icons.calendar,
  交流: icons.coffee,
  搭子: icons.users,
  个人: icons.calendar,
}

/** Everything that lies ahead, day by day. */
export function StudentArrangements() {
  useUiLanguage()
  const live = useWorkspace(30_000)
  const { data, error } = live
  const now = useNow(30_000)
  const [query, setQuery] = useSearchParams()
  // The address can hold anything, so the value is looked up among the known kinds. A missing or
  // unknown one means 全部, and the range below falls back to the next seven days in the same way.
  const kind = AGENDA_KINDS.find((one) => one === query.get('kind')) ?? '全部'
  const range = ranges.find(({ id }) => id === query.get('range')) ?? ranges[1]!
  // Names the chosen filters, so that the page size can be tied to them.
  const place = `${kind} ${range.id}`
  const [paged, setPaged] = useState({ place, size: step })
  // A size belongs to the filters it was reached under. After 48 items of one kind, choosing
  // another gives a different place, and the list starts again at 24 without an effect to reset
  // it.
  const size = paged.place === place ? paged.size : step
  const [lesson, setLesson] = useState<{ id: string; origin: DOMRect }>()

  const items = useMemo(() => readLiveSchedule(data, now), [data, now])
  const days = groupAgendaByDay(items, kind, range.id, now)
  // Counted after the filters but before paging. With 30 items and a size of 24, the heading says
  // 30 and the button offers the remaining 6.
  const total = days.reduce((sum, day) => sum + day.items.length, 0)
  const choose = (key: 'kind' | 'range', value: string) => {
    // The present parameters are changed in place, so others in the address, such as the tab, are
    // kept. Replacing the entry means that the back button leaves the page instead of stepping
    // through earlier filters.
    query.set(key, value)
    setQuery(query, { replace: true })
  }

  return (
    <div className="agenda">
      <header className="agenda-intro">
        <small>MY AGENDA</small>
        <h2 className="ui-title">{translate('安排清楚，从容出发')}</h2>
        <p>{translate('查看尚未结束的课程、截止任务与校园安排。')}</p>
      </header>
      <div className="agenda-tools">
        <fieldset className="ui-segment" aria-label={translate('安排日期范围')}>
          {ranges.map(({ id, label }) => (
            <button key={id} type="button" aria-pressed={id === range.id} onClick={() => choose('range', id)}>
              {translate(label)}
            </button>
          ))}
        </fieldset>
        <Link className="ui-way" to="/v2/me?tab=timetable">
          {translate('完整课表')}
        </Link>
      </div>
      <fieldset className="ui-chips" aria-label={translate('安排类型')}>
        {AGENDA_KINDS.map((one) => (
          <button
            key={one}
            type="button"
            className="ui-chip"
            aria-pressed={one === kind}
            onClick={() => choose('kind', one)}
          >
            {translate(one)}
          </button>
        ))}
      </fieldset>
      <PersonalSchedulePanel live={live} now={now} />
      <div className="agenda-list">
        <RouteBoundary>
          <StudentCoffeeChanges />
        </RouteBoundary>
        <ErrorLine text={error} />
        {!data && !error && (
          <p role="status">
            <LoadingText value={translate('正在读取本人安排…')} />
          </p>
        )}
        {data && (
          <p className="agenda-count" role="status">
            {`${translate(range.label)} · ${translateTemplate`${total}项安排`}`}
          </p>
        )}
        {firstOfDays(days, size).map((day) => (
          <section key={day.key} className="agenda-day">
            <h3>{dayTitle(day.key, now)}</h3>
            <ol>
              {day.items.map((item) => (
                <Card key={item.id} item={item} now={now} onLesson={setLesson} />
              ))}
            </ol>
          </section>
        ))}
        {data && total === 0 && (
          <div className="ref-empty">
            <b>{translate('这段时间暂无相关安排')}</b>
            <p>{translate('可以切换类型，或查看全部日期。')}</p>
            <button
              type="button"
              className="ui-btn"
              onClick={() => {
                // The kind goes first, on the same object that choose then writes, so both filters
                // change in one navigation.
                query.delete('kind')
                choose('range', 'all')
              }}
            >
              {translate('查看全部安排')}
            </button>
          </div>
        )}
        {total > size && (
          <button type="button" className="ui-btn" onClick={() => setPaged({ place, size: size + step })}>
            {`${translate('继续查看')} · ${total - size}`}
          </button>
        )}
        {data && <Hosted data={data} />}
      </div>
      {lesson && (
        <RouteBoundary>
          <StudentTimetable
            detailOnly
            initialWorkspace={data ?? undefined}
            initialLessonId={lesson.id}
            origin={lesson.origin}
            onCloseDetails={() => setLesson(undefined)}
          />
        </RouteBoundary>
      )}
    </div>
  )
}

/**
 * Takes a day key from groupAgendaByDay, either a campus date or `undated`, which has to be caught
 * before it reaches the date parser.
 */
function dayTitle(key: string, now: number) {
  if (key === 'undated') return translate('时间待确认')
  const today = shanghaiDateKey(now)
  // Compares date keys, not hours: at 23:50 on 14 October, something at 00:10 on the 15th is
  // already tomorrow's.
  const near = key === today ? '今天' : key === addDays(today, 1) ? '明天' : ''
  // Noon on campus stands for the whole day, and the fixed time zone keeps a browser elsewhere
  // from showing a neighbouring date. The year appears only when it differs from the current one.
  const date = new Date(`${key}T12:00:00+08:00`).toLocaleDateString(dateLocale(), {
    timeZone: 'Asia/Shanghai',
    year: key.slice(0, 4) === today.slice(0, 4) ? undefined : 'numeric',
    month: 'long',
    day: 'numeric',
    weekday: 'short',
  })
  return near ? `${translate(near)} · ${date}` : date
}

interface CardProps {
  item: AgendaItem
  now: number
  onLesson(lesson: { id: string; origin: DOMRect }): void
}

function Card({ item, now, onLesson }: CardProps) {
  const { startAt, endAt, title, location, time, path, lessonId } = item
  const { search } = useLocation()
  const kind = agendaKindOf(item)
  const isDeadline = kind === 'DDL'
  // A missing time parses to NaN. Every comparison with NaN is false, so an item without a start
  // or an end is never marked as under way.
  const [start, end] = [Date.parse(startAt ?? ''), Date.parse(endAt ?? '')]
  // The start counts as under way and the end doesn't: a lesson from 10:00 to 11:00 loses the mark
  // at 11:00 sharp. A deadline has no duration and never gets it.
  const isNow = !isDeadline && start <= now && now < end
  // An end on another date would mislead beside a bare start time. From 20:00 to 21:00 both are
  // shown, from 23:00 to 00:30 only the start.
  const endsThatDay = !isDeadline && startAt && endAt && shanghaiDateKey(startAt) === shanghaiDateKey(endAt)
  const words = (
    <>
      <time dateTime={startAt || undefined}>
        {Number.isNaN(start) ? '—' : timeOfDay(start)}
        {endsThatDay && <small>{timeOfDay(end)}</small>}
      </time>
      <span className="kind">
        <Icon of={kindIcons[kind]} size={14} />
        {translate(kind)}
        {isNow && <em>{translate('进行中')}</em>}
      </span>
      <b title={isDeadline ? title : undefined}>{isDeadline ? cleanDeadlineTitle(title) : title}</b>
      <small>
        {isDeadline && translate('提交截止')}
        {!isDeadline && location && (
          <span>
            <Icon of={icons.pin} size={14} />
            {location}
          </span>
        )}
        {!isDeadline && time && (
          <span>
            <Icon of={icons.clock} size={14} />
            {time}
          </span>
        )}
      </small>
    </>
  )

  function open(event: MouseEvent<HTMLElement>) {
    // Without a lesson the link is followed as usual. With a modifier key held, the browser keeps
    // its own behaviour, such as opening a new tab.
    if (!lessonId || event.ctrlKey || event.metaKey || event.altKey || event.shiftKey) return
    event.preventDefault()
    // The card's place on the screen is measured at the click and passed on as the origin of the
    // details.
    onLesson({ id: lessonId, origin: event.currentTarget.getBoundingClientRect() })
  }
  return (
    <li className={isNow ? 'is-now' : undefined}>
      {isDeadline ? (
        <div data-kind="DDL">{words}</div>
      ) : (
        // one's own plans lead to this page, which stays as it was chosen
        <Link to={item.kind === 'personal' ? search : path} onClick={open}>
          {words}
        </Link>
      )}
    </li>
  )
}

function Hosted({ data }: { data: WorkspaceSnapshot }) {
  // Only activities owned by the signed-in account are kept, whatever their status, and without
  // one the section is left out altogether.
  const own = readLiveActivities(data).filter(({ local }) => local.ownerId === data.account.id)
  if (!own.length) return null
  return (
    <details className="agenda-hosted ui-more">
      <summary>
        <span>{`${translate('我主办的活动')} ${own.length}`}</span>
      </summary>
      {own.map(({ id, title, local }) => (
        <Link key={id} className="ui-row" to={`/v2/activities/${encodeURIComponent(id)}`}>
          <span className="ui-grow">
            <span>{title}</span>
            <span>{translate(local.status === 'published' ? '已发布' : '查看活动状态')}</span>
          </span>
          <Icon of={icons.next} size={18} />
        </Link>
      ))}
    </details>
  )
}
