/*
 * Plays the workspace's everyday tasks through its forms and checks the outcome on the page, in
 * the backend's own records, or both. Records are also changed directly in the backend, to play a
 * colleague who acts while a form is open. Accounts are switched on the server side, so a page
 * that is already open has to be reloaded, opened anew or told before it shows the other person.
 * The helpers return lazy locators, which are looked up again at each use and so outlive a reload.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'
import { photo } from './sports-files'

const now = '2026-10-14T12:00:00+08:00'
const wide = { now, width: 1280 }
const done = '已保存到本地服务。'

/**
 * Rows repeat the same buttons, so the first match is taken. The exact name keeps a short word
 * from matching a longer label that contains it.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click()
const row = (page: Page, text: string) => page.locator('.console-rows > li').filter({ hasText: text }).first()
const form = (page: Page) => page.getByRole('dialog')
const submit = (page: Page) => form(page).getByRole('button', { name: '确认提交' }).click()
/**
 * A message still standing from an earlier step satisfies this at once, so it doesn't by itself
 * prove that the latest submission went through.
 */
const says = (page: Page, text: string) => page.locator('.console-said').getByText(text).waitFor()
const picture = async (colour: string) => ({
  name: `${colour}.jpg`,
  mimeType: 'image/jpeg',
  buffer: await photo(colour),
})

journey(
  'a student publishes a note with pictures, joins a team and writes to it',
  { account: 'lin-yushi', now },
  async ({ page, origin, steer, backends }) => {
    const { campus } = backends.current.campus
    await page.goto(`${origin}/workspace/community`)
    await press(page, '发布帖子')
    expect(await isFocused(form(page).getByLabel('标题'))).toBe(true)
    await form(page).getByLabel('标题').fill('湖边的树')
    await form(page).getByLabel('正文').fill('每一棵都有名字。')
    await form(page).getByLabel('分区').selectOption('校园')
    const pictures = form(page).getByLabel('图片（最多九张）')
    const teal = await picture('teal')
    // Ten copies of one picture are one more than allowed, and the refusal is read from the
    // field's own validation message. Choosing files again replaces the selection, so two pictures
    // remain for the post.
    await pictures.setInputFiles(Array.from({ length: 10 }, () => teal))
    await submit(page)
    expect(await pictures.evaluate((field: HTMLInputElement) => field.validationMessage)).toBe('最多九张图片')
    await pictures.setInputFiles([teal, await picture('gold')])
    await submit(page)
    await says(page, done)
    expect(campus.ofKind('post').find(({ data }) => data.title === '湖边的树')?.data.images).toHaveLength(2)
    await expect.poll(() => page.locator('.console-rows h3').first().textContent()).toBe('湖边的树')

    await page.getByRole('link', { name: '找搭子' }).click()
    const team = row(page, '傍晚双打')
    await team.getByRole('button', { name: '申请加入' }).click()
    await team.getByText('雨时 · 待处理').waitFor()
    const room = campus.ofKind('room').find(({ data }) => data.title.startsWith('傍晚双打'))!
    // The team's owner has to agree, so the account changes twice, with a reload after each
    // change. The row is found again by its text.
    await steer('account', { account: room.ownerId })
    await page.reload()
    await team.getByRole('button', { name: '同意' }).click()
    await says(page, done)
    await steer('account', { account: 'lin-yushi' })
    await page.reload()
    for (const _ of [1, 2]) {
      // The same words again are a new message.
      await team.getByRole('button', { name: '发送消息' }).click()
      await form(page).getByLabel('消息').fill('好')
      await submit(page)
      // The next round can't press the button behind the dialog until the form has gone.
      await form(page).waitFor({ state: 'detached' })
    }
    // The pattern is anchored at both ends, so it fits an item made of just the name and the word.
    // Index 1 is the second such item, which exists only if both messages were kept.
    await team
      .getByRole('listitem')
      .filter({ hasText: /^雨时好$/ })
      .nth(1)
      .waitFor()
  },
)

