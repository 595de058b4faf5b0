/*
 * Plays private chats, team chats and notices through the browser, with lost answers, failures and
 * slow replies brought in on purpose. Messages are typed with one helper and read back from the
 * log with another; where two people write, both windows are compared, so a repeat that was stored
 * twice shows up. Faults have to be set before the command they are to meet. News takes time to
 * arrive, so results that depend on it are polled, some with long limits. The later journeys put
 * notices straight into the backend's store before the page is opened.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const student = { account: 'lin-yushi' }
const chat = (person: string) => `/v2/messages?person=${person}`
const box = (page: Page) => page.getByRole('textbox', { name: '消息内容' })
/**
 * Reads what stands there at this moment without waiting, so callers poll it where a message is
 * still on its way.
 */
const bubbles = (page: Page) => page.locator('.talk-log .ui-bubble').allTextContents()

/** Another person's window, which looks for news as soon as it is asked to. */
async function openFor(account: string, page: Page, origin: string, path: string) {
  // Cookies belong to a context, so the other person needs one of their own or the first window
  // would change accounts too. The request shares its cookies with the pages of that context,
  // which is why the account is set before the page is opened.
  const context = await page
    .context()
    .browser()!
    .newContext({ locale: 'zh-CN', viewport: { width: 1280, height: 800 } })
  await context.request.post(`${origin}/__local/account`, { data: { account } })
  const theirs = await context.newPage()
  await theirs.goto(origin + path)
  return theirs
}

/** The next commands arrive, but their answers are lost. */
const loseAnswers = (page: Page, times: number) =>
  page.route(
    '**/api/commands',
    async (route) => {
      // The server carries the command out, and only then is the reply dropped. Aborting alone
      // would play a request that never arrived, which is a different case. Once the given number
      // is used up, commands pass untouched.
      await route.fetch()
      await route.abort()
    },
    { times },
  )

/**
 * Filling replaces whatever is in the box, a draft included. It returns after the key press, not
 * after the message has arrived.
 */
async function say(page: Page, text: string) {
  await box(page).fill(text)
  await box(page).press('Enter')
}

journey(
  'two people write to each other, and every message stands once and in order',
  { ...student, expected: /ERR_|Failed to load/ },
  async ({ page, origin, steer }) => {
    await page.goto(origin + chat('xu-anran'))
    const theirs = await openFor('xu-anran', page, origin, chat('lin-yushi'))
    await box(theirs).waitFor()

    const noPicture = { name: 'a.gif', mimeType: 'image/gif', buffer: Buffer.of(1) }
    await page.locator('input[type=file]').setInputFiles(noPicture)
    const refusal = page.getByText('请选择不超过5MB的JPG、PNG或WebP图片。')
    await refusal.waitFor()
    for (const text of ['一', '二', '三']) await say(page, text)
    // No poll here: the writer's own lines must already stand in the log when the last Enter
    // returns. The slice leaves out what was said before.
    expect((await bubbles(page)).slice(-3)).toEqual(['一', '二', '三'])
    expect(await refusal.count(), 'said of something else').toBe(0)
    await expect.poll(() => bubbles(theirs), { timeout: 20_000 }).toContain('三')

    // The answer is lost, also the second time: the message arrived all the same.
    await loseAnswers(theirs, 2)
    // The sender can't know that the message was stored and repeats it. A second copy would break
    // the comparison of all seven lines further down.
    await say(theirs, '四')
    await expect.poll(() => bubbles(page), { timeout: 20_000 }).toContain('四')

    // Without a line nothing can be sent; what was on its way stays and is sent again.
    // One of the faults may meet a reading mark that is on its way.
    await steer('faults', { path: '/api/commands', method: 'POST', status: 503, times: 3 })
    await say(page, '五')
    const again = page.getByRole('button', { name: '重新发送' })
    await again.waitFor()
    await page.context().setOffline(true)
    await page.getByText('当前离线，联网后自动更新。').last().waitFor()
    expect([
      await again.isDisabled(),
      await page.getByRole('button', { name: '发送私信' }).isDisabled(),
    ]).toEqual([true, true])
    // Closing and reopening the chat shows that the failed message outlives its view; only then is
    // it sent again.
    await page.getByRole('button', { name: '返回会话列表' }).click()
    await page.context().setOffline(false)
    await page.getByRole('link', { name: /^许安然/ }).click()
    await again.click()
    await again.waitFor({ state: 'detached' })

    // Leaving right after sending loses nothing.
    await steer('faults', { path: '/api/commands', method: 'POST', delay: 1500 })
    await say(page, '六')
    await say(page, '七')
    await page.getByRole('button', { name: '返回会话列表' }).click()

    // The last seven must match exactly, so a duplicate can't hide: with 四 stored twice, the slice
    // would begin at 二 and fail.
    const all = ['一', '二', '三', '四', '五', '六', '七']
    await expect.poll(async () => (await bubbles(theirs)).slice(-7), { timeout: 25_000 }).toEqual(all)
    await page.getByRole('link', { name: /^许安然/ }).click()
    await expect.poll(async () => (await bubbles(page)).slice(-7), { timeout: 20_000 }).toEqual(all)

    // A talk that was closed a moment ago is read anew.
    await page.getByRole('button', { name: '返回会话列表' }).click()
    await say(theirs, '八')
    // The message has to be out before the chat is opened again, or its absence would prove
    // nothing. The 5 seconds allowed below, against 20 above, leave less room for news that merely
    // comes round later.
    await theirs.getByText('发送中…').waitFor({ state: 'detached' })
    await page.getByRole('link', { name: /^许安然/ }).click()
    await expect.poll(() => bubbles(page), { timeout: 5000 }).toContain('八')
    // This context was opened by hand in openFor; closing it closes its page as well.
    await theirs.context().close()
  },
)

