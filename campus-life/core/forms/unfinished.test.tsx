// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { mainStore } from '../data/app-stores'
import { useUnfinished, useUnfinishedFields } from './unfinished'

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
vi.useFakeTimers() // whoever signs in has the own profile read ahead, a little later

/**
 * Tries both ways of keeping words: the number through `useUnfinished`, the title through
 * `useUnfinishedFields`. They share one map, so they need different keys, or one would take what
 * the other left.
 */
function Form({ about }: { about: string }) {
  const [count, setCount] = useUnfinished(`${about} count`, 0)
  return (
    <form ref={useUnfinishedFields(about)}>
      <input name="title" defaultValue="" />
      <button type="button" onClick={() => setCount(count + 1)}>
        {count}
      </button>
    </form>
  )
}

const enter = (id: string) => mainStore.session.seed({ account: { id, roles: ['student'] } })
const signOut = () => mainStore.session.reset({ account: null })

// The steps in `between` run while the form still stands. With none, it closes while its writer is
// signed in, which counts as meant, so nothing is kept.
test.each([
  { name: 'its writer comes back', between: [signOut], expected: ['湖', '1'] },
  { name: 'its writer closed it', between: [], expected: ['', '0'] },
  {
    name: 'somebody else signs in',
    between: [signOut, () => enter('wen')],
    expected: ['', '0'],
    next: 'wen',
  },
  { name: 'another form is opened', between: [signOut], expected: ['', '0'], opens: 'rain' },
])('an unfinished form holds $expected when $name', ({ between, expected, next = 'lin', opens = 'lake' }) => {
  const root = createRoot(document.body)
  // Without `about` nothing is drawn: the form unmounts, and its cleanups decide whether to keep
  // the words.
  const show = (about?: string) => act(() => root.render(about && <Form key={about} about={about} />))
  const input = () => document.querySelector('input')!
  const button = () => document.querySelector('button')!

  enter('lin')
  show('lake')
  input().value = '湖'
  act(() => button().click())
  // Signing out has to come before `show()`, since the form asks at its closing whether somebody
  // is signed in.
  for (const step of between) step()
  show()
  enter(next)
  show(opens)
  expect([input().value, button().textContent]).toEqual(expected)
  act(() => root.unmount())
})
