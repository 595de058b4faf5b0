import type { ModerationReasonSelection } from '../../../contracts/community'
import { formatFeaturedStart } from '../../activities'
import { compressCommunityImage } from '../../core'
import type { ConsoleForm, ShownField } from './console-form'

const mostPictures = 9
const largestPicture = 5 * 1024 * 1024

const filesOf = (entries: FormData, { key }: ShownField) =>
  (entries.getAll(key) as File[]).filter(({ size }) => size > 0)

/** What is wrong with the chosen pictures. */
export function pictureFault(field: ShownField, entries: FormData) {
  if (field.type === 'images' && filesOf(entries, field).length > mostPictures) return '最多九张图片'
  const isTooLarge =
    field.type === 'image' && filesOf(entries, field).some(({ size }) => size > largestPicture)
  return isTooLarge ? '图片不能超过 5MB' : ''
}

function dataAddress(file: File) {
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(new Error('图片读取失败，请重新选择有效图片。'))
    reader.readAsDataURL(file)
  })
}

async function valueIn(field: ShownField, entries: FormData): Promise<unknown> {
  const { key, type, value } = field
  if (type === 'checkbox') return entries.has(key)
  if (type === 'images') {
    const pictures: string[] = []
    // One after the other: nine unpacked photos at once are too much for a phone.
    for (const file of filesOf(entries, field)) pictures.push(await compressCommunityImage(file))
    return pictures
  }
  if (type === 'image') {
    const [file] = filesOf(entries, field)
    return file ? dataAddress(file) : (value ?? '')
  }
  const entry = String(entries.get(key) ?? '')
  if (type === 'number') return Number(entry)
  if (type !== 'datetime-local' || !entry) return entry
  // A time that wasn't touched stays as it is, with its seconds.
  const known = typeof value === 'string' && entry === localDateTime(value) ? value : entry
  return new Date(known).toISOString()
}

/** What a form sends: what is fixed, what was chosen as reasons, then what was entered. */
export async function commandInput(
  { action, fields, fixed }: ConsoleForm,
  entries: FormData,
  reasons?: ModerationReasonSelection,
) {
  const input: Record<string, unknown> = { ...reasons, ...fixed }
  for (const field of fields) {
    input[field.key] = await valueIn(field, entries)
    const [file] = field.key === 'cover' && field.type === 'image' ? filesOf(entries, field) : []
    if (file) input.coverName = file.name
  }
  const roles = fields.filter(({ key }) => key.startsWith('role_')).map(({ key }) => key)
  if (action === 'account.update' && roles.length > 0) {
    input.roles = roles.filter((key) => input[key]).map((key) => key.slice('role_'.length))
  }
  if (action === 'room.create' && typeof input.time === 'string') {
    // The app reads the start, and shows the words.
    input.details = { startsAt: input.time }
    input.time = formatFeaturedStart(input.time)
  }
  return input
}

/** An instant as a field for date and time takes it: by the clock of the device. */
export function localDateTime(instant: string) {
  const date = new Date(instant)
  if (Number.isNaN(date.getTime())) return ''
  return new Date(date.getTime() - date.getTimezoneOffset() * 60_000).toISOString().slice(0, 16)
}
