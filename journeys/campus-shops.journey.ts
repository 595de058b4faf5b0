/*
 * Two journeys through the shop pages. In the first, one review passes through several hands: its
 * author writes and edits it, another student reports it, staff remove it, and the author reads
 * why. The accounts take turns in one page, and the text of the review is what finds it again each
 * time. The second shows that a graduate without certification can read, and loses nothing typed
 * when a report is refused.
 */
import { fileURLToPath } from 'node:url'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './browser'

const photo = fileURLToPath(new URL('../static/campus-life/note-02.jpg', import.meta.url))
const words = '番茄汤底很浓，蛋是溏心的。'

journey(
  'a shop is reviewed with a photograph, reported by somebody else and taken down by staff',
  { account: 'lin-yushi', expected: /409/ },
  async ({ page, origin, steer, become }) => {
    await page.goto(`${origin}/v2/shops`)
    await page.getByRole('searchbox', { name: '搜索店铺或地址' }).pressSequentially('牛腩')
    const cards = page.getByRole('region', { name: '店铺目录' }).getByRole('article')
    // Typing narrows the list step by step; once there is no second card, at most one shop is left
    // and the link can be followed.
    await cards.nth(1).waitFor({ state: 'detached' })
    await page.getByRole('link', { name: /西苑面馆/ }).click()
    // A locator is looked up anew at each use, so this one serves across reloads, edits and
    // changes of account. The edits below touch only the dish, never these words.
    const own = page.getByRole('article').filter({ hasText: words })

    await page.getByRole('button', { name: '图文评论' }).click()
    const editor = page.getByRole('dialog', { name: '点评 · 西苑面馆' })
    await editor.getByLabel('菜品名称（可选）').fill('番茄牛腩面')
    await editor.getByLabel('你的体验').fill(words)
    await editor.locator('input[type=file]').setInputFiles(photo)
    await editor.getByAltText('图片 1').waitFor()
    await page.keyboard.press('Escape')
    await editor.waitFor({ state: 'detached' })
    await page.getByRole('button', { name: '图文评论' }).click() // nothing that was written is lost
    await editor.getByRole('button', { name: '发布点评' }).click()
    const picture = own.getByAltText('点评图片 1')
    await picture.scrollIntoViewIfNeeded()
    // The natural width stays 0 until the picture has loaded, so an image element with a broken
    // source would not pass.
    await expect
      .poll(() => picture.evaluate((one: HTMLImageElement) => one.naturalWidth), { timeout: 10_000 })
      .toBeGreaterThan(0)
    await own.getByText('雨时 · 我').waitFor()

    // Changed in two tabs: the later one is told, and its words go with the next press.
    const other = await page.context().newPage()
    await other.goto(page.url())
    // Both editors are opened before either is saved, so both start from the same version. The
    // other tab saves 番茄面 first, which makes the 牛腩面 of this tab the late one.
    for (const tab of [page, other]) {
      await tab.getByRole('button', { name: '编辑' }).click()
      await tab.getByLabel('菜品名称（可选）').fill(tab === page ? '牛腩面' : '番茄面')
    }
    const save = (tab: Page) => tab.getByRole('button', { name: '保存修改' }).click()
    await save(other)
    await other.getByRole('dialog').waitFor({ state: 'detached' })
    await other.close()
    await save(page)
    await page.getByRole('dialog').getByText('内容已被更新').waitFor()
    // The list already shows the words of the other tab while the editor keeps its own; the second
    // press then replaces them.
    await own.getByText('番茄面').waitFor()
    await save(page)
    await own.getByText('牛腩面').waitFor()

    // The way back keeps the search.
    await page.getByRole('link', { name: '返回店铺列表' }).click()
    await cards.getByText('西苑面馆').waitFor()
    expect(await cards.count()).toBe(1)
    expect(await page.getByRole('searchbox', { name: '搜索店铺或地址' }).inputValue()).toBe('牛腩')

    await become('xu-anran', '/v2/shops?id=shop-west-noodles')
    await own.getByRole('button', { name: '举报' }).click()
    await page.getByLabel('原因').fill('照片不是这家店的。')
    await page.getByRole('button', { name: '确认' }).click()
    await page.getByRole('dialog').waitFor({ state: 'detached' })

    await become('he-qing', '/v2/admin/shops')
    // The new report is one of three; after the decision two must be left, so the others were not
    // closed with it.
    await page.getByText('待处理举报 · 3').waitFor()
    const report = page.getByRole('article').filter({ hasText: '照片不是这家店的。' })
    await report.getByRole('button', { name: '举报成立并下架' }).click()
    await page.getByLabel('原因').fill('图片与店铺不符。')
    await page.getByRole('button', { name: '确认' }).click()
    await page.getByText('待处理举报 · 2').waitFor()

    await become('xu-anran', '/v2/shops?id=shop-west-noodles')
    // Another review is awaited first, since a count of 0 would also be true of a page that hasn't
    // loaded.
    await page.getByText('加两个蛋').waitFor()
    expect(await own.count()).toBe(0)
    await steer('account', { account: 'lin-yushi' })
    await page.reload()
    // For its author the review is still there, marked as taken down and with the reason staff
    // gave.
    await own.getByText('已下架 · 图片与店铺不符。').waitFor()
  },
)

journey(
  'an alumna who is not certified yet looks at shops and is told kindly what has to wait',
  { account: 'fang-lan', expected: /commands/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/shops`)
    await page.getByText('认证通过后开放评论、点赞等完整功能').waitFor()
    await page.getByRole('link', { name: /岸边咖啡/ }).click()
    await page.getByText('坐在靠窗第二桌').waitFor()
    expect(await page.getByRole('button', { name: /点赞|收藏|评论/ }).count()).toBe(0)

    await page.getByRole('button', { name: '举报' }).first().click()
    await page.getByLabel('原因').fill('广告')
    await page.getByRole('button', { name: '确认' }).click()
    const prompt = page.getByRole('dialog', { name: '完成校友认证' })
    await prompt.getByRole('button', { name: '继续浏览' }).click()
    await prompt.waitFor({ state: 'detached' })
    // The refusal closes only the prompt; the report behind it keeps its reason and could be sent
    // again.
    expect(await page.getByLabel('原因').inputValue()).toBe('广告')
  },
)
