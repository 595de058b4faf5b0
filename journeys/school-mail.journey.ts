/*
 * Operators work through activities that arrive by mail: they show them, edit them, correct them,
 * import them and publish their files. The journeys use the page like a person, and several also
 * reach into the running backend through `backends.current.campus` to play a colleague who is
 * faster. Most of them therefore turn on versions: a save based on an old one is refused, and the
 * page has to recover without losing what was typed. Results are read from the page or directly
 * from the stored data.
 */
import { fileURLToPath } from 'node:url'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const poster = fileURLToPath(new URL('../static/campus-life/note-02.jpg', import.meta.url))
const desk = '/v2/admin/mail-activities'

journey(
  'a mail with three activities, one of them over: the others are shown in a batch that a colleague disturbs',
  { account: 'he-qing', width: 1280, timeout: 120_000, expected: /409/ },
  async ({ page, origin, backends }) => {
    await page.goto(origin + desk)
    const list = page.getByRole('region', { name: '活动展示' })
    await list.getByRole('checkbox', { name: '选择活动：灯笼骨架工作坊' }).check()
    await list.getByRole('checkbox', { name: '选择活动：湖边放灯' }).check()
    await list.getByRole('checkbox', { name: '选择活动：冬季献血日' }).check()
    // The activity that is over isn't offered for showing at all, so the batch holds the other
    // three.
    expect(await list.getByText('木版年画体验').count()).toBe(0)
    await list.getByRole('button', { name: '批量开放展示' }).click()

    const { campus } = backends.current.campus
    // The change has no content, yet it counts as an update. Made after the selection and before
    // the confirmation, it leaves the page with an old version of one of the three, hence two
    // successes and one failure.
    campus.change(campus.find('mail-next-9', 'mail'), {})
    await page.getByRole('button', { name: '确认开放展示' }).click()
    await page.getByText('处理完成：成功 2 项，失败 1 项').waitFor()
    await page.getByText(/冬季献血日：内容已被更新/).waitFor()
    await list.getByRole('button', { name: /^已展示/ }).click()
    // The two that succeeded must now be found among the shown ones; the failure of the third
    // didn't undo them.
    for (const title of ['灯笼骨架工作坊', '湖边放灯']) {
      await list.getByRole('searchbox').fill(title)
      await list.getByRole('button', { name: title, exact: true }).waitFor()
    }
  },
)

journey(
  'an operator works down the list by keyboard; after a mouse the space bar only scrolls',
  { account: 'he-qing', width: 1280 },
  async ({ page, origin }) => {
    await page.goto(origin + desk)
    const switches = page.getByRole('switch')
    await switches.nth(5).waitFor()
    // `nth` is looked up anew at each use, and rows leave the list when they are switched on. The
    // label is kept now, because position 5 will belong to another row later.
    const next = await switches.nth(5).getAttribute('aria-label')
    await switches.nth(4).focus()
    await page.keyboard.press('Space')
    await page.getByRole('status').getByText('已展示', { exact: true }).waitFor()
    const following = page.getByRole('switch', { name: next!, exact: true })
    // Row 4 has left the list, and focus has moved on to the row that followed it, so an operator
    // can go on pressing Space.
    await expect.poll(() => isFocused(following), { timeout: 10_000 }).toBe(true)

    // Row 3 is also held by its name, since it disappears after the click. With rows 3 and 4 gone,
    // the next one is again the former row 5.
    const above = page.getByRole('switch', {
      name: (await switches.nth(3).getAttribute('aria-label'))!,
      exact: true,
    })
    await above.click()
    await above.waitFor({ state: 'detached' })
    await expect.poll(() => isFocused(following), { timeout: 10_000 }).toBe(true)
    // Focus is on a switch, yet after a mouse click Space must scroll the page and not flip that
    // switch. The position is taken just before the key to have something to compare with.
    const offset = await page.evaluate(() => scrollY)
    await page.keyboard.press('Space')
    await expect.poll(() => page.evaluate(() => scrollY)).toBeGreaterThan(offset)
  },
)