journey(
  'a team chat is read and answered, and the keyboard covers nothing',
  student,
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/v2/messages`)
    const row = page.getByRole('link', { name: /^晨跑搭子/ })
    await row.getByLabel('1 条未读').waitFor()
    await row.click()
    await page.getByText('明早老地方见，风不大。').last().waitFor()

    await box(page).focus()
    // A height of 544 stands for the room above an open keyboard, 300 pixels less than the 844 set
    // again below.
    await page.setViewportSize({ width: 390, height: 544 })
    const send = page.getByRole('button', { name: '发送消息' })
    await expect
      .poll(async () => {
        // The button must sit low in the window and wholly inside it: 44 high at y 490 it ends at
        // 534 and passes, at y 510 it ends at 554 and fails. Polled, since the layout may need a
        // moment to follow the new height.
        const { y, height } = (await send.boundingBox())!
        return y > 440 && y + height <= 544
      })
      .toBe(true)
    await say(page, '我带豆浆')
    await expect.poll(() => bubbles(page)).toContain('我带豆浆')
    expect(await box(page).inputValue()).toBe('')

    await page.setViewportSize({ width: 390, height: 844 })
    await page.getByRole('button', { name: '返回会话列表' }).click()
    // Closing the chat gives the focus back to the row it was opened from, and the unread mark
    // seen at the start is gone.
    await expect.poll(() => isFocused(row)).toBe(true)
    expect(await row.getByLabel(/条未读/).count()).toBe(0)

    // Words leave the box once they have arrived, also when its chat was closed meanwhile.
    await row.click()
    await steer('faults', { path: '/api/commands', method: 'POST', delay: 1500 })
    await say(page, '也带油条')
    await page.getByRole('button', { name: '返回会话列表' }).click()
    // Reopened within the delay, the box may still hold the words at first; it has to empty itself
    // once they have arrived.
    await row.click()
    await expect.poll(() => box(page).inputValue(), { timeout: 10_000 }).toBe('')
    expect((await bubbles(page)).at(-1)).toBe('也带油条')

    // What is typed on meanwhile stays, and an input method isn't interrupted.
    await steer('faults', { path: '/api/commands', method: 'POST', delay: 1500 })
    await say(page, '几点')
    // Playwright's keyboard can't leave a word unfinished, so the browser's own protocol is used:
    // imeSetComposition keeps a word open, insertText commits it.
    const input = await page.context().newCDPSession(page)
    await input.send('Input.imeSetComposition', { text: 'jian', selectionStart: 4, selectionEnd: 4 })
    await expect.poll(() => bubbles(page), { timeout: 10_000 }).toContain('几点')
    // The sent 几点 is still in the box although it has arrived, because clearing it now would break
    // the open word. Once that word is committed, only the sent part goes and 见 remains.
    expect(await box(page).inputValue()).toBe('几点jian')
    await input.send('Input.insertText', { text: '见' })
    await expect.poll(() => box(page).inputValue()).toBe('见')

    // Nor is anything sent twice by whoever presses the button in the middle of a word, as on a phone.
    await steer('faults', { path: '/api/commands', method: 'POST', delay: 1500 })
    await say(page, '南门')
    await input.send('Input.imeSetComposition', { text: 'ok', selectionStart: 2, selectionEnd: 2 })
    await expect.poll(() => bubbles(page), { timeout: 10_000 }).toContain('南门')
    // The press falls while ok is still being composed and 南门, already delivered, may still stand
    // before it. The new message must be ok alone, not both together.
    await send.click()
    await expect.poll(async () => (await bubbles(page)).at(-1)).toBe('ok')
    expect(await box(page).inputValue()).toBe('')

    // A chat that was closed in the middle of a word keeps nothing that is sent later.
    await input.send('Input.imeSetComposition', { text: 'mian', selectionStart: 4, selectionEnd: 4 })
    // Leaves through the history with the word still open. The next message is typed into a
    // reopened chat, and its box must empty as usual.
    await page.goBack()
    await row.click()
    await say(page, '校门口见')
    await expect.poll(() => box(page).inputValue()).toBe('')
  },
)

journey(
  'a search typed with an input method keeps the chat, and Back closes the chat alone',
  { ...student, width: 1280 },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/messages`)
    await page.getByRole('link', { name: /^小满/ }).click()
    await box(page).fill('半句话')
    const search = page.getByRole('searchbox', { name: '搜索会话和最近消息' })
    await search.focus()
    const input = await page.context().newCDPSession(page)
    await input.send('Input.imeSetComposition', { text: 'xiao', selectionStart: 4, selectionEnd: 4 })
    // Gives the search 400 ms to do harm: the unfinished word has to stay as typed, without a
    // result list or a new address replacing it.
    await page.waitForTimeout(400)
    expect(await search.inputValue()).toBe('xiao')
    await input.send('Input.insertText', { text: '小满' })
    await expect.poll(() => page.locator('.message-row[data-row]').count()).toBe(1)
    // The committed word goes into the address, and the open chat keeps its draft meanwhile.
    await expect.poll(() => new URL(page.url()).searchParams.get('q')).toBe('小满')
    expect(await box(page).inputValue()).toBe('半句话')

    await page.getByRole('button', { name: '返回会话列表' }).click()
    // Only the chat closes; the search keeps its word, and the draft is there again when the chat
    // is reopened.
    await page.getByText('选择一个会话').waitFor()
    expect(await search.inputValue()).toBe('小满')
    await page.getByRole('link', { name: /^小满/ }).click()
    expect(await box(page).inputValue(), 'half a sentence waits in its chat').toBe('半句话')
  },
)

