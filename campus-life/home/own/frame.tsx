/*
 * Draws the head of the personal records: a cover picture with name and certification state, a
 * picker for preset backgrounds, a row of tabs, and the content of the overview, events and
 * timetable tabs. Workspace and active tab both come in as props. Pressing a tab only writes it to
 * the address, so the parent has to read the query and hand it back as `tab`. A background choice
 * goes out through `mutate` and shows once `live` carries the new preference. The team and saved
 * tiles count with the footprint helpers that the lists in the tabs use too, so number and list
 * agree.
 */
import { useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import type { ProfileBackground } from '../../../contracts/preferences'
import {
  Avatar,
  CAMPUS_SERVICES_PHOTO,
  dateLocale,
  EVENING_CAMPUS_PHOTO,
  entitiesOf,
  HOME_BACKGROUND_PHOTO,
  type LiveWorkspace,
  lazyComponent,
  NIGHT_WALKWAY_PHOTO,
  ownEntity,
  PageHeader,
  RouteBoundary,
  readLiveActivities,
  readLiveSchedule,
  resolveCoverImage,
  SectionHeading,
  translate,
  translateTemplate,
} from '../../core'
import { StudentTimetable } from '../timetable'
import { summarizeCertifications } from './certification-summary'
import { ownTeams, savedEntities } from './footprint'
import './frame.css'

/**
 * The loader resolves to the component itself, not to the module, and the import runs dynamically
 * so that the agenda code is not bundled into this module's static imports.
 */
const StudentArrangements = lazyComponent(
  async () => (await import('./agenda/arrangements')).StudentArrangements,
)

/**
 * The keys are the `tab` values written to the address, and their order is the order of the
 * buttons. Teams, saved, network and verification get their content from `V2Me`, which compares
 * against the same keys, so a renamed key has to change there too.
 */
const tabs = {
  overview: '总览',
  events: '我的安排',
  timetable: '我的课表',
  teams: '我的组队',
  saved: '收藏',
  network: '关系网络',
  verification: '社团成员认证',
}
/**
 * The keys double as the `choice` sent with the mutation. Typing the record by `ProfileBackground`
 * makes the compiler ask for an entry whenever a preset is added.
 */
const backgrounds: Record<ProfileBackground, { label: string; picture: string }> = {
  campus: { label: '校园建筑', picture: HOME_BACKGROUND_PHOTO },
  evening: { label: '傍晚校园', picture: EVENING_CAMPUS_PHOTO },
  walkway: { label: '夜间步道', picture: NIGHT_WALKWAY_PHOTO },
  services: { label: '校园空间', picture: CAMPUS_SERVICES_PHOTO },
}

/** Head and tabs of the personal records on a page of their own; no address leads there yet. */
export function OwnFrame({ live, tab }: { live: LiveWorkspace; tab: string }) {
  const { data, busy, mutate } = live
  // Only the setter is taken, because the active tab comes from the prop.
  const [, setQuery] = useSearchParams()
  const [isPicking, setPicking] = useState(false)
  const profile = ownEntity(data, 'profile')?.data
  const background = ownEntity(data, 'preferences')?.data.profileBackground ?? 'campus'
  // `||` lets an empty nickname fall through to the account name, and an empty account name to the
  // general word for a fellow student.
  const name = profile?.nickname || data?.account.name || translate('同学')
  // A cover in the profile goes before the preset, which is used only while that cover is empty.
  const cover = profile?.cover ? resolveCoverImage(profile.cover) : backgrounds[background].picture
  return (
    <>
      <PageHeader eyebrow="MY CAMPUS" title="我的" description="校园里的参与、连接与个人设置都在这里。" />
      <header className="own-frame" style={{ backgroundImage: `url(${cover})` }}>
        <Avatar name={name} avatar={profile?.avatar} personId={data?.account.id} className="is-l" />
        <div>
          <h2 className="ui-title">{name}</h2>
          <p>{data?.account.organization}</p>
          <p>{translate(certificationState(live))}</p>
        </div>
        <button
          type="button"
          className="ui-btn is-small"
          aria-expanded={isPicking}
          onClick={() => setPicking(!isPicking)}
        >
          {translate('更换背景')}
        </button>
        <Link className="ui-btn is-small" to="/v2/me?tab=profile">
          {translate('管理资料')}
        </Link>
      </header>
      {isPicking && (
        <fieldset className="own-backgrounds" aria-label={translate('选择个人主页背景')}>
          {(Object.keys(backgrounds) as ProfileBackground[]).map((choice) => (
            <button
              key={choice}
              type="button"
              aria-pressed={choice === background}
              disabled={busy || !data}
              onClick={() => mutate('preferences.profilebackground', { choice })}
            >
              <img src={backgrounds[choice].picture} alt="" />
              {translate(backgrounds[choice].label)}
            </button>
          ))}
        </fieldset>
      )}
      <nav className="ui-tabs">
        {Object.entries(tabs).map(([key, label]) => (
          <button key={key} type="button" aria-pressed={key === tab} onClick={() => setQuery({ tab: key })}>
            {translate(label)}
          </button>
        ))}
      </nav>
      {tab === 'overview' && <Overview live={live} />}
      <RouteBoundary>
        {tab === 'events' && <StudentArrangements />}
        {tab === 'timetable' && <StudentTimetable embedded />}
      </RouteBoundary>
    </>
  )
}

/**
 * Returns the untranslated text; the caller translates it. An approval outranks a pending
 * application: with one approved and one pending record the answer is the approved text. The last
 * text covers what is left, for example only rejected records.
 */
function certificationState({ data }: LiveWorkspace) {
  const { records, hasApprovedCertification } = summarizeCertifications(data)
  if (hasApprovedCertification) return '有已通过认证'
  return records.some(({ status }) => status === 'pending') ? '认证审核中' : '以本人实际授权为准'
}

function Overview({ live: { data } }: { live: LiveWorkspace }) {
  // Matched by owner, so a timetable of somebody else is not counted. It stays undefined when
  // there is none, and the tile then offers the photo upload in place of a number.
  const lessons = entitiesOf(data, 'timetable').find(({ ownerId }) => ownerId === data?.account.id)?.data
    .lessons
  // Counts activities the account owns, unlike the footprint, which counts those marked with
  // `participate`.
  const own = readLiveActivities(data).filter(({ local }) => local.ownerId === data?.account.id)
  const plans = readLiveSchedule(data).slice(0, 3)
  // Each row is title, detail and path. The title is translated when drawn and serves as the React
  // key, so it must be unique; the detail is drawn as it stands and has to be translated here
  // already.
  const tiles = [
    ['活动记录', String(own.length), '/v2/me?tab=events'],
    ['参与队伍', String(ownTeams(data).length), '/v2/me?tab=teams'],
    ['我的收藏', String(savedEntities(data).length), '/v2/me?tab=saved'],
    ['校友交流', translate('查看预约与通知'), '/v2/alumni?view=bookings'],
    [
      '我的课表',
      lessons?.length ? translateTemplate`${lessons.length} 条课程安排` : translate('上传课表照片'),
      '/v2/me?tab=timetable',
    ],
    ['关系网络', translate('查看校园连接'), '/v2/me?tab=network'],
    ['设置', translate('通知与账号偏好'), '/v2/settings'],
  ] as const
  // A missing or unreadable start falls back to the free text: `Date.parse('')` is NaN, so an
  // entry with only a `time` shows that. The fixed zone gives the campus hour wherever the browser
  // is: 2026-10-01T16:30Z reads as half past midnight on 2 October.
  const whenOf = (startAt = '', time = '') =>
    Number.isNaN(Date.parse(startAt))
      ? time
      : new Date(startAt).toLocaleString(dateLocale(), {
          timeZone: 'Asia/Shanghai',
          month: 'long',
          day: 'numeric',
          hour: '2-digit',
          minute: '2-digit',
        })
  return (
    <>
      <SectionHeading
        title="我的日程"
        action={
          <Link className="ui-way" to="/v2/me?tab=events">
            {translate('更多')}
          </Link>
        }
      />
      {plans.map(({ id, path, title, startAt, time, location }) => (
        <Link key={id} className="ui-row" to={path}>
          <span className="ui-grow">
            <span>{title}</span>
            <span>{[whenOf(startAt, time), location].join(' · ')}</span>
          </span>
        </Link>
      ))}
      {!plans.length && <p className="ui-soft">{translate('近期没有日程安排。')}</p>}
      <nav className="own-tiles">
        {tiles.map(([title, detail, to]) => (
          <Link key={title} to={to} className="ui-card">
            <b>{translate(title)}</b>
            <span>{detail}</span>
          </Link>
        ))}
      </nav>
    </>
  )
}
