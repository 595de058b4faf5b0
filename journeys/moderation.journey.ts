/*
 * Follows reviewers through the moderation desk: clearing the queue by keyboard, deleting a post a
 * colleague has just decided on, resuming a case after the claim ran out, and answering an appeal.
 * The journeys check the page and, where it matters, the backend's store, which they also use to
 * act as somebody else. Much of the checking concerns what must survive a change: the focus, the
 * words already typed and the post itself. Expiry is played by moving the clocks rather than by
 * waiting.
 */
import { readFileSync } from 'node:fs'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const now = '2026-10-12T04:00:00Z'
const desk = '/v2/admin/moderation'

journey(
  'a reviewer works down the queue by keyboard alone',
  { account: 'song-zhiwei', now, width: 1280 },
  async ({ page, origin, backends }) => {
    await page.goto(origin + desk)
    const rows = page.locator('.mod-rows > li > button')
    // Expects the focus on the row already, since it opens the sheet with Enter. The title is read
    // first because the row leaves the list once approved; callers use it to look up the post.
    async function approve(row: number) {
      const title = (await rows.nth(row).locator('b').textContent())!
      await page.keyboard.press('Enter')
      const drawer = page.getByRole('dialog', { name: title })
      await drawer.waitFor()
      // The last button of the sheet approves; it is one step back from the first.
      await drawer.getByText('人工原因分类').waitFor()
      // Comes after the wait above because a sheet still being filled may end in a different
      // button.
      await page.keyboard.press('Shift+Tab')
      expect(await isFocused(drawer.getByRole('button', { name: '通过审核' }))).toBe(true)
      await page.keyboard.press('Enter')
      await drawer.waitFor({ state: 'detached' })
      return title
    }
    await rows.nth(3).focus()
    for (let count = 0; count < 10; count += 1) {
      // An approved row leaves and the next one moves up, so index 3 names a new post in each of
      // the ten rounds.
      const title = await approve(3)
      await expect.poll(() => isFocused(rows.nth(3)), { message: 'the next row has the focus' }).toBe(true)
      const note = backends.current.campus.campus.ofKind('post').find(({ data }) => data.title === title)
      expect(note?.data.status).toBe('visible')
    }
    const next = page.getByRole('button', { name: '下一页' })
    await next.press('Enter')
    const back = page.getByRole('button', { name: '上一页' })
    await expect.poll(() => isFocused(back), { message: 'the last page has no next one' }).toBe(true)
    // The new page must start in view: its first row may be neither scrolled past nor within the
    // top 60 pixels.
    expect((await rows.first().boundingBox())!.y).toBeGreaterThan(60)

    // The number is taken once, so the loop ends when this page is used up. After the last
    // approval the desk has to return to page 1, whose first row then takes the focus.
    for (let left = await rows.count(); left > 0; left -= 1) {
      await rows.first().focus()
      await approve(0)
      await expect.poll(() => isFocused(rows.first()), { message: 'the first row has the focus' }).toBe(true)
    }
    await page.getByText('第 1 页').waitFor()
  },
)

journey(
  'a double click deletes nothing, and a colleague who was quicker takes no words away',
  { account: 'gu-chen', now, width: 1280 },
  async ({ page, origin, backends }) => {
    await page.goto(origin + desk)
    await page.locator('.mod-rows').waitFor()
    // Nothing lies over a row, not even the finger room of a button elsewhere.
    for (const row of await page.locator('.mod-rows button').all()) await row.click({ trial: true })
    await page.getByRole('button', { name: /捡到一张校园卡/ }).click()
    const drawer = page.getByRole('dialog', { name: /捡到一张校园卡/ })
    const reason = drawer.getByLabel('处理原因（通过历史待审内容可不填）')
    await reason.fill('重复发布。')
    await drawer.getByLabel('删除用途').selectOption('maintenance')
    // The first click only asks for confirmation, and the second, coming at once, must not count
    // as the answer.
    await drawer.getByRole('button', { name: '删除帖子' }).dblclick()
    await drawer.getByText('再次点击确认').waitFor()

    const { campus } = backends.current.campus
    const other = {
      action: 'content.review',
      outcome: 'visible',
      reason: '',
      reviewerId: 'song-zhiwei',
    } as const
    const { decide } = await import('../backends/campus/governance/decisions')
    // The colleague's decision goes straight into the store, while the drawer here still shows the
    // post as waiting.
    decide(campus, campus.find('waiting-01', 'post'), other)
    // Another tab of the same reviewer has seen it already.
    await page.request.get(`${origin}/api/admin/community/moderation?status=visible`)
    // The deletion now rests on an outdated state and is refused. The drawer offers what fits a
    // visible post, the typed reason stays, and the post is still in the store.
    await drawer.getByRole('button', { name: '确认删除帖子' }).click()
    await drawer.getByText('这条内容刚刚被处理或修改过').waitFor()
    await drawer.getByRole('button', { name: '下架' }).waitFor()
    expect(await reason.inputValue()).toBe('重复发布。')
    expect(campus.entities.has('waiting-01')).toBe(true)
    await page.keyboard.press('Escape')
    await page.getByRole('button', { name: /捡到一张校园卡/ }).waitFor({ state: 'detached' })
  },
)

