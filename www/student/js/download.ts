/*
 * Sets up the download page: fills links and file names from the settings, runs the device guides
 * as tabs and opens the one that fits the phone.
 */
import { settings } from '../../../settings'
import { applyTheme } from './shell/theme'

applyTheme()

const { downloads } = settings

for (const link of document.querySelectorAll<HTMLAnchorElement>('[data-link]')) {
  link.href = downloads[link.dataset.link as keyof typeof downloads]
}
for (const place of document.querySelectorAll('[data-file]')) {
  place.textContent = downloads.android.split('/').at(-1)!
}

const tabs = [...document.querySelectorAll<HTMLElement>('[data-device]')]

function select(device: string | undefined, withFocus = false) {
  for (const tab of tabs) {
    const isChosen = tab.dataset.device === device
    tab.setAttribute('aria-selected', String(isChosen))
    // The Tab key reaches just the chosen tab; arrow keys, Home and End lead to the others.
    tab.tabIndex = isChosen ? 0 : -1
    document.getElementById(tab.getAttribute('aria-controls')!)!.hidden = !isChosen
    if (isChosen && withFocus) tab.focus()
  }
}

tabs.forEach((tab, index) => {
  tab.addEventListener('click', () => select(tab.dataset.device))
  tab.addEventListener('keydown', (event) => {
    const places: Record<string, number> = {
      ArrowRight: index + 1,
      ArrowLeft: index - 1,
      Home: 0,
      End: tabs.length - 1,
    }
    const place = places[event.key]
    if (place === undefined) return
    event.preventDefault()
    // Adding the length wraps both ends: with three tabs, left from 0 gives 2 and right from 2
    // gives 0.
    select(tabs[(place + tabs.length) % tabs.length]!.dataset.device, true)
  })
})

/** Phones that run Android apps name both; their own guide comes first. */
const phones: [device: string, named: RegExp][] = [
  ['huawei', /huawei|harmonyos/i],
  ['ios', /iphone|ipad|ipod/i],
  ['android', /android/i],
]
const own = phones.find(([, named]) => named.test(navigator.userAgent))
// Without a match the selection stays as the page's markup has it.
if (own) {
  select(own[0])
  document.getElementById('device-hint')!.textContent = '已根据设备优先展示指引，你也可以手动切换'
}
document.getElementById('browser-tip')!.hidden = !/\b(MicroMessenger|QQ\/)/i.test(navigator.userAgent)
