// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { writeBoth } from '../shared/page'
import { followCompanionPreferences } from './companion-preferences'

function sendAppearance(language: 'zh' | 'en') {
  const event = new MessageEvent('message', {
    data: { type: 'quelmaris-map-appearance', language, theme: 'light' },
    origin: location.origin,
  })
  // Sets the sender on the event itself; the listener drops a message that isFromHost does not
  // accept.
  Object.defineProperty(event, 'source', { value: window.parent })
  window.dispatchEvent(event)
}

test('words follow the language of the app, names of places stay', () => {
  document.body.innerHTML = `<section class="panel explore">
    <button title="放大">收藏</button>
    <div id="search-results"><b>食堂</b><p></p></div>
  </section>`
  // Taken before any translation, so the same elements are checked after each switch.
  const [button, name, more] = ['button', 'b', 'p'].map((tag) => document.querySelector<HTMLElement>(tag)!)
  // Search results are left untranslated unless a text brings its own English, which this one
  // does.
  writeBoth(more!, '余 3 处', '3 more')
  followCompanionPreferences()

  // The listener translates at once, so nothing has to be awaited.
  sendAppearance('en')
  expect([button!.title, button!.textContent]).toEqual(['Zoom in', 'Saved'])
  expect([name!.textContent, more!.textContent]).toEqual(['食堂', '3 more'])

  // Going back restores the remembered Chinese.
  sendAppearance('zh')
  expect([button!.title, button!.textContent, more!.textContent]).toEqual(['放大', '收藏', '余 3 处'])
})
