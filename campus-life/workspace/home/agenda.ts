/*
 * Turns a workspace snapshot into one list of what the account still has before it. Four gatherers
 * each pick their own kind of record, drop what isn't confirmed, joined or published, and shape
 * the rest as agenda items. `consoleAgenda` then joins their lists, keeps the items whose end lies
 * after `now`, and sorts by start. A missing time becomes an empty string, which parses to NaN: as
 * an end it drops the item, as a start it sorts first.
 */
import { startOfRoom } from '../../../contracts/rooms'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { activityEndTime, entitiesOf } from '../../core'
import { formatConsoleTime, namesOf } from '../frame/words'

/**
 * The common shape of all four sources. `id` is that of the underlying record, and `path` also
 * chooses the icon on the home tab.
 */
export interface ConsoleAgendaItem {
  id: string
  title: string
  /**
   * Talks hand on their slot's own strings; activities and teams go through `instant`, so theirs
   * are UTC or empty.
   */
  start: string
  end: string
  detail: string
  /** The tab that has more of it. */
  path: 'activities' | 'coffee' | 'teams' | 'alumni'
}

/**
 * The loose comparison catches null and undefined but lets 0 through as a real time. NaN must not
 * get here, since `toISOString` throws on an invalid date.
 */
const instant = (time: number | null | undefined) => (time == null ? '' : new Date(time).toISOString())

/** Without a zone a time is meant by the campus's clock, and a bare date ends with its day. */
const endOf = (time: string | undefined) => instant(time ? activityEndTime({ endAt: time }) : null)

const startOf = (time: string | undefined) => instant(startOfRoom(time))

/** The account's confirmed talks, on either side. */
export const confirmedTalks = (workspace: WorkspaceSnapshot) =>
  entitiesOf(workspace, 'coffeeBooking').filter(
    ({ ownerId, data: { status, teacherId } }) =>
      status === 'confirmed' && [ownerId, teacherId].includes(workspace.account.id),
  )

function activities(workspace: WorkspaceSnapshot): ConsoleAgendaItem[] {
  // Without any relations this set is empty, so no activity is listed.
  const marked = new Set(
    workspace.relations?.filter(({ kind }) => kind === 'participate').map(({ entityId }) => entityId),
  )
  return entitiesOf(workspace, 'activity')
    .filter(({ id, data }) => data.status === 'published' && marked.has(id))
    .map(({ id, data: { title, startAt, endAt, location = '' } }) => ({
      id,
      title,
      start: startOf(startAt),
      end: endAt ? endOf(endAt) : startOf(startAt),
      detail: location,
      path: 'activities',
    }))
}

function talks(workspace: WorkspaceSnapshot): ConsoleAgendaItem[] {
  const consolePersonName = namesOf(workspace)
  // A booking holds no time of its own, only a `slotId`, so the slots are indexed once for the
  // lookup below.
  const slots = new Map(entitiesOf(workspace, 'coffeeSlot').map((slot) => [slot.id, slot]))
  return confirmedTalks(workspace).flatMap(({ id, data }) => {
    const slot = slots.get(data.slotId)
    // A talk whose slot isn't in the snapshot has no time to show; an empty array makes `flatMap`
    // skip it.
    if (!slot) return []
    const { startAt, endAt } = slot.data
    const detail = `${consolePersonName(slot.ownerId)} · ${formatConsoleTime(startAt)}`
    return { id, title: 'Coffee Chat', start: startAt, end: endAt, detail, path: 'coffee' as const }
  })
}

/**
 * A team has no end, so its start serves as both: a team meeting at 19:00 leaves the agenda at
 * 19:00.
 */
function teams(workspace: WorkspaceSnapshot): ConsoleAgendaItem[] {
  return entitiesOf(workspace, 'room')
    .filter(({ data }) => data.isMember && data.status === 'open' && data.visibility === 'visible')
    .map(({ id, data: { title, details, time, place } }) => {
      // `time` may be free text such as "每周三晚", so it is read only where `startsAt` is null or
      // undefined.
      const start = startOf(details?.startsAt ?? time)
      return { id, title, start, end: start, detail: place, path: 'teams' }
    })
}

function alumni({ account, alumni }: WorkspaceSnapshot): ConsoleAgendaItem[] {
  return (alumni?.bookings ?? []).flatMap(({ id, slotId, student, status }) => {
    // The assertion holds because this callback runs only for bookings, which come from `alumni`
    // itself.
    const slot = alumni!.slots.find((one) => one.id === slotId)
    const profile = alumni!.profiles.find((one) => one.id === slot?.alumniId)
    // The account may be the student who booked or the owner of the profile. The owner is found by
    // way of the slot, as the booking doesn't name one.
    if (status !== 'confirmed' || !slot || ![student, profile?.owner].includes(account.id)) return []
    const detail = `${profile?.name ?? '校友'} · ${slot.location}`
    return { id, title: '校友同行', start: slot.startAt, end: slot.endAt, detail, path: 'alumni' as const }
  })
}

/** What is still to come, the next first. */
export const consoleAgenda = (workspace: WorkspaceSnapshot, now: number) =>
  [activities, talks, teams, alumni]
    .flatMap((gather) => gather(workspace))
    .filter(({ end }) => Date.parse(end) > now)
    .sort((one, other) => (Date.parse(one.start) || 0) - (Date.parse(other.start) || 0))
