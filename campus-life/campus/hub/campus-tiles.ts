/*
 * Filters a fixed table of campus links by what the account's capabilities allow, keeping the
 * order of the table.
 */
import type { WorkspaceCapabilities } from '../../../contracts/workspace'
import { icons, isAlumniAccount, isBrowseOnlyRoute, isStudyOnlyRoute } from '../../core'

const tiles = [
  { title: '找搭子', copy: '一起学习、运动与探索', path: '/v2/partners', icon: icons.users },
  { title: '校园社区', copy: '分享见闻，交流想法', path: '/v2/community', icon: icons.chat },
  { title: '社团组织', copy: '认识校园里的同行者', path: '/v2/organizations', icon: icons.flag },
  { title: 'Coffee Chat', copy: '选择老师，预约交流', path: '/v2/coffee', icon: icons.coffee },
  { title: '校友同行', copy: '了解经历与交流机会', path: '/v2/alumni', icon: icons.cap },
  {
    title: '我的课表',
    copy: '导入、查看与修正课程',
    path: '/v2/campus?service=teaching',
    icon: icons.table,
  },
  { title: '运动打卡', copy: '查看本学期运动进度', path: '/v2/sports', icon: icons.run },
  { title: '校园 AI', copy: '查询校园信息与资料', path: '/v2/ai', icon: icons.assist },
]

/** Accounts that may only look around until they are certified. */
export const isBrowsing = (capabilities?: WorkspaceCapabilities) =>
  capabilities?.alumniInteraction === 'certification-required'

/** The ways that an account can go. */
export function campusTiles(capabilities?: WorkspaceCapabilities) {
  return tiles.filter(({ path }) => {
    // The browse check wants path and query apart, with the question mark put back in front:
    // '/v2/campus?service=teaching' becomes '/v2/campus' and '?service=teaching'. A path without a
    // query passes an empty string.
    const [pathname = '', query] = path.split('?')
    // Gets the whole path, query included, because the timetable tile differs from the campus page
    // itself only by its query.
    if (isAlumniAccount(capabilities) && isStudyOnlyRoute(path)) return false
    return !isBrowsing(capabilities) || isBrowseOnlyRoute(pathname, query ? `?${query}` : '')
  })
}
