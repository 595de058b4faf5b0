export default {
  // the page and its sections
  返回我的: 'Back to my profile',
  返回工作台: 'Back to the desk',
  返回设置: 'Back to settings',
  设置分类: 'Settings categories',
  设置总览: 'Overview',
  '头像、对外昵称与个人简介': 'Avatar, public nickname and bio',
  偏好设置: 'Preferences',
  通用: 'General',
  通用设置: 'General settings',
  '中文 / English': '中文 / English',
  '主题、文字大小': 'Theme, text size',
  轮播与校园功能入口: 'Photos and campus features',
  '每日课程、轮播与课表入口': 'Daily classes, photos and timetable shortcut',
  应用与数据: 'Apps and data',
  '同步课程、DDL与MIS课表': 'Sync courses, deadlines and MIS timetable',
  '账号信息、密码与登录': 'Account details, password and sign-in',
  使用说明: 'Help',
  提交问题并查看管理端回复: 'Report a problem and read the replies',
  了解数据如何使用: 'How your data is used',
  查看常见问题: 'Common questions',
  版本与平台说明: 'Version and platform',
  '澜汀舍 · 连接校园生活': 'Quelmaris · Campus, connected',

  // switches kept with the account
  隐私与可见性: 'Privacy and visibility',
  '学号搜索、资料预览': 'Student number search, profile preview',
  '选择其他同学如何找到你、了解你。': 'Choose how other students can find you and get to know you.',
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
  个性化推荐: 'Personal recommendations',
  '根据点赞、收藏、关注和浏览推荐校园内容；关闭后按通用排序展示。':
    'Suggests content by what you like, save, follow and read. When off, everybody sees the same order.',
  '正在读取设置…': 'Loading settings…',
  更改后自动保存: 'Changes are saved automatically',
  设置已保存: 'Settings saved',

  // what this browser keeps
  跟随系统: 'Follow system',
  简体中文: '简体中文',
  主题: 'Theme',
  浅色: 'Light',
  深色: 'Dark',
  文字大小: 'Text size',
  标准: 'Standard',
  大号: 'Large',
  '发现校园活动，安排属于你的一天。': 'Explore campus activities and keep track of your day.',
  文字大小预览: 'Text size preview',
  '语言与显示偏好保存在当前浏览器，刷新后继续使用。':
    'Language and display preferences are kept in this browser and stay after a reload.',
  首页照片自动轮播: 'Rotate photos on the home page',
  '关闭后保留当前照片，停止自动切换。': 'When off, the current photo stays.',
  课表快捷入口: 'Timetable shortcut',
  '显示右下角课表窗口按钮。': 'Shows a timetable button in the lower right corner.',
  自定义侧栏: 'Customize sidebar',
  调整校园功能入口的顺序和显隐: 'Order, show and hide campus features',
  '课程与推荐偏好随账号保存；显示设置保存在当前浏览器。':
    'Courses and recommendations are kept with your account, display settings in this browser.',
  '这些偏好只影响当前浏览器，刷新后继续生效。':
    'These preferences apply to this browser only and stay after a reload.',
  仅当前浏览器: 'This browser only',
  '当前浏览器无法保存偏好，请检查存储权限后重试。':
    'This browser could not save your preferences. Check storage permissions and try again.',

  // courses of the day
  每日安排的课程: 'Courses in your day',
  '勾选需要上课的课程，自动保存到你的账号。同一课程的各节课一起设置。所选课程及其DDL会显示在每日安排和待办中；其他课程或无法对应已选课程的学校DDL不显示。完整课表仍可查看全部课程。':
    'Tick the courses you attend; the choice is kept with your account and covers all lessons of a course. Their lessons and deadlines appear in your day; others, and deadlines that belong to no ticked course, do not. The timetable always shows all courses.',
  '课表还没有课程。学校课程同步后可在这里选择。':
    'There are no courses yet. Choose here once your school courses are synced.',
  选择后自动保存: 'Saved as you choose',

  // account
  当前账号: 'Account',
  所属机构: 'Organization',
  '修改 / 找回密码': 'Change or reset password',
  通过已验证邮箱重置密码: 'Reset it through your verified email',
  '退出当前账号？': 'Sign out of this account?',
  '退出后需要重新登录，浏览器中的设备偏好和模拟运动记录会保留。':
    'You will need to sign in again. Device preferences and practice runs stay in this browser.',
  '退出后需重新登录。': 'You will need to sign in again.',
  '正在退出…': 'Signing out…',
  修改密码: 'Change password',
  当前密码: 'Current password',
  '账号资料尚未读取，请刷新后重试。': 'Your account details are not loaded yet. Refresh and try again.',
  '两次新密码不一致。': 'The two new passwords differ.',
  '密码已更新，其他设备已退出登录。': 'Password changed. Other devices have been signed out.',
  保存密码: 'Save password',
  '忘记当前密码？': 'Forgot your current password?',

  // about
  '网页端 · 校园窗口': 'Web · Campus Window',
  当前版本: 'Version',
  '澜汀舍提供校园活动、组队、社区、交流预约、课表及体育信息入口。':
    'Quelmaris brings together campus activities, teams, community, conversations, timetables and sports information.',
}