journey(
  'words about a case outlast the claim that ran out',
  { account: 'song-zhiwei', now, width: 1280 },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}${desk}?tool=cases`)
    await page.getByRole('listitem').filter({ hasText: '滴定数据' }).getByRole('button').click()
    await page.getByRole('button', { name: '认领案件' }).click()
    const words = page.getByLabel('审核说明')
    await words.fill('图片只有实验记录，')
    // Eleven minutes in milliseconds, enough for the claim to run out.
    const later = Date.parse(now) + 11 * 60_000
    await steer('clock', { now: new Date(later).toISOString() })
    // The backend's clock and the page's are moved together; with only one of them, the two would
    // disagree about whether the claim still holds.
    await page.clock.setFixedTime(later)
    await words.waitFor({ state: 'detached', timeout: 15_000 })
    await page.getByRole('button', { name: '认领案件' }).click()
    // Reading the value waits until the field is back after the new claim, and finds the words
    // from before.
    expect(await words.inputValue()).toBe('图片只有实验记录，')
    await words.fill('图片只有实验记录，没有个人信息。')
    await page.getByLabel('已查看全部图片及视频').check()
    await page.getByRole('button', { name: '提交人工审核' }).click()
    await page.getByRole('listitem').filter({ hasText: '滴定数据' }).waitFor({ state: 'detached' })
    const next = page.getByRole('listitem').filter({ hasText: '查看案件' }).getByRole('button')
    // Compares all remaining cases with the focused element inside the page, so the focus may be
    // on whichever comes next but must not be lost.
    await expect
      .poll(() => next.evaluateAll((all) => all.includes(document.activeElement as HTMLElement)))
      .toBe(true)
  },
)

journey(
  'a note taken down is appealed and restored, and its record is downloaded',
  { account: 'song-zhiwei', now, width: 1280 },
  async ({ page, become }) => {
    // The journey changes sides: the author appeals here, and further down the reviewer answers.
    await become('lin-yushi', '/v2/me?panel=appeals')
    // Options count from zero, so this takes the second one in the list.
    await page.getByLabel('选择处理记录').selectOption({ index: 1 })
    await page.getByLabel('申诉说明').fill('门禁已经修好了，内容不再有风险。')
    await page.getByRole('button', { name: '提交申诉' }).click()
    await page.getByText('门禁已经修好了').waitFor()

    await become('song-zhiwei', `${desk}?tool=appeals`)
    await page.getByRole('button', { name: '人工复核' }).click()
    await page.getByLabel('复核结论').selectOption('overturned')
    await page.getByLabel('复核说明').fill('门禁已修复，恢复展示。')
    await page.getByRole('button', { name: '提交复核' }).click()
    await page.getByText('复核说明：门禁已修复').waitFor()

    await page.getByRole('button', { name: '审核记录与导出' }).click()
    await page.getByLabel('处理类型').selectOption('restored')
    // The filtered entry has to be on the page before the download, since the button exports the
    // filtered result.
    await page.getByText('门禁已修复，恢复展示。').first().waitFor()
    const download = page.waitForEvent('download')
    await page.getByRole('button', { name: '下载筛选结果 CSV' }).click()
    // Looks for the note's own words, which are in neither the appeal nor the answer, so the
    // record must carry the content it was about.
    expect(readFileSync(await (await download).path(), 'utf8')).toContain('实验楼的门禁好像坏了')
  },
)
