import type { Campus } from '../backends/campus/campus'
import { writeEditorial } from '../backends/campus/mail/records'
import { campusTime } from '../backends/campus/mail/times'

const hour = 3_600_000

/** Brings the shown activities up to so many: the words of the first ones again and again, over the next weeks. */
export function fillActivities(campus: Campus, count: number) {
  const first = campus.ofKind('activity').filter(({ data }) => data.status === 'published' && data.startAt)
  const shown = campus.ofKind('activity').filter(({ data }) => data.status === 'published').length
  for (let index = shown; index < count; index += 1) {
    const { title, description, host, location, image, editorial } = first[index % first.length]!.data
    const startAt = campus.clock.now() + index * 2 * hour
    const data = {
      title: `${title}（${index}）`,
      description,
      host,
      location,
      image,
      editorial,
      conditions: '',
      startAt: campusTime(startAt),
      endAt: campusTime(startAt + 2 * hour),
      source: 'member' as const,
      status: 'published' as const,
      visibility: 'visible' as const,
    }
    campus.create('activity', 'lu-zhou', { ...data, editorial: writeEditorial(data) })
  }
}
