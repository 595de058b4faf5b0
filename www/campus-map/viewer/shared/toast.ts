import { byId, writeBoth } from './page'

const SHOWN = 4500
let hiding: ReturnType<typeof setTimeout> | undefined

/** Says something shortly, above everything that is open. */
export function toast(text: string, english?: string) {
  const line = byId('map-toast')
  delete line.dataset.english
  if (english) writeBoth(line, text, english)
  else line.textContent = text
  line.hidden = !text
  // The newest lies on top, also of dialogs, from Safari 17 and Firefox 125 on.
  line.hidePopover?.()
  line.showPopover?.()
  clearTimeout(hiding)
  hiding = setTimeout(() => {
    line.hidden = true
  }, SHOWN)
}
