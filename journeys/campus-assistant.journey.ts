/*
 * Follows questions to the campus assistant and a feedback report through interruptions, and
 * compares the page with what the backend has stored. A question is stopped, asked again and
 * followed up; a report loses its answer and is sent again. In both cases the stored records show
 * what the page alone can't: that nothing was kept twice.
 */
import type { Route } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './browser'

const offline = /ERR_EMPTY_RESPONSE|ERR_CONNECTION|ERR_FAILED/

journey(
  'a question from the campus page is stopped, asked again and followed up, and is there once after a reload',
  { account: 'lin-yushi' },
  async ({ page, origin, steer, backends }) => {
    const first = '帮我了解一下学校的学术科技类社团。'
    const second = '那文化艺术类的呢？有哪些？'
    // Reads the questions as they stand, without waiting, so an answer's heading has to be awaited
    // first.
    const asked = () => page.locator('.ai-question').allTextContents()
    const isWritten = () => expect.poll(() => page.locator('[aria-busy=true]').count()).toBe(0)
    // Both questions are matched by their words; the conversation `first-clubs` is left out, so
    // that its answers don't count as this journey's.
    const answers = () =>
      backends.current.campus.campus
        .ofKind('answer')
        .filter(
          ({ data }) => [first, second].includes(data.question) && data.conversationId !== 'first-clubs',
        )

    await page.goto(`${origin}/v2/campus`)
    // The two seconds leave time to press stop while the answer is still awaited.
    await steer('faults', { path: '/api/ai/chat', delay: 2000 })
    await page.getByRole('textbox', { name: '想问校园 AI 的问题' }).fill(first)
    await page.getByRole('button', { name: '发送问题并打开校园 AI' }).click()
    await page.getByText('正在请求回答').waitFor()
    await page.getByRole('textbox', { name: '校园 AI 问题' }).fill(second)
    await page.getByRole('button', { name: '停止等待回答' }).click()
    await page.getByText('已停止等待。重试将复用本次请求。').waitFor()
    await page.getByRole('button', { name: '重试这次提问' }).click()

    // Pressed while the answer is still being written, a citation brings its end and shows the source.
    await page
      .getByRole('button', { name: /^查看来源 1：/ })
      .first()
      .click()
    await page.getByRole('link', { name: /^1 ?社团资料/ }).waitFor()
    // The follow-up builds on a finished answer, so nothing may be marked busy any longer.
    await isWritten()

    await page.getByRole('button', { name: '继续提问' }).click()
    await page.getByText(`接着回答：${first}`).waitFor()
    await page.getByRole('textbox', { name: '校园 AI 问题' }).fill(second)
    await page.getByRole('button', { name: '发送问题' }).click()
    await page.getByRole('heading', { name: '文化艺术类社团' }).waitFor()
    await page.waitForTimeout(2000) // the answer to the stopped question would have come by now

    const questions = [`你问：${first}`, `你问：${second}`]
    expect(await asked()).toEqual(questions)
    // After a reload the questions can't come from the page's memory, and neither may appear
    // twice.
    await page.reload()
    await page.getByRole('heading', { name: '文化艺术类社团' }).waitFor()
    expect(await asked()).toEqual(questions)
    // Two entries mean that stopping and retrying left one answer to the first question. The
    // second points to the first one's id, which shows that it was stored as a follow-up.
    expect(answers().map(({ data }) => data.previousAnswerId)).toEqual([undefined, answers()[0]!.id])
  },
)

journey(
  'a report whose answer got lost is sent once, and one with replies opens by its link',
  { account: 'lin-yushi', expected: offline },
  async ({ page, origin, backends }) => {
    await page.goto(`${origin}/v2/settings?section=feedback`)
    await page.getByRole('textbox', { name: '问题标题' }).fill('夜里看不清路牌')
    await page.getByRole('textbox', { name: '问题描述' }).fill('打开深色以后，地图上的路名很淡。')
    // The report is delivered before the connection breaks, so the server has it while the page
    // believes it failed.
    const lose = (route: Route) => route.fetch().then(() => route.abort('connectionreset'))
    await page.route('**/api/commands', lose, { times: 1 })
    const send = page.getByRole('button', { name: '发送反馈' })
    await send.click()
    await page.getByRole('alert').getByText('网络连接中断，请检查网络后重试。').waitFor()
    await page.getByRole('link', { name: '返回设置' }).click()
    await page.getByRole('link', { name: '问题反馈' }).click()
    // Nothing is typed again: the draft must have outlived leaving the page, and so must whatever
    // marks it as the same report.
    await send.click()
    await page.getByText('反馈已提交，可在这里查看处理进展。').waitFor()
    await page.getByText('夜里看不清路牌').waitFor()
    const stored = backends.current.campus.campus.ofKind('supportTicket')
    expect(stored.filter(({ data }) => data.title === '夜里看不清路牌')).toHaveLength(1)

    await page.goto(`${origin}/v2/help?tab=support&ticket=ticket-timetable`)
    await page.getByText('可以先在“我的课表”里手动补上').waitFor()
    // `isVisible` answers at once, so the linked ticket's reply is awaited first; only then does
    // the absence of this other text mean something.
    expect(await page.getByText('地图只标了西门').isVisible()).toBe(false)
  },
)
