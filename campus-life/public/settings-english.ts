/** The settings' own words and those of the navigation around them. Campus content stays as it was written. */
export const settingsEnglish: Readonly<Record<string, string>> = {
  // school account, text size, this browser
  学校账号与同步: 'School account and sync',
  '同步课程、DDL与MIS课表': 'Sync courses, deadlines and MIS timetable',
  文字大小预览: 'Text size preview',
  仅当前浏览器: 'This browser only',
  '头像、对外昵称与个人简介': 'Avatar, public nickname and bio',
  '这些偏好只影响当前浏览器，刷新后继续生效。':
    'These preferences apply to this browser only and stay after a reload.',

  // the page and its sections
  设置: 'Settings',
  返回设置: 'Back to settings',
  返回我的: 'Back to my profile',
  个人资料: 'Profile',
  个人资料与校园身份: 'Profile and campus identity',
  偏好设置: 'Preferences',
  应用与数据: 'Apps and data',
  隐私与可见性: 'Privacy and visibility',

  // what others see, and reminders
  '学号搜索、资料预览': 'Student number search, profile preview',
  允许通过学号搜索到我: 'Find me by student number',
  关闭后别人无法通过学号找到你: 'Let others find you using your student ID.',
  展示资料预览: 'Show profile preview',
  '向其他学生展示昵称、头像与学院': 'Show your nickname, avatar and school to other students',
  消息与提醒: 'Messages and reminders',
  组队通知及其他消息提醒: 'Team notices and other reminders',
  其他消息提醒: 'Other reminders',
  组队通知以外的消息显示提醒: 'Mark messages other than team notices',
  组队通知: 'Team notices',
  '组队消息、申请结果和队伍状态变化时显示提醒':
    'Mark team messages, decisions on requests and changes of a team',
  资料展示内容: 'What your profile shows',
  资料悬浮窗中的组队与活动: 'Teams and activities in your profile preview',
  展示近期组队: 'Show recent teams',
  展示最近结束的公开队伍: 'Public teams that finished lately',
  展示正在组队: 'Show current teams',
  展示当前开放的公开队伍: 'Public teams that are open now',
  展示参与活动: 'Show activities you join',
  展示当前保留参与标记的公开活动: 'Public activities you have marked as joining',

  // demo data and hints
  演示数据: 'Demo data',
  管理本地演示记录: 'Manage demo records in this browser',
  字体与许可: 'Fonts and licenses',
  '澜汀舍 · 连接校园生活': 'Quelmaris · Campus, connected',
  '选择其他同学如何找到你、了解你。': 'Choose how other students can find you and get to know you.',
  '其他同学查看你的资料悬浮窗时，可看到以下公开内容。':
    'Other students see these public items in your profile preview.',

  // saving, and the demo put back
  '正在保存…': 'Saving…',
  更改后自动保存: 'Changes are saved automatically',
  '正在读取设置…': 'Loading settings…',
  设置已保存: 'Settings saved',
  '无法保存，请重试。': 'Could not save. Please try again.',
  重试: 'Try again',
  '演示数据保存在当前浏览器中。恢复默认会重置本地操作记录。':
    'Demo data are kept in this browser. Restoring the defaults resets what you did in the demo.',
  恢复演示数据: 'Restore demo data',
  '清除演示中的发布、申请和审核记录，恢复默认状态。':
    'Clears posts, requests and reviews made in the demo and restores the defaults.',
  恢复新版演示数据: 'Restore demo data',
  '恢复新版演示数据？': 'Restore demo data?',
  '这会清除演示中的发布、申请和审核记录。': 'This clears posts, requests and reviews made in the demo.',
  取消: 'Cancel',
  恢复默认: 'Reset',

  // general entries
  通用: 'General',
  语言: 'Language',
  '中文 / English': '中文 / English',
  外观与显示: 'Appearance',
  '主题、文字大小': 'Theme, text size',
  校园使用偏好: 'Campus preferences',
  '轮播、动效与课表快捷入口': 'Photos, motion and timetable shortcut',
  隐私政策: 'Privacy policy',
  了解数据如何使用: 'How your data is used',
  关于澜汀舍: 'About Quelmaris',
  版本与平台说明: 'Version and platform',
  账号与安全: 'Account and security',
  '账号信息、密码与登录': 'Account details, password and sign-in',

  // choices
  跟随系统: 'Follow system',
  简体中文: '简体中文',
  English: 'English',
  浅色: 'Light',
  深色: 'Dark',
  标准: 'Standard',
  大号: 'Large',
  主题: 'Theme',
  文字大小: 'Text size',

  // language, display and campus
  '语言与显示偏好保存在当前浏览器，刷新后继续使用。':
    'Language and display preferences are kept in this browser and stay after a reload.',
  '语言切换适用于设置页与公共导航，校园内容保留原文。':
    'The language applies to settings and navigation. Campus content stays as it was written.',
  减少动态效果: 'Reduce motion',
  '减弱界面过渡并暂停首页照片自动轮播；系统减少动态设置始终优先。':
    'Softens transitions and stops the home page photos from rotating. Your system’s own setting always comes first.',
  首页照片自动轮播: 'Rotate photos on the home page',
  '关闭后保留当前照片，停止自动切换。': 'When off, the current photo stays.',
  课表快捷入口: 'Timetable shortcut',
  '显示右下角课表窗口按钮。': 'Shows a timetable button in the lower right corner.',
  自定义侧栏: 'Customize sidebar',
  调整校园功能入口的顺序和显隐: 'Order, show and hide campus features',
  打开侧栏设置: 'Open sidebar settings',
  '当前浏览器无法保存偏好，请检查存储权限后重试。':
    'This browser could not save your preferences. Check storage permissions and try again.',

  // account and signing out
  当前账号: 'Account',
  邮箱: 'Email',
  所属机构: 'Organization',
  '修改 / 找回密码': 'Change or reset password',
  通过已验证邮箱重置密码: 'Reset it through your verified email',
  退出登录: 'Sign out',
  '退出当前账号？': 'Sign out of this account?',
  '退出后需要重新登录，浏览器中的设备偏好和模拟运动记录会保留。':
    'You will need to sign in again. Device preferences and practice runs stay in this browser.',
  '正在退出…': 'Signing out…',
  '退出失败，请重试。': 'Sign out failed. Please try again.',

  // navigation
  澜汀舍: 'Quelmaris',
  首页: 'Home',
  发现: 'Discover',
  校园: 'Campus',
  运动: 'Sports',
  我的: 'Profile',
  会话: 'Chats',
  校园社区: 'Community',
  找搭子: 'Find teammates',
  校友同行: 'Alumni',
  校园探索: 'Explore campus',
  '校园 AI': 'Campus AI',
  我的导航: 'My navigation',
  侧栏设置: 'Sidebar settings',

  // states and names for assistive technology
  '校园生活，随时相伴': 'Campus life, always with you',
  服务暂不可用: 'Service unavailable',
  正在连接服务: 'Connecting',
  进入设置: 'Open settings',
  打开导航: 'Open navigation',
  关闭导航: 'Close navigation',
  新版主导航: 'Main navigation',
  手机主导航: 'Main navigation',

  // navigation of teachers and staff
  管理: 'Administration',
  教师: 'Teacher',
  日程: 'Schedule',
  消息与通知: 'Messages & notices',
  体育课程: 'PE courses',
  待办总览: 'Tasks at a glance',
  认证审核: 'Verification',
  邮件转活动: 'Emails to activities',
  社区内容: 'Community content',
  社区屏蔽词: 'Blocked words',

  // privacy, version and help
  隐私说明: 'Privacy',
  '最近更新：2026年10月19日': 'Updated: 19 October 2026',
  本地预览版: 'Local preview',
  使用说明: 'Help',
  '澜汀舍提供校园活动、组队、社区、交流预约、课表及体育信息入口。':
    'Quelmaris brings together campus activities, teams, community, conversations, timetables and sports information.',
  当前版本: 'Version',
  '网页端 · 校园窗口': 'Web · Campus Window',
  使用指南: 'Guide',
  查看常见问题: 'Common questions',

  // questions
  '通知关闭后还会收到消息吗？': 'Do messages still arrive when reminders are off?',
  '关闭提醒只隐藏红点；消息和通知仍会保留，未读状态不变。':
    'Yes. Turning reminders off only hides the red dots. Messages and notifications are kept and stay unread.',
  '体育模拟会计入学时吗？': 'Does practice exercise count towards credited hours?',
  '不会。浏览器中的模拟运动和凭证不会提交体育平台或计入真实学时。':
    'No. Practice exercise and evidence stay in the browser. They are not sent to the sports platform and earn no hours.',
  '如何调整校园入口？': 'How do I rearrange the campus features?',
  '在校园使用偏好中打开侧栏设置；手机底部主导航保持固定。':
    'Open the sidebar settings in your campus preferences. The navigation at the bottom of a phone stays as it is.',
}