journey(
  'a bare end date survives an edit, and an edit that a colleague overtook keeps what was typed',
  { account: 'he-qing', width: 1280, timeout: 90_000, expected: /409/ },
  async ({ page, origin, backends }) => {
    const { campus } = backends.current.campus
    const mail = campus.find('mail-lake-sketches', 'mail')
    const { endAt } = mail.data.record.fields
    // Ten characters are a date without a time. The edit below must not turn it into a full
    // timestamp.
    expect(endAt).toHaveLength(10)

    await page.goto(`${origin}${desk}?view=records`)
    await page.getByRole('searchbox', { name: '搜索邮件或活动' }).fill('写生展')
    await page.getByRole('button', { name: /湖边写生展/ }).click()
    const drawer = page.getByRole('dialog')
    await drawer.getByRole('button', { name: '编辑' }).click()
    await drawer.getByLabel('活动地点').fill('湖心亭')
    // a look at the mail takes nothing away
    for (const name of ['邮件来源', '活动内容', '编辑', '保存']) {
      await drawer.getByRole('button', { name }).click()
    }
    await drawer.getByText('已保存').waitFor()
    // `mail` is the stored object itself, so its `data` is read again here, while `endAt` still
    // holds the value from before the edit.
    expect(mail.data.record.fields).toMatchObject({ location: '湖心亭', endAt })

    const edit = async (host: string) => {
      await drawer.getByRole('button', { name: '编辑' }).click()
      await drawer.getByLabel('主办方').fill(host)
    }
    const save = drawer.getByRole('button', { name: '保存' })
    await edit('美术协会与文学社')
    const { record } = mail.data
    // The colleague changes the place while the operator is typing a new host. As the two touch
    // different fields, both changes can survive in the end.
    campus.change(mail, { record: { ...record, fields: { ...record.fields, location: '北岸' } } })
    // What the page learns meanwhile changes nothing about the version that is being edited.
    const readAgain = async () => (await page.waitForResponse(/records\/mail-lake-sketches$/)).finished()
    // The wait starts before the event that causes the request; started afterwards, it could miss
    // a quick response. `finished()` then waits for the body too.
    const reading = readAgain()
    await page.evaluate(() => window.dispatchEvent(new Event('kolu:workspace-updated')))
    await reading
    await save.click()
    // The save still carries the version with which the edit began, so it is refused although the
    // page has read the newer one. The typed host stays in the field, and the stored one is
    // untouched.
    await drawer.getByText(/内容已被更新/).waitFor()
    expect(await drawer.getByLabel('主办方').inputValue()).toBe('美术协会与文学社')
    expect(mail.data.record.fields.host).toBe('美术协会')
    await expect
      .poll(async () => {
        // Saving is repeated until it goes through on the new version. The button may vanish
        // between the look and the click, so the click gets little time and its failure is
        // ignored; the stored fields decide.
        if (await save.isVisible()) await save.click({ timeout: 500 }).catch(() => {})
        return mail.data.record.fields
      })
      .toMatchObject({ host: '美术协会与文学社', location: '北岸' })

    await edit('美术协会')
    campus.change(mail, {})
    const fresh = readAgain()
    await save.click()
    // After the refusal the page reads the record again. Only when that has arrived does a
    // cancelled and reopened edit start from the new version, and one save is then enough.
    await fresh
    await drawer.getByRole('button', { name: '取消' }).click()
    await edit('美术协会')
    await save.click()
    await expect.poll(() => mail.data.record.fields.host).toBe('美术协会')
  },
)

journey(
  'a correction is tied to the activity that it corrects',
  { account: 'he-qing' },
  async ({ page, origin, backends }) => {
    await page.goto(`${origin}${desk}?view=records`)
    await page.getByRole('searchbox', { name: '搜索邮件或活动' }).fill('五号场')
    await page.getByRole('button', { name: /羽毛球/ }).click()
    await page.getByRole('button', { name: '邮件来源' }).click()
    await page.getByRole('button', { name: '关联更正原活动' }).click()
    const dialog = page.getByRole('dialog', { name: '核对更正邮件' })
    await dialog.getByLabel('选择原活动').selectOption('mail-badminton-freshers')
    await dialog.getByLabel('活动地点').fill('体育馆 五号场')
    await dialog.getByLabel('处理原因').fill('场地改了。')
    await dialog.getByLabel('我已核对来源和以上活动信息').check()
    await dialog.getByRole('button', { name: '确认提交' }).click()
    // The locator is looked up again while it waits, so this holds only when no dialog is left on
    // the page.
    await page.getByRole('dialog').first().waitFor({ state: 'detached' })
    const { campus } = backends.current.campus
    // Both sides are checked: the original activity has the new place, and the correcting mail is
    // marked as dealt with.
    expect(campus.find('badminton-freshers', 'activity').data.location).toBe('体育馆 五号场')
    expect(campus.find('mail-badminton-moved', 'mail').data.resolvedAs).toBe('revised')
  },
)

