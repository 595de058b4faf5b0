/*
 * Draws what the map's panel says about one building: its recorded facts, its activities and the
 * teams gathering there. Facts come in as props, while PlaceLife reads the shared workspace and
 * narrows it to the building's id. Activities are split into running and coming ones against a
 * clock that ticks inside the activity part. Headings travel down as untranslated Chinese text and
 * are translated where they are drawn, so callers of Group, Activities and Fact pass the source
 * wording.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { Link } from 'react-router'
import {
  type ActivityRecord,
  type CampusBuildingEntry,
  dateLocale,
  ErrorLine,
  entitiesOf,
  Icon,
  icons,
  isWholeDay,
  LoadingText,
  readLiveActivities,
  resolveCampusBuilding,
  translate,
  translateTemplate,
  useWorkspace,
} from '../../core'
import { splitBuildingActivities } from './building-activities'

/** What the map's records know of a building. */
export interface BuildingFacts {
  id: string
  phase?: string
  name_en?: string
  levels?: number
  height_m?: number
  area_m2?: number
  source_timestamp?: string
}

/**
 * Object keys are strings, so a phase of "1" finds 一期. A missing or unknown phase finds nothing,
 * and the profile falls back to 校内建筑.
 */
const phases: Record<string, string> = { 1: '一期', 2: '二期' }

export function CampusBuildingProfile({
  building,
  info,
}: {
  building: CampusBuildingEntry
  info: BuildingFacts | undefined
}) {
  // Without a record every fact is undefined, and the panel still draws the name with 未记录 in place
  // of the figures. The defaulted phase keeps the lookup above on a string.
  const { phase = '', name_en, levels, height_m, area_m2, source_timestamp } = info ?? {}
  return (
    <>
      <p className="place-kicker">{translate(phases[phase] ?? '校内建筑')}</p>
      <h1 className="place-name">{building.name}</h1>
      {name_en && <p lang="en">{name_en}</p>}
      <dl className="place-facts">
        <Fact name="楼层" note="地图记录" value={levels} unit={translate('层')} />
        <Fact name="建筑高度" note="估算" value={height_m && Math.round(height_m)} unit="m" />
        <Fact name="占地面积" value={area_m2 && Math.round(area_m2)} unit="m²" />
      </dl>
      <p className="place-hint">
        <Icon of={icons.pin} size={17} />
        {translate('具体入口与开放情况，请留意现场标识。')}
      </p>
      <details className="ui-more place-more">
        <summary>{translate('更多资料')}</summary>
        <p>
          {translate('地图记录时间')} {source_timestamp?.slice(0, 10) || translate('未记录')}
        </p>
      </details>
    </>
  )
}

/**
 * Zero counts as unknown here, just like a missing value: both show 未记录. Name and note are
 * translated inside, but the unit is printed as given, so a unit made of words has to arrive
 * translated.
 */
function Fact({ name, note, value, unit }: { name: string; note?: string; value?: number; unit: string }) {
  return (
    <div>
      <dt>
        {translate(name)}
        {note && ` · ${translate(note)}`}
      </dt>
      <dd>
        {value ? (
          <>
            {value.toLocaleString()}
            <small>{unit}</small>
          </>
        ) : (
          <span>{translate('未记录')}</span>
        )}
      </dd>
    </div>
  )
}

