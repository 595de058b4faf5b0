/*
 * Stores an account's settings. The schemas decide which fields and values a command may carry,
 * and the handlers pass them to changeOwn under the one kind 'preferences', always for the calling
 * account.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { changeOwn } from '../campus'
import { type CommandCall, command, type OperationsModule } from '../operations'

/**
 * Passes the input on unchanged, so the field names of the schema are also the names that get
 * stored.
 */
const store = ({ campus, account, input }: CommandCall<object>) =>
  changeOwn(campus, account.id, 'preferences', input)

/**
 * Limits key to the names given here. That matters because turn uses the key as a field name as it
 * is: { key: 'teams', enabled: false } becomes { teams: false }.
 */
const switchOf = <const Key extends string>(...keys: Key[]) =>
  z.object({ key: z.literal(keys), enabled: z.boolean() })

const turn = ({ campus, account, input }: CommandCall<{ key: string; enabled: boolean }>) =>
  changeOwn(campus, account.id, 'preferences', { [input.key]: input.enabled })

const text = z.string().max(200)

export const commands: OperationsModule['commands'] = {
  'preferences.sidebarnav': command(
    z.object({ items: z.array(text).min(5).max(15) }),
    ({ campus, account, input }) =>
      changeOwn(campus, account.id, 'preferences', { sidebarItems: input.items }),
  ),
  'preferences.profilebackground': command(
    z.object({ choice: z.enum(['campus', 'evening', 'walkway', 'services']) }),
    ({ campus, account, input }) =>
      changeOwn(campus, account.id, 'preferences', { profileBackground: input.choice }),
  ),
  'preferences.schedule': command(
    z.object({
      hiddenDailyCourses: z.array(text).max(100).optional(),
      homeScheduleCount: z.number().int().min(1).max(6).optional(),
      semesterStartDate: text.optional(),
      academicCalendar: z.enum(['kolu-2026-s1', 'custom']).optional(),
    }),
    store,
  ),
  'preferences.aiicon': command(
    z.object({
      choice: z.enum(['yellow', 'custom']),
      image: z
        .string()
        .max(200_000)
        .regex(/^data:image\/webp;base64,[\w+/=]+$/)
        .optional(),
    }),
    ({ campus, account, input: { choice, image } }) => {
      // The custom choice needs a picture, either in this request or kept from an earlier one.
      // Going back to yellow needs neither.
      const own = campus.ofKind('preferences').find(({ ownerId }) => ownerId === account.id)
      if (choice === 'custom' && !image && !own?.data.aiCustomIcon) {
        fail(400, 'INVALID_INPUT', '还没有上传过图片。')
      }
      // Without a new image the aiCustomIcon key is left out altogether, so changeOwn is not
      // handed an undefined for it.
      return changeOwn(campus, account.id, 'preferences', {
        aiIconChoice: choice,
        ...(image && { aiCustomIcon: image }),
      })
    },
  ),
  'preferences.searchable': command(switchOf('searchable'), turn),
  'preferences.preview': command(switchOf('profilePreview'), turn),
  'preferences.reminders': command(switchOf('messages', 'teams'), turn),
  'preferences.recommendations': command(switchOf('personalizedRecommendations'), turn),
}
