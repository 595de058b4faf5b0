/**
 * Gives the English for the note on a club cover without a photograph.
 */
export default {
  社团照片待补充: 'No photo yet',
}
