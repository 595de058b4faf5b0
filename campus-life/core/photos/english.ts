/**
 * Gives the English wording for the Chinese messages about adding pictures.
 */
export default {
  只能添加图片文件: 'Only images can be added.',
  无法处理图片: 'The image could not be processed.',
}
