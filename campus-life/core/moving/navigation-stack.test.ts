/*
 * Runs the navigation stack against a hand-made window whose history is an array of entries and
 * the position of the open one. The tests push, replace and go back, then compare that array with
 * the page the stack shows. Moves through history arrive by timer, so whatever goes back must be
 * followed by settled before it is checked. Addresses that leave the app end up in left instead of
 * the array.
 */
import { expect, test, vi } from 'vitest'
import { createNavigationStack, EXPLICIT_NAVIGATION_KEY } from './navigation-stack'
import { backTarget, pageBehind } from './navigation-state'

/** A window with one tab's history; moves arrive later, as they do in browsers. */
function openTab(address: string) {
  const left: string[] = []
  const entries: { url: URL; state: unknown }[] = [{ url: new URL(address), state: null }]
  let at = 0
  const arrivals = new Set<(event: object) => void>()
  const here = () => entries[at]!

  const location = {
    assign: (url: string) => left.push(url),
    replace: (url: string) => left.push(url),
  }
  // Getters read the open entry each time, so the location follows every push, replace and move
  // without being updated itself.
  for (const part of ['href', 'origin', 'hostname', 'pathname', 'search', 'hash'] as const) {
    Object.defineProperty(location, part, { get: () => here().url[part] })
  }
  const page = {
    location,
    history: {
      get state() {
        return here().state
      },
      pushState(state: unknown, _: string, url: string) {
        // As in a browser, a push discards the entries ahead of the open one.
        entries.splice(at + 1)
        entries.push({ url: new URL(url, here().url), state })
        at += 1
      },
      replaceState(state: unknown, _: string, url?: string) {
        entries[at] = { url: new URL(url ?? '', here().url), state }
      },
      go(delta: number) {
        // The position changes inside the timer too, so until then the stack still reads the old
        // entry.
        setTimeout(() => {
          at += delta
          for (const arrive of arrivals) arrive({ state: here().state })
        })
      },
    },
    addEventListener: (_: string, listener: (event: object) => void) => arrivals.add(listener),
    removeEventListener() {},
  }
  const stack = createNavigationStack(page as unknown as Window)
  return {
    stack,
    left,
    /** Every entry of the history as the address bar shows it, and which one is open. */
    get history() {
      return entries.map(({ url }, index) => (index === at ? '> ' : '') + url.pathname + url.search)
    },
    get shown() {
      const { pathname, search } = stack.getSnapshot().location
      return pathname + search
    },
    async back() {
      page.history.go(-1)
      await settled()
    },
    /** The arrow on the page, where it leads now. */
    async pressBack() {
      const { location } = stack.getSnapshot()
      // Though this is a replace, the stack goes back through history when the target is recorded
      // below the page.
      stack.replace(backTarget(location.pathname + location.search, location.state))
      await settled()
    },
  }
}

const settled = async () => {
  // One turn lands a move, and a refused move needs another to return, so a single turn would be
  // too few.
  for (let turn = 0; turn < 3; turn++) await new Promise((resolve) => setTimeout(resolve))
}
const local = 'http://localhost'

test('a deep link has its pages below it, and a reload doesn’t add them again', async () => {
  const tab = openTab(`${local}/v2/settings?section=privacy`)
  expect(tab.history).toEqual(['/v2/me', '/v2/settings', '> /v2/settings?section=privacy'])
  await tab.back()
  expect(tab.shown).toBe('/v2/settings')
  await tab.back()
  expect(tab.shown).toBe('/v2/me')
})

test('a page that lies below is gone back to, and leaving for the home doesn’t grow the history', async () => {
  const tab = openTab(`${local}/v2/campus`)
  tab.stack.push('/v2/shops')
  tab.stack.push('/v2/shops?id=7')
  tab.stack.push('/v2/shops')
  await settled()
  // The list is recorded at position 1 and the detail stands at 2, so the third push goes back by
  // one. The detail stays ahead as forward history.
  expect(tab.history).toEqual(['/v2/campus', '> /v2/shops', '/v2/shops?id=7'])

  tab.stack.push('/v2/shops?id=8')
  tab.stack.push('/v2')
  await settled()
  // The tab went back from position 2 to 0 and the home overwrote the entry there. Entries ahead
  // of it remain, which is why just the first is compared.
  expect(tab.history[0]).toBe('> /v2')
  expect(tab.shown).toBe('/v2')
})

