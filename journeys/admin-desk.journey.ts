/*
 * Follows the daily work at the console: blocked words, the usage report and club memberships.
 * `become` changes who is signed in on the one page, which lets a journey show the same matter to
 * a student, an operator or a reviewer. Much is done by keyboard, and later key presses rely on
 * where the focus was left, so focus is checked along the way. Faults and rival decisions are put
 * in between two steps, to see that what was typed or shown before survives.
 */
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

journey(
  'a new blocked word refuses a student’s note; by keyboard it is found, switched off and deleted',
  { account: 'he-qing', expected: /409|422/, width: 1280 },
  async ({ page, origin, become }) => {
    const word = '代遛校猫'
    const write = async () => {
      await become('lin-yushi', '/v2/me?compose=1')
      await page.getByRole('textbox', { name: '标题' }).fill('招人')
      await page.getByRole('textbox', { name: '正文' }).fill(`${word}，每天半小时。`)
      await page.locator('.note-composer').getByRole('button', { name: '发布笔记' }).click()
    }
    await page.goto(`${origin}/v2/admin/keywords`)
    const field = page.getByRole('textbox', { name: '词汇', exact: true })
    // The spaces around the word must not be stored: the bare word entered next is refused as a
    // duplicate. An accepted word empties the field, a refused one stays for correction.
    await field.fill(`  ${word} `)
    await field.press('Enter')
    await page.getByText('33 个启用 · 41 个总计').waitFor()
    expect([await field.inputValue(), await isFocused(field)]).toEqual(['', true])
    await field.fill(word)
    await field.press('Enter')
    await page.getByRole('alert').getByText('词库里已经有这个词汇。').waitFor()
    expect(await field.inputValue()).toBe(word)

    await write()
    await page.getByText('内容命中社区屏蔽词，没有发布').first().waitFor()

    await become('song-zhiwei', '/v2/admin/keywords')
    const rows = page.locator('.keyword-list li')
    await rows.first().waitFor()
    // The 41 words come as 30 and then the other 11. `count()` doesn't wait, so those have to be
    // there as soon as the click is done.
    expect(await rows.count()).toBe(30)
    await page.getByRole('button', { name: '加载更多' }).click()
    expect(await rows.count()).toBe(41)
    await page.getByRole('searchbox', { name: '搜索词汇' }).fill('校')
    await page.getByText('3 条结果').waitFor()
    const row = rows.filter({ hasText: word })
    await row.getByRole('button', { name: '停用' }).press('Enter')
    await row.getByText('已停用').waitFor()

    await row.getByRole('button', { name: '删除' }).dblclick() // asks, and neither confirms nor cancels
    await row.getByRole('button', { name: '确认删除' }).waitFor()
    // One step back from the focus has to reach the confirming button, as Enter then removes the
    // row.
    await page.keyboard.press('Shift+Tab')
    await page.keyboard.press('Enter')
    await row.waitFor({ state: 'detached' })
    await page.getByText('2 条结果').waitFor()
    await expect.poll(() => isFocused(rows.last().getByRole('button', { name: '修改' }))).toBe(true)
  },
)

journey(
  'the range of the usage report: refused, read, and kept while a newer one fails',
  { account: 'song-zhiwei', now: '2026-10-14T04:00:00Z', expected: /400/ },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/v2/admin/user-activity`)
    await page.getByText('2026-09-15 — 2026-10-14 · 独立活跃用户').waitFor()
    const start = page.getByLabel('开始日期')
    const show = page.getByRole('button', { name: '查询' })
    // Both ends count: from 13 July to 14 October are 19 + 31 + 30 + 14 = 94 days, one too many.
    // Starting on 14 July gives the 93 that are allowed.
    await start.fill('2026-07-13')
    await page.getByText('请选择保留期内不超过 93 天的日期范围。').waitFor()
    expect(await show.isDisabled()).toBe(true)

    await start.fill('2026-07-14')
    // Set before the click, so that the report for the new range fails and the old one stays with
    // its own dates. The retry then has to ask for the new range, not the one still shown.
    await steer('faults', { path: '/api/admin/user-activity', status: 400, message: '统计服务正在维护。' })
    await show.click()
    await page.getByText('统计服务正在维护。').waitFor()
    await page.getByText('2026-09-15 — 2026-10-14 · 独立活跃用户').waitFor()
    await page.getByText('更新失败，当前为上次结果').waitFor()
    await page.getByRole('button', { name: '重试' }).click()
    await page.getByText('2026-07-14 — 2026-10-14 · 独立活跃用户').waitFor()
    await page.getByText('每日数据明细').click()
    const days = page.getByRole('row')
    // The first 33 of these days run from 14 July to 15 August, so figures begin on 16 August;
    // with the gap of two, 58 days have one.
    expect(await days.count()).toBe(93)
    // 33 days before the first one that was collected, and a gap of two.
    expect(await days.filter({ hasText: '未采集' }).count()).toBe(35)
  },
)

journey(
  'memberships of clubs are decided one after the other; whoever comes second learns it where they decide',
  { account: 'song-zhiwei', width: 1280 },
  async ({ page, origin, become, backends }) => {
    await page.goto(`${origin}/v2/admin/verifications`)
    await page.getByRole('button', { name: '社团成员 3' }).click()
    const list = page.locator('#club-certification')
    const drawer = page.getByRole('dialog')
    const open = (name: string) => list.getByRole('button', { name }).press('Enter')
    await open('古琴社')
    await drawer.getByRole('button', { name: '通过社团成员认证' }).press('Enter')
    await page.getByRole('button', { name: '社团成员 2' }).waitFor()
    // Focus has moved on to the next club, and the Enter below opens it from there.
    expect(await isFocused(list.getByRole('button', { name: '天文社' }))).toBe(true)

    await page.keyboard.press('Enter')
    const reason = drawer.getByLabel('审核原因')
    await reason.fill('聘书已经过期')
    const { campus } = backends.current.campus
    const other = campus.ofKind('certification').find(({ data }) => data.organization === '天文社')!
    // Somebody else approves while the drawer is open, so the decision made in it rests on an
    // outdated state and is refused. The drawer then offers to revoke instead, and the reason
    // already typed goes along with that.
    campus.change(other, { status: 'approved' })
    await drawer.getByRole('button', { name: '通过社团成员认证' }).click()
    await drawer.getByRole('alert').getByText('这条内容刚刚被处理或修改过').waitFor()
    expect(await reason.inputValue()).toBe('聘书已经过期')
    await drawer.getByRole('button', { name: '撤销社团成员认证' }).click()
    await drawer.waitFor({ state: 'detached' })
    await list.getByRole('button', { name: '已驳回' }).click()
    await open('天文社')
    await drawer.getByText('审核备注：聘书已经过期').waitFor()

    await become('he-qing', '/v2/admin/verifications')
    await page.getByText('需要审核员或超级管理员职责。').waitFor()
    expect(await page.getByRole('button', { name: '社团成员' }).count()).toBe(0)
  },
)