journey('a finger beside the menu puts it away and opens no chat', student, async ({ page, origin }) => {
  await page.goto(`${origin}/v2/messages`)
  // Hides the module's chat, which builds an address; here it is the row to be tapped.
  const chat = page.getByRole('link', { name: /^小满/ })
  await chat.waitFor()
  await page.getByRole('button', { name: '更多会话操作' }).tap()
  // The same tap is made twice. With the menu open it may only close the menu, which the unchanged
  // address proves; the second opens the chat.
  await chat.tap()
  await page.getByRole('menu').waitFor({ state: 'detached' })
  expect(page.url()).toBe(`${origin}/v2/messages`)
  await chat.tap()
  await box(page).waitFor()
})

journey('201 interactions are marked as read', student, async ({ page, origin, backends }) => {
  const { campus } = backends.current.campus
  // One more than ten batches of 20, so after the tenth press a single item is left to load and
  // the button has to go.
  for (let index = 0; index < 201; index += 1) {
    campus.notify('lin-yushi', 'community.like', '', { actorId: 'lu-zhou', entityId: 'post-13' })
  }
  await page.goto(`${origin}/v2/messages?interaction=reactions&kind=like`)
  const items = page.locator('.interaction')
  const more = page.getByRole('button', { name: '加载更多' })
  for (let shown = 20; shown <= 200; shown += 20) {
    // nth counts from zero, so nth(19) is the twentieth item. Waiting for it keeps the next press
    // from coming before the batch is there.
    await items.nth(shown - 1).waitFor()
    await more.click()
  }
  await more.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: '标记本页已读' }).click()
  // Several items may match, and waiting on more than one is an error, hence first. It is detached
  // only when no unread item is left.
  await page.locator('.interaction.is-unread').first().waitFor({ state: 'detached' })
  await page.getByRole('link', { name: '返回消息' }).click()
  await page.getByRole('link', { name: '赞与收藏' }).waitFor()
  await expect
    .poll(() =>
      page
        .getByRole('link', { name: '赞与收藏' })
        .getByLabel(/条未读/)
        .count(),
    )
    .toBe(0)
})