test('quick presses move once, and the last of them says where to', async () => {
  const tab = openTab(`${local}/v2/campus`)
  tab.stack.push('/v2/shops')
  tab.stack.push('/v2/shops?id=7')
  // The first push starts a move of two back to the campus. The others wait in one slot, each
  // displacing the one before, so the activities alone are opened on arrival.
  for (const target of ['/v2/campus', '/v2/campus', '/v2/me', '/v2/activities']) tab.stack.push(target)
  await settled()
  expect(tab.history[0]).toBe('> /v2/activities')
  expect(tab.shown).toBe('/v2/activities')

  tab.stack.push('/v2/activities/7')
  for (const target of ['/v2/activities', '/v2/activities']) tab.stack.push(target)
  await settled()
  // The second press asks for the page the first one has reached and is dropped. Had it run, the
  // action would be REPLACE.
  expect(tab.stack.getSnapshot()).toMatchObject({ action: 'POP', location: { pathname: '/v2/activities' } })
})

test('words typed into the search of a list leave nothing behind, and stay when the detail closes', async () => {
  const tab = openTab(`${local}/v2/messages`)
  tab.stack.push('/v2/messages?person=wen')
  for (const words of ['a', 'ab']) tab.stack.replace(`/v2/messages?person=wen&q=${words}`)
  expect(tab.history).toEqual(['/v2/messages', '> /v2/messages?person=wen&q=ab'])
  await tab.pressBack()
  // The words were typed on the detail's address, yet the way back carries them over to the list.
  expect(tab.shown).toBe('/v2/messages?q=ab')
})

test('a list that was not come from takes the place of its page, and leads on to where that was opened', async () => {
  const tab = openTab(`${local}/v2/coffee?view=mine`)
  tab.stack.push('/v2/coffee?teacher=hu')
  tab.stack.push('/v2/coffee')
  // What lies below is the list with its view parameter, a different address, so the plain list
  // can't be gone back to and overwrites the teacher's page.
  expect(tab.history.slice(-2)).toEqual(['/v2/coffee?view=mine', '> /v2/coffee'])
  await tab.pressBack()
  expect(tab.shown).toBe('/v2/coffee?view=mine')
})

test('an explicit navigation replaces the page instead of going back', async () => {
  const tab = openTab(`${local}/v2/campus`)
  tab.stack.push('/v2/sports')
  tab.stack.push('/v2/campus', { [EXPLICIT_NAVIGATION_KEY]: true })
  await settled()
  // The campus lies right below and would normally be gone back to; the flag makes it overwrite
  // the sports page instead, so it stands there twice.
  expect(tab.history).toEqual(['/v2/campus', '> /v2/campus'])
})

test('a screen may refuse to be left, once for each try', async () => {
  const tab = openTab(`${local}/v2/activities`)
  tab.stack.push('/v2/community?compose=1')
  // The getter builds a new array on each read, so this keeps the state from before the refusals.
  const written = tab.history
  const guard = vi.fn(() => false)
  const release = tab.stack.registerLeaveGuard(guard)
  await tab.back()
  expect(tab.history).toEqual(written)
  expect(tab.shown).toBe('/v2/community?compose=1')

  tab.stack.push('/v2') // goes back first, so it is refused too, and must not happen later
  await settled()
  expect(tab.shown).toBe('/v2/community?compose=1')
  // One call is for the browser's Back and one for the push. The moves that return to the page
  // don't ask the guard again.
  expect(guard).toHaveBeenCalledTimes(2)

  release()
  await tab.back()
  expect(tab.shown).not.toContain('compose')
  // The refused push to the home must have been forgotten, or this Back would be redirected there.
  expect(tab.shown).not.toBe('/v2')
})

test('somebody who just signed in finds the pages above the one they wanted', () => {
  const tab = openTab(`${local}/v2/login`)
  tab.stack.replace('/v2/activities/42')
  // The first page of the chain overwrites the login entry, so Back can't lead to it.
  expect(tab.history).toEqual(['/v2/activities?section=activities', '> /v2/activities/42'])
})

test('an activity lies over the page it was opened from, though that one was reached from another activity', () => {
  const tab = openTab(`${local}/v2/activities?section=activities`)
  tab.stack.push('/v2/activities/41')
  tab.stack.push('/v2/campus/explore?building=7')
  tab.stack.push('/v2/activities/42')
  expect(pageBehind(tab.stack.getSnapshot().location)).toBe('/v2/campus/explore?building=7')
})

test('portal hosts leave the base out and send other portals’ pages to their hosts', () => {
  const tab = openTab('https://student.quelmaris.example/v2/me?tab=profile')
  // The history holds the addresses as the host shows them, while the snapshot keeps the base that
  // the app's routes use.
  expect(tab.history).toEqual(['/me', '> /me?tab=profile'])
  expect(tab.shown).toBe('/v2/me?tab=profile')
  tab.stack.push('/v2/teacher/coffee')
  expect(tab.left).toEqual(['https://teacher.quelmaris.example/coffee'])
  // Here the stack leaves while it is being created, before it writes any entry.
  expect(openTab('https://student.quelmaris.example/v2/admin/audit').left).toEqual([
    'https://admin.quelmaris.example/audit',
  ])
})
