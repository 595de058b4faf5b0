/*
 * Decides which mail addresses may sign in, by the school's domain in the settings and by the
 * audience.
 */
import { settings } from '../../../settings'

// stays Chinese: its English stands under this name
export const SCHOOL_EMAIL_HINT = `请输入以 @${settings.schoolMailDomain} 结尾的学校邮箱。`
export const STUDENT_ENTRY_HINT = '在校学生请使用在校学生入口，可选择邮箱验证码或学校账号登录。'

export function isSchoolEmail(address: string) {
  const [name, domain, ...rest] = address.trim().toLowerCase().split('@')
  // `a@b@c` leaves something in `rest` and is refused. The address is lowercased but the setting
  // isn't, so the domain has to be set in lower case.
  return !!name && !/\s/.test(name) && domain === settings.schoolMailDomain && rest.length === 0
}

export function isAllowedLoginEmail(address: string, audience: string) {
  if (audience === 'student') return isSchoolEmail(address)
  const wellFormed = /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address.trim())
  return wellFormed && !(audience === 'alumni' && isSchoolEmail(address))
}
