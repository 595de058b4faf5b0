/*
 * Turns the built entry page into one that can show something and start loading by itself. The
 * plugin's handler finds the app's chunks in the bundle, looks up the screen behind each preloaded
 * page, and gathers that screen's scripts and style sheets through the import graph. These lists
 * go with the intro markup and the fonts into one config, which is passed as a literal to an
 * inline boot script. Without a bundle the file lists are simply empty.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { transform } from 'lightningcss'
import type { IndexHtmlTransformContext, Plugin } from 'vite'
import { preloadedScreen } from '../campus-life/core/shell/route-table'
import { createBootConfig } from '../campus-life/core/start/boot-config'
import { renderIntroFrameHtml } from '../campus-life/public/first-words'
import { BRAND_ICON_URL, TOUCH_ICONS } from '../contracts/pictures'
import { classicScript } from './classic-script'
import type { publicFonts } from './fonts'

const campusLife = fileURLToPath(new URL('../campus-life', import.meta.url))

/** Pages whose files the entry page asks for together with the app itself. */
const preloadedPages = [
  '/v2/login',
  '/intro',
  '/v2',
  '/v2/campus',
  '/v2/me',
  '/v2/activities',
  '/v2/community',
  '/v2/messages',
  '/v2/organizations',
  '/v2/partners',
  '/v2/ai',
]
/**
 * Without an ending, as is the path below, because `holds` strips `.ts`, `.tsx` and `/index`
 * before it compares.
 */
const start = join(campusLife, 'main')
const staffStyles = join(campusLife, 'core/looks/staff-styles')

type Bundle = NonNullable<IndexHtmlTransformContext['bundle']>
type Chunk = Extract<Bundle[string], { type: 'chunk' }>

/** The module of every screen, read from the subjects' lists. */
function screenModules() {
  const modules: Record<string, string> = {}
  for (const subject of readdirSync(campusLife)) {
    const list = join(campusLife, subject, 'screens.ts')
    if (!existsSync(list)) continue
    // `Home: lazyComponent(() => import('./home'))` in folder `x` gives `Home` the path `x/home`
    // under `campusLife`. An entry written with double quotes wouldn't match and its screen would
    // have no files.
    const entries = readFileSync(list, 'utf8').matchAll(/(\w+): lazyComponent\([^']*import\('([^']+)'\)/g)
    for (const [, name, module] of entries) modules[name!] = join(campusLife, subject, module!)
  }
  return modules
}

/** A chunk behind everything that it needs at once: its own style sheet must win over theirs. */
function withImports(bundle: Bundle, chunk: Chunk | undefined, found = new Set<Chunk>()) {
  if (!chunk || found.has(chunk)) return found
  // Added before its imports are walked, so that chunks importing each other end the recursion.
  found.add(chunk)
  for (const name of chunk.imports) {
    const file = bundle[name]
    if (file?.type === 'chunk') withImports(bundle, file, found)
  }
  // A set keeps the order of insertion, so adding the chunk again moves it to the end: A importing
  // B and C gives B, C, A.
  found.delete(chunk)
  return found.add(chunk)
}

const holds = ({ facadeModuleId, moduleIds }: Chunk, module: string) =>
  [facadeModuleId, ...moduleIds].some((file) => file?.replace(/(\/index)?\.tsx?$/, '') === module)

/** The built scripts of a module that the app itself doesn't bring, and every style sheet it wears. */
function filesOf(bundle: Bundle, module: string | undefined) {
  const chunks = Object.values(bundle).filter((file): file is Chunk => file.type === 'chunk')
  // An unknown module becomes an empty id, which no chunk holds, and so yields an empty set.
  const filesFrom = (id = '') =>
    withImports(
      bundle,
      chunks.find((chunk) => holds(chunk, id)),
    )
  const own = filesFrom(module)
  // For the app itself nothing is subtracted, or its own list would come out empty.
  const app = module === start ? new Set<Chunk>() : filesFrom(start)
  return {
    modules: [...own].filter((chunk) => !app.has(chunk)).map(({ fileName }) => `/${fileName}`),
    styles: [...new Set([...own].flatMap(({ viteMetadata }) => [...(viteMetadata?.importedCss ?? [])]))].map(
      (sheet) => `/${sheet}`,
    ),
  }
}

const criticalStyle = () =>
  ['core/start/entry.css', 'public/hand-written.css']
    .map((sheet) => join(campusLife, sheet))
    .map((filename) => transform({ filename, code: readFileSync(filename), minify: true }).code)
    .join('')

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
        const app = filesOf(bundle ?? {}, start)
        const hints = app.modules
          .filter((href) => !html.includes(href))
          .map((href) => `<link rel="modulepreload" crossorigin fetchpriority="high" href="${href}">`)
        const modules = screenModules()
        // An undefined name finds no module, so that page gets empty lists instead of an error.
        const screenOf = (page: string) => (page === '/v2/login' ? 'V2Auth' : preloadedScreen(page)!)
        const routes = preloadedPages.map(
          (page) => [page, filesOf(bundle ?? {}, modules[screenOf(page)])] as const,
        )
        const config = createBootConfig({
          intro: renderIntroFrameHtml(),
          appStyles: app.styles,
          fonts: fonts.api.sheets(),
          modules: Object.fromEntries(routes.map(([route, { modules }]) => [route, modules])),
          styles: Object.fromEntries(routes.map(([route, { styles }]) => [route, styles])),
          staff: filesOf(bundle ?? {}, staffStyles),
        })
        // A `</script>` inside the intro's markup would end the inline script early; the escape
        // reads as the same character in JavaScript.
        const literal = JSON.stringify(config).replace(/</g, '\\u003c')
        const boot = await classicScript(join(campusLife, 'core/start/boot-entry-page.ts'), 'boot')
        const script = `${boot}boot.bootEntryPage(${literal})`
        // Long insertions come from functions because `$&` and the like in a replacement string
        // would be expanded. The script stands behind the root element, which therefore exists
        // when it runs. `policyInPages` hashes the inline scripts it finds, so this handler has to
        // run before that one.
        return html
          .replace('%brand-icon%', BRAND_ICON_URL)
          .replace('%touch-icon%', TOUCH_ICONS[0]!.url)
          .replace(
            '</head>',
            () => `${hints.join('')}<style id="entry-critical-style">${criticalStyle()}</style></head>`,
          )
          .replace('<div id="root"></div>', (root) => `${root}<script>${script}</script>`)
      },
    },
  }
}
