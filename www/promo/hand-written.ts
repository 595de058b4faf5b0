/** Words in a hand of their own. The face is cut to exactly these characters when the pages are built. */
export const HAND_WRITTEN = {
  opening: '不止',
  after: '你的',
  life: '傍晚才刚开始。',
  together: '会更想出门。',
  campus: '高处',
  closing: '湖边见。',
}
