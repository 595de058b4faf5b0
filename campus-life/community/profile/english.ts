/**
 * Pairs the profile's Chinese texts with English wording; keys must repeat the source strings
 * character for character.
 */
export default {
  头像: 'Profile picture',
  查看头像: 'View picture',
  澜汀舍校园社区: 'Quelmaris community',
  '在校园里，记录与分享。': 'Noting and sharing campus life.',
  校园主页背景: 'Cover picture',
  更换封面: 'Change cover',
  编辑资料: 'Edit details',
  暂不可互动: 'Not available',
  暂不可私信: 'No messages',
  私信: 'Message',
  '关注操作失败，请重试。': 'That did not work. Please try again.',
}
