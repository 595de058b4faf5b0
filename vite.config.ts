import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

const page = (path: string) => new URL(`./www/${path}`, import.meta.url).pathname

export default defineConfig({
  root: 'www',
  publicDir: '../static',
  plugins: [react()],
  server: { host: '127.0.0.1', fs: { allow: ['..'] } },
  build: {
    outDir: '../dist',
    emptyOutDir: true,
    target: 'es2022',
    assetsInlineLimit: 0,
    rollupOptions: {
      input: {
        app: page('index.html'),
        viewer: page('campus-map/viewer/index.html'),
        sports: page('student/index.html'),
      },
    },
  },
})