/** What happens in a building, and who meets there. */
export function PlaceLife({ buildingId }: { buildingId: string }) {
  const { data, error } = useWorkspace()
  // Loading shows only while there is neither data nor an error. If both are present, the error
  // line stands above the data.
  if (!data && !error) return <LoadingText value={translate('正在读取活动与组队…')} />
  // A team's place is free of ids, so it is resolved to a building before the comparison. Closed
  // or hidden teams and those that resolve elsewhere drop out, and with none left the whole group
  // is omitted.
  const teams = entitiesOf(data, 'room').filter(
    ({ data: { status, visibility, place } }) =>
      status === 'open' && visibility === 'visible' && resolveCampusBuilding(place ?? '') === buildingId,
  )
  return (
    <>
      <ErrorLine text={error} />
      {data && <CampusBuildingActivities items={readLiveActivities(data)} buildingId={buildingId} />}
      {teams.length > 0 && (
        <Group title="正在组队" count={teams.length}>
          {teams.map(({ id, data: { title, time, place } }) => (
            <Link key={id} className="place-event" to={`/v2/partners?item=${encodeURIComponent(id)}`}>
              <span>
                <b>{title}</b>
                <small>
                  <Icon of={icons.clock} size={15} />
                  {time} · {place}
                </small>
              </span>
              <i>{translate('正在组队')}</i>
              <Icon of={icons.next} size={16} />
            </Link>
          ))}
        </Group>
      )}
    </>
  )
}

/** The present moment, taken again when somebody comes back to the page too. */
function useCurrentTime() {
  // Date.now is passed uncalled, so React calls it for the first render only.
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const take = () => setNow(Date.now())
    // Timers may be slowed in a hidden tab, which is why the visibility listener takes the time as
    // well. Both must go on unmount, or they would keep setting the state of a component that is
    // gone.
    const timer = setInterval(take, 30_000)
    document.addEventListener('visibilitychange', take)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', take)
    }
  }, [])
  return now
}

/**
 * The clock's state lives in this component, so a tick redraws the activities but not the team
 * list of PlaceLife. An activity can therefore move from coming to running without new data,
 * normally within 30 seconds.
 */
export function CampusBuildingActivities({
  items,
  buildingId,
}: {
  items: ActivityRecord[]
  buildingId: string
}) {
  const { ongoing, upcoming } = splitBuildingActivities(items, buildingId, useCurrentTime())
  return (
    <>
      <p className="place-note">{translate('按已发布的活动时间展示')}</p>
      <Activities title="正在进行" items={ongoing} nothing="这里暂时没有正在进行的活动。" isNow />
      <Activities title="即将开始" items={upcoming} nothing="这里暂时没有即将开始的活动。" />
    </>
  )
}

interface ActivitiesProps {
  title: string
  items: ActivityRecord[]
  nothing: string
  isNow?: boolean
}

/**
 * One title serves as the group's heading and as the label on each of its cards. An empty list
 * keeps its heading and says so in a sentence, unlike the teams, which vanish when there are none.
 */
const Activities = ({ title, items, nothing, isNow }: ActivitiesProps) => (
  <Group title={title} count={items.length}>
    {items.length === 0 && <p className="place-note">{translate(nothing)}</p>}
    {items.map(({ id, title: name, startAt, endAt, location, host }) => (
      <Link
        key={id}
        className={`place-event${isNow ? ' is-now' : ''}`}
        to={`/v2/activities/${encodeURIComponent(id)}`}
      >
        <span>
          <b>{name}</b>
          <small className="ui-num">
            {moment(startAt)} — {endAt ? moment(endAt) : translate('结束时间待确认')}
          </small>
          <small>
            <Icon of={icons.pin} size={15} />
            {location}
          </small>
          {host && <small>{translateTemplate`主办方：${host}`}</small>}
        </span>
        <i>{translate(title)}</i>
        <Icon of={icons.next} size={16} />
      </Link>
    ))}
  </Group>
)

const Group = ({ title, count, children }: { title: string; count: number; children: ReactNode }) => (
  <section className="place-group">
    <h2>
      {translate(title)}
      <span>{translateTemplate`${count} 项`}</span>
    </h2>
    {children}
  </section>
)

/** By the clock of the device, which may be far from the campus; a whole day is the same everywhere. */
const moment = (instant: string) =>
  new Date(instant).toLocaleString(dateLocale(), {
    month: 'numeric',
    day: 'numeric',
    ...(isWholeDay(instant) ? { timeZone: 'UTC' } : { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }),
  })
