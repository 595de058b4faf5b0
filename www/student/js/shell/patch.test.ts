// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { patch } from './patch'

/**
 * Parses the markup in a template, so its nodes are separate from the page until patch moves them
 * or copies from them.
 */
function draw(markup: string) {
  const page = document.createElement('template')
  page.innerHTML = markup
  patch(document.body, page.content)
}
const find = (selector: string) => document.querySelector<HTMLElement>(selector)!

test.each([
  ['a notice comes above', '<div class="notice">!</div> <main>1</main> <nav>2</nav>'],
  ['a notice goes', '<nav>2</nav>'],
  ['one comes in between', '<main>1</main> <p>3</p> <nav>2</nav>'],
])('%s, and the rest keeps its nodes', (_name, markup) => {
  document.body.innerHTML = '<main>1</main> <nav>2</nav>'
  const nav = find('nav')
  draw(markup)
  expect(document.body.innerHTML).toBe(markup)
  // toBe compares identity: equal markup alone would also pass if nav had been built anew.
  expect(find('nav')).toBe(nav)
})

test('a control that does something else is another control', () => {
  document.body.innerHTML = '<button data-action="run.pause">Pause</button>'
  const pause = find('button')
  draw('<button data-action="run.pause" disabled>…</button>')
  // The held reference shows both halves: the button is still the same node, and its attributes
  // and text were changed in place.
  expect([find('button') === pause, pause.outerHTML]).toEqual([
    true,
    '<button data-action="run.pause" disabled="">…</button>',
  ])
  // data-action is part of a node's name in patch, so run.end finds no partner and a new button is
  // inserted.
  draw('<button data-action="run.end">End</button>')
  expect(find('button')).not.toBe(pause)
})

test('a list is told apart by its ids', () => {
  const row = (id: string) => `<li data-record-id="${id}">${id}</li>`
  document.body.innerHTML = ['a', 'b', 'c', 'd'].map(row).join('')
  const before = Object.fromEntries([...document.querySelectorAll('li')].map((one) => [one.textContent, one]))
  draw(['new', 'b', 'd', 'e'].map(row).join(''))
  expect(document.body.textContent).toBe('newbde')
  // From a, b, c, d to new, b, d, e, the longest shared order is b, d. Those two rows keep their
  // nodes at positions 1 and 2, although c between them went.
  expect([...document.querySelectorAll('li')].slice(1, 3)).toEqual([before.b, before.d])
})

test('a field shows what the state says; what a student opened stays open', () => {
  document.body.innerHTML =
    '<details><input id="a" value=""></details><textarea></textarea><input type="checkbox" checked>'
  const field = find('input') as HTMLInputElement
  // Typing changes the property and not the attribute, so the input's markup is equal in both
  // pages and only a comparison of values can reset it.
  field.value = 'typed'
  find('details').setAttribute('open', '')
  draw('<details><input id="a" value=""></details><textarea>kept</textarea><input type="checkbox">')
  expect([field.value, find('details').hasAttribute('open')]).toEqual(['', true])
  // The text node moves out of the new textarea during the patch, so 'kept' survives only because
  // its value is read beforehand.
  expect((find('textarea') as HTMLTextAreaElement).value).toBe('kept')
  expect((find('[type="checkbox"]') as HTMLInputElement).checked).toBe(false)
})
