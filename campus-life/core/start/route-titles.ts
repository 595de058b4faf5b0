/** What each page is called while it loads, and where it stands in the frame. */
export const ENTRY_ROUTE_TITLES: Record<string, string> = {
  '/v2': '澜汀舍',
  '/v2/activities': '发现',
  '/v2/campus': '校园',
  '/v2/me': '我的',
  '/v2/messages': '会话',
  '/v2/organizations': '社团组织',
  '/v2/partners': '找搭子',
  '/v2/alumni': '校友同行',
  '/v2/coffee': 'Coffee Chat',
  '/v2/shops': '校园探店',
  '/v2/sports': '运动',
  '/v2/ai': 'Solvan AI',
  '/v2/help': '帮助与反馈',
  '/v2/settings': '设置',
  '/v2/teacher': '教师工作台',
  '/v2/teacher/coffee': 'Coffee Chat',
  '/v2/teacher/schedule': '日程',
  '/v2/teacher/messages': '消息与通知',
  '/v2/teacher/profile': '个人资料',
  '/v2/admin': '运营总览',
  '/v2/admin/accounts': '账号管理',
  '/v2/admin/mail-activities': '学校活动',
  '/v2/admin/moderation': '内容审核',
}

/** The longest known route that an address stands on or below. */
export function entryRouteKey(path: string, titles: Record<string, unknown> = ENTRY_ROUTE_TITLES) {
  const keys = Object.keys(titles).sort((one, other) => other.length - one.length)
  return keys.find((key) => path === key || path.startsWith(`${key}/`)) ?? '/v2'
}

/** The route whose shapes an address loads with: the tabs of one's own page don't look like its profile. */
export const shapesKey = (key: string, search: string) =>
  key === '/v2/me' && /[?&]tab=(?!profile)/.test(search) ? '/v2/settings' : key
