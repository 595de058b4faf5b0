/** Sentences with which the app itself reports a call that failed. */
export default {
  '读取超时，请重试。': 'Loading took too long. Please try again.',
  '读取失败，请重试。': 'Could not load. Please try again.',
  '上传超时，请重试。': 'The upload took too long. Please try again.',
  '网络连接中断，请检查网络后重试。': 'The connection was lost. Check your network and try again.',
  '操作等待超时，结果尚未确认，请刷新核对后重试。':
    'No answer in time, so the result is not confirmed. Refresh, check, and try again.',
  '服务返回异常，请稍后重试。': 'The service gave an unexpected answer. Please try again later.',
  '服务暂时不可用，请稍后重试。': 'The service is unavailable right now. Please try again later.',
  '账号接口尚未返回有效身份，暂不展示业务数据。':
    'Your identity could not be confirmed, so nothing is shown yet.',
  保存失败: 'Could not save',
  '操作已提交，但结果未读回，请刷新核对。': 'Done, but the result could not be loaded. Refresh to check.',
  图片读取失败: 'Could not load the image',
  图片不可用: 'The image is not available',

  // refusals that the backend words itself
  '请先登录。': 'Please sign in first.',
  '完成认证后即可参与校园互动。': 'You can take part once you are certified.',
  '当前账号没有这项权限。': 'Your account may not do this.',
  '内容不存在或已经删除。': 'This no longer exists.',
  '内容已被更新，请刷新后再试。': 'This was changed meanwhile. Refresh and try again.',
  '请填写真实、可辨认的姓名。': 'Enter your real, recognizable name.',
  '这个姓名已有成员使用，请加上字母或数字区分。': 'A member already uses this name. Add letters or digits.',
  '如果账号存在，验证码会在几分钟内送达绑定邮箱。':
    'If the account exists, a code will reach its address in a few minutes.',
  '验证码不正确或已过期。': 'The code is wrong or has expired.',
  '请先绑定学校邮箱。': 'Add your school address first.',
  '学号与登记姓名不一致，请核对后重新提交。':
    'The student number does not belong to this name. Check both and send them again.',
  '学校账号未连接，暂时无法核对。': 'No school account is connected, so this could not be checked.',
  '结束时间需要晚于开始时间。': 'The end must be later than the start.',
  '课程不存在或已经删除。': 'This course no longer exists.',
  '课表已被更新，请重新核对后再导入。': 'Your timetable has changed meanwhile. Check it, then import again.',
  '附件已经不在学校平台上。': 'The school platform no longer has this file.',
}
