import { holds, tellShell } from './phone-shell'

const root = document.documentElement
const signIn = '.campus-login.login-landing, .campus-login.login-form-open'

let barsShown: boolean | undefined
let width = 0
let photoHeight = 0

/** The photograph keeps its height when the keyboard makes the window smaller. */
function fitSignIn() {
  const present = document.querySelector(signIn) !== null
  if (present !== barsShown && tellShell(`login-bars?active=${Number(present)}`)) barsShown = present
  if (!present) {
    width = photoHeight = 0
  } else if (innerWidth > 0 && innerHeight > 0) {
    const turned = Math.abs(innerWidth - width) > 2
    if (turned) width = innerWidth
    photoHeight = turned ? innerHeight : Math.max(photoHeight, innerHeight)
    root.style.setProperty('--android-login-photo-height', `${photoHeight}px`)
  }
}

const narrow = matchMedia('(max-width: 640px)') // asking for the width would lay out the page each time
let reported = ''

/** The status bar takes its colours from the page below it. */
function reportAppearance() {
  const home = narrow.matches && document.querySelector('[data-campus-route="/v2"] .restored-home') !== null
  root.toggleAttribute('data-android-home', home)
  const appearance = `appearance?dark=${Number(root.dataset.uiTheme === 'dark')}&home=${Number(home)}`
  if (appearance !== reported && tellShell(appearance)) reported = appearance
}

let pending: ReturnType<typeof setTimeout> | undefined
function planReport() {
  clearTimeout(pending)
  pending = setTimeout(reportAppearance)
}

new MutationObserver((changes) => {
  planReport()
  if (
    changes.some(({ addedNodes, removedNodes }) => holds([...addedNodes, ...removedNodes], '.campus-login'))
  ) {
    requestAnimationFrame(fitSignIn) // the window's height is known then without laying out the page once more
  }
}).observe(document, {
  childList: true,
  subtree: true,
  attributes: true,
  attributeFilter: ['data-ui-theme', 'data-campus-route'],
})
for (const change of ['resize', 'android-appearance']) {
  addEventListener(change, fitSignIn, { passive: true })
  addEventListener(change, planReport, { passive: true })
}
fitSignIn()
planReport()
