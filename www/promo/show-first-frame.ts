import { localWebApp } from './local-web-app'

/** Gives the page its face before its program has come. */
export function showFirstFrame(markup: string, webApp: string) {
  document.getElementById('root')!.innerHTML = markup.replaceAll(webApp, localWebApp ?? webApp)
}
