/*
 * Builds seven HTML pages below `www` into `dist`, with `static` as the public folder. The plugins
 * share one font object, and the last two in the list deal with the policy in the pages and with
 * compression.
 */
import { fileURLToPath } from 'node:url'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { bootPage } from './build/boot'
import { compress } from './build/compress'
import { policyInPages } from './build/content-policy'
import { publicFonts } from './build/fonts'
import { hashedCopies } from './build/hashed-copies'
import { hoverOrPress } from './build/hover'
import { pdfRenderer } from './build/pdf-renderer'
import { preloadProgram } from './build/preload-program'
import { promoPage } from './build/promo-page'
import { filesAtRoot } from './build/root-files'

/**
 * Resolved against this file's own address, so the folders stay the same whichever directory the
 * command starts in.
 */
const path = (name: string) => fileURLToPath(new URL(name, import.meta.url))

const fonts = publicFonts()

/**
 * `emptyOutDir` is set because `dist` lies outside the root `www`, where Vite would not empty it
 * unasked. `fs.allow` names the whole project for a similar reason, since pages import from beside
 * `www`. The pattern for hashed copies takes `campus-map/data/processed/a.json` but not
 * `campus-map/data/processed/reference-map/a.json`.
 */
export default defineConfig({
  root: path('www'),
  publicDir: path('static'),
  plugins: [
    react(),
    fonts,
    bootPage(fonts),
    promoPage(fonts),
    filesAtRoot(),
    hashedCopies({
      from: path('static'),
      files:
        /^campus-map\/(exports|data\/(processed(?!\/reference-map)|materials))\/.*\.(bin|glb|hdr|jpg|json|webp)$/,
      to: '/campus-map/viewer/assets',
    }),
    pdfRenderer(),
    preloadProgram(['/campus-map/viewer/index.html', '/campus-map/viewer/reference-map.html']),
    policyInPages(),
    compress(),
  ],
  css: { postcss: { plugins: [hoverOrPress()] } },
  server: { host: '127.0.0.1', fs: { allow: [path('.')] } },
  build: {
    outDir: path('dist'),
    emptyOutDir: true,
    target: ['es2022', 'safari16'],
    assetsInlineLimit: 0,
    reportCompressedSize: false,
    license: { fileName: 'licenses.txt' }, // what the licences of the bundled packages ask for
    chunkSizeWarningLimit: 1100, // the flat map's worker
    rolldownOptions: {
      external: /^\/fonts\//, // written with the page that asks for them
      checks: { bundlerTimings: false },
      input: {
        app: path('www/index.html'),
        promo: path('www/promo.html'),
        viewer: path('www/campus-map/viewer/index.html'),
        flatMap: path('www/campus-map/viewer/reference-map.html'),
        sports: path('www/student/index.html'),
        download: path('www/student/download.html'),
        simulation: path('www/student/quelmaris-checkin.html'),
      },
    },
  },
})
