/*
 * Names and orders the help categories and turns an article into the form in which it is shown.
 * One table supplies the codes, the labels and, by the order of its keys, the rank. Codes are
 * trimmed and lowercased before a lookup.
 */
import { getLanguage } from '../i18n'

export { renderHelpMarkdown } from './help-markdown'

const categories: Record<string, [zh: string, en: string]> = {
  login: ['登录与验证码', 'Sign-in & verification codes'],
  enrollment: ['加入课程与补正', 'Enrollment & corrections'],
  checkin: ['打卡与学时', 'Check-ins & credits'],
  evidence: ['凭证上传', 'Evidence upload'],
  course: ['课程与进度', 'Classes & progress'],
  exemption: ['免测', 'Exemptions'],
  organization: ['组织认证', 'Organization verification'],
  notification: ['通知', 'Notifications'],
  maintenance: ['维护期间操作', 'Maintenance operations'],
  feedback: ['服务反馈', 'Service feedback'],
}
/** In the order in which the help centre shows them. */
export const HELP_CATEGORY_CODES = Object.keys(categories)

interface HelpArticle {
  id: string
  category: string
  title: string
  bodyMarkdown: string
  publishedAt: string
  version: number
}

const normal = (code: string) => code.trim().toLowerCase()

export function helpCategoryLabel(code: string) {
  const name = normal(code)
  // Without hasOwn, a code such as "constructor" would find an inherited function, which can't be
  // destructured as a pair.
  const [zh, en] = Object.hasOwn(categories, name) ? categories[name]! : ['其他', 'Other']
  return getLanguage() === 'en' ? en : zh
}

export function helpCategoryRank(code: string) {
  const rank = HELP_CATEGORY_CODES.indexOf(normal(code))
  // The ten known codes rank 0 to 9, so an unknown one gets 10 and sorts last.
  return rank < 0 ? HELP_CATEGORY_CODES.length : rank
}

export function toHelpArticleView({ id, category, title, bodyMarkdown, publishedAt, version }: HelpArticle) {
  return {
    id,
    categoryCode: normal(category),
    category: helpCategoryLabel(category),
    title,
    content: bodyMarkdown,
    publishedAt,
    version,
  }
}
export type HelpArticleView = ReturnType<typeof toHelpArticleView>
