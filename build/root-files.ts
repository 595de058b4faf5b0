/*
 * Makes the scripts and the style sheet that lie at fixed addresses, from one table of file names
 * and the functions that make them. While developing, the middleware calls a function when its
 * file is requested, with no file names and an empty table of copies. A build calls them all near
 * its end, with the names in the bundle and the code of the hashed-copies module. The start page
 * also gets a deferred tag for each of the phone scripts.
 */
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { transform } from 'lightningcss'
import type { Plugin } from 'vite'
import { classicScript } from './classic-script'
import { contentHash } from './hashed-copies'

const source = (name: string) => fileURLToPath(new URL(`../www/boot/${name}`, import.meta.url))

/** What the phone app needs of the pages; the order matters, since each builds on what is there. */
const phoneScripts = ['android-adapter', 'image-preview', 'login-viewport']

/**
 * Gives the worker the built scripts and styles together with a version made from their paths.
 * Sorting keeps the version the same when the bundle merely lists the same files in another order;
 * an added, missing or renamed file changes it.
 */
async function accessWorker(files: string[]) {
  const paths = files.filter((file) => /^assets\/.*\.(js|css)$/.test(file)).sort()
  const build = { version: contentHash(paths.join(), 16), paths: paths.map((path) => `/${path}`) }
  const script = await classicScript(source('access-worker.ts'), 'accessWorker')
  return `${script}accessWorker.startAccessWorker(self,${JSON.stringify(build)})`
}

const COPIES = 'virtual:hashed-copies'
/** Which program `www/campus-map/viewer/earlier/build.ts` is part of. */
const EARLIER = 'import.meta.env.EARLIER_VIEWER'

/** The 3D map as it was. It shares the copies of its models and pictures, and reads the places where they are made. */
function earlierViewer(_: string[], copies: string) {
  // Drops the entries for processed data from the table's code:
  // {"/campus-map/data/processed/a.json":"/c/1-a.json","/b.png":"/c/2-b.png"} becomes
  // {"/b.png":"/c/2-b.png"}. A comma left at the end is still valid in an object literal. The
  // pattern relies on addresses without commas or closing braces.
  const table = copies.replace(/"\/campus-map\/data\/processed\/[^,}]+,?/g, '')
  return classicScript(source('../campus-map/viewer/viewer.ts'), undefined, {
    transform: { define: { [EARLIER]: 'true' } },
    plugins: [
      {
        name: 'same-copies',
        // This compile has its own plugins, so the virtual module is answered here, with the
        // shortened table.
        resolveId: (name) => (name === COPIES ? name : undefined),
        load: (name) => (name === COPIES ? table : undefined),
      },
    ],
  })
}

function phoneStyle() {
  const filename = source('android-adapter.css')
  return transform({ filename, code: readFileSync(filename), minify: true }).code.toString()
}

/** Small files that pages and browsers expect at fixed addresses. */
const rootFiles: Record<string, (files: string[], copies: string) => Promise<string> | string> = {
  'access-worker.js': accessWorker,
  'android-adapter.css': phoneStyle,
  ...Object.fromEntries(
    phoneScripts.map((name) => [`${name}.js`, () => classicScript(source(`${name}.ts`))]),
  ),
  'campus-map/viewer/campus.js': earlierViewer,
  'student/performance.js': () => classicScript(source('../student/js/performance.ts')),
}

export function filesAtRoot(): Plugin {
  return {
    name: 'files-at-root',
    // The site's own build sees false here; earlierViewer sets the same constant to true for its
    // compile.
    config: () => ({ define: { [EARLIER]: 'false' } }),
    transformIndexHtml(html, { path }) {
      if (path !== '/index.html') return
      const tags = phoneScripts.map((name) => `<script defer fetchpriority="low" src="/${name}.js"></script>`)
      return html.replace('</body>', `${tags.join('')}</body>`)
    },
    configureServer({ middlewares }) {
      middlewares.use(async (request, response, next) => {
        // The whole address has to match, so one with a query goes on to the next handler. Asking
        // for own keys keeps inherited names such as constructor from passing as files.
        const name = request.url!.slice(1)
        if (!Object.hasOwn(rootFiles, name)) return next()
        response.setHeader('content-type', name.endsWith('.css') ? 'text/css' : 'text/javascript')
        response.end(await rootFiles[name]!([], 'export const hashedCopies = {}'))
      })
    },
    generateBundle: {
      order: 'post',
      async handler(_, bundle) {
        // Taken after the generateBundle hooks without this order have run, and before the loop
        // emits anything, so the list holds none of the files made here.
        const files = Object.keys(bundle)
        // The zero character belongs to the id under which the hashed-copies plugin resolves its
        // module. If nothing imported that module, the code is an empty string.
        const copies = this.getModuleInfo(`\0${COPIES}`)?.code ?? ''
        for (const [fileName, make] of Object.entries(rootFiles)) {
          this.emitFile({ type: 'asset', fileName, source: await make(files, copies) })
        }
      },
    },
  }
}
