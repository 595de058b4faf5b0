/*
 * Walks through the check-in page from the choice of a sport to a finished exercise, and checks at
 * each pause that animation has left no marks in the document. One function builds the walk for
 * both journeys, and its flag decides only whether the browser asks for reduced motion, so both
 * have to pass the same steps with the same result.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './browser'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Whatever motion writes or adds, besides what the page itself has. */
const traces = [
  ':is([data-checkin-motion], .dialog, .dialog-scrim, .sport-sheet, .proof-card, [data-checkin-enter])[style]:not([style=""])',
  '[data-disclosure-target], [data-motion-ghost], [data-line-playing], [data-removing]',
  '[class*="-ghost"], [class*="checkin-end-"]:not([data-slide-end]), .checkin-selection-surface, .checkin-number-visual, canvas',
].join()

const walk =
  (isStill: boolean) =>
  async ({ page, origin }: { page: Page; origin: string }) => {
    // Gives the markup and not a count, so that a failed check prints the very elements that
    // stayed behind.
    const left = () => page.locator(traces).evaluateAll((all) => all.map(({ outerHTML }) => outerHTML))
    const isAtRest = () => expect.poll(left, { timeout: 10_000 }).toEqual([])
    // Comes before the page loads, so that the first read of the setting already finds it.
    if (isStill) await page.emulateMedia({ reducedMotion: 'reduce' })
    await page.goto(`${origin}/student/quelmaris-checkin`)
    await page.locator('[data-motion-ready]').waitFor()

    await button(page, '自主运动').click()
    await button(page, '更换运动项目').click()
    const sheet = page.getByRole('dialog', { name: '选择运动项目' })
    await sheet.getByRole('button', { name: '网球' }).click()
    await page.keyboard.press('Escape')
    await sheet.waitFor({ state: 'detached' })
    const opener = button(page, '更换运动项目')
    await expect.poll(() => opener.evaluate((one) => one === document.activeElement)).toBe(true)
    await page.getByText('运动要求').click()
    await page.getByText('每日可运动时间').waitFor()
    await isAtRest()

    await button(page, '开始运动').click()
    await button(page, '我知道了').click()
    await button(page, '演示快进 · 增加 30 分钟').click()
    await button(page, '使用校园示例凭证').click()
    // An odd number of presses, so the exercise is paused when the slider is used.
    for (const control of ['暂停运动', '继续运动', '暂停运动']) await button(page, control).click()
    expect(await page.locator('[data-timer-hours]').textContent()).toContain('30')
    await isAtRest()
    await page.locator('.proof-card').click()
    await page.keyboard.press('Escape')
    // Enter brings up a question, which is answered with no here; End below goes straight to the
    // finished record.
    await page.getByRole('slider').press('Enter')
    await button(page, '取消').click()
    await isAtRest()
    await page.getByRole('slider').press('End')
    await page.getByRole('heading', { name: '完成记录' }).waitFor()
    await isAtRest()
    // The seconds are left open because the walk itself takes time: 00:30:07 passes, 00:31:00
    // doesn't.
    expect(await page.locator('.finish-summary .timer').textContent()).toMatch(/^00:30:\d\d$/)
  }

journey('what moves on the check-in leaves nothing behind', {}, walk(false))
journey('with little motion the check-in does the same', {}, walk(true))
