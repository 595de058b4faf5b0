/*
 * Three journeys of somebody writing a note. They interrupt the writing in turn by a lost
 * connection, a closed page, a lost answer, an ended session and a refusal, and check that the
 * words survive and that one note comes out. What the page shows is compared with the backend's
 * own records where a duplicate would not be visible on screen.
 */
import { fileURLToPath } from 'node:url'
import type { Route } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './browser'

/**
 * Paths are given from the folder above this one and resolved against the module, so the working
 * directory doesn't matter.
 */
const file = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url))
const photos = ['note-01.jpg', 'note-02.jpg'].map((name) => file(`static/campus-life/${name}`))
const film = file('backends/campus/seed/lake-rain.webm')

const title = '天黑以前，湖边亮灯的顺序'
const offline = /ERR_INTERNET_DISCONNECTED|ERR_EMPTY_RESPONSE|ERR_CONNECTION|ERR_FAILED/

journey(
  'a note survives a lost line and a killed page, and is published once',
  { account: 'lin-yushi', expected: offline },
  async ({ page, origin, backends }) => {
    // A function, so that the current backend is looked up at each use and no old one is held on
    // to.
    const campus = () => backends.current.campus.campus
    const status = page.locator('.composer-state').getByRole('status')
    const words = page.getByRole('textbox', { name: '正文' })
    const saved = () => status.getByText('草稿已保存').waitFor()

    await page.goto(`${origin}/v2/community`)
    await page.getByRole('button', { name: '发布笔记' }).click()
    await page.getByRole('textbox', { name: '标题' }).fill(title)
    await page.locator('input[type=file][multiple]').setInputFiles(photos)
    await page.locator('input[accept^="video"]').setInputFiles(film)
    await saved()

    // Only the text changes while offline. The save has to fail visibly, and the retry must store
    // the words written after the connection came back, not those of the failed attempt.
    await page.context().setOffline(true)
    await words.fill('钟楼先亮，然后是对岸的图书馆。')
    await status.getByText('草稿保存失败').waitFor()
    await page.context().setOffline(false)
    await words.fill('钟楼先亮，然后是对岸的图书馆，最后才是路灯。')
    await page.getByRole('button', { name: '重试保存' }).first().click()
    await saved()

    // The last save is confirmed before the page is closed. The new page belongs to the same
    // context and is still signed in, so the draft can be opened from the list.
    await page.close()
    const next = await page.context().newPage()
    await next.goto(`${origin}/v2/me`)
    await next.getByRole('button', { name: /草稿箱/ }).click()
    await next.getByRole('button', { name: title }).click()
    await next.getByRole('textbox', { name: '正文' }).waitFor()
    expect(await next.getByRole('textbox', { name: '正文' }).inputValue()).toContain('最后才是路灯')
    expect(await next.getByAltText(/待发布图片/).count()).toBe(2)
    await next.getByLabel('待发布视频').waitFor()

    // The note arrives, its answer doesn't; what is written then changes the note that is there.
    const lose = (route: Route) => route.fetch().then(() => route.abort('connectionreset'))
    await next.route('**/api/commands', lose, { times: 1 })
    const publish = next.locator('.note-composer [type=submit]')
    await publish.click()
    await next.getByText('网络连接中断，请检查网络后重试。').first().waitFor()
    // The words change between the two attempts, so sending the same command again would not be
    // enough: the note already there has to take the new text.
    await next.getByRole('textbox', { name: '正文' }).fill('最后才是路灯。')
    await publish.click()
    await next.getByRole('dialog', { name: title }).waitFor()
    const own = (kind: 'post' | 'draft') =>
      campus()
        .ofKind(kind)
        .filter(({ data }) => data.title === title)
    // One entry means that no second note was made; it holds the later text, both pictures and the
    // film.
    expect(own('post').map(({ data }) => [data.body, data.images.length, data.videoId !== null])).toEqual([
      ['最后才是路灯。', 2, true],
    ])
    expect(own('draft')).toEqual([])

    // An edit of its pictures that never arrived isn't taken for the note that stands there.
    await next.goto(`${origin}/v2/community?edit=${own('post')[0]!.id}`)
    await next.getByRole('button', { name: '移除第 1 张图片' }).click()
    await next.locator('.composer-state').getByText('草稿已保存').waitFor()
    // Aborted without a fetch, so unlike before the server never sees the command. Taking the old
    // note for the result would lose the removed picture and the new words.
    await next.route('**/api/commands', (route) => route.abort('connectionreset'), { times: 1 })
    await publish.click()
    await next.getByText('网络连接中断，请检查网络后重试。').first().waitFor()
    await next.getByRole('textbox', { name: '正文' }).fill('先是路灯。')
    await publish.click()
    await next.getByRole('dialog', { name: title }).waitFor()
    expect([own('post')[0]!.data.body, own('draft').length]).toEqual(['先是路灯。', 0])
  },
)

