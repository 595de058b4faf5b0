/**
 * Pairs Chinese texts of the settings pages with their English wording. The key is the whole
 * sentence as the components pass it to translate, punctuation included, so whoever rewords a
 * sentence in a component must change the key here too. Keys with commas or full stops need
 * quotes, while plain runs of characters are valid names without them. The table covers part of
 * the texts only: the group title 偏好设置, for one, has no entry here. The groups follow the sections
 * in which the texts appear.
 */
export default {
  // the page and its sections
  返回工作台: 'Back to the desk',
  设置分类: 'Settings categories',
  设置总览: 'Overview',
  通用设置: 'General settings',
  轮播与校园功能入口: 'Photos and campus features',
  '每日课程、轮播与课表入口': 'Daily classes, photos and timetable shortcut',
  提交问题并查看管理端回复: 'Report a problem and read the replies',

  // switches kept with the account
  个性化推荐: 'Personal recommendations',
  '根据点赞、收藏、关注和浏览推荐校园内容；关闭后按通用排序展示。':
    'Suggests content by what you like, save, follow and read. When off, everybody sees the same order.',

  // what this browser keeps
  '发现校园活动，安排属于你的一天。': 'Explore campus activities and keep track of your day.',
  '课程与推荐偏好随账号保存；显示设置保存在当前浏览器。':
    'Courses and recommendations are kept with your account, display settings in this browser.',

  // courses of the day
  每日安排的课程: 'Courses in your day',
  '勾选需要上课的课程，自动保存到你的账号。同一课程的各节课一起设置。所选课程及其DDL会显示在每日安排和待办中；其他课程或无法对应已选课程的学校DDL不显示。完整课表仍可查看全部课程。':
    'Tick the courses you attend; the choice is kept with your account and covers all lessons of a course. Their lessons and deadlines appear in your day; others, and deadlines that belong to no ticked course, do not. The timetable always shows all courses.',
  '课表还没有课程。学校课程同步后可在这里选择。':
    'There are no courses yet. Choose here once your school courses are synced.',
  选择后自动保存: 'Saved as you choose',

  // account
  '退出后需重新登录。': 'You will need to sign in again.',
  修改密码: 'Change password',
  当前密码: 'Current password',
  '账号资料尚未读取，请刷新后重试。': 'Your account details are not loaded yet. Refresh and try again.',
  '两次新密码不一致。': 'The two new passwords differ.',
  '密码已更新，其他设备已退出登录。': 'Password changed. Other devices have been signed out.',
  保存密码: 'Save password',
  '忘记当前密码？': 'Forgot your current password?',
}
