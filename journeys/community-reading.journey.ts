/*
 * Four journeys of people reading the community: taking part in a note, moving in and out of notes
 * with Back, blocking somebody, and handling the feed by touch and keyboard. Much of what they
 * check is what must stay as it was: the scroll position, the focus, a half-written comment. Where
 * an answer could arrive late, the checks poll instead of reading once.
 */
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

journey(
  'a note is read, liked, commented, answered and reported',
  { account: 'lin-yushi' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/community`)
    const card = page.getByRole('button', { name: '查看帖子：图书馆台阶上的灰猫今天也在' })
    await card.click()
    const note = page.getByRole('dialog', { name: '图书馆台阶上的灰猫今天也在' })
    const like = note.getByRole('button', { name: /点赞，当前/ })
    const likes = Number(await like.textContent())
    await like.click()
    // The count is compared with the one read before the press, so 12 would have to become 13
    // whatever the note started with.
    await expect.poll(() => like.textContent()).toBe(String(likes + 1))
    await expect.poll(() => like.isEnabled()).toBe(true)

    const field = note.getByRole('textbox', { name: '评论内容' })
    await field.fill('明天也去看看它')
    await field.press('Enter')
    await note.getByText('评论已提交，审核通过后公开。').waitFor()
    // The writer sees the comment although it still waits for approval.
    await note.getByText('明天也去看看它').waitFor()
    expect(await field.inputValue()).toBe('')

    // The comment just written is left out, so that the reply goes to another one.
    const other = note
      .getByRole('listitem')
      .filter({ hasNot: page.getByText('明天也去看看它') })
      .first()
    await other.getByRole('button', { name: '回复', exact: true }).click()
    // Choosing a reply puts the cursor in the one comment field, which serves comments and replies
    // alike.
    expect(await isFocused(field)).toBe(true)
    await field.fill('它认得你')
    await note.getByRole('button', { name: '提交评论' }).click()
    await note.getByText('它认得你').waitFor()

    await note.getByRole('button', { name: '笔记选项' }).click()
    await page.keyboard.press('Escape')
    expect(await note.isVisible(), 'Escape closes the menu alone').toBe(true)
    await note.getByRole('button', { name: '笔记选项' }).click()
    await page.getByRole('button', { name: '举报笔记' }).click()
    const report = page.getByRole('dialog', { name: '举报内容' })
    await report.getByRole('radio', { name: '侵犯隐私' }).check()
    await report.getByRole('textbox', { name: '补充说明' }).fill('拍到了门牌')
    await report.getByRole('button', { name: '提交举报' }).click()
    await note.getByText('举报已提交，可在通知中查看处理结果。').waitFor()

    await page.keyboard.press('Escape')
    await note.waitFor({ state: 'detached' })
    // Closing hands the focus back to the card that opened the note, so that keyboard users go on
    // from where they were.
    await expect.poll(() => isFocused(card)).toBe(true)
    await page.goto(`${origin}/v2/me?panel=reports`)
    await page.getByRole('dialog', { name: '我的举报' }).getByText('侵犯隐私：拍到了门牌').waitFor()
  },
)

journey(
  'a shared note opens cold, closes into the feed, and Back leads on',
  { account: 'lin-yushi' },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/v2/community?item=post-40`)
    const note = page.getByRole('dialog')
    await note.getByRole('textbox', { name: '评论内容' }).waitFor()
    await note.getByRole('button', { name: '关闭', exact: true }).click()
    // The note was opened straight from its address, with no feed below it in this journey;
    // closing has to lead to the feed instead of leaving the site.
    await page.waitForURL(`${origin}/v2/community`)
    await page.locator('.post-card').first().waitFor()
    expect(await note.count()).toBe(0)

    const comment = note.getByRole('textbox', { name: '评论内容' })
    const card = page.locator('.post-open').nth(3)
    await card.scrollIntoViewIfNeeded()
    await card.click()
    await note.getByRole('button', { name: '回复', exact: true }).first().click()
    await comment.fill('半句话')
    // Measured while the note is open, because the position before the click could differ from the
    // one that Back restores.
    const before = await page.evaluate(() => scrollY) // the click itself scrolls a card out from under the bar
    expect(before).toBeGreaterThan(0)
    await page.goBack()
    await note.waitFor({ state: 'detached' })
    expect(await page.evaluate(() => scrollY)).toBe(before)
    await card.click()
    await expect.poll(() => comment.inputValue()).toBe('半句话')
    // The comment that was being answered is kept along with the words; otherwise the half
    // sentence would turn into a comment of its own.
    await note.getByRole('button', { name: '取消回复' }).waitFor()

    // What arrives while somebody looks elsewhere doesn't wait there to be sent once more.
    await steer('faults', { path: '/api/commands', delay: 3000 })
    await note.getByRole('button', { name: '提交评论' }).click()
    await note.locator('.note-comment .who a').first().click()
    await page.waitForURL(/person=/)
    await page.goBack()
    await expect.poll(() => comment.inputValue(), { timeout: 10_000 }).toBe('')
    expect(await note.getByRole('button', { name: '取消回复' }).count()).toBe(0)
    // The first Back closes the note, the second leaves the feed for the activities page, which
    // this journey never opened itself.
    await page.goBack()
    await note.waitFor({ state: 'detached' })
    await page.goBack()
    await page.waitForURL(`${origin}/v2/activities?section=community`)
  },
)

