/**
 * Gives English wording for start and loading failures, keyed by the Chinese text.
 */
export default {
  重试: 'Try again',
  重新加载: 'Reload',
  '页面加载失败，请重新加载。': 'Could not load the page. Please reload.',
  '页面资源加载失败，请重新加载。': 'Could not load the page’s files. Please reload.',
  '语言资源加载失败，请重试。': 'Could not load the language. Please try again.',
}
