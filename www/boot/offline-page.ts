/**
 * Builds a complete page as one string that needs nothing further from the network: styles and the
 * reload handler are inline, which the policy sent by the access worker permits. The dark scheme
 * only replaces the five colour variables, so the rules below serve both schemes. Line breaks are
 * removed on insertion, so no rule may depend on one to separate two words. Without `backup` the
 * link's paragraph is left out.
 */
const style = `
:root{color-scheme:light dark;--page:#f6f5f1;--ink:#1e2b2c;--soft:#53605e;--accent:#1f6066;--on-accent:#fff}
@media(prefers-color-scheme:dark){:root{--page:#121a1b;--ink:#ebebe4;--soft:#b0bab6;--accent:#8fc9c6;--on-accent:#0d2729}}
body{margin:0;min-height:100vh;min-height:100dvh;display:grid;place-items:center;background:var(--page);color:var(--ink);font:15px/1.7 system-ui,"PingFang SC","Noto Sans SC",sans-serif}
main{max-width:21rem;padding:32px 24px;text-align:center}
h1{margin:0 0 8px;font-size:22px;font-weight:600}
p{margin:0;color:var(--soft)}
button{min-height:46px;margin:24px 0 8px;padding:0 28px;border:0;border-radius:23px;background:var(--accent);color:var(--on-accent);font:600 15px/1 inherit;font-family:inherit}
a{display:inline-block;padding:11px;color:var(--accent);font-weight:600;text-decoration:none}
:focus-visible{outline:2px solid var(--accent);outline-offset:2px}`

/** What a page load shows when the network is gone; `backup` is the address of the spare host. */
export const offlinePage = (backup?: string) => `<!doctype html>
<html lang="zh-CN">
<head>
<meta charset="UTF-8">
<meta name="viewport" content="width=device-width,initial-scale=1">
<title>澜汀舍 · 连接中断</title>
<style>${style.replaceAll('\n', '')}</style>
</head>
<body>
<main>
<h1>连接暂时中断</h1>
<p>请检查网络，或切换 Wi-Fi / 移动网络后重新加载。</p>
<button type="button" onclick="location.reload()">重新加载</button>
${backup ? `<p><a href="${backup}" rel="noreferrer">打开备用入口</a></p>\n` : ''}</main>
</body>
</html>`
