import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { contentHash } from './hashed-copies'

const face = fileURLToPath(new URL('../node_modules/@fontsource/noto-sans-sc', import.meta.url))

/** The device's own Chinese faces come first; most phones load nothing. */
const onDevice: Record<number, string[]> = {
  400: ['PingFangSC-Regular', 'Noto Sans CJK SC', 'NotoSansCJKsc-Regular', 'Noto Sans SC', 'Microsoft YaHei'],
  600: ['PingFangSC-Semibold', 'Noto Sans CJK SC Bold', 'NotoSansCJKsc-Bold', 'Microsoft YaHei Bold'],
}

/**
 * The Chinese face, split by Unicode range, as one style sheet that pages link when they have time.
 * `virtual:public-fonts` exports its address in a list; while developing the list is empty.
 */
export function publicFonts(): Plugin & { api: { sheets(): string[] } } {
  const id = '\0virtual:public-fonts'
  const files = new Map<string, Buffer | string>()
  let building = false
  let sheet = ''

  function add(name: string, extension: string, source: Buffer | string) {
    const fileName = `assets/${name}-${contentHash(source, 10)}.${extension}`
    files.set(fileName, source)
    return `/${fileName}`
  }

  const sheets = () => (sheet ? [sheet] : [])

  return {
    name: 'public-fonts',
    api: { sheets },
    configResolved(config) {
      building = config.command === 'build'
    },
    buildStart() {
      if (!building || sheet) return
      const rules = Object.keys(onDevice).map((weight) => {
        const local = onDevice[Number(weight)]!.map((name) => `local('${name}')`).join(',')
        return readFileSync(`${face}/${weight}.css`, 'utf8')
          .replace(/\/\*.*?\*\/\s*/g, '')
          .replace(/src: url\(\.\/(files\/(.*?)\.woff2)\)[^;]*;/g, (_, path: string, name: string) => {
            const address = add(name, 'woff2', readFileSync(`${face}/${path}`))
            return `src:${local},url(${address}) format('woff2');`
          })
          .replace(/\s*\n\s*/g, '')
      })
      sheet = add('appFonts.generated', 'css', rules.join(''))
    },
    resolveId: (source) => (source === 'virtual:public-fonts' ? id : undefined),
    load: (loaded) => (loaded === id ? `export const publicFonts = ${JSON.stringify(sheets())}` : undefined),
    generateBundle() {
      for (const [fileName, source] of files) this.emitFile({ type: 'asset', fileName, source })
      const licence = readFileSync(`${face}/LICENSE`, 'utf8').replace(/&/g, '&amp;').replace(/</g, '&lt;')
      this.emitFile({ type: 'asset', fileName: 'fonts/NOTICE.html', source: notice(licence) })
    },
  }
}

const notice = (licence: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>字体与许可</title>
<style>body{max-width:44rem;margin:2rem auto;padding:0 1.25rem;font:1rem/1.7 system-ui,sans-serif}pre{white-space:pre-wrap;font-size:.85rem}</style>
<h1>字体与许可</h1>
<p>设备没有中文字体时，页面使用 Noto Sans SC，按 SIL Open Font License 1.1 提供。</p>
<p lang="en">Where a device has no Chinese face, pages use Noto Sans SC under the SIL Open Font License 1.1.</p>
<pre lang="en">${licence}</pre>
</html>
`
