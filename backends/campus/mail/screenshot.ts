/*
 * Turns an uploaded picture into a pending mail with one made-up activity. The bytes are checked
 * for size and format, then hashed; the hash both recognises a picture that was imported before
 * and picks which sample poster is answered. A new picture is kept under the mail's id, the mail
 * is created, and the worker is asked to show it a little later, so the caller gets the record's
 * id while the mail is still pending.
 */
import { createHash } from 'node:crypto'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { createMail, keepCover } from './records'
import { campusTime } from './times'
import { showSoon } from './worker'

/** What this backend reads from any poster: it has no eyes, but it answers as if it had. */
const posters = [
  { title: '湖边夜跑，跟着灯走', location: '东大门 集合', host: '跑步协会' },
  { title: '一起修好一辆自行车', location: 'T2 大厅', host: '单车工坊' },
  { title: '星空观测夜', location: '南草坪', host: '天文社' },
]

/**
 * Goes by the leading bytes and not by the type the upload claims; too few bytes match neither
 * signature and give false.
 */
const typeOf = (bytes: Buffer) =>
  bytes.subarray(0, 4).equals(Buffer.from([0x89, 0x50, 0x4e, 0x47]))
    ? 'image/png'
    : bytes.subarray(0, 3).equals(Buffer.from([0xff, 0xd8, 0xff])) && 'image/jpeg'

/** Answers the id of the record; the same picture has one only once. */
export async function importScreenshot(campus: Campus, account: Account, image: unknown) {
  if (!(image instanceof Blob)) return fail(400, 'PICTURE_REQUIRED', '请选择活动海报或通知截图。')
  const bytes = Buffer.from(await image.arrayBuffer())
  if (bytes.length > 5 * 2 ** 20) fail(413, 'TOO_LARGE', '图片超过 5 MB，请缩小后再试。')
  const type = typeOf(bytes) || fail(422, 'UNREADABLE', '未能识别图片，请使用 PNG 或 JPG。')
  // The hash covers the content alone, so the same picture under another file name still counts as
  // known.
  const digest = createHash('sha256').update(bytes).digest('hex')
  const messageId = `screenshot:${digest}`
  const mails = campus.ofKind('mail').filter(({ data }) => data.record.source.messageId === messageId)
  // When several mails carry this picture, one that is still open is preferred to one already
  // resolved.
  const known = mails.find(({ data }) => !data.resolvedAs) ?? mails[0]
  if (known) return known.data.record.id

  // The id is drawn before the mail exists because the cover's address contains it; createMail
  // must then be given the same one.
  const id = campus.newId()
  const name = image instanceof File ? image.name : '活动海报'
  const cover = keepCover(campus, id, name, `data:${type};base64,${bytes.toString('base64')}`)
  // Six hex digits make a number whose remainder picks the poster: a hash that begins with 00000a
  // gives 10 % 3 = 1, the second one.
  const words = posters[Number.parseInt(digest.slice(0, 6), 16) % posters.length]!
  const day = 86_400_000
  // Midnight in UTC plus four days and eleven hours is 19:00 on campus. At 2026-10-12T04:00Z this
  // gives 2026-10-16, 19:00 to 21:00.
  const evening = Math.floor(campus.clock.now() / day) * day + 4 * day + 11 * 3_600_000
  const fields = {
    ...words,
    description: `${words.title}。来了就能参加，现场有人带。`,
    startAt: campusTime(evening),
    endAt: campusTime(evening + 2 * 3_600_000),
    conditions: '',
  }
  const mail = createMail(
    campus,
    account.id,
    {
      source: {
        messageId,
        subject: words.title,
        sender: account.name ?? '',
        body: fields.description,
        cover,
      },
      candidates: [fields],
      purpose: 'screenshot',
    },
    { id },
  )
  showSoon(campus, mail)
  return mail.data.record.id
}