journey(
  'a note that the end of the session interrupts waits for its writer, and for nobody else',
  { account: 'lin-yushi', expected: /401/ },
  async ({ page, origin, steer, code }) => {
    const words = page.getByRole('textbox', { name: '正文' })
    // The session ends on the server first; the page notices when it tries to save, and that sends
    // it to the login.
    async function endSession() {
      await steer('account', { account: null })
      await page.getByRole('button', { name: '保存草稿' }).click()
      await page.waitForURL(/login/)
    }
    // The code is read only after the button counts down to the next one, which shows that the
    // request went through. The sign-in is done when the text field is back, so the login must
    // return to the composer.
    async function signIn(mail: string) {
      await page.getByRole('button', { name: '登录' }).click()
      await page.getByLabel('学校邮箱', { exact: true }).fill(mail)
      await page.getByRole('checkbox').check()
      await page.getByRole('button', { name: '获取验证码' }).click()
      await page.getByRole('button', { name: /后可重发/ }).waitFor()
      await page.getByLabel('验证码', { exact: true }).fill(code(mail))
      await page.getByLabel('验证码', { exact: true }).press('Enter')
      await words.waitFor()
    }

    await page.goto(`${origin}/v2/me?compose=1`)
    await page.locator('input[type=file][multiple]').setInputFiles(photos[0]!)
    await page.getByAltText('待发布图片 1').waitFor()
    await words.fill('钟楼先亮。')
    await endSession()
    await signIn('lin.yushi@stu.kolu.example')
    await expect.poll(() => words.inputValue()).toBe('钟楼先亮。')
    await page.getByAltText('待发布图片 1').waitFor()
    // Saved under the new session before the next words are typed, so the second interruption
    // starts from a stored draft.
    await page.locator('.composer-state').getByText('草稿已保存').waitFor()

    await words.fill('钟楼先亮，然后是图书馆。')
    await endSession()
    await signIn('xu.anran@stu.kolu.example')
    // The empty composer is awaited before it is read. Somebody else signing in on the same
    // browser must find neither the words nor the picture of the writer before.
    await page.locator('.composer-state').getByText('自动保存草稿').waitFor()
    expect([await words.inputValue(), await page.getByAltText(/待发布图片/).count()]).toEqual(['', 0])
  },
)

journey(
  'a refused note is appealed, approved by a reviewer and sent again',
  { account: 'lin-yushi', expected: /422/ },
  async ({ page, origin, become, backends }) => {
    const name = '谁在教学楼贴小广告'
    await page.goto(`${origin}/v2/me?compose=1`)
    await page.getByRole('textbox', { name: '标题' }).fill(name)
    await page.getByRole('textbox', { name: '正文' }).fill('“代写论文”的贴纸又来了，大家别信。')
    await page.locator('.note-composer').getByRole('button', { name: '发布笔记' }).click()
    await page
      .getByText(/内容命中社区屏蔽词，没有发布/)
      .first()
      .waitFor()

    // Switches the account and opens the submission by its title, on the writer's page as well as
    // the reviewer's. The entry it returns is looked up anew at each use, so it is of use only
    // until the next switch.
    const open = async (account: string, path: string) => {
      await become(account, path)
      const entry = page.getByRole('listitem').filter({ hasText: name })
      await entry.getByRole('button', { name: '查看投稿' }).click()
      return entry
    }
    const mine = await open('lin-yushi', '/v2/me?panel=submissions')
    await mine.getByLabel('投稿申诉说明').fill('这是提醒，不是广告。')
    await mine.getByRole('button', { name: '提交投稿申诉' }).click()
    await mine.getByText('申诉待复核').waitFor()

    const reviewed = await open('song-zhiwei', '/v2/admin/moderation?tool=submissions')
    await reviewed.getByText('申诉说明：这是提醒，不是广告。').waitFor()
    await reviewed.getByLabel('复核结论').selectOption('overturned')
    await reviewed.getByLabel('复核说明').fill('提醒同学的内容，可以公开。')
    await reviewed.getByRole('button', { name: '保存投稿复核' }).click()
    await reviewed.getByText('已获准重新提交').waitFor()

    const approved = await open('lin-yushi', '/v2/me?panel=submissions')
    await approved.getByRole('button', { name: '确认重新提交已复核原稿' }).click()
    await approved.getByText('已重新提交').waitFor()
    const notes = backends.current.campus.campus.ofKind('post').filter(({ data }) => data.title === name)
    // The refused attempt and the approved one together leave a single note. The backend is read
    // after the page has confirmed, since this check doesn't wait.
    expect(notes).toHaveLength(1)
  },
)