journey(
  'a form that is closed while it prepares sends nothing',
  { account: 'lin-yushi', ...wide },
  async ({ page, origin, backends }) => {
    await page.goto(`${origin}/workspace/community`)
    // Holds back the decoding of pictures until the event "let-go" is sent. The form thus stays in
    // its preparing state for as long as the steps below need to close it.
    await page.evaluate(() => {
      const read = createImageBitmap
      window.createImageBitmap = async (...given: unknown[]) => {
        await new Promise((resolve) => addEventListener('let-go', resolve, { once: true }))
        return read(...(given as [Blob]))
      }
    })
    await press(page, '发布帖子')
    await form(page).getByLabel('标题').fill('还是不发了')
    await form(page).getByLabel('正文').fill('想了想。')
    await form(page).getByLabel('分区').selectOption('校园')
    await form(page)
      .getByLabel('图片（最多九张）')
      .setInputFiles(await picture('teal'))
    await submit(page)
    await form(page).getByRole('status').waitFor()
    // The first Escape brings a warning and the second gives the form up. Focus must then return
    // to the button that opened it.
    await page.keyboard.press('Escape')
    await form(page).getByText('内容还没有提交，再关闭一次就会放弃。').waitFor()
    await page.keyboard.press('Escape')
    await form(page).waitFor({ state: 'detached' })
    expect(await isFocused(page.getByRole('button', { name: '发布帖子' }))).toBe(true)
    // The preparation may finish now, with the form long closed. The second that follows gives a
    // post sent by mistake time to reach the records.
    await page.evaluate(() => dispatchEvent(new Event('let-go')))
    await page.waitForTimeout(1000)
    const notes = backends.current.campus.campus.ofKind('post')
    expect(notes.filter(({ data }) => data.title === '还是不发了')).toEqual([])
  },
)

journey(
  'a teacher offers an hour and moves a talk to it, and the student accepts',
  { account: 'zhou-heming', ...wide, expected: /400|409/ },
  async ({ page, origin, steer, backends }) => {
    await page.goto(`${origin}/workspace/coffee`)
    await press(page, '关闭时段')
    const refusal = page.getByRole('alert').getByText('已有学生预约，请先改期或取消。')
    await refusal.waitFor()
    await page.waitForTimeout(5500) // reading the workspace again doesn't take it back
    expect(await refusal.isVisible()).toBe(true)
    await press(page, '开放时段')
    await form(page).getByLabel('开始时间').fill('2026-10-30T16:00')
    // Ends at 15:00 but starts at 16:00, so it is refused. Afterwards the end alone is filled in
    // again, which works only if the form has kept the other fields.
    await form(page).getByLabel('结束时间').fill('2026-10-30T15:00')
    await form(page).getByLabel('地点或交流方式').fill('湖边咖啡')
    await form(page).getByLabel('容量').fill('2')
    await submit(page)
    await form(page).getByRole('alert').getByText('请填写未来有效起止时间。').waitFor()
    await form(page).getByLabel('结束时间').fill('2026-10-30T17:00')
    await submit(page)
    await row(page, '湖边咖啡').getByText('2026/10/30 16:00:00 至 2026/10/30 17:00:00').waitFor()

    // The booking belongs to the student, so its owner is the account that accepts the new time
    // further down.
    const { ownerId, data } = backends.current.campus.campus.find('coffee-full', 'coffeeBooking')
    const talk = row(page, data.topic)
    await talk.getByRole('button', { name: '提出改期' }).click()
    await form(page).getByLabel('新的时段').selectOption({ label: '周鹤鸣 · 2026/10/30 16:00:00' })
    await form(page).getByLabel('处理原因').fill('那天要去工地')
    await submit(page)
    await talk.getByText('拟改为 周鹤鸣 · 2026/10/30 16:00:00，等待学生确认。').waitFor()
    await steer('account', { account: ownerId })
    await page.reload()
    await talk.getByRole('button', { name: '接受改期' }).click()
    await says(page, done)
    await page.getByRole('link', { name: '概览' }).click()
    await page.getByRole('link', { name: /2026\/10\/30 16:00:00/ }).waitFor()
  },
)

