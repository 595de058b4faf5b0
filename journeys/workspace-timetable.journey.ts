/*
 * Sets delays in the backend to make the reading of a photo overlap with other changes to the same
 * profile. Three cases follow on one page: the reading is cancelled, the timetable changes before
 * it ends, and another command is still running when it ends. Each delay is set before the request
 * it is meant to hold.
 */
import type { Page } from 'playwright-core'
import { journey } from './browser'

const photo = { name: '课表.png', mimeType: 'image/png', buffer: Buffer.from('a photo') }
const reading = '/api/timetable/recognize'
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const choose = (page: Page) => page.getByLabel('上传课表照片').setInputFiles(photo)

journey(
  'lessons of a photo wait for the command that is running; a timetable that changed meanwhile stays',
  { account: 'lin-yushi', now: '2026-10-12T10:00:00+08:00', width: 1280, expected: /409/ },
  async ({ page, origin, steer }) => {
    const lesson = (name: string) => page.getByRole('heading', { name })
    await page.goto(`${origin}/workspace/profile`)
    await lesson('我的课表').waitFor()

    await steer('faults', { path: reading, delay: 60_000 })
    await choose(page)
    await press(page, '取消识别')
    await page.getByText('识别已取消或超时，原课表保留。').waitFor()

    // Somebody corrects a lesson while a photo is read.
    await steer('faults', { path: reading, delay: 2500 })
    await choose(page)
    await page.getByRole('button', { name: '修正' }).first().click()
    await page.getByLabel('课程名').fill('湖泊学')
    await press(page, '确认提交')
    await page.getByText('课表已被更新，请重新核对后再导入。').waitFor()
    await lesson('湖泊学').waitFor()

    await steer('faults', { path: reading, delay: 1000 })
    await choose(page)
    await press(page, '修改昵称和头像')
    await page.getByLabel('昵称').fill('雨')
    // The reading takes about one second and the command three. The lessons are therefore ready
    // first and have to wait in the saving state, and afterwards both the new lesson and the new
    // nickname must be there.
    await steer('faults', { path: '/api/commands', delay: 3000 })
    await press(page, '确认提交')
    await page.getByText('识别完成，正在保存…').waitFor()
    await lesson('大学物理').waitFor()
    await lesson('雨').waitFor()
    await page.getByText('已保存到本地服务。').waitFor()
  },
)
