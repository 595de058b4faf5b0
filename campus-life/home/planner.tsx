/*
 * Shows the home page's two lists, today's arrangements and the open deadlines, both cut to a few
 * rows until the reader expands them. Planner keeps the two expanded flags and passes its own
 * props on whole, so the lists hold no state and report clicks through onDeadline and onLesson. A
 * sync status matters here only through its message, which turns an empty list from "nothing to
 * do" into "not known yet". The row time and the countdown are exported so that other views can
 * word times alike.
 */
import { type MouseEvent, type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import {
  type AgendaItem,
  agendaDayOffset,
  agendaItemProgress,
  cleanDeadlineTitle,
  courseDisplayName,
  deadlineDisplayTitle,
  Icon,
  icons,
  isDeadlineItem,
  monthDay,
  opensElsewhere,
  type SchoolSyncStatus,
  ShoreDrawing,
  timeOfDay,
  translate,
  translateTemplate,
} from '../core'

/**
 * Without a start time the row says that the time is to be confirmed, and the small date below
 * stays empty.
 */
export function HomeRowTime({ startAt }: Pick<AgendaItem, 'startAt'>) {
  return (
    <time dateTime={startAt}>
      {startAt ? timeOfDay(startAt) : translate('待确认')}
      <small>{startAt && monthDay(startAt)}</small>
    </time>
  )
}

/**
 * The flag lives in Planner; a list only asks for the change.
 */
interface Toggle {
  open: boolean
  onToggle(): void
}

interface Props {
  arrangements: AgendaItem[]
  deadlines: AgendaItem[]
  now: number
  /** Rows that show at first. */
  limit: number
  timetableSync: SchoolSyncStatus
  deadlineSync: SchoolSyncStatus
  onDeadline(id: string): void
  onLesson(lessonId: string, origin: DOMRect): void
}

/** Today, and what is due. */
export function Planner(props: Props) {
  // Two flags, so that opening one list leaves the other as it was.
  const [allToday, setAllToday] = useState(false)
  const [allDue, setAllDue] = useState(false)
  return (
    <section className="cw-planner" aria-label={translate('课程与待办')}>
      <div>
        <div className="cw-heading">
          <h2>
            <Link to="/v2/me?tab=events">{translate('今日安排')}</Link>
          </h2>
          <Link to="/v2/me?tab=events">{translate('全部安排')}</Link>
        </div>
        <Arrangements {...props} open={allToday} onToggle={() => setAllToday(!allToday)} />
      </div>
      <Deadlines {...props} open={allDue} onToggle={() => setAllDue(!allDue)} />
    </section>
  )
}

function Arrangements({
  arrangements,
  now,
  limit,
  timetableSync,
  deadlineSync,
  onDeadline,
  onLesson,
  open,
  onToggle,
}: Props & Toggle) {
  // With a limit of 3 and 5 items, 3 rows show and the button below appears; once open all 5 show,
  // and the button stays because it compares the full length with the limit.
  const shown = open ? arrangements : arrangements.slice(0, limit)
  // While the deadline sync has something to report, an empty day is claimed only for what has
  // been synced. A timetable message goes before either text.
  const nothing = deadlineSync.message
    ? '已同步的今日安排中暂无待办。'
    : '今天接下来暂无安排，去享受校园生活吧。'
  if (shown.length === 0) {
    return (
      <p className="cw-note ui-hint">
        <ShoreDrawing />
        <span>{translate(timetableSync.message || nothing)}</span>
      </p>
    )
  }
  return (
    <>
      <ol className="cw-plan">
        {shown.map((item) => (
          <PlanRow key={item.id} item={item} now={now} onDeadline={onDeadline} onLesson={onLesson} />
        ))}
      </ol>
      {timetableSync.message && (
        <p className="cw-status" role="status">
          {translate(timetableSync.message)}
        </p>
      )}
      {arrangements.length > limit && (
        <button type="button" className="cw-toggle" aria-expanded={open} onClick={onToggle}>
          {translate(open ? '收起' : '查看全部今日安排')}
          <Icon of={icons.down} size={16} />
        </button>
      )}
    </>
  )
}

type RowProps = { item: AgendaItem } & Pick<Props, 'now' | 'onDeadline' | 'onLesson'>

function PlanRow({ item, now, onDeadline, onLesson }: RowProps) {
  const { active } = agendaItemProgress(item, now)
  // Joined to the caption, so a running deadline reads "DDL · 进行中" and one that is not running
  // just "DDL".
  const current = active ? ` · ${translate('进行中')}` : ''
  // Both kinds of row share this inside; only the element around it differs, a button for a
  // deadline and a link for the rest.
  const body = (title: string, place: ReactNode, caption: string) => (
    <>
      <HomeRowTime startAt={item.startAt} />
      <span>
        <b>{title}</b>
        {place}
        <span className="caption">{caption + current}</span>
      </span>
    </>
  )

  // Deadlines leave here, so the code below deals only with items that have a path to link to.
  if (isDeadlineItem(item)) {
    const course = courseDisplayName(item)
    return (
      <li className={active ? 'is-current' : undefined}>
        <button type="button" data-kind="deadline" onClick={() => onDeadline(item.id)}>
          {body(
            cleanDeadlineTitle(item.title),
            course && <small title={item.course}>{course}</small>,
            translate('DDL'),
          )}
        </button>
      </li>
    )
  }

  const { lessonId } = item
  // The row stays a real link. Without a lesson id, or when the click is meant to open elsewhere,
  // the browser and router go on as usual. Otherwise the navigation is stopped and the lesson is
  // handed over with the rectangle of the clicked row as its origin.
  function open(event: MouseEvent<HTMLAnchorElement>) {
    if (!lessonId || opensElsewhere(event)) return
    event.preventDefault()
    onLesson(lessonId, event.currentTarget.getBoundingClientRect())
  }
  // The filter drops a missing time, so that no separator is left dangling after the word for
  // course.
  const label = lessonId ? [translate('课程'), item.time].filter(Boolean).join(' · ') : translate(item.label)
  return (
    <li className={active ? 'is-current' : undefined}>
      <Link to={item.path} data-kind={lessonId ? 'course' : item.kind} onClick={open}>
        {body(item.title, item.location && <small>{item.location}</small>, label)}
      </Link>
    </li>
  )
}

function Deadlines({ deadlines, now, limit, deadlineSync, onDeadline, open, onToggle }: Props & Toggle) {
  // Closed, this list shows at most two rows even if the limit is higher: a limit of 5 gives 2, a
  // limit of 1 gives 1.
  const few = Math.min(2, limit)
  const shown = open ? deadlines : deadlines.slice(0, few)
  // With no deadlines and a message the count is a dash, since zero would claim too much. The
  // message shows once: above the rows if there are some, otherwise in place of the empty note.
  const { message } = deadlineSync
  return (
    <div className="cw-deadlines">
      <div className="cw-heading">
        <h2>
          {translate('DDL')}
          <small>
            {message && deadlines.length === 0 ? '—' : deadlines.length} {translate('项')}
          </small>
        </h2>
        {deadlines.length > few && (
          <button type="button" aria-expanded={open} onClick={onToggle}>
            {translate(open ? '收起' : '全部')}
          </button>
        )}
      </div>
      {shown.length > 0 && message && (
        <p className="cw-status" role="status">
          {translate(message)}
        </p>
      )}
      {shown.length === 0 ? (
        <p className="cw-note is-plain">{translate(message || '当前没有待提交的 DDL。')}</p>
      ) : (
        <ul className="cw-due">
          {shown.map((item) => (
            <DueRow key={item.id} item={item} now={now} onOpen={() => onDeadline(item.id)} />
          ))}
        </ul>
      )}
    </div>
  )
}

/** How long there is; a deadline without a time says so instead of counting to nothing. */
export function countdown(item: Pick<AgendaItem, 'startAt'>, now: number) {
  const { days } = agendaDayOffset(item, now)
  // Must come first: a null would fail every comparison below and end up with the wording for a
  // counted time.
  if (days === null || !item.startAt) return translate('时间待确认')
  // Three days ahead gives "还有 3 天" without a time of day; 1 and 0 give tomorrow and today,
  // followed by the time.
  if (days > 1) return translateTemplate`还有 ${days} 天`
  return `${translate(days === 1 ? '明天' : days === 0 ? '今天' : '还有')} ${timeOfDay(item.startAt)}`
}

function DueRow({ item, now, onOpen }: { item: AgendaItem; now: number; onOpen(): void }) {
  const course = courseDisplayName(item)
  // The label replaces the button's content for screen readers, so it carries a title of its own
  // beside the shortened one on screen.
  const label = translateTemplate`查看DDL：${deadlineDisplayTitle(item)}`
  return (
    <li className={agendaDayOffset(item, now).today ? 'is-due' : undefined}>
      <button type="button" aria-label={label} onClick={onOpen}>
        <span className="ui-grow">
          <b>{cleanDeadlineTitle(item.title)}</b>
          {course && <small title={item.course}>{course}</small>}
        </span>
        <span className="countdown">{countdown(item, now)}</span>
      </button>
    </li>
  )
}
