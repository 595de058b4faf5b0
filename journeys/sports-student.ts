import type { Page } from 'playwright-core'

/** Signs a student in as an earlier visit would have left the device. */
export async function signedIn(page: Page, origin: string, account: string) {
  await page.goto(`${origin}/student/`)
  await page.evaluate(async (mail) => {
    const post = async (path: string, body: object) => {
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
    keep('apiTokens', { schemaVersion: 2, ...grant, userId: grant.user.id })
    keep('privacyAgreedVersion', '2.1')
    keep('preLoginGuideCompleted', true)
  }, account)
  const me = page.waitForResponse((answer) => answer.url().endsWith('/api/v1/me'))
  await page.reload()
  const { data } = await (await me).json()
  await page.evaluate(
    (number) => localStorage.setItem(`kolu.student.web.postEnrollmentGuide.${number}`, 'true'),
    data.studentProfile.studentNumber,
  )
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
