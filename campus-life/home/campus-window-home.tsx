/*
 * Draws the student's home screen: header, campus window, then either the day or a placeholder.
 * CampusWindowHome polls the workspace and passes a deferred copy to Day, which splits it into
 * agenda, counts, shortcuts and campus content. Account and access flags come from the live data,
 * and the copy is shown only while it agrees with them. Heavier parts are loaded lazily, and the
 * detail sheets mount when an item is chosen.
 */
import { useDeferredValue, useEffect, useState } from 'react'
import { Link } from 'react-router'
import type { WorkspaceSnapshot } from '../../contracts/workspace'
import {
  Banner,
  CampusSearch,
  countsAsUnread,
  describeSchoolSync,
  Icon,
  icons,
  idlePrefetch,
  isAlumniAccount,
  type LiveWorkspace,
  lazyComponent,
  ownDisplayName,
  ownEntity,
  RouteBoundary,
  readSchedulePreferences,
  StudentUtilityLinks,
  splitTodayAgenda,
  translate,
  useNow,
  useUiLanguage,
  useWorkspace,
} from '../core'
import { CampusWindow } from './campus-window'
import { showsFeedbackNotice } from './feedback-notice'
import { Planner } from './planner'
import { HomeSportsProgress } from './sports-progress'
import { useNearViewport } from './use-near-viewport'
import './home.css'

/**
 * lazyComponent takes a function that resolves to the component itself, so each loader picks the
 * named export out of its module.
 */
const HomeCampusContent = lazyComponent(async () => (await import('./home-campus-content')).HomeCampusContent)
const DeadlineDetailSheet = lazyComponent(
  async () => (await import('./deadline-detail-sheet')).DeadlineDetailSheet,
)
const StudentTimetable = lazyComponent(async () => (await import('./timetable')).StudentTimetable)
const FeedbackGroupNotice = lazyComponent(
  async () => (await import('./feedback-group-notice')).FeedbackGroupNotice,
)

/**
 * Entries marked study are left out for alumni, who keep activities, organizations and the map.
 */
const HOME_SHORTCUTS = [
  { title: '课表', to: '/v2/me?tab=timetable', icon: icons.table, study: true },
  { title: '活动', to: '/v2/activities?section=activities', icon: icons.flag },
  { title: '社团', to: '/v2/organizations', icon: icons.users },
  { title: '地图', to: '/v2/campus/explore', icon: icons.map },
  { title: '期末考试', to: '/v2/exams', icon: icons.edit, study: true },
]

/** The copy that is drawn in its own time; one that belongs to somebody else never shows. */
function useDisplayed({ data }: LiveWorkspace) {
  // The deferred copy may lag behind data for a render, which keeps the page responsive while a
  // fresh snapshot is drawn.
  const copy = useDeferredValue(data)
  // After an account switch the lagging copy still holds the former account's data. Returning null
  // makes the page show its placeholder until the copy catches up.
  const sameAccount = copy?.account.id === data?.account.id
  // A change of alumni access hides the copy as well, since it decides which parts may be drawn.
  const sameAccess = copy?.capabilities?.alumniInteraction === data?.capabilities?.alumniInteraction
  return sameAccount && sameAccess ? copy : null
}

/**
 * The operator || also skips empty strings, so a blank nickname falls through to the account name,
 * then to ownDisplayName, then to the generic word.
 */
const displayName = (data: WorkspaceSnapshot | null) =>
  String(ownEntity(data, 'profile')?.data.nickname || data?.account.name || ownDisplayName() || '同学')

/** Tells whoever measures or waits that the day is on the screen. */
function useContentReady(data: WorkspaceSnapshot | null) {
  useEffect(() => {
    if (!data) return
    let frame = requestAnimationFrame(() => {
      // The first callback runs before the browser paints, so the event waits for a second frame,
      // when the content has had its chance to appear. Reusing the variable lets the cleanup
      // cancel whichever frame is outstanding.
      frame = requestAnimationFrame(() => window.dispatchEvent(new Event('quelmaris:home-content-ready')))
    })
    return () => cancelAnimationFrame(frame)
  }, [data])
}

/** The student's first screen. */
export function CampusWindowHome() {
  useUiLanguage()
  const live = useWorkspace(30_000)
  const data = useDisplayed(live)
  const now = useNow()
  // Read from the live data rather than the copy; useDisplayed makes sure that a copy on show has
  // the same value.
  const limited = live.data?.capabilities?.alumniInteraction === 'certification-required'
  // Limited accounts count as alumni too, so limited implies alumni everywhere below.
  const alumni = limited || isAlumniAccount(live.data?.capabilities)
  useContentReady(data)

  const accountId = live.data?.account.id
  useEffect(() => {
    // The value that idlePrefetch returns becomes the effect's cleanup. A failed import is
    // swallowed because this is only a head start. Depending on the id alone keeps refreshes of
    // the same account from scheduling it again.
    if (accountId) return idlePrefetch(() => void import('./own/own-page').catch(() => {}), 600)
  }, [accountId])

  return (
    <div className={`restored-home${alumni ? ' is-alumni' : ''}`}>
      <header className="cw-header">
        <h1>{translate('澜汀舍')}</h1>
        <nav aria-label={translate('首页工具')}>
          {data && !limited && <CampusSearch />}
          <StudentUtilityLinks hideConversations={!data} />
        </nav>
      </header>
      <CampusWindow now={now} name={displayName(live.data)} />
      <div className="cw-body">
        {data && <Banner tone="warn" text={live.error} />}
        {data ? (
          <Day data={data} live={live} now={now} alumni={alumni} limited={limited} />
        ) : (
          <Pending live={live} />
        )}
      </div>
    </div>
  )
}

