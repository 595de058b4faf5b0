/*
 * Renders a first page from one workspace snapshot and one clock value: photographs, greeting,
 * three figures, next steps, suggested activities and services. The page component reads both and
 * hands them down, so the greeting, the figures and the lists agree on what "now" is. The agenda
 * is derived once and used twice, for today's count and for the next two steps. Until data arrives
 * the snapshot is null, and the parts show dashes, fallback names or loading words instead. Only
 * the photographs keep state of their own.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { Link } from 'react-router'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import {
  ActivityCard,
  type AgendaItem,
  CAMPUS_SERVICES_PHOTO,
  countsAsUnread,
  dateLocale,
  ErrorLine,
  EVENING_CAMPUS_PHOTO,
  HOME_BACKGROUND_PHOTO,
  LoadingText,
  ownEntity,
  ReferenceEmpty,
  ReferenceSection,
  readLiveActivities,
  readLiveSchedule,
  translate,
  translateTemplate,
  useDevicePreferences,
  useNow,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { CampusAssistantBanner, CampusServiceGrid } from './service-grid'
import '../campus.css'
import './reference-home.css'

const photos = [
  { source: HOME_BACKGROUND_PHOTO, alt: '校园建筑与绿树' },
  { source: EVENING_CAMPUS_PHOTO, alt: '校园夕阳' },
  { source: CAMPUS_SERVICES_PHOTO, alt: '校园公共空间' },
]

/** Another first page for students. Its times are those of the device. */
export function CampusReferenceHome() {
  useUiLanguage()
  const live = useWorkspace(30_000)
  const now = useNow()
  const { data, error } = live
  // Both lists are derived anew on each render, so they follow a new snapshot as well as the
  // passing of time.
  const agenda = readLiveSchedule(data, now)
  const activities = upcomingActivities(data, now)

  // An empty agenda has three wordings: with data, nothing is coming up; without data but with an
  // error, it is unavailable; with neither, it is still loading. A failed refresh that leaves data
  // in place therefore keeps the first wording, beside the error line.
  return (
    <div className="campus-page reference-home">
      <PhotoHero />
      <Greeting data={data} now={now} />
      <Figures data={data} agenda={agenda} now={now} />
      <ErrorLine text={error} />
      <ReferenceSection title="接下来" hint="校园里的下一步">
        {agenda.slice(0, 2).map((item) => (
          <NextStep key={item.id} item={item} />
        ))}
        {agenda.length === 0 && (
          <p className="campus-note">
            <LoadingText
              value={translate(
                data
                  ? '暂时没有近期安排，去发现感兴趣的活动吧。'
                  : error
                    ? '日程暂不可用，请稍后重试。'
                    : '正在读取你的日程…',
              )}
            />
          </p>
        )}
      </ReferenceSection>
      <ReferenceSection title="为你推荐" hint="活动 · 机会" to="/v2/activities">
        {activities.map((item) => (
          <ActivityCard key={item.id} item={item} live={live} row />
        ))}
        {activities.length === 0 && (
          <ReferenceEmpty to="/v2/activities" label="发现校园的更多可能">
            {data ? '看看活动、组织与同学们的分享' : '进入发现，查看校园内容'}
          </ReferenceEmpty>
        )}
      </ReferenceSection>
      <ReferenceSection title="校园服务" hint="常用功能" to="/v2/campus">
        <CampusServiceGrid />
        <CampusAssistantBanner />
      </ReferenceSection>
    </div>
  )
}

/**
 * Turns to the next photograph every six seconds and lets a press on a button choose one.
 * Automatic and chosen changes both go through `shown`, which restarts the timer.
 */
