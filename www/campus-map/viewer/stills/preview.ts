/*
 * Puts a finished picture into a modal dialog with a download link and a way back, then offers it
 * to the server. The dialog opens at once with the picture as it was handed in. When the server
 * answers with an address, the image, the link and the note change over to it; if it refuses or
 * the request fails, the picture handed in stays in use.
 */
import { makeElement, writeBoth } from '../shared/page'

function both<Tag extends 'a' | 'button' | 'h2' | 'p'>(tag: Tag, chinese: string, english: string) {
  const element = makeElement(tag)
  writeBoth(element, chinese, english)
  return element
}

/** Shows a finished picture and lets it be kept. */
export function showExportPreview(picture: string, fileName: string) {
  // The ids used below must be unique in the page, so an earlier preview goes first.
  document.getElementById('export-preview')?.remove()
  const isEnglish = document.documentElement.lang === 'en'
  const dialog = Object.assign(makeElement('dialog', 'export-dialog'), {
    id: 'export-preview',
    ariaLabel: '4K 画面预览',
  })
  const line = both(
    'p',
    '3840 × 2160 PNG · 16 次边缘采样 · 当前视角与光照',
    '3840 × 2160 PNG · 16 samples per edge · present view and light',
  )
  line.className = 'note'
  const image = Object.assign(makeElement('img'), {
    id: 'export-preview-image',
    src: picture,
    alt: isEnglish ? 'The present view of the campus in 4K' : '当前校园视角的 4K 渲染画面',
  })
  const link = Object.assign(both('a', '下载 PNG', 'Download PNG'), {
    id: 'download-4k',
    href: picture,
    download: fileName,
  })
  const back = both('button', '返回地图', 'Back to the map')
  back.type = 'button'
  back.addEventListener('click', () => dialog.close())
  // The button and the Escape key both end in the close event, so the removal hangs on that event
  // and not on the click.
  dialog.addEventListener('close', () => dialog.remove())
  const actions = makeElement('div', 'export-actions')
  actions.append(link, back)
  dialog.append(both('h2', '4K 画面已生成', 'The 4K image is ready'), line, image, actions)
  document.body.append(dialog)
  dialog.showModal()

  keep(picture).then(
    (address) => {
      if (!address) return
      image.src = address
      link.href = `${address}?download=1`
      writeBoth(
        line,
        '3840 × 2160 PNG · 16 次边缘采样 · 已保存到本地',
        '3840 × 2160 PNG · 16 samples per edge · saved',
      )
    },
    () => {}, // the picture in the page stays
  )
  return dialog
}

/** Offers the picture to the server; its address there, if it takes it. */
async function keep(picture: string) {
  // fetch also reads data URLs, which turns the picture into binary without decoding base64 by
  // hand.
  const body = await (await fetch(picture)).blob()
  const headers = { 'Content-Type': 'image/png' }
  const answer = await fetch('/api/exports', { method: 'POST', headers, body })
  if (!answer.ok) return
  const { url }: { url: string } = await answer.json()
  return url
}
