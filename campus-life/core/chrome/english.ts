/**
 * English wording for the frame around the pages: navigation, the notices for visitors and alumni
 * who are not certified yet, and the message for a video that won't play. Each key is the full
 * Chinese text, so one differing character, even a full-width comma, makes it another key. Several
 * sentences on certification are nearly alike but name different ways to get it, student or
 * alumni, so their translations should keep that difference.
 */
export default {
  手机主导航: 'Main navigation',
  首页: 'Home',
  发现: 'Discover',
  校园: 'Campus',
  消息: 'Messages',
  我的: 'Profile',
  设置: 'Settings',
  官方认证: 'Official account',
  校友认证审核中: 'Alumni certification under review',
  游客浏览模式: 'Browsing as a visitor',
  校友浏览模式: 'Browsing as an alumnus',
  '你可以浏览校园公开内容；认证通过后开放评论、点赞等完整功能。':
    'You can browse public campus content; comments, likes and everything else open once you are certified.',
  '认证后，开启更多校园连接': 'Get certified to connect with campus',
  '使用本人学校邮箱验证学生身份，或提交校友认证后参与校园互动。':
    'Verify your student identity with your school email, or apply for alumni certification to take part.',
  '上传毕业证明，审核通过后即可发帖、评论、点赞、收藏、组队、预约和私信。':
    'Upload your proof of graduation. Once approved you can post, comment, like, save, join teams, book and message.',
  先看看校园社区: 'Have a look at the community',
  完成身份认证: 'Verify your identity',
  完成校友认证: 'Complete alumni certification',
  '评论、点赞等互动需完成学生或校友认证，你仍可以浏览公开内容。':
    'Comments and likes need student or alumni certification. You can still browse public content.',
  '评论、点赞及其他互动需要先通过校友认证。你仍可以继续浏览公开内容。':
    'Comments, likes and other interactions need alumni certification. You can still browse public content.',
  继续浏览: 'Keep browsing',
  验证学生身份: 'Verify student identity',
  查看认证进度: 'See certification progress',
  前往校友认证: 'Go to alumni certification',
  笔记视频: 'Note video',
  '视频暂时无法播放，请刷新页面重试，或检查浏览器是否支持该视频编码。':
    'The video cannot be played right now. Reload the page, or check whether your browser supports its format.',
}