journey(
  'a pasted mail is known the second time, and a screenshot opens as a record',
  { account: 'he-qing', timeout: 90_000, expected: /409/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}${desk}?view=import`)
    await page.getByText('粘贴邮件内容').click()
    await page.getByLabel('邮件标识').fill('<night-walk@mail.kolu.example>')
    await page.getByLabel('发件人').fill('office@kolu.example')
    await page.getByLabel('邮件主题').fill('夜走澜湖')
    const paste = page.getByRole('button', { name: '导入活动' }).last()
    // The same button is pressed three times: without a text the form complains, with one the mail
    // is imported, and the unchanged identifier is then recognised.
    await paste.click()
    await page.getByText('请填写邮件编号、主题、发件人和正文。').waitFor()
    await page.getByLabel('邮件原文').fill('活动名称：夜走澜湖\n活动地点：东大门')
    await paste.click()
    await page.getByText('活动已导入，未结束的活动将自动展示。').waitFor()
    await paste.click()
    await page.getByText(/已经导入过/).waitFor()

    await page.getByLabel('上传截图').setInputFiles(poster)
    const drawer = page.getByRole('dialog')
    await drawer.getByText('活动已导入，未结束的活动将自动展示。').waitFor()
  },
)

journey(
  'a failed job is retried, and a student downloads a file that was published',
  { account: 'he-qing', width: 1280, expected: /409/ },
  async ({ page, origin, become }) => {
    await page.goto(`${origin}${desk}?view=worker`)
    await page.getByText('自动收信运行中').waitFor()
    await page.getByText(/最近处理记录/).click()
    await page.getByRole('button', { name: '重试此任务' }).click()
    await page.getByRole('button', { name: '重试请求已提交' }).waitFor()

    await page.getByRole('button', { name: /^邮件记录/ }).click()
    await page.getByRole('searchbox', { name: '搜索邮件或活动' }).fill('badminton-freshers')
    await page.getByRole('button', { name: /羽毛球新生赛/ }).click()
    await page.getByRole('button', { name: '图片与文件' }).click()
    const file = page.locator('.activity-file', { hasText: '工作人员联络表' })
    await file.getByRole('button', { name: '设为公开' }).click()
    const dialog = page.getByRole('dialog', { name: '附件公开设置' })
    await dialog.getByLabel('处理原因').fill('同学们需要这份安排。')
    await dialog.getByRole('checkbox').check()

    // Another operator was faster with the same: the next press doesn't take it back.
    const id = (await file.getByRole('link').getAttribute('href'))!.split('/').at(-1)
    const decision = { id, expectedVersion: 1, activityId: 'badminton-freshers', publish: true }
    const input = { ...decision, reason: '同学们在问。', confirmed: true }
    const command = { action: 'mail.file.review', input, requestId: crypto.randomUUID() }
    // `page.request` shares the cookies of the page, so the command runs in the operator's session
    // but past the open dialog, which knows nothing of it.
    expect((await page.request.post(`${origin}/api/commands`, { data: command })).ok()).toBe(true)
    await dialog.getByRole('button', { name: '确认公开' }).click()
    await dialog.getByText('保存未完成，请刷新附件后重试。').waitFor()
    // The first press failed on the old version. The second must leave the file public, which the
    // changed name of its button confirms.
    await dialog.getByRole('button', { name: '确认公开' }).click()
    await dialog.waitFor({ state: 'detached' })
    await file.getByRole('button', { name: '调整公开范围' }).waitFor()

    await become('lin-yushi', '/v2/activities/badminton-freshers')
    // The wait is set up before the click, because the download event may fire before the click
    // returns.
    const download = page.waitForEvent('download')
    await page.getByRole('link', { name: /工作人员联络表/ }).click()
    expect((await download).suggestedFilename()).toBe('工作人员联络表.txt')
  },
)

journey('a reviewer reads and changes nothing', { account: 'song-zhiwei' }, async ({ page, origin }) => {
  await page.goto(origin + desk)
  await page.getByText('当前账号没有运营职责，不能导入或修改活动。').waitFor()
  expect(await page.getByRole('switch').first().isDisabled()).toBe(true)
  // `count` doesn't wait. The notice and the switch found above make sure that the list is there,
  // so that zero means something.
  expect(await page.getByRole('checkbox').count()).toBe(0)
  await page.getByRole('button', { name: /^邮件记录/ }).click()
  await page.locator('.intake-records li button').first().click()
  const drawer = page.getByRole('dialog')
  await drawer.getByRole('button', { name: '图片与文件' }).click()
  expect(await drawer.getByRole('button', { name: '编辑' }).count()).toBe(0)
  expect(await drawer.getByText('更换封面').count()).toBe(0)
})
