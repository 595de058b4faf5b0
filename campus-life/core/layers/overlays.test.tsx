// @vitest-environment happy-dom
import { act, type ReactNode, useState } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Drawer } from './drawer'
import { Modal, TrappedModal } from './modal'
import { useOpenedAt } from './use-opened-at'
import { StudentUtilityPanel } from './utility-panel'

let root: Root
const page = document.createElement('div')

beforeEach(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  // nothing is laid out here: everything in the document counts as rendered
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as never)
  // `TrappedModal` looks for `.v2-app` to make inert, so the page needs this class for the tests
  // of nesting.
  page.className = 'v2-app v2-app-student'
  document.body.append(page)
  root = createRoot(page)
})
afterEach(() => {
  // Unmounting comes first, because the cleanups let go of holds kept in a map that outlives the
  // test.
  act(() => root.unmount())
  vi.restoreAllMocks()
  document.body.innerHTML = ''
})

/**
 * A second call updates the same root, so components keep their state. `MemoryRouter` reads
 * `initialEntries` when it mounts; another `path` needs a new root.
 */
const show = (content: ReactNode, path = '/v2') =>
  act(() => root.render(<MemoryRouter initialEntries={[path]}>{content}</MemoryRouter>))

/**
 * Goes straight to the document, where `onTab` listens. A made-up Tab moves no focus by itself, so
 * a move seen afterwards was made by the code under test.
 */
const press = (key: string, init: KeyboardEventInit = {}) =>
  act(() => void document.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true, ...init })))

/**
 * Takes the first match in document order and compares whole labels, so '关闭' doesn't find the
 * scrim's '关闭窗口'. Without a match it gives undefined despite the `!`, which the last test relies
 * on.
 */
const button = (label: string) =>
  [...document.querySelectorAll('button')].find(
    (one) => one.textContent === label || one.getAttribute('aria-label') === label,
  )!

/**
 * Opens both in one render. The modal's layer follows the drawer's in the body, which makes it the
 * topmost; `closed` keeps the order in which they were asked to go.
 */
function Both({ closed }: { closed: string[] }) {
  const [open, setOpen] = useState(['drawer', 'modal'])
  const close = (name: string) => () => {
    closed.push(name)
    setOpen(open.filter((one) => one !== name))
  }
  return (
    <>
      {open.includes('drawer') && (
        <Drawer title="详情" onClose={close('drawer')}>
          .
        </Drawer>
      )}
      {open.includes('modal') && (
        <Modal title="确认" onClose={close('modal')}>
          .
        </Modal>
      )}
    </>
  )
}

/** Some dialogs give the focus to the answer that does no harm. */
const takeFocus = (own: HTMLElement | null) => own?.focus()

/**
 * `open` is the depth: 0 for none, 1 for the outer dialog, 2 for both. `back` takes off one level,
 * so the inner dialog goes first.
 */
function Nested() {
  const [open, setOpen] = useState(0)
  const back = () => setOpen(open - 1)
  return (
    <>
      <button type="button" onClick={() => setOpen(1)}>
        开
      </button>
      {open > 0 && (
        <TrappedModal title="外" onClose={back}>
          <button type="button" onClick={() => setOpen(2)}>
            再开
          </button>
        </TrappedModal>
      )}
      {open > 1 && (
        <TrappedModal title="内" onClose={back}>
          <button ref={takeFocus} type="button">
            取消
          </button>
        </TrappedModal>
      )}
    </>
  )
}

/**
 * The link and the sheet bear the same label, with a quotation mark in it that would end a quoted
 * attribute selector early if it were put there unescaped.
 */
function Sheet({ above, close }: { above: boolean; close: () => void }) {
  return (
    <>
      <nav className="student-utilities">
        <a href="/v2/messages" aria-label='通知"'>
          .
        </a>
      </nav>
      <StudentUtilityPanel title={'通知"'} onClose={close}>
        .
      </StudentUtilityPanel>
      {above && (
        <Modal title="上" onClose={() => {}}>
          .
        </Modal>
      )}
    </>
  )
}

