import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { transform } from 'lightningcss'
import type { IndexHtmlTransformContext, Plugin } from 'vite'
import { createBootConfig } from '../campus-life/core/start/boot-config'
import { BRAND_ICON_URL, TOUCH_ICONS } from '../contracts/pictures'
import { classicScript } from './classic-script'
import type { publicFonts } from './fonts'

const campusLife = fileURLToPath(new URL('../campus-life', import.meta.url))

/** Screens that the entry page asks for together with the app itself, by the address that shows them. */
const screens: Record<string, string> = {
  '/v2': 'home/campus-window-home.tsx',
}
const staffStyles = 'core/pieces/staff-styles.tsx'

type Bundle = NonNullable<IndexHtmlTransformContext['bundle']>

/** The built script of a module, and every style sheet that comes with it. */
function filesOf(bundle: Bundle, module: string) {
  const id = join(campusLife, module)
  const chunk = Object.values(bundle).find((file) => file.type === 'chunk' && file.facadeModuleId === id)
  if (chunk?.type !== 'chunk') return { modules: [], styles: [] }
  const styles = new Set<string>()
  const seen = new Set<string>()
  const visit = (name: string) => {
    const file = bundle[name]
    if (seen.has(name) || file?.type !== 'chunk') return
    seen.add(name)
    for (const sheet of file.viteMetadata?.importedCss ?? []) styles.add(`/${sheet}`)
    file.imports.forEach(visit)
  }
  visit(chunk.fileName)
  return { modules: [`/${chunk.fileName}`], styles: [...styles] }
}

function criticalStyle() {
  const filename = join(campusLife, 'core/start/entry.css')
  return transform({ filename, code: readFileSync(filename), minify: true }).code.toString()
}

/**
 * Writes the first frame, its style and the boot script into the entry page, so that the app has a face before
 * any of its files has come.
 */
export function bootPage(fonts: ReturnType<typeof publicFonts>): Plugin {
  return {
    name: 'boot-page',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { path, bundle }) {
        if (path !== '/index.html') return
        const appStyles: string[] = []
        const page = html.replace(
          /\s*<link rel="stylesheet"[^>]*href="([^"]+)"[^>]*>/g,
          (_, href: string) => {
            appStyles.push(href)
            return ''
          },
        )
        const routes = Object.entries(screens).map(
          ([route, module]) => [route, filesOf(bundle ?? {}, module)] as const,
        )
        const config = createBootConfig({
          appStyles,
          fonts: fonts.api.sheets(),
          modules: Object.fromEntries(routes.map(([route, { modules }]) => [route, modules])),
          styles: Object.fromEntries(routes.map(([route, { styles }]) => [route, styles])),
          staff: filesOf(bundle ?? {}, staffStyles),
        })
        const literal = JSON.stringify(config).replace(/</g, '\\u003c')
        const boot = await classicScript(join(campusLife, 'core/start/boot-entry-page.ts'), 'boot')
        const script = `${boot}boot.bootEntryPage(${literal})`
        return page
          .replace('%brand-icon%', BRAND_ICON_URL)
          .replace('%touch-icon%', TOUCH_ICONS[0]!.url)
          .replace('</head>', () => `<style id="entry-critical-style">${criticalStyle()}</style></head>`)
          .replace('<div id="root"></div>', (root) => `${root}<script>${script}</script>`)
      },
    },
  }
}