journey(
  'a reviewer upholds a report; its author and who reported it learn of it',
  { account: 'song-zhiwei', ...wide, expected: /400/ },
  async ({ page, origin, become, backends }) => {
    const { campus } = backends.current.campus
    const report = campus.ofKind('report').find(({ data }) => data.reason.startsWith('广告营销：加价'))!
    // The report points to the post by id. Keeping both records gives the two owners who must be
    // told at the end.
    const note = campus.find(report.data.targetId, 'post')
    await page.goto(`${origin}/workspace/admin`)
    await row(page, '广告营销：加价').getByRole('button', { name: '举报成立' }).click()
    await form(page).getByLabel('处理原因').fill('加价转让门票')
    await submit(page)
    await form(page).getByRole('alert').getByText('请选择主要原因').waitFor()
    await form(page).getByLabel('主要原因').selectOption({ label: '垃圾信息与违规广告' })
    await form(page).getByLabel('具体事实').fill('门票八十元，以三百元转让。')
    await submit(page)
    await says(page, done)
    // Read after the page has confirmed the decision; before that the record could still be
    // unchanged.
    expect(campus.find(note.id, 'post').data.status).toBe('hidden')
    for (const account of [report.ownerId, note.ownerId]) {
      await become(account, '/workspace/notifications')
      await page.getByRole('listitem').filter({ hasText: '加价转让门票' }).first().waitFor()
    }
  },
)

journey(
  'a reviewer sees what a colleague has decided meanwhile before a refusal goes out',
  { account: 'song-zhiwei', ...wide },
  async ({ page, origin, backends }) => {
    const { campus } = backends.current.campus
    await page.goto(`${origin}/workspace`)
    // The double click must leave a single entry in the history: going back once at the end has to
    // reach the overview.
    await page.getByRole('link', { name: '审核与运营' }).dblclick()
    const application = row(page, '天文社')
    await application.getByRole('button', { name: '驳回 / 撤销' }).click()
    await form(page).getByLabel('处理原因').fill('聘书已经过期')
    const other = campus.ofKind('certification').find(({ data }) => data.organization === '天文社')!
    // The approval comes after the form was opened, so the refusal about to be sent rests on an
    // outdated state. It has to be turned down and the approval has to stay.
    campus.change(other, { status: 'approved' })
    await submit(page)
    await says(page, '这条内容刚刚被处理或修改过，请核对后再决定。')
    await application.getByText('已通过').waitFor()
    expect(other.data.status).toBe('approved')

    // Enter works here because focus is back on the button that opened the form. The form comes up
    // with the reason already typed, and this time the refusal is made in view of the approval and
    // goes through.
    await page.keyboard.press('Enter')
    expect(await form(page).getByLabel('处理原因').inputValue()).toBe('聘书已经过期')
    await submit(page)
    await application.getByText('已拒绝').waitFor()
    await page.goBack()
    await page.getByRole('heading', { name: '概览' }).waitFor()
  },
)