journey(
  'a notice opens from the sheet over home, and one whose target is gone says so',
  student,
  async ({ page, origin, backends }) => {
    const { campus } = backends.current.campus
    // The id is meant to match nothing, so the dialog has to explain itself instead of showing an
    // activity.
    campus.notify('lin-yushi', 'activity.cancelled', '“湖畔晨读”已取消。', { entityId: 'gone' })
    await page.goto(`${origin}/v2`)
    await page.getByRole('link', { name: '未读通知' }).click()
    // Names match in part by default; without exact, this would also find the dialog 活动通知 opened
    // over the sheet.
    const sheet = page.getByRole('dialog', { name: '通知', exact: true })
    const notice = (text: string) => sheet.getByRole('article').filter({ hasText: text })
    await notice('湖畔晨读').getByRole('button', { name: '查看详情' }).click()
    const dialog = page.getByRole('dialog', { name: '活动通知' })
    await dialog.getByText('相关内容已删除或不再公开。').waitFor()
    await dialog.getByRole('button', { name: '关闭' }).click()
    await dialog.waitFor({ state: 'detached' })

    // A private message counts in its chat alone; the sheet leads there.
    expect(await notice('青禾').count()).toBe(0)
    await sheet.getByRole('link', { name: '私信' }).click()
    await page
      .getByRole('link', { name: /^青禾/ })
      .getByLabel(/条未读/)
      .waitFor()
  },
)

journey(
  'whoever may only browse reads notices, and no conversations',
  { account: 'fang-lan' },
  async ({ page, origin, backends }) => {
    backends.current.campus.campus.notify('fang-lan', 'community.message', '阿舟：学姐好')
    await page.goto(`${origin}/v2/messages?view=notifications&presentation=page`)
    await page.getByRole('heading', { name: '系统消息' }).waitFor()
    await page.getByText('阿舟：学姐好').waitFor()
    await page.goto(`${origin}/v2/messages`)
    // The hint has to be there before conversations are counted; on a page not yet drawn the count
    // would be zero anyway.
    await page.getByRole('main').getByText(/认证/).first().waitFor()
    expect(await page.locator('.message-centre').count()).toBe(0)
  },
)

journey(
  "an operator's notice whose answer was lost is delivered once, and a retry that came late starts anew",
  { account: 'he-qing', width: 1280, expected: /ERR_|409/ },
  async ({ page, origin, backends }) => {
    const { campus } = backends.current.campus
    await page.goto(`${origin}/workspace/admin`)
    await page.getByRole('button', { name: '发送通知' }).click()
    const dialog = page.getByRole('dialog')
    expect(await isFocused(dialog.getByLabel('搜索接收人姓名'))).toBe(true)
    await dialog.getByLabel('林雨时').check()
    await dialog.getByLabel('通知正文').fill('周五停电一小时。')
    await dialog.getByRole('button', { name: '预览发送' }).click()
    await dialog.getByText('预计接收人数：1 人').waitFor()
    // Set only after the preview, so that no earlier command can use up the single loss. The
    // operator sees a network error although the notice went out; the second press must report
    // that one delivery, and the store must hold the text once.
    await loseAnswers(page, 1)
    await dialog.getByRole('button', { name: '确认发送' }).click()
    await dialog.getByText('网络连接中断，请检查网络后重试。').waitFor()
    await dialog.getByRole('button', { name: '确认发送' }).click()
    await dialog.getByText('本次已投递 1 人，失败 0 人，已排除 0 人。').waitFor()
    expect(campus.notifications.filter(({ body }) => body === '周五停电一小时。').length).toBe(1)

    await dialog.getByRole('button', { name: '仅重试 2 位失败接收人' }).click()
    // Picks the delivery with a failed recipient and changes it without new content. The retry
    // already prepared in the dialog then rests on an older state and is refused.
    const record = campus
      .ofKind('noticeDelivery')
      .find(({ data }) => data.deliveries.some(({ error }) => error))!
    campus.change(record, {})
    await dialog.getByRole('button', { name: '确认重试失败项' }).click()
    await dialog.getByText('内容已被更新，请刷新后再试。').waitFor()
    // After the refusal the retry begins again from its first button. Of the two recipients one is
    // now reached and one fails again.
    await dialog.getByRole('button', { name: '仅重试 2 位失败接收人' }).click()
    await dialog.getByRole('button', { name: '确认重试失败项' }).click()
    await dialog.getByText('本次已投递 1 人，失败 1 人，已排除 0 人。').waitFor()
  },
)
