/*
 * Follows alumni matters between two accounts that take turns at one browser through `become`. In
 * the first journey an applicant and a reviewer alternate until the application is approved. In
 * the second an alumna or alumnus confirms an hour, and another account then sees it as taken,
 * follows, and asks for a talk. Page state doesn't outlive a change of account, so what is seen
 * afterwards comes from the backend.
 */
import { readFileSync } from 'node:fs'
import { expect } from 'vitest'
import { journey } from './browser'

/**
 * Found relative to this module, whatever folder the tests are started from.
 */
const diploma = readFileSync(new URL('../backends/campus/seed/diploma.jpg', import.meta.url))

journey(
  'an application is refused, sent again and approved',
  { account: 'lin-yushi' },
  async ({ page, origin, become }) => {
    // Expects the management page with its other fields filled in. It waits for the file's name
    // before sending, so that the application doesn't leave without its picture.
    async function apply() {
      await page.getByLabel('上传证明材料').setInputFiles({
        name: 'diploma.final.jpg',
        mimeType: 'image/jpeg',
        buffer: diploma,
      })
      await page.getByText('diploma.final.jpg').waitFor()
      await page.getByRole('button', { name: '提交校友认证' }).click()
      await page.getByText('认证申请已提交，等待管理员审核。').waitFor()
    }
    // Signs in as the reviewer and returns as the applicant, so `apply` can follow directly. The
    // reason also picks the heading to wait for: with '证书看不清' it is 未通过, with the empty default
    // 已通过.
    async function review(button: string, reason = '') {
      await become('song-zhiwei', '/v2/admin/verifications')
      await page.getByRole('button', { name: /林雨时/ }).click()
      await page.getByLabel(/审核原因/).fill(reason)
      await page.getByRole('button', { name: button }).click()
      await page.getByRole('heading', { name: reason ? /未通过/ : /已通过/ }).waitFor()
      await become('lin-yushi', '/v2/alumni?view=manage')
    }

    await page.goto(`${origin}/v2/alumni?view=manage`)
    const entries = {
      原专业: '信息工程',
      毕业年份: '2024',
      所在城市: '杭州',
      当前升学或职业经历: '读研',
      愿意分享的话题: '选课',
    }
    for (const [label, words] of Object.entries(entries)) await page.getByLabel(label).fill(words)
    await page.getByLabel('毕业身份核验说明').fill('毕业证书')
    // One byte above the limit: 5 × 1,048,576 + 1 = 5,242,881. The refused picture must not stand
    // in the way of the proper one that `apply` chooses next.
    const large = { name: 'large.png', mimeType: 'image/png', buffer: Buffer.alloc(5 * 2 ** 20 + 1) }
    await page.getByLabel('上传证明材料').setInputFiles(large)
    await page.getByText('请选择不超过5MB的JPG、PNG或WebP证明图片。').waitFor()
    await apply()
    await review('驳回校友认证', '证书看不清')
    await page.getByText('审核说明：证书看不清').waitFor()
    await apply()
    await review('通过校友认证')
    await page.getByRole('heading', { name: '我的交流时段' }).waitFor()
  },
)

journey(
  'an hour that two ask for is confirmed for one; a follow does what it says after a lost answer',
  { account: 'shen-zhiyuan', expected: /ERR_FAILED/ },
  async ({ page, origin, become }) => {
    await page.goto(`${origin}/v2/alumni?view=manage`)
    const request = page.getByRole('listitem').filter({ hasText: '第一份工作该从哪里找起' })
    await request.getByRole('button', { name: '确认预约' }).click()
    await request.getByText('已确认').waitFor()
    // Nobody touches this second request; confirming the first has to change it.
    const other = page.getByRole('listitem').filter({ hasText: '去设计院还是去监测站' })
    await other.getByText('时段已被预约').waitFor()
    await become('lin-yushi', '/v2/alumni?person=alumni-shen-zhiyuan')
    await page.getByRole('heading', { name: '沈知远' }).waitFor()
    expect(await page.getByRole('button', { name: '已被预约' }).count()).toBe(2)

    // The command reaches the server, and only then is the connection cut for the page. It holds
    // for one call, so later presses get their answers.
    await page.route('**/api/commands', (route) => route.fetch().then(() => route.abort()), { times: 1 })
    await page.getByRole('button', { name: '取消关注' }).click()
    await page.getByText('网络连接中断，请检查网络后重试。').waitFor()
    // After this event the button has to offer 关注校友, because the lost unfollowing did take place.
    await page.evaluate(() => dispatchEvent(new Event('kolu:workspace-updated')))
    // A click waits for a button of that name, so the loop also checks that the label turns
    // between presses. It ends with the person followed.
    for (const name of ['关注校友', '取消关注', '关注校友']) await page.getByRole('button', { name }).click()
    await page.getByRole('button', { name: '取消关注' }).waitFor()

    // The button in the corner, away while somebody writes, doesn't come back beneath their finger.
    const ask = page.getByRole('button', { name: '申请交流' })
    // Measured before anything is typed, since the button is away during writing and would have no
    // box.
    const corner = (await page.getByRole('button', { name: '我的课表' }).boundingBox())!
    await page.getByLabel('交流主题与问题').fill('雨水去哪里？')
    // Brings the asking button to the corner's height: with its top at 900 and the corner at 700,
    // the page scrolls by 200.
    await ask.evaluate((button, y) => scrollBy(0, button.getBoundingClientRect().y - y), corner.y)
    // A bare mouse press hits whatever lies at that point. A locator's click would scroll and wait
    // by itself and so hide a button that gets in between.
    await page.mouse.click(corner.x + 10, corner.y + 20)
    await page.getByRole('button', { name: '等待校友确认' }).waitFor()
  },
)
