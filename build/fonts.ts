import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import subsetFont from 'subset-font'
import type { Plugin, Rolldown } from 'vite'
import { HAND_WRITTEN } from '../campus-life/public/hand-written'
import { HAND_WRITTEN as PROMO_WORDS } from '../www/promo/hand-written'
import { contentHash } from './hashed-copies'

const fontsource = fileURLToPath(new URL('../node_modules/@fontsource', import.meta.url))
const face = `${fontsource}/noto-sans-sc`
const hand = `${fontsource}/lxgw-wenkai/files`

/** The two faces of the check-in's simulation, cut to the characters that its page can say by itself. */
const ownFaces = [
  {
    fileName: 'fonts/misans/MiSans-Regular.woff2',
    source: `${face}/files/noto-sans-sc-chinese-simplified-400-normal.woff2`,
  },
  {
    fileName: 'fonts/lxgw-wenkai/KOLUWenKai-Medium.woff2',
    source: `${hand}/lxgw-wenkai-latin-500-normal.woff2`,
  },
]

/** The accent words of the introduction and the welcome page. */
const handWritten = {
  fileName: 'fonts/lxgw-wenkai/hand-written.woff2',
  source: `${hand}/lxgw-wenkai-latin-700-normal.woff2`,
  characters: Object.values(HAND_WRITTEN).flat().join(''),
}

/** The accent words of the promotional page, whose media have names that may be kept for good. */
async function promoHand() {
  const source = readFileSync(ownFaces[1]!.source)
  const cut = await subsetFont(source, Object.values(PROMO_WORDS).join(''), { targetFormat: 'woff2' })
  return { address: `/promo/optimized/KOLUWenKai-Medium-${contentHash(cut, 12)}.woff2`, cut }
}

/** Every character in the scripts that come with a page. */
function charactersOf(page: string, bundle: Rolldown.OutputBundle) {
  const characters = new Set<string>()
  const seen = new Set<string>()
  function read(fileName: string) {
    const file = bundle[fileName]
    if (seen.has(fileName) || file?.type !== 'chunk') return
    seen.add(fileName)
    for (const character of file.code) characters.add(character)
    for (const further of file.imports) read(further)
  }
  const entry = Object.values(bundle).find(
    (file) => file.type === 'chunk' && file.isEntry && file.name === page,
  )
  if (entry) read(entry.fileName)
  return [...characters].join('')
}

/** The device's own Chinese faces come first; most phones load nothing. */
const onDevice: Record<number, string[]> = {
  400: ['PingFangSC-Regular', 'Noto Sans CJK SC', 'NotoSansCJKsc-Regular', 'Noto Sans SC', 'Microsoft YaHei'],
  600: ['PingFangSC-Semibold', 'Noto Sans CJK SC Bold', 'NotoSansCJKsc-Bold', 'Microsoft YaHei Bold'],
}

/**
 * The Chinese face, split by Unicode range, as one style sheet that pages link when they have time.
 * `virtual:public-fonts` exports its address in a list; while developing the list is empty.
 */
export function publicFonts(): Plugin & { api: { sheets(): string[]; promoHand(): string } } {
  const id = '\0virtual:public-fonts'
  const files = new Map<string, Buffer | string>()
  let building = false
  let sheet = ''
  let hand = ''

  function add(name: string, extension: string, source: Buffer | string) {
    const fileName = `assets/${name}-${contentHash(source, 10)}.${extension}`
    files.set(fileName, source)
    return `/${fileName}`
  }

  const sheets = () => (sheet ? [sheet] : [])

  return {
    name: 'public-fonts',
    api: { sheets, promoHand: () => hand },
    configResolved(config) {
      building = config.command === 'build'
    },
    async buildStart() {
      if (!building || sheet) return
      const rules = Object.keys(onDevice).map((weight) => {
        const parts = readFileSync(`${face}/${weight}.css`, 'utf8')
          .replace(/\/\*.*?\*\/\s*/g, '')
          .replace(/src: url\(\.\/(files\/(.*?)\.woff2)\)[^;]*;/g, (_, path: string, name: string) => {
            const address = add(name, 'woff2', readFileSync(`${face}/${path}`))
            return `src:url(${address}) format('woff2');`
          })
          .replace(/\s*\n\s*/g, '')
        // The last face wins where it exists. In each part, the device would be searched hundreds of times.
        const own = onDevice[Number(weight)]!.map((name) => `local('${name}')`).join(',')
        return `${parts}@font-face{font-family:'Noto Sans SC';font-weight:${weight};src:${own}}`
      })
      sheet = add('appFonts.generated', 'css', rules.join(''))
      const { address, cut } = await promoHand()
      files.set(address.slice(1), cut)
      hand = address
    },
    resolveId: (source) => (source === 'virtual:public-fonts' ? id : undefined),
    load: (loaded) => (loaded === id ? `export const publicFonts = ${JSON.stringify(sheets())}` : undefined),
    async generateBundle(_, bundle) {
      for (const [fileName, source] of files) this.emitFile({ type: 'asset', fileName, source })
      const simulated = charactersOf('simulation', bundle)
      const faces = [...ownFaces.map((face) => ({ ...face, characters: simulated })), handWritten]
      for (const { fileName, source, characters } of faces) {
        const cut = await subsetFont(readFileSync(source), characters, { targetFormat: 'woff2' })
        this.emitFile({ type: 'asset', fileName, source: cut })
      }
      const licences = ['noto-sans-sc', 'lxgw-wenkai'].map((name) =>
        readFileSync(`${fontsource}/${name}/LICENSE`, 'utf8').replace(/&/g, '&amp;').replace(/</g, '&lt;'),
      )
      this.emitFile({ type: 'asset', fileName: 'fonts/NOTICE.html', source: notice(licences) })
    },
  }
}

const notice = (licences: string[]) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>字体与许可</title>
<style>body{max-width:44rem;margin:2rem auto;padding:0 1.25rem;font:1rem/1.7 system-ui,sans-serif}pre{white-space:pre-wrap;font-size:.85rem}</style>
<h1>字体与许可</h1>
<p>设备没有中文字体时，页面使用 Noto Sans SC；运动打卡模拟页使用 Noto Sans SC 与霞鹜文楷的子集；产品介绍、欢迎页和宣传页的手写字使用霞鹜文楷的子集。均按 SIL Open Font License 1.1 提供。</p>
<p lang="en">Where a device has no Chinese face, pages use Noto Sans SC; the simulation of the check-in uses subsets of Noto Sans SC and LXGW WenKai, and the hand-written words of the introduction, the welcome page and the promotional page a subset of LXGW WenKai. All come under the SIL Open Font License 1.1.</p>
${licences.map((licence) => `<pre lang="en">${licence}</pre>`).join('\n')}
</html>
`
