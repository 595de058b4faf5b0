/*
 * Turns the entries of the creation form into the input of the `room.create` command, or throws a
 * `RoomRefusal`. `composeRoom` trims the entries, settles the capacity and hands the rest to the
 * composer for the team's type, which first checks what it needs and then builds title, place,
 * time, body and details. Places come from the draft rather than the form's entries, so a chosen
 * map point arrives with its words. Nothing is sent from here.
 */
import type { CommandInput } from '../../../contracts/campus-commands'
import { type RoomDetails, type RoomType, startOfRoom } from '../../../contracts/rooms'
import { formatFeaturedStart } from '../../activities'
import type { ChosenPlace, RoomPlaces } from './room-draft'

/**
 * A field that the form doesn't have is undefined and one left blank is an empty string. The
 * composers test for falsy values, so both count as left out.
 */
type Entries = Record<string, string | undefined>

/** Why a team can't be made so, and what has to be opened or filled for it. */
export class RoomRefusal extends Error {
  /**
   * Without `where` the form just shows the message. With `options` it also opens the disclosure,
   * and with `time` it puts the message at the time field and focuses it.
   */
  constructor(
    message: string,
    readonly where?: 'options' | 'time',
  ) {
    super(message)
  }
}

/**
 * Empty parts go together with their separator: a code `COMP1021` without a course name gives
 * `COMP1021`, not `COMP1021 · `.
 */
const joined = (...parts: (string | false | undefined)[]) => parts.filter(Boolean).join(' · ')

/**
 * Undefined for a place that was only typed; spreading undefined adds no keys to the details.
 */
const mapDetails = ({ place }: ChosenPlace) =>
  place && {
    placeAddress: place.address,
    coordinates: place.coordinates,
    coordinateSystem: place.coordinateSystem,
  }

type Composed = Pick<CommandInput<'room.create'>, 'title' | 'body' | 'time' | 'place' | 'details'>

/** A start in the past would hide the team from everybody at once. */
function startOf(time: string, now: number) {
  const start = startOfRoom(time)
  // A start equal to `now` counts as past.
  if (start !== undefined && start <= now) throw new RoomRefusal('开始时间已过，请选择之后的时间。', 'time')
  // The time goes out twice: as entered for `details.startsAt`, and formatted for people to read.
  return { startsAt: time, time: formatFeaturedStart(time) }
}

function composeCarpool(entry: Entries, { from, destination }: RoomPlaces, now: number): Composed {
  const [start, end] = [from.text.trim(), destination.text.trim()]
  // The browser takes a text of mere spaces as filled in a required field, so the trimmed words
  // are tested here.
  if (!start || !end || !entry.time) throw new RoomRefusal('请填写出发地、目的地和出发时间。')
  const { startsAt, time } = startOf(entry.time, now)
  const details: RoomDetails = { startsAt, departurePlace: start, destinationPlace: end }
  // `mapDetails` has one set of keys and a ride has two ends, so each end writes keys of its own,
  // and none if it was only typed.
  if (from.place) {
    details.departureAddress = from.place.address
    details.departureCoordinates = from.place.coordinates
    details.departureCoordinateSystem = from.place.coordinateSystem
  }
  if (destination.place) {
    details.destinationAddress = destination.place.address
    details.destinationCoordinates = destination.place.coordinates
    details.destinationCoordinateSystem = destination.place.coordinateSystem
  }
  // stays Chinese: what a team says is data
  return {
    title: `${start} → ${end} 拼车`,
    place: start,
    time,
    body: joined(
      `目的地：${end}`,
      `车型：${entry.vehicle || '不限'}`,
      entry.cost && `人均费用：¥${entry.cost}`,
      `同行偏好：${entry.preference || '不限'}`,
      entry.body,
    ),
    details,
  }
}

function composeEntertainment(entry: Entries, { scope, meeting }: RoomPlaces, now: number): Composed {
  const place = meeting.text.trim()
  if (!entry.title || !entry.time || !scope || !place) {
    throw new RoomRefusal('请填写活动名称、时间和地点。')
  }
  const { startsAt, time } = startOf(entry.time, now)
  // stays Chinese: what a team says is data
  return {
    title: entry.title,
    place,
    time,
    body: joined(`类型：${entry.eventType}`, entry.tag && `标签：${entry.tag}`, entry.body),
    details: { startsAt, activityType: entry.eventType, locationScope: scope, ...mapDetails(meeting) },
  }
}

