/*
 * Drives a student's own page through a profile edit, the life of an appointment and a request for
 * club membership. The first two journeys also write to the backend's store while a form is open,
 * standing in for a second window, and then check that neither side's change is lost. What the
 * browser shows is compared with the stored records, which are read afresh through small lookup
 * functions. The third journey looks only at the page.
 */
import sharp from 'sharp'
import { expect } from 'vitest'
import { journey } from './browser'

const student = { account: 'lin-yushi' }

journey('a cover, then a name: both are kept', student, async ({ page, origin, backends }) => {
  const { campus } = backends.current.campus
  // A function rather than a value, so that the record is looked up again at the time of the check
  // and not held from before the save.
  const profile = () => campus.ofKind('profile').find(({ ownerId }) => ownerId === 'lin-yushi')!.data
  await page.goto(`${origin}/v2/me`)
  // Waits for a digit inside the link, so the number of teams must have arrived before the journey
  // moves on.
  await page
    .getByRole('link', { name: /参与队伍/ })
    .getByText(/\d/)
    .waitFor()
  await page.getByRole('link', { name: '编辑资料' }).click()
  // The spaces at both ends are deliberate input: the stored nickname is expected without them.
  await page.getByLabel('对外昵称').fill('  湖边的雨时  ')
  // Meanwhile another window has chosen a cover.
  campus.change(campus.ofKind('profile').find(({ ownerId }) => ownerId === 'lin-yushi')!, {
    cover: 'flowers',
  })
  // The form was opened before the cover changed. A save that sent back the whole profile as it
  // was then would undo 'flowers'.
  await page.getByRole('button', { name: '保存', exact: true }).click()
  await page.getByRole('heading', { name: '湖边的雨时' }).waitFor()
  expect(profile()).toMatchObject({ nickname: '湖边的雨时', cover: 'flowers' })
  await page.locator('.own-top h1[data-cover-tone]').waitFor()
})

journey(
  'an appointment is made, changed in two windows, and deleted',
  { ...student, expected: /40[09]/ },
  async ({ page, origin, backends }) => {
    const { campus } = backends.current.campus
    await page.goto(`${origin}/v2/me?tab=events`)
    await page.getByRole('button', { name: '新增日程' }).click()
    // A locator is resolved at each use, so this one name also serves the dialogs that are opened
    // later.
    const editor = page.getByRole('dialog')
    await editor.getByLabel('标题').fill('修刹车')
    await editor.getByLabel('开始时间（北京时间）').fill('2099-01-02T10:00')
    // One hour before the start, so the form has to refuse it and stay open with its message.
    await editor.getByLabel('结束时间（北京时间）').fill('2099-01-02T09:00')
    await editor.getByRole('button', { name: '保存日程' }).click()
    await editor.getByText('结束时间需要晚于开始时间。').waitFor()
    await page.keyboard.press('Escape')
    await page.getByText('结束时间需要晚于开始时间。').waitFor({ state: 'detached' })

    await page.getByRole('button', { name: '新增日程' }).click()
    await editor.getByLabel('标题').fill('修刹车')
    await editor.getByLabel('开始时间（北京时间）').fill('2099-01-02T10:00')
    await editor.getByLabel('结束时间（北京时间）').fill('2099-01-02T11:00')
    await editor.getByRole('button', { name: '保存日程' }).click()
    await editor.waitFor({ state: 'detached' })

    // Matches by the beginning of the title, which '修刹车' and '修刹车和车铃' share, so the same lookup
    // works before and after the renaming.
    const plan = () => campus.ofKind('personalSchedule').find(({ data }) => data.title.startsWith('修刹车'))!
    expect(plan().data.startAt).toBe('2099-01-02T10:00:00+08:00')
    await page.getByRole('button', { name: '编辑：修刹车' }).click()
    // Changes the stored appointment behind the open editor. The save that follows is therefore
    // based on an outdated copy and must first end in an alert.
    campus.change(plan(), { location: '北门' })
    await editor.getByLabel('标题').fill('修刹车和车铃')
    await editor.getByRole('button', { name: '保存日程' }).click()
    await editor.getByRole('alert').waitFor()
    // Presses save again until the new title is stored. The button may vanish or be blocked
    // between the check and the click, so a failed click is swallowed and the next round tries
    // again.
    await expect
      .poll(async () => {
        const press = editor.getByRole('button', { name: '保存日程' })
        if (await press.isVisible()) await press.click({ timeout: 500 }).catch(() => {})
        return plan().data.title
      })
      .toBe('修刹车和车铃')
    await editor.waitFor({ state: 'detached' })
    // The place came from the other window and the title from this one; both must be in the
    // record.
    expect(plan().data.location).toBe('北门')
    await page.getByRole('button', { name: '删除：修刹车和车铃' }).click()
    await page.getByRole('button', { name: '确认删除' }).click()
    await page.getByRole('button', { name: '删除：修刹车和车铃' }).waitFor({ state: 'detached' })
    // Deleting keeps the record and marks it, which is why the lookup still finds it here.
    expect(plan().data.status).toBe('deleted')
  },
)

journey('a club membership is applied for with a picture', student, async ({ page, origin }) => {
  await page.goto(`${origin}/v2/me?tab=verification`)
  await page.getByRole('button', { name: '提交认证申请' }).click()
  const form = page.getByRole('dialog')
  await form.getByLabel('社团名称').fill('古琴社')
  await form.getByLabel('申请说明').fill('周三晚负责琴房值班')
  const send = form.getByRole('button', { name: '提交社团成员认证' })
  // Both text fields are filled at this point, so it is the absent picture that keeps the button
  // disabled.
  expect(await send.isDisabled()).toBe(true)
  const picture = await sharp({ create: { width: 80, height: 60, channels: 3, background: 'teal' } })
    .png()
    .toBuffer()
  await form
    .locator('input[type=file]')
    .setInputFiles({ name: '证明.png', mimeType: 'image/png', buffer: picture })
  await send.click()
  await form.waitFor({ state: 'detached' })
  await expect.poll(() => page.getByText('审核中').count()).toBe(2)
})
