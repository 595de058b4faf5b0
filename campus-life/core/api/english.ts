/** Sentences with which the app itself reports a call that failed. */
export default {
  '读取超时，请重试。': 'Loading took too long. Please try again.',
  '读取失败，请重试。': 'Could not load. Please try again.',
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
}
