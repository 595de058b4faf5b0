/*
 * Two journeys about booking a talk with a teacher. The first switches between student and teacher
 * and goes through a lost answer, a cancellation, a new booking, a move that is declined, one that
 * is accepted and a last cancellation. Both reach into the backend's data to bring about what
 * can't be done by clicking: an hour that has passed, and a place taken at the last moment.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './browser'

const topic = '桥和路，先学哪一个？'
/**
 * Slots that can't be chosen are disabled, so only enabled buttons are searched for the given
 * state.
 */
const slotOf = (page: Page, state: string) =>
  page.locator('.coffee-slots button:enabled').filter({ hasText: state })

journey(
  'a talk is booked, moved, kept, moved again and cancelled, from both sides',
  { account: 'jiang-xiaoman', expected: /ERR_FAILED/ },
  async ({ page, origin, become, backends }) => {
    // Needs a booking on this topic that can be moved. It proposes as the teacher and ends as the
    // student with the reason on screen, so the caller can answer at once. Index 2 is the third
    // entry of the list.
    async function propose() {
      await become('zhou-heming', '/v2/teacher/coffee')
      const booking = page.locator('article').filter({ hasText: topic })
      await booking.getByRole('button', { name: '提出改期' }).click()
      const dialog = page.getByRole('dialog', { name: '提出改期' })
      await dialog.getByLabel('新时段').selectOption({ index: 2 })
      await dialog.getByLabel('原因').fill('要去工地')
      await dialog.getByRole('button', { name: '确认提交' }).click()
      await booking.getByText('改期待学生确认').waitFor()
      await become('jiang-xiaoman', '/v2/me?tab=events')
      await page.getByText('要去工地').waitFor()
    }

    await page.goto(`${origin}/v2/coffee`)
    const search = page.getByRole('searchbox', { name: '搜索老师、学院或研究方向' })
    await search.fill('建筑')
    await page.getByRole('button', { name: '查看周老师的详细信息' }).click()
    await page.getByRole('button', { name: '返回老师列表' }).click()
    expect(await search.inputValue()).toBe('建筑')
    await page.getByRole('button', { name: '查看周老师的详细信息' }).click()
    await page.getByRole('heading', { name: '周老师' }).waitFor()
    await page.getByLabel('想交流的问题').fill(topic)
    await slotOf(page, '可预约').first().click()
    // The answer to a first booking is lost; once that is taken back, the same words book anew.
    await page.route('**/api/commands', (route) => route.fetch().then(() => route.abort()), { times: 1 })
    await page.getByRole('button', { name: '确认预约' }).click()
    await page.getByText('网络连接中断，请检查网络后重试。').waitFor()
    // The event makes the page catch up with the booking it was never told about; only then is
    // there something to cancel.
    await page.evaluate(() => dispatchEvent(new Event('kolu:workspace-updated')))
    await page.getByRole('button', { name: '取消预约' }).click()
    await page.getByText('预约已取消。').waitFor()
    await page.getByRole('button', { name: '确认预约' }).dblclick({ delay: 150 }) // the second half cancels nothing
    await page.getByText('预约成功，老师已收到通知。').waitFor()

    await propose()
    const { campus } = backends.current.campus
    // The cancelled booking carries the same topic, so the search runs from the end to get the one
    // the teacher has just asked to move.
    const { proposedSlotId } = campus
      .ofKind('coffeeBooking')
      .findLast(({ data }) => data.topic === topic)!.data
    // The proposed hour is moved into the past behind the page's back, and the reload lets the
    // page see it. Keeping the old time must still be possible.
    campus.change(campus.find(proposedSlotId!, 'coffeeSlot'), { startAt: '2026-01-05T02:00:00Z' })
    await page.reload()
    await page.getByRole('button', { name: '保留原时间' }).waitFor()
    expect(await page.getByRole('button', { name: '接受改期' }).count(), 'the hour is over').toBe(0)
    await page.getByRole('button', { name: '保留原时间' }).click()
    await page.getByText('老师提出 Coffee Chat 改期').waitFor({ state: 'detached' })
    await propose()
    await page.getByRole('button', { name: '接受改期' }).click()
    await page.getByText('老师提出 Coffee Chat 改期').waitFor({ state: 'detached' })

    await page.goto(`${origin}/v2/coffee?view=bookings`)
    await page.getByRole('link', { name: /周老师/ }).click()
    await page.getByRole('button', { name: '取消预约' }).click()
    await page.getByText('预约已取消。').waitFor()
    await become('zhou-heming', '/v2/teacher/messages')
    // The teacher has two cancellations by now, the one after the lost answer and this one; index
    // 1 waits for the second.
    await page
      .getByRole('heading', { name: /预约已取消/ })
      .nth(1)
      .waitFor()
  },
)

journey(
  'of two students who want the last place one gets it, and the other reads why not',
  { account: 'lin-yushi', expected: /409/ },
  async ({ page, origin, backends }) => {
    const { campus } = backends.current.campus
    await page.goto(`${origin}/v2/coffee?teacher=bo-wenshi&slot=slot-bo-1`)
    await page.getByLabel('想交流的问题').fill('从哪一瓶开始？')
    // Written after the page has opened with this slot chosen, so the page still offers a place
    // that is gone and only the server can refuse it.
    campus.create('coffeeBooking', 'lu-zhou', {
      slotId: 'slot-bo-1',
      teacherId: 'bo-wenshi',
      topic: '?',
      status: 'confirmed',
      reason: '',
      history: [],
    })
    await page.getByRole('button', { name: '确认预约' }).click()
    await page.getByText('这个时段已约满，请选择其他时段。').waitFor()
    await page.locator('.coffee-slots').getByText('已约满').waitFor()
  },
)
