// stays Chinese: the layer speaks one language
import { mimeEssence } from '../checkin/media/proofs'
import { icon } from '../icons'
import { html } from '../markup'
import { isMaterialType, materialTypeOf } from './material-files'

export interface Material {
  /**
   * The name does more than title the layer: an ending of .pdf also sends the document to the PDF
   * view.
   */
  name: string
  /**
   * Used before the address when both are given; without it, url has to be there.
   */
  file?: Blob
  url?: string
  /** As the server verified it. */
  mime?: string | null
}

/**
 * The close function of the layer that is open now, or null. It is shared by the module, so that
 * one preview is open at a time.
 */
let closeOpen: (() => void) | null = null

/** Going back closes what lies on top; true when there was something. */
export function closeMaterialPreview() {
  // Taken before the call, because closing sets closeOpen back to null and the answer would then
  // be false every time.
  const close = closeOpen
  close?.()
  return close !== null
}

/** Shows one document over the whole window. Whatever fails is said there. */
export async function openMaterialPreview(material: Material): Promise<void> {
  const title = material.name || '材料预览'
  closeMaterialPreview()
  const layer = document.createElement('dialog')
  layer.className = 'material-preview'
  layer.setAttribute('aria-label', title)
  layer.innerHTML = String(html`<header>
      <h2 class="title-medium ellipsis">${title}</h2>
      <button type="button" class="ui-icon-btn" aria-label="关闭">${icon('close')}</button>
    </header>
    <div class="material-body"><p role="status">正在加载预览…</p></div>`)
  const body = layer.querySelector<HTMLElement>('.material-body')!
  const status = layer.querySelector<HTMLElement>('[role="status"]')!

  // Looked at after the waits below: whoever closes the layer while a file loads must not get an
  // address or a PDF task that nobody would release.
  let closed = false
  // What has to be released on closing. Each resource adds its own ending as soon as it exists.
  const endings: (() => void)[] = []
  function close() {
    // The button, Escape, a cancel and closeMaterialPreview all lead here, so a second call has to
    // do nothing.
    if (closed) return
    closed = true
    if (closeOpen === close) closeOpen = null
    for (const end of endings) end()
    layer.close()
    layer.remove()
  }
  closeOpen = close
  layer.querySelector('button')!.addEventListener('click', close)
  // The browser's own closing is held back, since it would leave the element in the page and skip
  // the endings.
  layer.addEventListener('cancel', (event) => {
    event.preventDefault()
    close()
  })
  layer.addEventListener('keydown', (event) => {
    if (event.key !== 'Escape') return
    event.stopPropagation() // the screen below doesn't go back too
    event.preventDefault()
    close()
  })
  document.body.append(layer)
  layer.showModal()

  try {
    const bytes = material.file ?? (await download(material.url!))
    if (closed) return
    // The type from the server goes first, then that of the blob. If the result isn't one of the
    // four material types, such as text/html, the first bytes decide, and bytes that match nothing
    // are opened as plain octets.
    const declared = mimeEssence(material.mime || bytes.type)
    const type = isMaterialType(declared) ? declared : await materialTypeOf(bytes)
    if (closed) return
    // Its own address belongs to this client: nothing that could run is opened there.
    const address = URL.createObjectURL(new Blob([bytes], { type: type ?? 'application/octet-stream' }))
    // The address has to live as long as the layer, because both the picture and the link to the
    // original use it.
    endings.push(() => URL.revokeObjectURL(address))
    const original = html`<a class="text-btn" href="${address}" target="_blank" rel="noopener noreferrer">打开原文件</a>`
    layer.querySelector('header')!.insertAdjacentHTML('afterend', String(original))

    if (declared === 'application/pdf' || /\.pdf$/i.test(material.name)) {
      await showPdf(bytes)
    } else showImage(address)
  } catch {
    // Closing destroys a PDF task that may still be loading, so an error after that is expected
    // and stays silent.
    if (!closed) status.textContent = '暂时无法生成预览，请关闭后重试。'
  }

  function showImage(address: string) {
    const picture = new Image()
    picture.alt = material.name || '证明材料'
    picture.onload = () => {
      status.textContent = ''
    }
    picture.onerror = () => {
      picture.remove()
      status.textContent = '当前浏览器无法预览此图片，可打开原文件查看。'
    }
    picture.src = address
    body.append(picture)
  }

  async function showPdf(bytes: Blob) {
    // Loaded on demand: someone who looks at photos only doesn't fetch the PDF library.
    const { openPdf } = await import('./pdf-document')
    const data = await bytes.arrayBuffer()
    if (closed) return
    const task = openPdf(data)
    // Registered before the wait for the document, so that closing during loading ends the task
    // too.
    endings.push(() => void task.destroy().catch(() => {}))
    const pdf = await task.promise
    if (closed) return

    const pages = document.createElement('nav')
    pages.innerHTML = String(html`<button type="button" class="tonal-btn">上一页</button>
      <span aria-live="polite"></span>
      <button type="button" class="tonal-btn">下一页</button>`)
    const [previous, next] = pages.querySelectorAll('button') as unknown as [
      HTMLButtonElement,
      HTMLButtonElement,
    ]
    const canvas = document.createElement('canvas')
    let shown = 1

    async function draw(number: number) {
      // A button loses the focus when it is disabled, so the pressed one is remembered. After the
      // last page of three, next stays disabled and the focus goes to previous instead.
      const pressed = [previous, next].find((button) => button === document.activeElement)
      // Both buttons rest while a page is drawn: two renderings at once would share one canvas.
      previous.disabled = true
      next.disabled = true
      const page = await pdf.getPage(number)
      // Between 1 and 2: a screen ratio of 3 is drawn at 2, which limits the memory of the canvas.
      const viewport = page.getViewport({ scale: Math.min(2, Math.max(1, devicePixelRatio || 1)) })
      canvas.width = Math.floor(viewport.width)
      canvas.height = Math.floor(viewport.height)
      await page.render({ canvas, viewport }).promise
      if (closed) return
      shown = number
      status.textContent = ''
      pages.querySelector('span')!.textContent = `${number} / ${pdf.numPages}`
      previous.disabled = number <= 1
      next.disabled = number >= pdf.numPages
      if (pressed) [pressed, previous, next].find((button) => !button.disabled)?.focus()
    }
    const turn = (step: number) =>
      draw(shown + step).catch(() => {
        if (!closed) status.textContent = '此页暂时无法预览，可打开原文件查看。'
      })
    previous.addEventListener('click', () => turn(-1))
    next.addEventListener('click', () => turn(1))

    body.before(pages)
    body.append(canvas)
    await draw(1)
  }
}

async function download(address: string) {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`The file answers ${answer.status}.`)
  return answer.blob()
}
