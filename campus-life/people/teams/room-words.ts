/*
 * Builds two short display texts from a room's fields: when it starts, and the one fact that tells
 * most about a team of its type. The two functions don't call each other and change nothing; each
 * takes only the fields it reads. Missing values become translated placeholders or an empty
 * string, so a caller can print the result as it comes.
 */
import { type RoomWords, startOfRoom } from '../../../contracts/rooms'
import { formatBeijing, translate } from '../../core'

/** The start by the university's clock; words where nothing is fixed. */
export function roomTime({ details, time }: Pick<RoomWords, 'details' | 'time'>) {
  // `undefined` here means that no start is fixed, and only then are the free words used.
  const start = startOfRoom(details.startsAt)
  // `||` rather than `??`, so an empty `time` also gives way to the placeholder. Words that were
  // entered are returned as they stand, untranslated.
  if (start === undefined) return time || translate('时间待商定')
  // `h23` counts hours from 00 to 23, so a start at midnight reads 00:00 and never 24:00.
  return formatBeijing(start, {
    month: 'numeric',
    day: 'numeric',
    weekday: 'short',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  })
}

/** What matters first in a team of its type. */
export function roomFocusLine({ type, place, details }: Pick<RoomWords, 'type' | 'place' | 'details'>) {
  // The branches below run from the special to the general: a type without facts of its own, or a
  // study team without grade bounds, falls through to the activity type.
  const { departurePlace, destinationPlace, gpaMin, gpaMax, sportType, extraCost, activityType } = details
  if (type === 'carpool') {
    // The departure falls back to the room's `place` before the placeholder; the destination has
    // no such second source.
    const from = departurePlace || place || translate('出发地待商定')
    return `${from} → ${destinationPlace || translate('目的地待商定')}`
  }
  // One bound is enough. The test is against `undefined`, so a bound of 0 still counts. With
  // `gpaMin` 3.5 and no `gpaMax` the line ends in “3.5–不限”.
  if (type === 'study' && (gpaMin !== undefined || gpaMax !== undefined)) {
    return `${translate('期望绩点')} ${gpaMin ?? translate('不限')}–${gpaMax ?? translate('不限')}`
  }
  if (type === 'sport') {
    // Three cases: `undefined` means nothing was said and stays silent, while `false` is an answer
    // and is shown as “无额外支出”.
    const costs = extraCost === undefined ? '' : extraCost ? '有额外支出' : '无额外支出'
    // An empty part becomes an empty array, which `flatMap` drops, so no lone “ · ” is left. Sport
    // “篮球” with `extraCost` false gives “篮球 · 无额外支出”, and with `extraCost` undefined just “篮球”,
    // each part translated.
    return [sportType, costs].flatMap((text) => (text ? translate(text) : [])).join(' · ')
  }
  // An empty string tells the caller that there is nothing to show.
  return activityType ? translate(activityType) : ''
}
