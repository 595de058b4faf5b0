// stays Chinese: the introduction speaks one language
import { settings } from '../../settings'
import { HAND_WRITTEN } from './hand-written'

export const FIRST_WORDS = {
  eyebrow: `${settings.institution.short} 的湖边，有一间澜汀舍`,
  headline: '让校园生活，',
  lead: ['今天有什么课，湖边有什么活动，', '谁也想去夜市走一圈。', '打开澜汀舍，就看见了。'],
}

/** What a phone reads of the introduction while the app comes. */
export function renderIntroFrameHtml() {
  const { eyebrow, headline, lead } = FIRST_WORDS
  const brand = `<div><em>${HAND_WRITTEN.mark}</em><b>澜汀舍</b></div>`
  const words = `<p>${eyebrow}</p><h1>${headline}<br><em>${HAND_WRITTEN.headline}</em></h1><p>${lead.join('<br>')}</p>`
  return `<div class="entry-shell entry-intro">${brand}${words}</div>`
}
