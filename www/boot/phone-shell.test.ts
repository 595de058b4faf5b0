// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { phoneShell } from './phone-shell'

const told: string[] = []
// Records the message instead of navigating, which the real `open` would do.
phoneShell.open = (address) => told.push(address.replace('kolu-app://', ''))
/**
 * Long enough for the observers, the animation frame and the timers behind them to finish.
 */
const moment = () => new Promise((resolve) => setTimeout(resolve, 40))

test('settings get the entries of the phone app, once each', async () => {
  const group =
    '<section class="settings-group"><h2 id="settings-app"></h2><div class="settings-list"></div></section>'
  document.body.innerHTML = group
  // Imported only now because the module adds its links as it loads; the section inserted next is
  // left to its observer.
  await import('./android-adapter')
  document.body.insertAdjacentHTML('beforeend', '<div class="settings-about"></div>')
  await moment()
  // A change inside the list sets off another pass, which must not add a second pair.
  document.querySelector('.settings-list')!.prepend(document.createElement('a'))
  await moment()
  expect([...document.querySelectorAll('.settings-entry')].map((link) => link.getAttribute('href'))).toEqual([
    'kolu-app://updates',
    'kolu-app://notifications',
    'kolu-app://updates',
    'kolu-app://notifications',
  ])
})

test('only the phone app hears of sign-in and appearance, and of each change once', async () => {
  document.body.innerHTML = ''
  await import('./login-viewport')
  await moment()
  expect(told).toEqual([])

  // Being a boolean is what counts: even `false` says that the phone app is there.
  window.__androidSystemDark = false
  dispatchEvent(new Event('android-appearance'))
  await moment()
  // `splice(0)` also empties the record, so the last check sees only later messages.
  expect(told.splice(0)).toEqual(['login-bars?active=0', 'appearance?dark=0&home=0'])

  document.body.innerHTML = '<div class="campus-login login-landing"></div>'
  document.documentElement.dataset.uiTheme = 'dark'
  await moment()
  document.body.innerHTML = '<p></p>'
  await moment()
  expect(told).toEqual(['login-bars?active=1', 'appearance?dark=1&home=0', 'login-bars?active=0'])
})
