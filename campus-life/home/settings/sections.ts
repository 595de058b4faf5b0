/*
 * Describes the settings sections as data: the account switches, the icons and the titles. The
 * overview, the navigation and the page itself read these tables, so a key must be spelled alike
 * in all of them and in the address.
 */
import type { AccountSwitchKey } from '../../../contracts/preferences'
import { icons, SETTINGS_SECTION_TITLES } from '../../core'

/**
 * The key names the preference and the command is what saves it; the two notification switches
 * share one command and differ by key.
 */
export type AccountSwitch = AccountSwitchKey & { title: string; hint: string }

/** Sections that hold nothing but switches kept with the account. */
export const PREFERENCE_SECTIONS: Record<string, { title: string; copy: string; switches: AccountSwitch[] }> =
  {
    privacy: {
      title: '隐私与可见性',
      copy: '学号搜索、资料预览',
      switches: [
        {
          key: 'searchable',
          title: '允许通过学号搜索到我',
          hint: '关闭后别人无法通过学号找到你',
          command: 'preferences.searchable',
        },
        {
          key: 'profilePreview',
          title: '展示资料预览',
          hint: '向其他学生展示昵称、头像与学院',
          command: 'preferences.preview',
        },
      ],
    },
    notifications: {
      title: '消息与提醒',
      copy: '组队通知及其他消息提醒',
      switches: [
        {
          key: 'messages',
          title: '其他消息提醒',
          hint: '组队通知以外的消息显示提醒',
          command: 'preferences.reminders',
        },
        {
          key: 'teams',
          title: '组队通知',
          hint: '组队消息、申请结果和队伍状态变化时显示提醒',
          command: 'preferences.reminders',
        },
      ],
    },
  }

/**
 * Stands apart from the sections above because the campus section shows it among other settings.
 */
export const RECOMMENDATIONS: AccountSwitch = {
  key: 'personalizedRecommendations',
  title: '个性化推荐',
  hint: '根据点赞、收藏、关注和浏览推荐校园内容；关闭后按通用排序展示。',
  command: 'preferences.recommendations',
}

/** In the order of the list beside the content. */
export const SECTION_ICONS: Record<string, string> = {
  profile: icons.user,
  privacy: icons.eye,
  notifications: icons.bell,
  language: icons.font,
  appearance: icons.sun,
  campus: icons.building,
  school: icons.refresh,
  account: icons.lock,
  feedback: icons.chat,
  help: icons.book,
  policy: icons.shield,
  about: icons.info,
}

const titles: Record<string, string> = SETTINGS_SECTION_TITLES

/** The title of a section, undefined for a key that names none. */
export function sectionTitle(key: string | null, isStudent: boolean) {
  // The key comes from the address and may be anything. Looking only at own keys keeps a word like
  // "constructor" from finding an inherited member.
  if (!key) return
  // For students this title wins over one of the same key in the shared table.
  if (isStudent && Object.hasOwn(PREFERENCE_SECTIONS, key)) return PREFERENCE_SECTIONS[key]!.title
  return Object.hasOwn(titles, key) ? titles[key] : undefined
}
