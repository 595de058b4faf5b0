/**
 * English wording for the personal schedule: entry titles, Coffee Chat labels and the messages
 * about syncing the school timetable. The Chinese text is the key, so its punctuation belongs to
 * it and a changed sentence needs a changed key. The {0} marks the place of a value and has to
 * appear in both languages.
 */
export default {
  个人日程: 'Personal schedule',
  我主办的活动: 'My activity',
  已标记参与: 'Taking part',
  我的搭子: 'My team',
  时间待商定: 'Time to be agreed',
  'Coffee Chat · 改期待确认': 'Coffee Chat · New time to be confirmed',
  '校友 Coffee Chat': 'Alumni Coffee Chat',
  '与{0}的 Coffee Chat': 'Coffee Chat with {0}',
  '正在同步学校安排…': 'Syncing your school schedule…',
  'DDL尚未完整核对，当前显示已同步的记录。':
    'Deadlines are not fully checked yet. Showing what has been synced.',
  '学校课表连接已失效，请使用学校账号重新登录。':
    'The connection to your school timetable has expired. Please sign in again with your school account.',
  '学校课表需要额外验证，已有安排会继续显示。':
    'Your school timetable needs another verification. Existing classes stay visible.',
  '学校返回的课表信息不完整，已有安排会继续显示。':
    'The school returned an incomplete timetable. Existing classes stay visible.',
  '学校课表暂时无法更新，已有安排会继续显示。':
    'Your school timetable cannot be updated right now. Existing classes stay visible.',
  '学校安排同步未完成，请稍后重试。': 'The school schedule was not fully synced. Please try again later.',
}
