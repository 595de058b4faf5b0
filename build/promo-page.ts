import { fileURLToPath } from 'node:url'
import { type IndexHtmlTransformContext, type Plugin, runnerImport } from 'vite'
import { PROMO_EDITORIAL_PHOTOS } from '../contracts/editorial-photos'
import { PROMO_ICON_URL } from '../contracts/promo-images'
import { settings } from '../settings'
import { classicScript } from './classic-script'
import type { publicFonts } from './fonts'

const source = (name: string) => fileURLToPath(new URL(`../www/promo/${name}`, import.meta.url))
const webApp = `https://student.${settings.productDomain}`
const hosts = ['student', 'teacher', 'admin', 'backup'].map((role) => `${role}.${settings.productDomain}`)

const photo = PROMO_EDITORIAL_PHOTOS.path!.avif.map(({ url, width }) => `${url} ${width}w`).join(', ')
const cover = `<link rel="preload" as="image" type="image/avif" imagesrcset="${photo}" imagesizes="100vw" fetchpriority="high" data-promo-cover>`

const handFace = (address: string) =>
  `<link rel="preload" as="font" type="font/woff2" crossorigin href="${address}"><style>@font-face{font-family:PromoWenKai;src:url(${address}) format("woff2");font-display:swap}</style>`

/** A module as an inline script that runs one of its functions. */
async function inlineScript(module: string, call: string, ...values: unknown[]) {
  const given = values.map((value) => JSON.stringify(value).replace(/</g, '\\u003c'))
  return `<script>${await classicScript(source(`${module}.ts`), 'promo')}promo.${call}(${given})</script>`
}

/** What is painted before the page's program has come. */
async function firstFrame() {
  const { module } = await runnerImport<{ firstFrame: string }>(source('first-frame.tsx'), {
    configFile: false,
    logLevel: 'error',
  })
  return inlineScript('show-first-frame', 'showFirstFrame', module.firstFrame, webApp)
}

/** Puts the style sheet itself where its link stands: asked for among all other files, it would hold the first paint up. */
function withStyles(html: string, bundle: IndexHtmlTransformContext['bundle'] = {}) {
  return html.replace(/<link rel="stylesheet"[^>]*href="\/([^"]+)">/g, (link, name: string) => {
    const sheet = bundle[name]
    if (sheet?.type !== 'asset') return link
    delete bundle[name]
    return `<style>${sheet.source}</style>`
  })
}

/** Writes into the promotional page what lies under names that change, and what a deployment sets. */
export function promoPage(fonts: ReturnType<typeof publicFonts>): Plugin {
  return {
    name: 'promo-page',
    async transformIndexHtml(html, { path, server, bundle }) {
      if (path !== '/promo.html') return
      const parts: Record<string, string> = {
        icon: PROMO_ICON_URL,
        cover,
        hand: fonts.api.promoHand() && handFace(fonts.api.promoHand()),
        'web-app': webApp,
        'first-frame': server ? '' : await firstFrame(),
        'access-worker': await inlineScript('register-access-worker', 'registerAccessWorker', hosts),
      }
      return withStyles(html, bundle).replace(/%([a-z-]+)%/g, (whole, name: string) => parts[name] ?? whole)
    },
  }
}
