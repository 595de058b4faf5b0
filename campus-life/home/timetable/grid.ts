import type { TimetableWeekEvent } from './week'

export const HOUR_HEIGHT = 64

export interface PlacedCourse extends TimetableWeekEvent {
  /** Minutes after midnight. */
  start: number
  end: number
  /** Courses that overlap share the width of the day. */
  lane: number
  lanes: number
}

const minuteOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))

/** The hours that a grid must show, in whole hours. */
export function gridHours(events: readonly TimetableWeekEvent[]) {
  const starts = events.map(({ lesson }) => minuteOf(lesson.startTime))
  const ends = events.filter(({ endAt }) => endAt).map(({ lesson }) => minuteOf(lesson.endTime))
  return {
    first: Math.floor(Math.min(8 * 60, ...starts) / 60),
    last: Math.ceil(Math.max(18 * 60, ...ends) / 60),
  }
}

/** Puts the courses of one day side by side where they overlap; one without an end has no place. */
export function assignCourseLanes(events: readonly TimetableWeekEvent[]): PlacedCourse[] {
  const timed = events
    .filter(({ endAt }) => endAt)
    .map((event) => ({
      ...event,
      start: minuteOf(event.lesson.startTime),
      end: minuteOf(event.lesson.endTime),
      lane: 0,
      lanes: 1,
    }))
    .sort((a, b) => a.start - b.start || a.end - b.end)

  let cluster: PlacedCourse[] = []
  let laneEnds: number[] = []
  const close = () => {
    for (const event of cluster) event.lanes = laneEnds.length
    cluster = []
    laneEnds = []
  }
  for (const event of timed) {
    if (cluster.length && event.start >= Math.max(...laneEnds)) close()
    const free = laneEnds.findIndex((end) => end <= event.start)
    event.lane = free < 0 ? laneEnds.length : free
    laneEnds[event.lane] = event.end
    cluster.push(event)
  }
  close()
  return timed
}

/** Where a course lies in its column. */
export function placeInGrid({ start, end, lane, lanes }: PlacedCourse, firstHour: number) {
  return {
    top: ((start - firstHour * 60) / 60) * HOUR_HEIGHT,
    height: Math.max(14, ((end - start) / 60) * HOUR_HEIGHT - 3),
    left: `calc(${(100 * lane) / lanes}% + 3px)`,
    width: `calc(${100 / lanes}% - 6px)`,
  }
}

/** The same title always has the same colour. */
export const courseTone = (title: string) =>
  [...title].reduce((sum, character) => sum + (character.codePointAt(0) ?? 0), 0) % 5
