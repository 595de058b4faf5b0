import { z } from 'zod'
import { changeOwn } from '../campus'
import { command, type OperationsModule } from '../operations'

/** A command that stores what it is given as it is. */
const stores = (fields: z.ZodRawShape) =>
  command(z.object(fields), ({ campus, account, input }) =>
    changeOwn(campus, account.id, 'preferences', input),
  )

const switches = (...keys: [string, ...string[]]) =>
  command(z.object({ key: z.enum(keys), enabled: z.boolean() }), ({ campus, account, input }) =>
    changeOwn(campus, account.id, 'preferences', { [input.key]: input.enabled }),
  )

const text = z.string().max(200)
const image = z.string().max(4_000_000)

export const commands: OperationsModule['commands'] = {
  'preferences.sidebarnav': command(
    z.object({ items: z.array(text).min(5).max(15) }),
    ({ campus, account, input }) =>
      changeOwn(campus, account.id, 'preferences', { sidebarItems: input.items }),
  ),
  'preferences.schedule': stores({
    hiddenDailyCourses: z.array(text).max(100).optional(),
    homeScheduleCount: z.number().int().min(1).max(6).optional(),
    semesterStartDate: text.optional(),
    academicCalendar: z.enum(['kolu-2026-s1', 'custom']).optional(),
  }),
  'preferences.searchable': switches('searchable'),
  'preferences.preview': switches('profilePreview'),
  'preferences.reminders': switches('messages', 'teams'),
  'preferences.recommendations': switches('personalizedRecommendations'),
  'profile.save': command(
    z.object({
      nickname: z.string().trim().min(1).max(40),
      avatar: image,
      bio: z.string().max(500).optional(),
      cover: image.optional(),
    }),
    ({ campus, account, input }) => {
      Object.assign(account, { nickname: input.nickname, avatar: input.avatar })
      return changeOwn(campus, account.id, 'profile', input)
    },
  ),
}