journey(
  'what a colleague has written stays, however soon the form is opened again',
  { account: 'he-qing', ...wide },
  async ({ page, origin, backends }) => {
    const { campus } = backends.current.campus
    const guide = campus.ofKind('knowledge')[0]!
    await page.goto(`${origin}/workspace`)
    const desk = page.getByRole('link', { name: '审核与运营' })
    await desk.click()
    const edit = row(page, guide.data.title).getByRole('button', { name: '编辑' })
    await edit.click()
    await form(page).getByLabel('可信来源').fill('校园管理处')
    // The open form still holds the earlier body, though just the source was edited. Sending that
    // body along would wipe out the colleague's text.
    campus.change(guide, { body: '同事刚刚写的。' })
    // On a slow computer the rows follow a moment after the form has closed.
    const tools = await page.context().newCDPSession(page)
    await tools.send('Emulation.setCPUThrottlingRate', { rate: 8 })
    // Reopens the form as soon as it has left the page, sooner than a step of the journey could.
    // The observer is in place before the submission and disconnects before it clicks, so the
    // changes caused by the click don't set it off again.
    await edit.evaluate((button: HTMLElement) => {
      new MutationObserver((_, observer) => {
        if (document.querySelector('.console-form')) return
        observer.disconnect()
        button.click()
      }).observe(document.body, { childList: true, subtree: true })
    })
    await submit(page)
    await says(page, '这条内容刚刚被处理或修改过，请核对后再决定。')
    // This sends the form that the observer reopened, possibly before the rows were refreshed. The
    // body must still be the colleague's afterwards.
    await submit(page)
    await form(page).waitFor({ state: 'detached' })
    expect(guide.data.body).toBe('同事刚刚写的。')

    // What was given up after such a refusal isn't written into the form again.
    await tools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await edit.click()
    await form(page).getByLabel('正文').fill('先这样写。')
    campus.change(guide, { body: '同事又改了。' })
    await submit(page)
    await says(page, '这条内容刚刚被处理或修改过，请核对后再决定。')
    await edit.click()
    // A single Escape already warns, so the reopened form counts as holding unsent work. Leaving
    // the page then drops it, and the last opening has to show the colleague's body.
    await page.keyboard.press('Escape')
    await form(page).getByText('再关闭一次就会放弃').waitFor()
    await page.goBack()
    await desk.click()
    await edit.click()
    expect(await form(page).getByLabel('正文').inputValue()).toBe('同事又改了。')
  },
)

journey(
  'an operator imports a mail and splits it',
  { account: 'he-qing', ...wide },
  async ({ page, origin }) => {
    await page.goto(`${origin}/workspace/admin`)
    await press(page, '邮件转活动')
    await form(page).getByLabel('邮件唯一标识').fill('<two-evenings@kolu.example>')
    await form(page).getByLabel('邮件主题').fill('两个晚上')
    await form(page).getByLabel('来源发件方').fill('arts@kolu.example')
    await form(page).getByLabel('邮件正文').fill('周五听琴，周六放灯。')
    const cover = form(page).getByLabel('活动相关附件封面')
    // One byte over the limit: 5 × 1024 × 1024 is 5,242,880, and the buffer has 5,242,881. A file
    // of exactly the limit isn't tried here.
    const large = Buffer.alloc(5 * 1024 * 1024 + 1)
    await cover.setInputFiles({ name: 'large.png', mimeType: 'image/png', buffer: large })
    await submit(page)
    expect(await cover.evaluate((field: HTMLInputElement) => field.validationMessage)).toBe(
      '图片不能超过 5MB',
    )
    await cover.setInputFiles(await picture('teal'))
    await submit(page)
    await says(page, done)

    const mail = row(page, '两个晚上')
    await mail.getByRole('button', { name: '拆分多场活动' }).click()
    // The index gives both the heading and the day: 0 fills the first region for 16 October, 1 the
    // second for 17 October.
    for (const [index, title] of ['听琴', '放灯'].entries()) {
      const activity = form(page).getByRole('region', { name: `活动 ${index + 1}` })
      await activity.getByLabel('活动名称').fill(title)
      await activity.getByLabel('活动介绍').fill('带一件外套。')
      await activity.getByLabel('活动开始时间').fill(`2026-10-${16 + index}T19:00`)
      await activity.getByLabel('活动结束时间').fill(`2026-10-${16 + index}T21:00`)
      await activity.getByLabel('活动地点').fill('湖心亭')
    }
    await form(page).getByLabel('处理原因').fill('一封信说了两场')
    await form(page).getByLabel('我已核对').check()
    await submit(page)
    await mail.getByText('已拆分为多场活动，原邮件保留。').waitFor()
    // Index 2 asks for at least three rows that carry the mail's subject.
    await page.locator('.console-rows > li').filter({ hasText: '两个晚上' }).nth(2).waitFor()
    // The page has to be scrolled far down first, or a position of 0 after the change of page
    // would prove nothing.
    expect(await page.evaluate(() => scrollY)).toBeGreaterThan(1000)
    await page.getByRole('link', { name: '消息通知' }).click()
    await page.getByRole('heading', { name: '消息通知' }).waitFor()
    expect(await page.evaluate(() => scrollY)).toBe(0)
  },
)

