/*
 * Answers one fixed address with a small page that tells the window framing it that the sports
 * platform is ready, and offers a link to open it.
 */
import type { FastifyInstance } from 'fastify'

/**
 * The message goes to any parent origin, because the framing app may be on another one; it carries
 * nothing but the ready status.
 */
const page = `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>KOLU Sports</title>
<style>
:root { color-scheme: light dark; font: 1rem/1.6 system-ui, sans-serif }
body { display: grid; place-content: center; min-height: 100vh; margin: 0; padding: 24px; box-sizing: border-box; text-align: center }
a { color: inherit; padding: 12px }
</style>
<h1>KOLU Sports</h1>
<p>本地的体育平台已连接。<br>The local sports platform is connected.</p>
<a href="/student/" target="_blank" rel="noopener">打开 / Open</a>
<script>parent.postMessage({ type: 'kolu-sports-entry', status: 'ready' }, '*')</script>
</html>`

/** Stands for the page of the sports platform that the app frames; the shipped folder has none. */
export function mountCompanion(app: FastifyInstance) {
  app.get('/student/companion.html', (_request, reply) => reply.type('text/html; charset=utf-8').send(page))
}
