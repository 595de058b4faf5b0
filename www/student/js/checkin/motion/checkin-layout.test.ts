// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { CheckinHost } from '../checkin-host'
import { captureCheckinLayout, restoreCheckinLayout } from './checkin-layout'

const app = { ui: {}, state: {}, actions: {} } as CheckinHost
/**
 * Shared by both tests: each show() hands it to restoreCheckinLayout, which files the disclosures
 * of the page before under owner, session and page.
 */
const memory = new Map<string, Record<string, boolean>>()

document.body.innerHTML = '<div id="view"><div data-scroll-key="tab-checkin"></div></div>'
const view = document.getElementById('view')!
/**
 * Only the content of this element is replaced, so its scrollTop outlives a change of page as it
 * does in the shell.
 */
const scroller = view.firstElementChild as HTMLElement

/** Shows another page, as the shell does, and answers whether its disclosure is open and its title has the focus. */
function show(page: string, session: string) {
  const before = captureCheckinLayout(view)
  scroller.innerHTML = `<div data-checkin-page="${page}" data-checkin-session="${session}" data-checkin-owner="lin">
    <h1>${page}</h1><details data-checkin-disclosure="more"><summary>More</summary></details></div>`
  restoreCheckinLayout(view, before, memory, app)
  return {
    open: view.querySelector('details')!.open,
    atTitle: document.activeElement?.textContent === page,
    top: scroller.scrollTop,
  }
}

test('what was opened on a page is open again when the student comes back to it, and only there', () => {
  show('finished', 's1')
  view.querySelector('details')!.open = true
  scroller.scrollTop = 300
  // The 300 set above is gone because a change of page by the same student starts at the top.
  expect(show('records', '')).toEqual({ open: false, atTitle: true, top: 0 })
  expect(show('finished', 's1').open).toBe(true)
  expect(show('finished', 's2').open).toBe(false)
})

test('the list of records is where it was left', () => {
  show('record-detail', '')
  // The change of page first sets the scroll to 0. The 420 can only be seen if the list is
  // restored after that.
  app.ui.checkin = { restoreRecordScroll: true, recordListScroll: 420 }
  expect(show('records', '').top).toBe(420)
  expect(app.ui.checkin.restoreRecordScroll).toBe(false)
})
