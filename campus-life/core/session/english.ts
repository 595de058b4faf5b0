/*
 * Holds the English wording for account texts such as deletion, sign-out and the name form. The
 * Chinese text itself is the key, the same string that components hand to `translate`. A text
 * changed where it is shown therefore has to change here too, down to its full-width punctuation.
 */
import { SCHOOL_EMAIL_HINT } from './email'

/**
 * Keys with punctuation, spaces or a leading digit need quotes; plain Chinese words are valid
 * names without them. `{0}` marks where a value goes and has to stand in both key and wording. The
 * prompt to type a phrase still quotes the Chinese words in English, so both languages ask for the
 * same input. The school email hint is keyed by its constant, so rewording that constant keeps
 * this entry attached.
 */
export default {
  注销账户: 'Delete account',
  '永久删除本人澜汀舍账号及关联资料，操作前需要再次验证身份。':
    'Permanently delete your Quelmaris account and related data. Identity verification is required.',
  申请注销账户: 'Ask to delete the account',
  绑定邮箱验证码: 'Code by email',
  当前账号密码: 'Current password',
  '验证码发送未完成，请稍后重试。': 'The code was not sent. Please try again later.',
  '注销验证码已发送至本人绑定邮箱。': 'The deletion code was sent to your email.',
  '验证码发送失败，请重试。': 'Could not send the code. Please try again.',
  '注销未完成，请重新核对。': 'The account was not deleted. Check your details and try again.',
  '结果暂时无法确认，请保留当前页面重试。':
    'The result cannot be confirmed yet. Stay on this page and try again.',
  注销本人账户: 'Delete your account',
  注销完成后无法恢复: 'This cannot be undone',
  '账号、资料、本人内容及相关业务记录将按平台注销规则删除，所有登录会话失效。涉及共同记录的关联信息也会清理；不再保留本人参与关系。':
    'Your account, profile, content and related records are deleted by the rules of the platform, and all sessions end. Links in shared records are removed too; your participation is no longer kept.',
  '注销范围为澜汀舍账号，学校及外部服务账号由各自平台管理。':
    'This deletes your Quelmaris account. School and outside accounts are managed by their own platforms.',
  验证本人身份: 'Verify your identity',
  验证方式: 'Verification method',
  注销验证码: 'Deletion code',
  '{0}s 后重发': 'Resend in {0}s',
  '正在发送…': 'Sending…',
  获取注销验证码: 'Get a deletion code',
  '验证码仅发送至本人绑定邮箱：': 'The code is only sent to your own email:',
  '输入“注销账户”以确认': 'Type “注销账户” to confirm',
  '我已了解注销范围和不可恢复的结果，确认注销本人账户。':
    'I understand what is deleted and that it cannot be undone. Delete my account.',
  保留账户: 'Keep account',
  '正在注销…': 'Deleting…',
  永久注销账户: 'Delete account permanently',
  [SCHOOL_EMAIL_HINT]: 'Enter a school email of KOLU.',
  '状态读取失败，请重试。': 'Could not load the status. Please try again.',
  重新检查: 'Check again',
  账号设置: 'Account settings',
  '姓名保存结果尚未确认，请重试。': 'It is not confirmed yet that your name was saved. Please try again.',
  '姓名保存失败，请重试。': 'Could not save your name. Please try again.',
  '退出失败，请重试。': 'Sign out failed. Please try again.',
  完善姓名: 'Add your name',
  '请先填写姓名，便于平台内的成员区分和交流。姓名不能与现有成员重复，填写姓名不代表学校身份已经认证。':
    'Add your name so that members can tell each other apart. It must differ from those of existing members, and does not verify your school identity.',
  姓名: 'Name',
  '保存中…': 'Saving…',
  保存并继续: 'Save and continue',
  退出登录: 'Sign out',
}