/**
 * Stands in while there is no copy to show, on first load as well as during an account switch. An
 * error takes the place of the skeleton and offers a retry; once a copy is shown, errors appear as
 * a warning above the day instead.
 */
function Pending({ live }: { live: LiveWorkspace }) {
  if (live.error) {
    return (
      <section className="cw-planner" aria-busy="false">
        <Banner tone="bad" text={live.error}>
          <button type="button" onClick={live.refresh}>
            {translate('重试')}
          </button>
        </Banner>
      </section>
    )
  }
  // The skeleton shapes are hidden from screen readers, which get the status sentence instead.
  return (
    <section className="cw-pending entry-shell is-embedded is-home" aria-busy="true">
      <span className="sr-only" role="status">
        {translate('正在读取今日安排与校园内容…')}
      </span>
      <div className="cw-heading">
        <h2>{translate('今日安排')}</h2>
      </div>
      <div className="entry-route-skeleton" aria-hidden="true">
        <div className="entry-calendar-shape">
          <div className="entry-lines">
            <i />
            <i />
            <i />
          </div>
        </div>
        <div className="entry-tool-shapes">
          <i />
          <i />
          <i />
          <i />
        </div>
      </div>
    </section>
  )
}

interface DayProps {
  data: WorkspaceSnapshot
  live: LiveWorkspace
  now: number
  alumni: boolean
  limited: boolean
}

/**
 * Gets a snapshot that is already known to belong to the current account, so it needs no null or
 * ownership checks. For alumni the planner and the summary are left out.
 */
function Day({ data, live, now, alumni, limited }: DayProps) {
  const [deadline, setDeadline] = useState<string | null>(null)
  // Keeps the rectangle the lesson was opened from along with its id, since the detail view needs
  // both. Null means closed, and closing unmounts the view.
  const [lesson, setLesson] = useState<{ id: string; origin: DOMRect } | null>(null)
  // The campus content mounts, and so starts loading, only when its container comes near the
  // viewport. The same placeholder covers the wait before that and the loading after it, so
  // nothing jumps between the two.
  const content = useNearViewport('0px')
  // Worked out again on each render with the current now, so an arrangement disappears once it has
  // ended, even without new data.
  const { arrangements, deadlines } = splitTodayAgenda(data, now)
  const timetableSync = describeSchoolSync(data.capabilities, 'timetable')
  const deadlineSync = describeSchoolSync(data.capabilities, 'deadlines')
  // While either sync is running, an empty list shows a dash instead of 0, because 0 would claim a
  // free day too early. Arrangements already known are counted at once.
  const pending = timetableSync.pending || deadlineSync.pending
  const unread = (data.notifications ?? []).filter((notice) => countsAsUnread(data, notice)).length
  // Used as a key below, so the sports progress and the feedback notice start with fresh state
  // when the account changes.
  const { id: accountId } = data.account

  return (
    <>
      {!alumni && (
        <Planner
          arrangements={arrangements}
          deadlines={deadlines}
          now={now}
          limit={readSchedulePreferences(ownEntity(data, 'preferences')?.data).homeScheduleCount}
          timetableSync={timetableSync}
          deadlineSync={deadlineSync}
          onDeadline={setDeadline}
          onLesson={(id, origin) => setLesson({ id, origin })}
        />
      )}
      <div className="cw-strip">
        {!alumni && (
          <section className="cw-summary" aria-label={translate('校园概况')}>
            <Link to="/v2/me?tab=events">
              <span>{translate('今日安排')}</span>
              <b>
                {pending && arrangements.length === 0 ? '—' : arrangements.length}
                <small>{translate('项')}</small>
              </b>
            </Link>
            <Link to="/v2/messages?view=notifications">
              <span>{translate('未读通知')}</span>
              <b>
                {unread}
                <small>{translate('条')}</small>
              </b>
            </Link>
            {accountId && <HomeSportsProgress key={accountId} />}
          </section>
        )}
        <nav className="cw-shortcuts" aria-label={translate('校园服务')}>
          {HOME_SHORTCUTS.filter(({ study }) => !study || !alumni).map(({ title, to, icon }) => (
            <Link key={title} to={to}>
              <Icon of={icon} size={28} />
              <span>{translate(title)}</span>
            </Link>
          ))}
        </nav>
      </div>
      <div ref={content.ref}>
        {content.ready ? (
          <RouteBoundary fallback={<ActivitiesPending />}>
            <HomeCampusContent data={data} live={live} now={now} limited={limited} />
          </RouteBoundary>
        ) : (
          <ActivitiesPending />
        )}
      </div>
      <footer className="cw-footer">
        <b>{translate('澜汀舍')}</b>
        <p>{translate('今天，也在校园里发现一点新的可能。')}</p>
        <Link to="/v2/campus/explore">{translate('去校园走走')}</Link>
        {showsFeedbackNotice(data, now) && (
          <RouteBoundary fallback={null}>
            <FeedbackGroupNotice key={accountId} accountId={accountId} />
          </RouteBoundary>
        )}
      </footer>
      {deadline && (
        <RouteBoundary>
          <DeadlineDetailSheet id={deadline} onClose={() => setDeadline(null)} />
        </RouteBoundary>
      )}
      {lesson && (
        <RouteBoundary>
          <StudentTimetable
            detailOnly
            initialWorkspace={data}
            initialLessonId={lesson.id}
            origin={lesson.origin}
            onCloseDetails={() => setLesson(null)}
          />
        </RouteBoundary>
      )}
    </>
  )
}

const ActivitiesPending = () => (
  <div className="cw-content-pending entry-shell is-embedded">
    <span className="sr-only" role="status">
      {translate('正在读取校园活动…')}
    </span>
    <div className="entry-tool-shapes" aria-hidden="true">
      <i />
      <i />
    </div>
  </div>
)
