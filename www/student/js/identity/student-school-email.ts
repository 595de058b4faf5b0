import { settings } from '../../../../settings'
import { tx } from '../i18n'

const domain = settings.schoolMailDomain.replaceAll('.', '\\.')
export const STUDENT_EMAIL_PATTERN = new RegExp(`^[^\\s@]+@${domain}$`, 'i')
const NEW_STUDENT_EMAIL_PATTERN = new RegExp(`^[a-z][0-9]{9}@${domain}$`)

/** Any mailbox of the school's students: whoever has one may sign in with it. */
export const isStudentSchoolEmail = (value: unknown) =>
  typeof value === 'string' && value.trim().length <= 254 && STUDENT_EMAIL_PATTERN.test(value.trim())

/** The form that the school gives to students today: a letter and nine digits. Only such an address is bound. */
export const isNewStudentSchoolEmail = (value: unknown) =>
  typeof value === 'string' && NEW_STUDENT_EMAIL_PATTERN.test(value.trim())

export const newStudentEmailHint = () =>
  tx(
    `邮箱格式不正确，请输入 1 个小写字母 + 9 位数字的学生邮箱前缀，并使用 @${settings.schoolMailDomain}。`,
    `Use one lowercase letter and nine digits before @${settings.schoolMailDomain}.`,
  )
