import { settings } from '../../settings'
import { isAllowedLoginEmail, SCHOOL_EMAIL_HINT, STUDENT_ENTRY_HINT } from '../core'
import { authService, routeAccountLogin, signInThrough } from './auth-service'

export type Audience = 'student' | 'alumni' | 'teacher'

export interface Entry {
  name: string
  secret: string
  /** Version of the texts that were agreed to, where somebody was asked. */
  agreement?: string
}

/** One way in: what it asks for, and what it sends. */
export interface Method {
  title: string
  nameLabel: string
  /** How such a name looks. */
  example?: string
  /** A code is sent by mail; a password is known. */
  secret: 'code' | 'password'
  isMail: boolean
  /** Why a name can't be used, or nothing. */
  refuse(name: string): string | undefined
  submit(entry: Entry, audience: Audience): Promise<unknown>
}

const byCode = (title: string, nameLabel: string, example: string, refuse: Method['refuse']): Method => ({
  title,
  nameLabel,
  example,
  secret: 'code',
  isMail: true,
  refuse,
  submit: ({ name, secret, agreement }, audience) =>
    signInThrough('email-login', {
      email: name.trim().toLowerCase(),
      code: secret.trim(),
      audience,
      agreement,
    }),
})

const schoolAccount: Method = {
  title: '学校账号密码',
  nameLabel: '学校账号',
  secret: 'password',
  isMail: false,
  refuse: (name) => (name.trim() ? undefined : '请填写学校账号。'),
  submit({ name, secret }) {
    const { path, input } = routeAccountLogin(name, secret)
    return signInThrough(path, input)
  },
}

const schoolMail = byCode('学校邮箱验证码', '学校邮箱', `name@${settings.schoolMailDomain}`, (name) =>
  isAllowedLoginEmail(name, 'student') ? undefined : SCHOOL_EMAIL_HINT,
)
const staffMail = byCode('学校邮箱验证码', '学校邮箱', '', (name) =>
  isAllowedLoginEmail(name, 'teacher') ? undefined : '请填写完整的邮箱地址。',
)

const privateExample = 'name@example.com'

/** Students have an entrance of their own, so their addresses are sent there. */
function refusePrivateMail(name: string) {
  if (isAllowedLoginEmail(name, 'alumni')) return
  return isAllowedLoginEmail(name, 'student') ? STUDENT_ENTRY_HINT : '请填写完整的邮箱地址。'
}
const privatePassword: Method = {
  title: '邮箱密码',
  nameLabel: '邮箱',
  example: privateExample,
  secret: 'password',
  isMail: true,
  refuse: refusePrivateMail,
  submit: ({ name, secret }) => authService.login(name.trim().toLowerCase(), secret),
}

/** The first way in is the one that is offered. */
export const METHODS: Record<Audience, [Method, Method]> = {
  student: [schoolMail, schoolAccount],
  alumni: [byCode('邮箱验证码', '邮箱', privateExample, refusePrivateMail), privatePassword],
  teacher: [schoolAccount, staffMail],
}
