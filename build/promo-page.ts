import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { PROMO_EDITORIAL_PHOTOS } from '../contracts/editorial-photos'
import { PROMO_ICON_URL } from '../contracts/promo-images'
import { settings } from '../settings'
import { classicScript } from './classic-script'
import type { publicFonts } from './fonts'

const worker = fileURLToPath(new URL('../www/promo/register-access-worker.ts', import.meta.url))
const hosts = ['student', 'teacher', 'admin', 'backup'].map((role) => `${role}.${settings.productDomain}`)

const photo = PROMO_EDITORIAL_PHOTOS.path!.avif.map(({ url, width }) => `${url} ${width}w`).join(', ')
const cover = `<link rel="preload" as="image" type="image/avif" imagesrcset="${photo}" imagesizes="100vw" fetchpriority="high" data-promo-cover>`

const handFace = (address: string) =>
  `<link rel="preload" as="font" type="font/woff2" crossorigin href="${address}"><style>@font-face{font-family:PromoWenKai;src:url(${address}) format("woff2");font-display:swap}</style>`

/** Writes into the promotional page what lies under names that change, and what a deployment sets. */
export function promoPage(fonts: ReturnType<typeof publicFonts>): Plugin {
  return {
    name: 'promo-page',
    async transformIndexHtml(html, { path }) {
      if (path !== '/promo.html') return
      const script = await classicScript(worker, 'promo')
      const parts: Record<string, string> = {
        icon: PROMO_ICON_URL,
        cover,
        hand: fonts.api.promoHand() && handFace(fonts.api.promoHand()),
        'web-app': `https://student.${settings.productDomain}`,
        'access-worker': `<script>${script}promo.registerAccessWorker(${JSON.stringify(hosts)})</script>`,
      }
      return html.replace(/%([a-z-]+)%/g, (whole, name: string) => parts[name] ?? whole)
    },
  }
}
