// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { useAskToClose } from './use-ask-to-close'

/**
 * The first button stands for typing, the second for closing. Both are empty, so the page has text
 * exactly while the question is shown.
 */
function Form({ close }: { close(): void }) {
  const { askToClose, question, noteTyping } = useAskToClose(close)
  return (
    <>
      <button type="button" onClick={() => noteTyping()} />
      <button type="button" onClick={askToClose} />
      {question}
    </>
  )
}

test('what was typed is given up by the second press on close, counted anew after more words', () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  const close = vi.fn()
  const root = createRoot(document.body)
  act(() => root.render(<Form close={close} />))
  const [type, leave] = document.querySelectorAll('button')

  // The third press takes the question back, so the fourth asks again and the fifth closes. The
  // question still stands then, because the mocked `close` doesn't remove the form.
  const seen = [type, leave, type, leave, leave].map((button) => {
    act(() => button!.click())
    return [document.body.textContent !== '', close.mock.calls.length]
  })
  expect(seen).toEqual([
    [false, 0],
    [true, 0],
    [false, 0],
    [true, 0],
    [true, 1],
  ])
  act(() => root.unmount())
})
