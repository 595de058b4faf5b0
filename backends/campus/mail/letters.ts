/*
 * Reads activities from the labelled lines of a mail in one pass, remembering the last known label
 * so that a description can run over several lines.
 */
import type { MailCandidate } from '../../../contracts/school-mail'
import { readCampusTime } from './times'

const names: Record<string, keyof MailCandidate> = {
  活动名称: 'title',
  活动介绍: 'description',
  活动开始时间: 'startAt',
  活动结束时间: 'endAt',
  活动地点: 'location',
  主办方: 'host',
  参与条件: 'conditions',
}

export const noWords = (): MailCandidate => ({
  title: '',
  description: '',
  startAt: '',
  endAt: '',
  location: '',
  host: '',
  conditions: '',
})

/** Reads lines such as `活动地点：南草坪`. Each further name begins another activity; plain sentences give an empty one. */
export function readLetter(body: string): MailCandidate[] {
  const found = [noWords()]
  let field: keyof MailCandidate | undefined
  for (const line of body.split(/\r?\n/)) {
    // The first colon splits the line, so a value such as 19:00 keeps its own.
    const [, name = '', value = ''] = /^\s*([^：:]+)[：:]\s*(.*)$/.exec(line) ?? []
    const next = Object.hasOwn(names, name.trim()) ? names[name.trim()]! : undefined
    // Labels that come before the first title stay with that activity.
    if (next === 'title' && found.at(-1)!.title) found.push(noWords())
    const current = found.at(-1)!
    // Lines without a known label extend a description and are dropped after other fields.
    if (next) Object.assign(current, { [next]: value.trim() })
    else if (field === 'description') current.description = `${current.description}\n${line}`
    if (next) field = next
  }
  return found.map((one) => ({
    ...one,
    description: one.description.trim(),
    startAt: readCampusTime(one.startAt),
    endAt: readCampusTime(one.endAt, true),
  }))
}