journey(
  'when somebody else signs in in another tab, what was open is gone with its owner',
  { account: 'lin-yushi', ...wide },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/workspace/community`)
    await press(page, '发布帖子')
    await form(page).getByLabel('标题').fill('只有我该发的')
    // A second page of the same context shares its local storage with the first.
    const other = await page.context().newPage()
    await other.goto(`${origin}/workspace`)
    await steer('account', { account: 'zhou-heming' })
    // The browser reports a storage change to other pages of the same origin, not to the one that
    // wrote it, so the write is made in the second tab. The account changes before it, so that the
    // first tab finds the new person when it looks.
    await other.evaluate(() => localStorage.setItem('quelmaris.session-epoch', 'another'))
    await page.getByRole('banner').getByText('周鹤鸣').waitFor({ timeout: 3000 })
    expect(await form(page).count()).toBe(0)
  },
)

journey(
  'a session that has ended leads to the sign-in',
  { account: 'lin-yushi', ...wide, expected: /401/ },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/workspace/activities`)
    // The first requests are let through while the session still holds, so the page is fully there
    // when the session ends.
    await page.waitForLoadState('networkidle')
    await steer('account', { account: null })
    // It may hear of it by itself before anybody presses.
    await page.evaluate(() => document.querySelector<HTMLElement>('.console-acts button')?.click())
    await page.waitForURL(`${origin}/v2/login`)
  },
)

journey(
  'a super administrator mutes somebody, who then reads why no comment is taken',
  { account: 'gu-chen', ...wide, expected: /403/ },
  async ({ page, origin, become }) => {
    await page.goto(`${origin}/workspace/admin`)
    const person = row(page, '林雨时 · 正常')
    await person.getByRole('button', { name: '调整状态' }).click()
    await form(page).getByLabel('账号状态').selectOption('muted')
    await form(page).getByLabel('处理原因').fill('连续刷屏')
    await submit(page)
    await says(page, done)
    await become('lin-yushi', '/workspace/community')
    await page.getByText('学生 · 禁言').waitFor()
    await press(page, '评论')
    await form(page).getByLabel('评论内容').fill('我来说一句')
    await submit(page)
    await form(page).getByRole('alert').getByText('禁言').waitFor()
    // The refusal leaves the form open with the words still in it.
    expect(await form(page).getByLabel('评论内容').inputValue()).toBe('我来说一句')
  },
)

// Three accounts meet three different stops. The first is led away to another address, the second
// stays and reads that it has no role yet, and the third asks for the coffee page but gets the
// change of password.
journey(
  'who is new finds what comes first: a name, a role, or another password',
  { account: 'newcomer', ...wide, expected: /403/ },
  async ({ page, origin, become }) => {
    await page.goto(`${origin}/workspace`)
    await page.waitForURL(`${origin}/v2`)
    await become('guest', '/workspace')
    await page.getByText('尚未授予校园身份').waitFor()
    await page.getByText('邮箱账号已建立。').waitFor()
    await become('gu-xingzhou', '/workspace/coffee')
    await page.getByRole('heading', { name: '首次改密' }).waitFor()
    // Until the password is changed, the navigation offers a single link.
    expect(await page.getByRole('navigation').getByRole('link').count()).toBe(1)
  },
)
