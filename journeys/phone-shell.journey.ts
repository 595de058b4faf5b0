/*
 * Checks the function the page offers for a phone's back button: it returns true when it closed
 * something and false when nothing was open. A picture link is put into a plain page to open the
 * preview, which is closed first by that function and then by the browser's own history.
 */
import { expect } from 'vitest'
import { journey } from './browser'

/**
 * The picture is part of its address, so it loads without a request.
 */
const dot = `data:image/png;base64,${Buffer.from(
  '89504e470d0a1a0a0000000d494844520000000100000001080600000' +
    '01f15c4890000000d49444154789c6360f8cf50000000030001018dd0dd0000000049454e44ae426082',
  'hex',
).toString('base64')}`

/**
 * Playwright sends this function to the page as text, so it may use only what exists there.
 */
const back = () => window.__koluAndroidBack?.()

journey(
  'the phone’s back button closes what lies on top',
  { account: 'lin-yushi' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/terms`)
    await page.waitForFunction(() => window.__koluAndroidBack !== undefined)
    expect(await page.evaluate(back)).toBe(false)

    await page.evaluate((address) => {
      document.body.insertAdjacentHTML(
        'beforeend',
        `<a class="direct-message-image" href="${address}"><img src="${address}" alt="" width="99" height="99"></a>`,
      )
    }, dot)
    const picture = page.locator('.direct-message-image img')
    await picture.click()
    const preview = page.getByRole('dialog', { name: '图片预览' })
    await preview.getByRole('img', { name: '聊天图片' }).waitFor()
    expect(await page.evaluate(() => document.activeElement?.ariaLabel)).toBe('关闭图片预览')
    expect(await page.evaluate(back)).toBe(true)
    await preview.waitFor({ state: 'detached' })
    expect(await page.evaluate(back)).toBe(false)
    // Closing the preview must not have left the page.
    expect(page.url()).toBe(`${origin}/v2/terms`)

    // Adds an entry for the same page, so that going back has somewhere to go without leaving it.
    await page.evaluate(() => history.pushState(null, ''))
    await picture.click()
    await preview.waitFor()
    await page.goBack()
    await preview.waitFor({ state: 'detached' })
  },
)
