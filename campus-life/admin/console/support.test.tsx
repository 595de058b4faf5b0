// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AdminSupport } from './support'

let root: Root
let page: HTMLElement
/** What the screen asked and sent, in order. */
let asked: string[]
/**
 * Stands for the state on the server: at 1 the ticket is pending, above 1 a colleague has settled
 * it.
 */
let version: number
/**
 * A test sets one of these to replace the usual answer; left undefined, reads and writes succeed.
 */
let answers: { read?: () => Response; write?: () => Response }

/**
 * A function and not a constant, so that each read returns the version of that moment.
 */
const ticket = () => ({
  id: 't',
  ownerId: 'lin',
  version,
  createdAt: '2026-10-14T01:00:00Z',
  title: '少了一节课',
  body: '周三下午。',
  category: '功能问题',
  status: version > 1 ? 'resolved' : 'pending',
  replies: [],
})

function answer(url: string, { body }: { body?: string } = {}) {
  if (body) {
    const { input } = JSON.parse(body)
    asked.push(`${input.reason} @${input.expectedVersion} ${input.status}`)
    return answers.write?.() ?? Response.json({ data: { id: 't' } })
  }
  // The base is there because a relative address can't be parsed without one.
  const query = new URL(url, 'http://campus.example').searchParams
  asked.push(`q=${query.get('q')} page=${query.get('page')}`)
  // The page asked for is echoed and hasMore stays true, so the button for the next page can be
  // pressed again and again.
  const number = Number(query.get('page'))
  return (
    answers.read?.() ??
    Response.json({ items: [ticket()], legacy: [], total: 60, page: number, hasMore: true })
  )
}

beforeEach(async () => {
  // React looks for this flag before it accepts act; without it, updates in the tests would raise
  // warnings.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  vi.stubGlobal(
    'fetch',
    vi.fn(async (url: string, init) => answer(url, init)),
  )
  asked = []
  version = 1
  answers = {}
  page = document.body.appendChild(document.createElement('div'))
  root = createRoot(page)
  // Waiting for act lets the first read go out before a test begins, which is why the first test
  // finds "q= page=1" in the log without having pressed anything.
  await act(async () =>
    root.render(
      <MemoryRouter initialEntries={['/v2/admin/support']}>
        <AdminSupport />
      </MemoryRouter>,
    ),
  )
})
afterEach(async () => {
  // Unmounts while the page and the stubbed fetch are still there, so cleanup in the components
  // doesn't meet a missing node or the real network.
  await act(() => root.unmount())
  document.body.replaceChildren()
  vi.unstubAllGlobals()
})

const button = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)!
const press = (...names: string[]) =>
  act(async () => {
    // The clicks follow each other with nothing awaited between them, so a second one comes before
    // the first write is answered. The pause afterwards lets the answers arrive and render.
    for (const name of names) button(name).click()
    await new Promise((resolve) => setTimeout(resolve, 20))
  })
function type(words: string, field: HTMLInputElement | HTMLTextAreaElement) {
  return act(async () => {
    // React watches value on the node itself, and a plain assignment would make the input event
    // look like no change. The setter of the prototype goes past that, so onChange runs.
    const { set } = Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), 'value')!
    set!.call(field, words)
    field.dispatchEvent(new Event('input', { bubbles: true }))
  })
}
const keyword = () => page.querySelector('input')!
const reply = () => document.querySelector('textarea')!

test('pages follow what was asked, not what is being typed; a new question begins on the first', async () => {
  // The second press on the next page comes after typing but before the search: page 3 is still
  // asked with an empty q, and only the submit brings in 课表 and returns to page 1.
  await press('下一页')
  await type('课表', keyword())
  await press('下一页')
  await press('查询反馈')
  expect(asked).toEqual(['q= page=1', 'q= page=2', 'q= page=3', 'q=课表 page=1'])
})

test('whoever was overtaken keeps their words, and the next press is about the ticket as it is now', async () => {
  await press('查看与回复')
  await type('我来看看。', reply())
  // Plays the colleague: the version moves to 2 while our write, still naming 1, is refused.
  answers.write = () => {
    version = 2
    return Response.json({ message: '内容已被更新。' }, { status: 409 })
  }
  await press('提交处理结果')
  expect([reply().value, document.querySelector('.v2-drawer')?.textContent]).toEqual([
    '我来看看。',
    expect.stringContaining('内容已被更新。'),
  ])
  answers.write = undefined
  asked = []
  await press('提交处理结果')
  // Nobody chose a status here; 'resolved' comes from the ticket that was read again, as does
  // version 2.
  expect(asked[0]).toBe('我来看看。 @2 resolved')
  expect(document.querySelector('.v2-drawer')).toBeNull()
})

test('two quick presses answer once, and what was saved is said although the list can’t be read', async () => {
  await press('查看与回复')
  await type('已经更新。', reply())
  asked = []
  // Set only after the drawer is open, so just the reads that follow the save fail.
  answers.read = () => Response.json({ message: '读取太忙。' }, { status: 500 })
  await press('提交处理结果', '提交处理结果')
  expect(asked.filter((one) => one.startsWith('已经更新。'))).toHaveLength(1)
  expect(page.querySelector('[role=status]')?.textContent).toBe('已保存')
  // The text ends in 重试 because the retry button sits inside the banner.
  expect(page.querySelector('[role=alert]')?.textContent).toBe('读取太忙。重试')
})

test('why one reply failed is not said in the next form', async () => {
  await press('查看与回复')
  await type('我来看看。', reply())
  answers.write = () => Response.json({ message: '服务太忙。' }, { status: 500 })
  await press('提交处理结果')
  const said = () => document.querySelector('.v2-drawer')?.textContent?.includes('服务太忙。')
  expect(said()).toBe(true)
  // Emptied first, because with words left in the form the click beside the drawer would only
  // raise the question and not close it.
  await type('', reply())
  await act(async () => document.querySelector<HTMLElement>('.v2-drawer-scrim')!.click())
  await press('查看与回复')
  expect(said()).toBe(false)
})
