export default {
  手机主导航: 'Main navigation',
  首页: 'Home',
  发现: 'Discover',
  校园: 'Campus',
  消息: 'Messages',
  我的: 'Profile',
  设置: 'Settings',
  官方认证: 'Official account',
}
