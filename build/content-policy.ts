import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'
import { settings } from '../settings'

/** Without an address of its own the sports platform is played by this machine, under its other name. */
const localSports = 'http://localhost:* http://127.0.0.1:*'

/**
 * Pages may frame each other, use blobs, workers and WebAssembly, and run only the inline scripts they came with.
 * `store` is where files may lie besides the page's own host.
 */
export function contentPolicy(page: string, store = '') {
  const scripts = [...page.matchAll(/<script(?![^>]*\bsrc=)[^>]*>([\s\S]*?)<\/script>/g)].map(
    ([, script]) => `'sha256-${createHash('sha256').update(script!).digest('base64')}'`,
  )
  const rules = {
    'default-src': ["'self'"],
    'script-src': ["'self'", "'wasm-unsafe-eval'", ...scripts],
    'style-src': ["'self'", "'unsafe-inline'"],
    'img-src': ["'self'", 'blob:', 'data:', store],
    'media-src': ["'self'", 'blob:', 'data:', store], // the sports client's player holds short clips as data
    'connect-src': ["'self'", 'blob:', 'data:', store],
    'frame-src': ["'self'", settings.sports.origin || localSports],
    'worker-src': ["'self'", 'blob:'],
    'object-src': ["'none'"],
    'base-uri': ["'self'"],
  }
  return Object.entries(rules)
    .map(([name, sources]) => [name, ...sources.filter(Boolean)].join(' '))
    .join('; ')
}

/** Every page carries its policy, whatever host serves it; one with its own keeps that. Uploads and pictures go to a store that only links name. */
export function policyInPages(): Plugin {
  return {
    name: 'policy-in-pages',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(page) {
        if (page.includes('http-equiv="Content-Security-Policy"')) return page
        const policy = `<meta http-equiv="Content-Security-Policy" content="${contentPolicy(page, 'https:')}">`
        return page.replace(/<meta charset[^>]*>/, (charset) => charset + policy)
      },
    },
  }
}
