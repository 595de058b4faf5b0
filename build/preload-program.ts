import type { Plugin } from 'vite'

/**
 * Lets the browser fetch the program that a page's first script imports at once, instead of when that script
 * has run.
 */
export function preloadProgram(pages: string[]): Plugin {
  return {
    name: 'preload-program',
    transformIndexHtml: {
      order: 'post',
      handler(_, { path, bundle = {}, chunk }) {
        if (!pages.includes(path) || !chunk) return
        const files = new Set<string>()
        const add = (fileName: string) => {
          const file = bundle[fileName]
          if (files.has(fileName) || file?.type !== 'chunk') return
          files.add(fileName)
          file.imports.forEach(add)
        }
        chunk.dynamicImports.forEach(add)
        for (const known of [chunk.fileName, ...chunk.imports]) files.delete(known)
        return [...files].map((file) => ({
          tag: 'link',
          attrs: { rel: 'modulepreload', crossorigin: true, href: `/${file}` },
          injectTo: 'head' as const,
        }))
      },
    },
  }
}