journey(
  'who blocks somebody no longer meets them, and the other way round',
  { account: 'lin-yushi' },
  async ({ page, origin, become }) => {
    const notes = page.locator('.post-card')
    await page.goto(`${origin}/v2/community?person=shen-qinghe`)
    await notes.first().waitFor()
    await page.getByRole('button', { name: '更多选项' }).click()
    await page.getByRole('button', { name: '屏蔽该用户' }).click()
    await page.getByText('当前无法查看该用户内容。').waitFor()

    // The block was set by one side only; here the other side finds the page of the one who
    // blocked closed as well.
    await become('shen-qinghe', '/v2/community?person=lin-yushi')
    await page.getByText('当前无法查看该用户内容。').waitFor()

    await become('lin-yushi', '/v2/me?panel=blocked')
    const row = page.getByRole('listitem').filter({ hasText: '青禾' })
    await row.getByRole('button', { name: '解除屏蔽' }).click()
    await row.waitFor({ state: 'detached' })
    await page.goto(`${origin}/v2/community?person=shen-qinghe`)
    // Notes show up again after the block is lifted, so blocking hid them and didn't remove them.
    await notes.first().waitFor()
  },
)

journey(
  'the wall is pulled down by a card, which stays closed, and opens by the keyboard',
  { account: 'lin-yushi' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/activities?section=community`)
    const card = page.locator('.post-open').first()
    const { x, y } = (await card.boundingBox())!
    // Raw touch input goes through the browser's debugging protocol, so the page gets a real
    // gesture and not events made up by a script.
    const finger = await page.context().newCDPSession(page)
    // The distance is compared with undefined because the gesture starts at 0, which a plain truth
    // test would take for a lifted finger. The end of a touch must carry no points.
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', down?: number) =>
      finger.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: down === undefined ? [] : [{ x: x + 40, y: y + 40 + down }],
      })
    // Waiting starts before the gesture and is awaited after it; a request sent during the pull
    // would be missed otherwise.
    const reading = page.waitForRequest((request) => request.url().includes('/api/community/feed'))
    await touch('touchStart', 0)
    for (const down of [20, 60, 110, 160]) await touch('touchMove', down)
    await touch('touchEnd')
    await reading
    // The finger went down and up on a card, yet a pull must not count as a tap on it.
    expect(await page.getByRole('dialog').count()).toBe(0)

    await card.press('Space')
    await page.getByRole('dialog').getByRole('textbox', { name: '评论内容' }).waitFor()
  },
)
