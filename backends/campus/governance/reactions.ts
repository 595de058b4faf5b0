/*
 * Logs presses on like and save and opens a hotspot when a note wins many new people in a short
 * time. logReaction compares a press with the relations as they stand, adds it to the log and, if
 * it switches something on, calls watchSurge. That measures the note through metricsOf and tells
 * the reviewers when a threshold is reached. curveOf reads the same log minute by minute.
 */
import type { Hotspot, HotspotCurveData, HotspotMetric } from '../../../contracts/moderation'
import type { Campus } from '../campus'
import { isReviewer } from '../community/people'
import { tellDesks } from './state'

interface Reaction {
  at: number
  accountId: string
  entityId: string
  dimension: 'like' | 'save'
  enabled: boolean
  /** Whether that changed anything. */
  changed: boolean
}

export interface StoredHotspot extends Pick<Hotspot, 'id' | 'targetId' | 'status' | 'version'> {
  firedAt: number
  initialMetrics: HotspotMetric[]
  notificationStatus: Hotspot['notificationStatus']
  reviewReason?: string
}

const isDimension = (kind: string): kind is Reaction['dimension'] => kind === 'like' || kind === 'save'

/** Every like and save of a note with its time; it begins with those that are there. */
const log = (campus: Campus) =>
  campus.own('reactions', (): Reaction[] =>
    campus.relations.flatMap(({ accountId, entityId, kind, createdAt }) =>
      isDimension(kind) && campus.entities.get(entityId)?.kind === 'post'
        ? { at: Date.parse(createdAt), accountId, entityId, dimension: kind, enabled: true, changed: true }
        : [],
    ),
  )

export const hotspots = (campus: Campus) => campus.own('hotspots', () => new Map<string, StoredHotspot>())

const minute = 60_000
/** How many new people make a surge where there is no history to compare with. */
const surges = [
  { minutes: 60, like: 5, save: 3 },
  { minutes: 1440, like: 8, save: 5 },
]

/**
 * Counts accounts, not presses: one person who presses five times is one.
 */
const peopleIn = (reactions: Reaction[]) => new Set(reactions.map(({ accountId }) => accountId)).size

function metric(all: Reaction[], now: number, dimension: Reaction['dimension'], surge: (typeof surges)[0]) {
  const { minutes } = surge
  const length = minutes * minute
  // The window leaves out its first instant and includes now; before, further down, takes
  // everything up to that instant, so no press falls into both.
  const within = all.filter((one) => one.dimension === dimension && one.at <= now && one.at > now - length)
  const positive = within.filter(({ enabled }) => enabled)
  const growth = peopleIn(positive.filter(({ changed }) => changed))
  const first = Math.min(...all.map(({ at }) => at))
  // Counts the full windows between the note's first logged press, of either dimension, and the
  // current window. An empty log makes first Infinity, which leaves the baseline null.
  const windows = Math.floor((now - length - first) / length)
  const before = all.filter((one) => one.dimension === dimension && one.enabled && one.at <= now - length)
  const baseline = windows >= 3 ? Math.round(before.length / windows) : null
  // For likes in 60 minutes with the first press five hours ago, there are 4 earlier windows; 8
  // likes in them give a baseline of 2, and max(5, 2 * 3) asks for 6 new people. With fewer than 3
  // windows the fixed number, 5, applies.
  const needed = baseline === null ? surge[dimension] : Math.max(surge[dimension], baseline * 3)
  return {
    minutes,
    dimension,
    growth,
    raw: positive.length,
    repeatCount: positive.filter(({ changed }) => !changed).length,
    cancellations: within.length - positive.length,
    baseline,
    triggered: growth >= needed,
  } satisfies HotspotMetric
}

export function metricsOf(campus: Campus, entityId: string, now = campus.clock.now()): HotspotMetric[] {
  const all = log(campus).filter((one) => one.entityId === entityId)
  return (['like', 'save'] as const).flatMap((dimension) =>
    surges.map((surge) => metric(all, now, dimension, surge)),
  )
}

