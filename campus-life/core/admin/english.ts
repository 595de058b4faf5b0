/**
 * English names for the sections of the admin console, each under its Chinese label as the key.
 */
export default {
  系统概览: 'System overview',
  用户活跃分析: 'User activity',
  用户与账号: 'Users and accounts',
  内容审核: 'Content review',
  认证审核: 'Verification',
  店铺与点评: 'Shops and reviews',
  社区屏蔽词: 'Blocked words',
  问题反馈: 'Support',
  系统模式: 'System mode',
  帮助中心: 'Help center',
  审计日志: 'Audit log',
  管理控制台: 'Admin console',
}
