/*
 * Prepares students for the other journeys: signs one in without the forms, acts for them from
 * another device and records an exercise up to its last page. The sign-in leaves its tokens in the
 * browser's storage, where the calls for the other device pick them up, so it has to come first.
 */
import type { Page } from 'playwright-core'
import { film, photo, take } from './sports-files'

/** Signs a student in as an earlier visit would have left the device. */
export async function signedIn(page: Page, origin: string, account: string) {
  // The page has to be open before anything else, because storage and relative addresses belong to
  // its origin.
  await page.goto(`${origin}/student/`)
  await page.evaluate(async (mail) => {
    const post = async (path: string, body: object) => {
      // A new key for each call, so that no call is taken for a repeat of another.
      const headers = { 'Content-Type': 'application/json', 'Idempotency-Key': crypto.randomUUID() }
      const answer = await fetch(`/api/v1${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
      return (await answer.json()).data
    }
    const codes = '/auth/student-sign-in-codes'
    const asked = { organizationCode: 'KOLU', account: mail, channel: 'EMAIL', locale: 'zh-CN' }
    const { challengeId } = await post(codes, asked)
    const grant = await post(`${codes}/verify`, { challengeId, code: '123456', deviceId: 'web-journey' })
    const keep = (name: string, value: unknown) =>
      localStorage.setItem(`kolu.student.web.${name}`, JSON.stringify(value))
    // The user's id is also put at the top level, next to the tokens that the server gave.
    keep('apiTokens', { schemaVersion: 2, ...grant, userId: grant.user.id })
    keep('privacyAgreedVersion', '2.1')
    keep('preLoginGuideCompleted', true)
  }, account)
  // Starts waiting before the reload; otherwise the answer could be gone before anybody listens.
  const me = page.waitForResponse((answer) => answer.url().endsWith('/api/v1/me'))
  await page.reload()
  const { data } = await (await me).json()
  await page.evaluate(
    (number) => localStorage.setItem(`kolu.student.web.postEnrollmentGuide.${number}`, 'true'),
    data.studentProfile.studentNumber,
  )
  // The name of the guide's key holds the student number, which is known only after the first
  // signed-in load. A second load is needed for the page to find it.
  await page.reload()
  await page.getByText('你好，').waitFor()
}

/** What another device of the same student does. */
export const elsewhere = (page: Page, path: string, body?: object) =>
  page.evaluate(
    async ([address, sent]) => {
      const { accessToken } = JSON.parse(localStorage.getItem('kolu.student.web.apiTokens')!)
      const headers = {
        Authorization: `Bearer ${accessToken}`,
        'Content-Type': 'application/json',
        'Idempotency-Key': crypto.randomUUID(),
      }
      const answer = await fetch(
        `/api/v1${address}`,
        sent ? { method: 'POST', headers, body: sent } : { headers },
      )
      if (!answer.ok) throw new Error(`${address} answers ${answer.status}`)
      return (await answer.json()).data
    },
    [path, body && JSON.stringify(body)] as const,
  )

/** Forty minutes of an evening in October, ended, with a photo and a video. */
export async function exercise(page: Page, steer: (what: string, body: object) => Promise<void>) {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await page.getByRole('tab', { name: '打卡' }).click()
  await press('开始运动')
  await press('我知道了')
  await take(page, '现场拍照', 'court.jpg', await photo('coral'))
  // Waits for the first card before the next recording, so the photo is always first and the video
  // second.
  await page.locator('.proof-card').waitFor()
  await take(page, '现场录像', 'court.webm', await film(page))
  await page.locator('.proof-card').nth(1).waitFor()
  const end = '2026-10-14T18:40:00+08:00'
  // The server and the page are set to the same end; if only one moved on, they would disagree
  // about the length. From 18:00 to 18:40 makes the forty minutes.
  await steer('clock', { now: end })
  await page.clock.setFixedTime(end)
  await press('暂停运动')
  await page.getByText('计时已暂停').waitFor()
  // The slider is found only once it is no longer disabled, so the key isn't pressed too early.
  await page.locator('[role="slider"]:not([aria-disabled="true"])').press('Enter')
  await press('确认结束')
  await page.getByRole('heading', { name: '完成记录' }).waitFor()
}
