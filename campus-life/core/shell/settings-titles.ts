/**
 * Chinese titles of the settings sections, by the key of each.
 */
export const SETTINGS_SECTION_TITLES = {
  language: '语言',
  appearance: '外观与显示',
  campus: '校园使用偏好',
  policy: '隐私政策',
  about: '关于澜汀舍',
  account: '账号与安全',
  help: '使用指南',
  feedback: '问题反馈',
  profile: '个人资料',
  school: '学校账号与同步',
}