/** Asks a person to look at a note that spreads fast; one open reminder is enough. */
export function watchSurge(campus: Campus, targetId: string, firedAt = campus.clock.now()) {
  const initialMetrics = metricsOf(campus, targetId, firedAt)
  // An open hotspot blocks another however old it is; one that is no longer open still does so for
  // 24 hours after it fired.
  const isKnown = [...hotspots(campus).values()].some(
    (one) => one.targetId === targetId && (one.status === 'open' || one.firedAt > firedAt - 1440 * minute),
  )
  if (isKnown || !initialMetrics.some(({ triggered }) => triggered)) return
  const id = campus.newId()
  const reviewers = [...campus.accounts.values()].filter(isReviewer)
  // The hotspot is stored even if there is nobody to tell, and its status says so.
  const notificationStatus = reviewers.length > 0 ? 'sent' : 'no_eligible_recipient'
  const hotspot: StoredHotspot = {
    id,
    targetId,
    status: 'open',
    version: 1,
    firedAt,
    initialMetrics,
    notificationStatus,
  }
  hotspots(campus).set(id, hotspot)
  const title = String(campus.entities.get(targetId)?.data.title)
  for (const { id: to } of reviewers) {
    const at = new Date(firedAt).toISOString()
    campus.notify(to, 'hotspot.opened', `《${title}》的互动增长很快，请在“热点检查”里看一看。`, { at })
  }
  tellDesks(campus, 'hotspots')
  return hotspot
}

/** Writes down a press on the heart or the bookmark of a note, before it is applied. */
export function logReaction(
  campus: Campus,
  accountId: string,
  { id: entityId, kind, enabled }: { id: string; kind: string; enabled: boolean },
) {
  if (!isDimension(kind) || campus.entities.get(entityId)?.kind !== 'post') return
  // Liking what is already liked is logged with changed false: it adds to repeatCount but not to
  // growth.
  const isSet = campus.relations.some(
    (one) => one.accountId === accountId && one.entityId === entityId && one.kind === kind,
  )
  const at = campus.clock.now()
  log(campus).push({ at, accountId, entityId, dimension: kind, enabled, changed: isSet !== enabled })
  // Has to follow the push, because watchSurge measures from the log and must find this press
  // there.
  if (enabled) watchSurge(campus, entityId)
}

export function forgetReactions(campus: Campus, { id }: { id: string }) {
  const all = log(campus)
  // Emptied and refilled in place, since the campus holds on to this very array. The filter runs
  // before splice removes anything.
  all.splice(0, all.length, ...all.filter(({ accountId }) => accountId !== id))
}

/** Who took part in each minute up to now. */
export function curveOf(campus: Campus, entityId: string, minutes: number): HotspotCurveData {
  const asOf = campus.clock.now()
  // Begins on a whole minute and includes the current, unfinished one: at 10:05:30 with 3 minutes,
  // the points are 10:03, 10:04 and 10:05.
  const start = Math.floor(asOf / minute) * minute - (minutes - 1) * minute
  const all = log(campus).filter((one) => one.entityId === entityId && one.at >= start && one.at <= asOf)
  const points = Array.from({ length: minutes }, (_, index) => {
    const at = start + index * minute
    const within = all.filter((one) => one.at >= at && one.at < at + minute)
    const of = (dimension: Reaction['dimension'], enabled: boolean) =>
      within.filter((one) => one.dimension === dimension && one.enabled === enabled)
    // Likes and saves count people, cancellations count presses.
    return {
      at: new Date(at).toISOString(),
      like: peopleIn(of('like', true)),
      save: peopleIn(of('save', true)),
      likeCancellations: of('like', false).length,
      saveCancellations: of('save', false).length,
      legacyEvents: 0,
    }
  })
  return { startsAt: new Date(start).toISOString(), asOf: new Date(asOf).toISOString(), points }
}
