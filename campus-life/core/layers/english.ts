/**
 * English for the button labels of the overlays, keyed by the Chinese.
 */
export default {
  关闭: 'Close',
  关闭窗口: 'Close window',
  关闭详情: 'Close details',
  '收起详情，或向下拖动': 'Close details, or drag down',
}
