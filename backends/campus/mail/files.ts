/*
 * Keeps the files of mails in a map that belongs to the campus. Lists give descriptions with an
 * address, and readFile checks the reader's rights before it gives out the content.
 * publicActivityIds ties a file to the activities through which people other than staff can reach
 * it.
 */
import type { ActivityMailFile } from '../../../contracts/school-mail'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import type { FileAnswer } from '../operations'
import { isStaff } from './records'

interface MailFile {
  id: string
  version: number
  mailId: string
  file: FileAnswer
  publicActivityIds: string[]
  history: { at: string; accountId: string; activityId: string; publish: boolean; reason: string }[]
}

const files = (campus: Campus) => campus.own('mail files', () => new Map<string, MailFile>())

export function keepFile(campus: Campus, mailId: string, file: FileAnswer, publicActivityIds: string[] = []) {
  const id = campus.newId()
  files(campus).set(id, { id, version: 1, mailId, file, publicActivityIds, history: [] })
  return id
}

const describe = ({ id, version, file, publicActivityIds }: MailFile): ActivityMailFile => ({
  id,
  version,
  name: file.name ?? id,
  size: file.bytes.length,
  url: `/api/activity-mail/files/${id}`,
  publicActivityIds,
})

/** A mail that was split off has the files of the one it came from. */
export function filesOfMail(campus: Campus, mailId: string) {
  // A mail without a parent gives undefined here, which matches no file. The search goes one step
  // up, not to a parent's parent.
  const { parentMailId } = campus.find(mailId, 'mail').data
  return [...files(campus).values()]
    .filter((one) => one.mailId === mailId || one.mailId === parentMailId)
    .map(describe)
}

/**
 * The answer names just the activity that was asked for, so it doesn't reveal where else the file
 * is public.
 */
export function filesOfActivity(campus: Campus, account: Account, activityId: string) {
  campus.findFor(account, activityId, 'activity')
  return [...files(campus).values()]
    .filter(({ publicActivityIds }) => publicActivityIds.includes(activityId))
    .map((one) => ({ ...describe(one), publicActivityIds: [activityId] }))
}

/**
 * A missing file and a closed one get the same answer, so a reader can't learn which ids exist.
 */
const refuse = () => fail(404, 'NOT_FOUND', '文件不存在或已经停止公开。')

export const findFile = (campus: Campus, id = '') => files(campus).get(id) ?? refuse()

/** Staff read every file, others those that are public for an activity they can see. */
export function readFile(campus: Campus, account: Account, id?: string) {
  const { file, publicActivityIds } = findFile(campus, id)
  // One visible activity is enough; ids whose activity is gone count as not public.
  const isPublic = publicActivityIds.some((activityId) => {
    const activity = campus.entities.get(activityId)
    return activity && campus.sees(account, activity)
  })
  return isStaff(account) || isPublic ? file : refuse()
}