function PhotoHero() {
  const { reducedMotion } = useDevicePreferences()
  const [shown, setShown] = useState(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a chosen photograph stays its full time
  useEffect(() => {
    // With reduced motion no timer is started at all; the buttons still work.
    if (reducedMotion) return
    const timer = setInterval(() => {
      // A hidden page keeps its photograph and the timer tries again six seconds later. The
      // remainder wraps round: with three photographs, index 2 is followed by 0.
      if (!document.hidden) setShown((index) => (index + 1) % photos.length)
    }, 6000)
    // Runs before each restart and on unmount, so two timers never turn the photographs at once.
    return () => clearInterval(timer)
  }, [reducedMotion, shown])

  // `shown` stays within the table, as it is set only from the remainder above or from a button's
  // own index.
  const { source, alt } = photos[shown]!
  return (
    <section className="reference-hero" aria-label={translate('校园照片轮播')}>
      <img src={source} alt={translate(alt)} />
      <h1>
        {translate('在这里，')}
        <br />
        {translate('遇见更大的校园生活。')}
      </h1>
      <p lang="en">
        A BRIGHTER
        <br />
        CAMPUS LIFE
      </p>
      <div>
        {photos.map((photo, index) => (
          <button
            key={photo.source}
            type="button"
            aria-label={translateTemplate`显示第 ${index + 1} 张校园照片`}
            aria-pressed={index === shown}
            onClick={() => setShown(index)}
          />
        ))}
        <span>
          {shown + 1} / {photos.length}
        </span>
      </div>
    </section>
  )
}

/**
 * Each limit belongs to the later greeting: 10 gives the morning, 11 noon, 14 the afternoon and 18
 * the evening. The hours from midnight on count as morning.
 */
function greetingOf(hour: number) {
  if (hour < 11) return '早上好'
  if (hour < 14) return '中午好'
  return hour < 18 ? '下午好' : '晚上好'
}

function Greeting({ data, now }: { data: WorkspaceSnapshot | null; now: number }) {
  // `||` rather than `??` lets an empty nickname fall through to the account name, and an empty
  // account name to the general word for a fellow student.
  const name = String(ownEntity(data, 'profile')?.data.nickname || data?.account.name || translate('同学'))
  const today = new Date(now)
  return (
    <header className="reference-greeting">
      <h2 className="ui-title">
        {translate(greetingOf(today.getHours()))}，{name}
      </h2>
      <p>
        {translate('新的一天，也要好好生活。')}{' '}
        <time>
          {today.toLocaleDateString(dateLocale(), { month: 'long', day: 'numeric', weekday: 'short' })}
        </time>
      </p>
    </header>
  )
}

interface FiguresProps {
  data: WorkspaceSnapshot | null
  agenda: AgendaItem[]
  now: number
}

function Figures({ data, agenda, now }: FiguresProps) {
  // Days are compared as calendar days of the device, not as spans of 24 hours: at 23:00 a lesson
  // at 08:00 the next morning is not counted.
  const day = new Date(now).toDateString()
  // Items without a start cannot be placed on a day and are left out of the count.
  const today = agenda.filter(({ startAt }) => startAt && new Date(startAt).toDateString() === day)
  const unread = (data?.notifications ?? []).filter((notice) => data && countsAsUnread(data, notice))
  // Undefined means that there is no progress to show: the text becomes a dash and the bar stays
  // at 0. Fractions are cut, not rounded, so 99.9 reads 99% and 100% appears only when it is
  // reached.
  const percent = sportsPercent(data)
  return (
    <nav className="reference-figures" aria-label={translate('校园概况')}>
      <Figure to="/v2/me?tab=timetable" name="我的课表">
        {data ? today.length : '—'}
      </Figure>
      <Figure to="/v2/sports" name="体育打卡">
        <i style={{ '--done': `${percent ?? 0}%` } as React.CSSProperties} />
        {percent === undefined ? '—' : `${Math.trunc(percent)}%`}
      </Figure>
      <Figure to="/v2/messages?view=notifications" name="未读通知">
        {data ? unread.length : '—'}
      </Figure>
    </nav>
  )
}

const Figure = ({ to, name, children }: { to: string; name: string; children: ReactNode }) => (
  <Link to={to}>
    <span>{translate(name)}</span>
    <b>{children}</b>
  </Link>
)

/** Only students of the sports platform have progress. */
function sportsPercent(data: WorkspaceSnapshot | null) {
  // The cast only tells the compiler which fields to expect; nothing is checked at run time, hence
  // the optional reads below.
  const { sportsStatus, sports } = (data ?? {}) as {
    sportsStatus?: string
    sports?: { role?: string; progress?: { percent?: number } }
  }
  if (sportsStatus !== 'available' || sports?.role !== 'student') return
  // Keeps the bar within its track: 141.7 becomes 100, a negative number 0. A student without a
  // figure yet counts as 0, unlike the undefined above.
  return Math.min(100, Math.max(0, sports.progress?.percent ?? 0))
}

function NextStep({ item: { path, startAt, title, location } }: { item: AgendaItem }) {
  // Without a start, `format` returns undefined: the date gives way to the words for "to be
  // decided" and the time stays blank.
  const start = startAt ? new Date(startAt) : undefined
  const format = (options: Intl.DateTimeFormatOptions) => start?.toLocaleString(dateLocale(), options)
  return (
    <Link className="reference-step" to={path}>
      <time dateTime={startAt}>
        {format({ month: 'numeric', day: 'numeric' }) ?? translate('待商定')}
        <small>{format({ hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })}</small>
      </time>
      <span>
        <b>{title}</b>
        <small>{location || translate('地点待确认')}</small>
      </span>
    </Link>
  )
}

/**
 * The next two published activities, soonest first. One that is running still counts until its
 * end, or until its start if no end is given.
 */
function upcomingActivities(data: WorkspaceSnapshot | null, now: number) {
  // Filtering comes first, so drafts and past activities do not use up the two places. It also
  // makes a new array, which `sort` may reorder in place. A date that cannot be parsed gives NaN,
  // fails the comparison and is dropped.
  return readLiveActivities(data)
    .filter(({ local, startAt, endAt }) => local.status === 'published' && Date.parse(endAt || startAt) > now)
    .sort((one, other) => Date.parse(one.startAt) - Date.parse(other.startAt))
    .slice(0, 2)
}
