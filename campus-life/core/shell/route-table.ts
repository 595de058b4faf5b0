/*
 * Maps portal addresses to screens, titles and props, or to functions that work out another
 * address from the query. A second path, preloadedScreen, answers which screen to load early; it
 * tries its own exceptions first and the table last. Keys with ':id' are patterns, so looking up a
 * real address finds only the plain keys.
 */
import type { ScreenName } from './screens'

interface Page {
  screen: ScreenName
  /** Said by the plain page that stands here until the screen has come. */
  title: string
  props?: object
  /** Said above the screen. */
  lead?: string
}

type Redirect = (query: URLSearchParams) => string

/**
 * Leaves lead out; an entry that wants one spreads the result and adds it, as '/v2/coffee' does.
 */
const page = (screen: ScreenName, title: string, props?: object): Page => ({ screen, title, props })
/**
 * Ignores the query, so the address it gives has none.
 */
const toBookings: Redirect = () => '/v2/teacher/coffee'

/** What each address shows; anything else leads to the home of the portal. */
export const ROUTES: Record<string, Page | Redirect> = {
  '/v2': page('CampusWindowHome', '首页'),
  '/v2/help': page('HelpCenter', '帮助与反馈'),
  '/v2/shops': page('ShopPage', '校园探店'),
  '/v2/admin/shops': page('ShopPage', '校园探店', { admin: true }),
  '/v2/alumni': page('V2Alumni', '校友同行'),
  '/v2/sports': page('MovementEntry', '运动'),
  '/v2/exams': page('FinalExams', '期末考试'),
  '/v2/schedule': (query) => (query.get('tab') === 'timetable' ? '/v2/me?tab=timetable' : '/v2'),
  '/v2/coffee': { ...page('V2CoffeeChat', 'Coffee Chat'), lead: '和老师聊聊，每一种可能。' },
  '/v2/teacher': toBookings,
  '/v2/teacher/activities': toBookings,
  '/v2/teacher/activities/:id': toBookings,
  '/v2/teacher/coffee': page('TeacherCoffee', '预约管理'),
  '/v2/teacher/profile': page('TeacherProfile', '个人资料'),
  '/v2/teacher/schedule': page('TeacherSchedule', '日程'),
  '/v2/teacher/messages': page('TeacherMessages', '消息与通知'),
  '/v2/teacher/sports': toBookings,
  '/v2/activities': page('ReferenceDiscover', '发现'),
  '/v2/activities/:id': page('V2Activities', '活动'),
  '/v2/community': page('V2Community', '校园社区'),
  '/v2/partners': page('V2Partners', '找搭子'),
  '/v2/partners/teams': page('V2Teams', '我的组队'),
  '/v2/messages': page('V2Messages', '会话'),
  '/v2/campus/faculty': page('FacultyDirectory', '师资目录'),
  '/v2/campus': page('ReferenceCampus', '校园'),
  '/v2/organizations': page('CampusOrganizations', '社团组织'),
  '/v2/campus/explore': page('V2CampusExplore', '校园探索'),
  '/v2/ai': page('CampusAIChat', 'Solvan AI'),
  '/v2/me': page('ReferenceMe', '我的'),
  '/v2/settings': page('SettingsPage', '设置'),
  '/v2/teacher/settings': page('SettingsPage', '设置'),
  '/v2/admin/settings': page('SettingsPage', '设置'),
  '/v2/admin': page('AdminSystemOverview', '运营总览'),
  '/v2/admin/user-activity': page('AdminUserActivity', '用户活跃'),
  '/v2/admin/verifications': page('AdminVerifications', '认证审核'),
  '/v2/admin/mail-activities': page('AdminMailActivities', '学校活动'),
  '/v2/admin/accounts': page('AdminAccounts', '账号管理'),
  '/v2/admin/system': page('AdminSystemMode', '系统模式'),
  '/v2/admin/help': page('AdminHelpCenter', '帮助内容'),
  '/v2/admin/audit': page('AdminAuditLog', '操作记录'),
  '/v2/admin/support': page('AdminSupport', '问题反馈'),
  '/v2/admin/moderation': page('AdminModeration', '内容审核'),
  '/v2/admin/keywords': page('AdminCommunityKeywords', '社区屏蔽词'),
}

/** These show nothing to wait for, or wait for nothing that a pointer could foretell. */
const neverPreloaded = ['/v2/exams', '/v2/admin/user-activity']

/** Pages that need no session. */
const publicPages: Record<string, ScreenName> = {
  '/': 'ProductPage',
  '/intro': 'ProductPage',
  '/v2/welcome': 'ReferenceWelcome',
  '/v2/privacy': 'PublicPrivacyPage',
  '/v2/terms': 'PublicTermsPage',
}

const teacherPages = /^\/v2\/teacher\/(coffee|schedule|messages|profile)$/

/** The screen whose module an address needs first; several screens share one module. */
export function preloadedScreen(path: string): ScreenName | undefined {
  // Must come before the table, which has entries for both addresses and would name their screens.
  if (neverPreloaded.includes(path)) return
  // Own keys only, so that an inherited name such as 'constructor' never passes for an address.
  if (Object.hasOwn(publicPages, path)) return publicPages[path]
  // The table shows V2Teams here, but the screen to load first is V2Partners.
  if (path === '/v2/partners/teams') return 'V2Partners'
  // Anchored at both ends: '/v2/teacher/schedule' gives TeacherCoffee, while
  // '/v2/teacher/settings' falls through to the table and gives SettingsPage.
  if (teacherPages.test(path)) return 'TeacherCoffee'
  // Needs a character after the slash: '/v2/activities/7' gives V2Activities, and '/v2/activities'
  // goes on to the table and gives ReferenceDiscover.
  if (/^\/v2\/activities\/./.test(path)) return 'V2Activities'
  const route = Object.hasOwn(ROUTES, path) ? ROUTES[path] : undefined
  // Redirects are functions, so '/v2/teacher' gives undefined here.
  return typeof route === 'object' ? route.screen : undefined
}
