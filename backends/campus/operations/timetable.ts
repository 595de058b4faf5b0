/*
 * Stores one timetable per account, imported as a whole from a photo, and corrects single lessons
 * in it. Both commands look the table up by its owner and refuse lessons that end before they
 * begin.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { command, type OperationsModule } from '../operations'

/**
 * Empty means that the time isn't known. Otherwise two digits are required on both sides, which
 * refuseBackwards relies on.
 */
const time = z.union(
  [z.literal(''), z.string().regex(/^([01]\d|2[0-3]):[0-5]\d$/)],
  '请把时间写成“08:30”这样。',
)

const lessonFields = {
  name: z.string().trim().min(1).max(100),
  weekday: z.number().int().min(1).max(7),
  startTime: time,
  endTime: time,
  period: z.string().max(60),
  location: z.string().max(100),
  teacher: z.string().max(80),
  weeks: z.string().max(100),
  note: z.string().max(300),
  needsReview: z.boolean(),
}
const lesson = z.object({ id: z.string(), ...lessonFields })

const ownTimetable = (campus: Campus, account: Account) =>
  campus.ofKind('timetable').find(({ ownerId }) => ownerId === account.id)

function refuseBackwards({ startTime, endTime }: { startTime: string; endTime: string }) {
  // Zero-padded times sort as text just as they do by the clock: '09:40' > '08:00'. Equal times
  // are refused, and a lesson with either time empty passes.
  if (startTime && endTime && endTime <= startTime) {
    fail(400, 'INVALID_INPUT', '结束时间需要晚于开始时间。')
  }
}

export const commands: OperationsModule['commands'] = {
  'timetable.save': command(
    z.object({
      lessons: z.array(lesson).min(1).max(100),
      fileName: z.string().max(200),
      source: z.literal('photo'),
      expectedTableId: z.string(),
      expectedVersion: z.number(),
    }),
    ({ campus, account, input: { expectedTableId, expectedVersion, ...data } }) => {
      const table = ownTimetable(campus, account)
      // Whoever has no table yet must send an empty id and version 0. An import prepared before
      // another one created the table therefore conflicts instead of replacing it.
      if ((table?.id ?? '') !== expectedTableId || (table?.version ?? 0) !== expectedVersion) {
        fail(409, 'VERSION_CONFLICT', '课表已被更新，请重新核对后再导入。')
      }
      // One backwards lesson refuses the whole import, before anything is written.
      data.lessons.forEach(refuseBackwards)
      return table
        ? campus.change(table, { ...data, semester: undefined })
        : campus.create('timetable', account.id, data)
    },
  ),
  'timetable.correct': command(
    z.object({ lessonId: z.string(), ...lessonFields }),
    ({ campus, account, input: { lessonId, ...fields } }) => {
      const table = ownTimetable(campus, account)
      const found = table?.data.lessons.some(({ id }) => id === lessonId)
      if (!table || !found) return fail(404, 'NOT_FOUND', '课程不存在或已经删除。')
      refuseBackwards(fields)
      // The lesson keeps its id and its place in the list; the others are passed on unchanged.
      const lessons = table.data.lessons.map((one) => (one.id === lessonId ? { ...one, ...fields } : one))
      return campus.change(table, { lessons })
    },
  ),
}
