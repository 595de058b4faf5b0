/*
 * Works through the tools of the moderation desk, each opened by its name in the address. The
 * journeys share one account, moment and window width, and find their material by a piece of its
 * text. Forms are filled in before they are saved, and the outcome is then read from the entry in
 * the list. The dataset journey crosses tools: it freezes a dataset, corrects a label among the
 * review records, and comes back to find the dataset no longer available for download.
 */
import { readFileSync } from 'node:fs'
import { expect } from 'vitest'
import { journey } from './browser'

const now = '2026-10-12T04:00:00Z'
const desk = '/v2/admin/moderation?tool='
const situation = { account: 'gu-chen', now, width: 1280 }

journey(
  "a model's evidence is found in the text and framed in the picture",
  situation,
  async ({ page, origin }) => {
    await page.goto(`${origin}${desk}jobs`)
    const job = page.getByRole('listitem').filter({ hasText: '周末做月饼' })
    // Some entry has to be there before the job is counted; on a list still empty the count would
    // be zero and the journey would turn the page for nothing.
    await page.getByRole('listitem').filter({ hasText: '内容版本' }).first().waitFor()
    if ((await job.count()) === 0) await page.getByRole('button', { name: '下一页任务' }).click()
    await job.getByRole('button').click()
    await page.getByRole('button', { name: '定位证据 2' }).click()
    expect(await page.getByLabel('被分析原稿').locator('mark').textContent()).toBe('材料费每人十二块')
    // Evidence 3 must offer no way to locate it, while 2 marks its exact words and 4 leads to the
    // picture.
    expect(await page.getByRole('button', { name: '定位证据 3' }).count()).toBe(0)
    await page.getByRole('button', { name: '查看图片证据 4' }).click()
    const picture = page.getByAltText('证据 4 对应原稿图片')
    await picture.waitFor()
    const frame = await page.locator('.mod-evidence figure i').boundingBox()
    const whole = await picture.boundingBox()
    // Compared as a share of the picture's width, so it holds at any display size. One digit
    // allows a difference below 0.05: 0.32 would pass, 0.42 would not.
    expect(frame!.width / whole!.width).toBeCloseTo(0.36, 1)
  },
)

journey(
  'two tickets are read beside each other, and become one group',
  situation,
  async ({ page, origin }) => {
    await page.goto(`${origin}${desk}similarity`)
    const almost = page.getByRole('listitem').filter({ hasText: '周五音乐会，出票一张' })
    // More than one entry may contain these words, and ticking a box needs a single match, hence
    // first.
    const ticket = page.getByRole('listitem').filter({ hasText: '出一张周五校内音乐会的票' }).first()
    await almost.getByRole('checkbox').check()
    await ticket.getByRole('checkbox').check()
    await page.getByRole('button', { name: '打开两份内容核对' }).click()
    await page.getByLabel('第一份原文证据').fill('5 排 12 座')
    await page.getByLabel('第二份原文证据').fill('5 排 12 座')
    await page.getByRole('radio', { name: '重复信息' }).click()
    await page.getByLabel('人工核对说明').fill('同一个座位。')
    await page.getByLabel('已查看两份内容的全部媒体').check()
    await page.getByRole('button', { name: '保存成对核对' }).click()
    // Saving clears the selection, and this waits until it has. Otherwise the boxes could still be
    // ticked, checking them again would do nothing, and the selection would vanish afterwards.
    await page.getByText('已选择 2 条').waitFor({ state: 'detached' })

    await almost.getByRole('checkbox').check()
    await ticket.getByRole('checkbox').check()
    await page.getByLabel('分组调整说明').fill('同一张票。')
    await page.getByRole('button', { name: '将所选记录并为新组' }).click()
    await almost.getByText('原提交日同组 2 条').waitFor()
  },
)

journey(
  'a sample is verified by the same words, selected in both texts',
  situation,
  async ({ page, origin }) => {
    await page.goto(`${origin}${desk}samples`)
    const sample = page.getByRole('listitem').filter({ hasText: '那个谁别再来实验室了' })
    await sample.getByRole('button').click()
    // The range runs from 10 up to but not including 16, so six characters are selected in each
    // text. Verification rests on both selections being the same words.
    for (const text of ['原始正文', '脱敏正文']) {
      // as by the handles on a touch screen: without mouse or keys
      await page.getByLabel(text).evaluate((area: HTMLTextAreaElement) => area.setSelectionRange(10, 16))
    }
    await page.getByLabel('核验后的简洁理由').fill('针对个人。')
    await page.getByLabel('已核对脱敏').check()
    await page.getByLabel('内部核验说明').fill('已核对。')
    await page.getByRole('button', { name: '保存样本核验' }).click()
    await sample.getByText('已核验').waitFor()
  },
)

journey(
  'a dataset is frozen and handed out; a corrected label spoils it, and it is withdrawn',
  situation,
  async ({ page, origin }) => {
    await page.goto(`${origin}${desk}datasets`)
    await page.getByLabel('数据集名称').fill('签到样本')
    await page.getByLabel('规则版本参考').fill('2026-11')
    await page.getByRole('checkbox', { name: /讲座签到/ }).check()
    const freeze = page.getByRole('button', { name: '冻结内部复核清单' })
    // Name, version and record are given, yet freezing stays locked until the separation into
    // groups is confirmed as well.
    expect(await freeze.isDisabled()).toBe(true)
    await page.getByLabel('已人工核对系列、事件和近似改写的分组隔离').press('Space')
    await freeze.click()
    const dataset = page.getByRole('listitem').filter({ hasText: '签到样本' })
    await dataset.getByRole('button').click()
    // Listens before the click, as the download may begin at once.
    const download = page.waitForEvent('download')
    await page.getByRole('button', { name: '下载内部复核包' }).click()
    expect(readFileSync(await (await download).path(), 'utf8')).toContain('有偿帮忙扫码签到')

    await page.getByRole('button', { name: '审核记录与导出' }).click()
    // This record's label went into the dataset above. Correcting it raises the label to version
    // 2, while the dataset was frozen with the earlier one.
    const record = page.getByRole('listitem').filter({ hasText: '侵权与学术违规交易 · 内容违反社区规则' })
    await record.getByRole('button', { name: '修订标签与原因' }).click()
    await page.getByLabel('修订说明').fill('补充事实。')
    await page.getByRole('button', { name: '保存修订' }).click()
    await record.getByText('标签版本 2').waitFor()

    await page.getByRole('button', { name: '冻结数据集' }).click()
    // The locator is looked up anew, so it still finds the entry after the change of tools. The
    // dataset stays listed but can't be downloaded, and withdrawing it asks for a reason.
    await dataset.getByRole('button').click()
    await page.getByText('当前不能下载').waitFor()
    await page.getByLabel('撤回说明').fill('标签已修订。')
    await page.getByRole('button', { name: '撤回数据集' }).click()
    await dataset.getByText('已撤回').waitFor()
  },
)