function composeStudy(entry: Entries, { study }: RoomPlaces): Composed {
  const { courseCode, courseName, goal, gpaMin, gpaMax } = entry
  if (!courseCode || !goal) throw new RoomRefusal('请填写课程和想一起完成的事。')
  // stays Chinese: what a team says is data
  const title = `${joined(courseCode, courseName)} 组队`
  // Course code and name may have 70 characters each, so two entries that fit can still make a
  // title of 70 + 3 + 70 + 3 = 146.
  if (title.length > 80) throw new RoomRefusal('课程信息过长，请缩短课程名称或编号。', 'options')
  // The first test is true when just one bound is filled. With both left blank the second compares
  // 0 > 0 and lets them pass, as it does equal bounds; 3.8 to 3.2 is refused.
  if (!gpaMin !== !gpaMax || Number(gpaMin) > Number(gpaMax)) {
    throw new RoomRefusal('请同时填写绩点区间的上下限，且下限不能高于上限。', 'options')
  }
  // stays Chinese: what a team says is data
  return {
    title,
    place: study.text.trim() || '校园 / 线上协商',
    time: entry.time || '时间待商定',
    body: joined(
      goal,
      gpaMin && `期望绩点：${gpaMin}–${gpaMax}`,
      `年级：${entry.grade || '不限'}`,
      entry.major && `专业偏好：${entry.major}`,
      entry.role && `需要：${entry.role}`,
      entry.body,
    ),
    details: {
      ...(gpaMin ? { gpaMin: Number(gpaMin), gpaMax: Number(gpaMax) } : {}),
      ...mapDetails(study),
    },
  }
}

// stays Chinese: what a team says is data
const genders = { any: '不限', male: '男优先', female: '女优先' }

function composeSport(entry: Entries, { scope, meeting }: RoomPlaces, now: number): Composed {
  const place = meeting.text.trim()
  const { sportType } = entry
  if (!sportType || !entry.time || !scope || !place) {
    throw new RoomRefusal('请填写运动种类、时间和集合地点。')
  }
  const { startsAt, time } = startOf(entry.time, now)
  const extraCost = entry.extraCost === 'yes'
  // Words left in the description are dropped when there is no extra cost, so they reach neither
  // body nor details.
  const costDescription = extraCost ? entry.costDescription : undefined
  if (extraCost && !costDescription) {
    throw new RoomRefusal('请说明额外支出项目和预计金额或范围。', 'options')
  }
  // The key goes into the details and its Chinese word into the body; a blank choice becomes
  // `any`.
  const genderPreference = (entry.genderPreference || 'any') as keyof typeof genders
  // stays Chinese: what a team says is data
  return {
    title: entry.title || `${sportType}运动搭子`,
    place,
    time,
    body: joined(
      `${sportType} · ${scope === 'campus' ? '校内' : '校外'}`,
      extraCost ? `额外支出：${costDescription}` : '无额外支出',
      `性别偏好：${genders[genderPreference]}`,
      entry.body,
    ),
    details: {
      startsAt,
      sportType,
      locationScope: scope,
      extraCost,
      ...(costDescription ? { costDescription } : {}),
      genderPreference,
      ...mapDetails(meeting),
    },
  }
}

/**
 * `composeRoom` looks up by `RoomType`, so a new type needs an entry here. `composeStudy` ignores
 * `now`, because its time is free text.
 */
const composers = {
  carpool: composeCarpool,
  entertainment: composeEntertainment,
  study: composeStudy,
  sport: composeSport,
}

/** The form's entries as a new team; throws a `RoomRefusal` when something is missing or doesn't fit. */
export function composeRoom(
  type: RoomType,
  form: FormData,
  places: RoomPlaces,
  cover: string,
  now = Date.now(),
): CommandInput<'room.create'> {
  // Trimming here means that the composers see an entry of mere spaces as empty.
  const entry = Object.fromEntries([...form].map(([name, value]) => [name, String(value).trim()]))
  // Blank, zero or unreadable entries give 4, and anything lower than 2 is raised: '' gives 4, '1'
  // gives 2, '6' stays 6.
  const capacity = Math.max(2, Number(entry.capacity) || 4)
  return { type, capacity, cover, ...composers[type](entry, places, now) }
}