test('Escape closes one overlay at a time, and none while words are composed', () => {
  const closed: string[] = []
  show(<Both closed={closed} />)
  press('Escape', { isComposing: true })
  expect(closed).toEqual([])
  press('Escape')
  expect(closed).toEqual(['modal'])
  // On this path the plain modal holds nothing. The drawer still stands and keeps the scrolling
  // locked until the second Escape closes it.
  expect(document.body.style.overflow).toBe('hidden')
  press('Escape')
  expect(closed).toEqual(['modal', 'drawer'])
  expect(document.body.style.overflow).toBe('')
})

test('nested dialogs give the page back as they found it', () => {
  show(<Nested />)
  const opener = button('开')
  // `click()` doesn't move the focus as a real press may, so the button gets it first: `useOpener`
  // remembers whatever is active when the dialog first renders.
  opener.focus()
  act(() => opener.click())
  expect(page.hasAttribute('inert')).toBe(true)
  expect(document.activeElement).toBe(button('关闭'))
  button('再开').focus()
  act(() => button('再开').click())
  // The ref gives the focus to this button before the layout effect of `TrappedModal` runs;
  // `takeFocus` then finds it inside the dialog and doesn't move it to the close button.
  expect(document.activeElement).toBe(button('取消'))
  press('Escape')
  expect(document.activeElement).toBe(button('再开'))
  // Both dialogs held the page, so its count falls from 2 to 1 and it stays inert. The next Escape
  // brings it to 0 and puts back the former state.
  expect([page.hasAttribute('inert'), document.body.style.overflow]).toEqual([true, 'hidden'])
  press('Escape')
  expect([page.hasAttribute('inert'), document.body.style.overflow]).toEqual([false, ''])
  expect(document.activeElement).toBe(opener)
})

test('in a staff portal Tab stays in the dialog; a plain one on a student page takes nothing', () => {
  const dialog = (
    <Modal title="确认" onClose={() => {}}>
      <button type="button">好</button>
    </Modal>
  )
  show(dialog)
  expect(document.activeElement).toBe(document.body)
  expect(page.hasAttribute('inert')).toBe(false)

  // The path counts at mounting, so the staff route needs a fresh root.
  act(() => root.unmount())
  root = createRoot(page)
  show(dialog, '/v2/admin/accounts')
  expect(page.hasAttribute('inert')).toBe(true)
  // '好' is the last control and the header's '关闭' the first: Tab goes round from the end to the
  // start, and Shift+Tab back again.
  button('好').focus()
  press('Tab')
  expect(document.activeElement).toBe(button('关闭'))
  press('Tab', { shiftKey: true })
  expect(document.activeElement).toBe(button('好'))
})

test('a utility sheet stays while another dialog is open, and returns to its link', () => {
  const close = vi.fn()
  show(<Sheet above close={close} />)
  // The upper modal's own `onClose` does nothing, so a call of `close` could come from the sheet
  // alone.
  act(() => document.querySelector<HTMLElement>('.v2-modal-scrim')!.click())
  expect(close).not.toHaveBeenCalled()
  show(<Sheet above={false} close={close} />)
  act(() => document.querySelector<HTMLElement>('.v2-modal-scrim')!.click())
  expect(close).toHaveBeenCalledOnce()
})

function Menu({ at }: { at: string }) {
  const [isOpen, setOpenedAt] = useOpenedAt(at)
  return (
    <button type="button" onClick={() => setOpenedAt(at)}>
      {isOpen ? 'open' : 'closed'}
    </button>
  )
}

test('what was opened on a page stays closed when somebody comes back to it', () => {
  show(<Menu at="/v2/teacher/coffee" />)
  act(() => button('closed').click())
  expect(button('open')).toBeDefined()
  // The same `Menu` stays mounted through both changes of `at`, so its state survives. A hook that
  // just compared the remembered page with the current one would show it open again on the return.
  show(<Menu at="/v2/teacher/schedule" />)
  show(<Menu at="/v2/teacher/coffee" />)
  expect(button('open')).toBeUndefined()
})
