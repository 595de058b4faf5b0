/*
 * Checks that settings survive unusual input and reach the places that depend on them: sidebar
 * order, timetable courses, privacy in the number search, and the timetable shortcut. Changes are
 * made through the page and then confirmed in the backend's store, in a second window, through the
 * search API or by the shortcut's disappearance. Several steps also check where the keyboard focus
 * lands, because a control that was just used may be gone afterwards.
 */
import { expect } from 'vitest'
import { isFocused, journey, settle } from './browser'

journey(
  'a student arranges the sidebar by pen and keyboard',
  { account: 'lin-yushi' },
  async ({ page, origin, backends }) => {
    await page.goto(`${origin}/v2/settings?section=campus`)
    await page.getByRole('button', { name: /自定义侧栏/ }).click()
    const dialog = page.getByRole('dialog', { name: '侧栏设置' })
    const rows = dialog.getByRole('list', { name: '侧栏显示顺序' }).getByRole('listitem')
    // The exact match matters: '校园社区' is also part of '隐藏校园社区', and a loose match could find both
    // buttons.
    const button = (name: string) => dialog.getByRole('button', { name, exact: true })
    // Focuses the button and uses the Enter key, so that the later focus checks describe what a
    // keyboard user meets.
    const press = async (name: string) => {
      await button(name).focus()
      await page.keyboard.press('Enter')
    }

    // A pen trembles: it has moved far before the row is picked up.
    const handle = dialog.locator('[data-sidebar-id=campus] .sidebar-handle')
    await handle.waitFor()
    // The positions are measured once and used for the whole drag, so the layout has to be at rest
    // first.
    await settle(page)
    const from = (await handle.boundingBox())!
    const to = (await rows.first().boundingBox())!
    // Sends pointer events by hand, because Playwright's mouse would report itself as a mouse. The
    // events go to the handle throughout, with one pointer id and a fixed x, so only the height
    // changes.
    const pen = (type: string, clientY: number) =>
      handle.dispatchEvent(type, {
        pointerType: 'pen',
        pointerId: 1,
        isPrimary: true,
        button: 0,
        clientX: from.x + 10,
        clientY,
      })
    await pen('pointerdown', from.y + 10)
    // A single jump of 20 px from the pressed point, with no small moves before it, must be enough
    // to pick the row up.
    await pen('pointermove', from.y + 30)
    await page.locator('.sidebar-ghost').waitFor()
    await pen('pointermove', to.y + 10)
    await pen('pointerup', to.y + 10)
    await expect.poll(() => rows.first().textContent()).toBe('校园')

    // Puts 首页 back above 校园. At the top it can't go further up, so the focus is expected on its
    // button for moving down.
    await press('上移首页')
    expect(await isFocused(button('下移首页'))).toBe(true)
    await press('隐藏校园社区')
    // The hidden row is gone, and the focus is expected on the last button of the sixth row.
    expect(await isFocused(rows.nth(5).getByRole('button').last())).toBe(true)
    // The plain name brings the hidden entry back. It returns at the end, which is why 'community'
    // closes the stored order below.
    await press('校园社区')
    expect(await isFocused(dialog.locator('.sidebar-more > button').first())).toBe(true)
    await button('保存侧栏').click()
    await dialog.waitFor({ state: 'detached' })
    const stored = backends.current.campus.campus.ofKind('preferences')
    const { sidebarItems } = stored.find(({ ownerId }) => ownerId === 'lin-yushi')!.data
    // String() joins the array with commas, so one comparison covers both the entries and their
    // order.
    expect(String(sidebarItems)).toBe(
      'home,campus,discover,conversations,me,partners,alumni,explore,ai,community',
    )
  },
)

journey(
  'courses that are chosen in two windows are all kept',
  { account: 'lin-yushi' },
  async ({ page, origin }) => {
    // A page of the same context shares the cookies, so the second window is signed in as the same
    // student.
    const other = await page.context().newPage()
    const courses = (window: typeof page) =>
      window.getByRole('region', { name: '每日安排的课程' }).getByRole('checkbox')
    // Both windows load before either one changes anything, so the second starts from a state
    // without the first one's choice.
    for (const window of [page, other]) {
      await window.goto(`${origin}/v2/settings?section=campus`)
      await courses(window).nth(1).waitFor()
    }
    for (const [index, window] of [page, other].entries()) {
      await courses(window).nth(index).click()
      await window.getByText('选择后自动保存').waitFor()
    }
    // A click toggles a box, and both must end up clear. Box 0 was clicked only in the first
    // window, so seeing it clear in the second shows that the later save kept the earlier one.
    for (const index of [0, 1]) expect(await courses(other).nth(index).isChecked()).toBe(false)
  },
)

journey(
  'a student hides picture and school from those who search by number',
  { account: 'lin-yushi' },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/v2/settings?section=privacy`)
    await page.getByRole('switch', { name: '展示资料预览' }).click()
    await page.getByText('设置已保存').waitFor()
    await steer('account', { account: 'xu-anran' })
    // page.request uses the cookies of the browser context, so the question is asked within the
    // page's own session. The exact comparison below fails if a picture or school is still in the
    // answer.
    const answer = await page.request.get(`${origin}/api/students/search?number=2024130217`)
    expect(await answer.json()).toEqual({ students: [{ id: 'lin-yushi', name: '林雨时', nickname: '雨时' }] })
  },
)

for (const width of [390, 1280]) {
  journey(
    `the timetable opens over a chat and shows a lesson, ${width} px wide`,
    { account: 'lin-yushi', width },
    async ({ page, origin }) => {
      await page.goto(`${origin}/v2/messages?person=shen-qinghe`)
      const shortcut = page.getByRole('button', { name: '我的课表' })
      const words = page.locator('.talk-write').getByRole('textbox')
      await words.fill('等我看看课表')
      // A trial click checks that the button can be reached and is not covered, but sends nothing.
      await page.getByRole('button', { name: '发送私信' }).click({ trial: true })
      await words.blur() // a phone's keyboard leaves no room for the button
      await shortcut.click()
      const timetable = page.getByRole('dialog', { name: '我的课表' })
      await timetable.getByText('全部课程').click()
      const entry = timetable.locator('.tt-entry').first()
      await entry.click()
      // The lesson opens over the timetable, so two dialogs exist and the last one is meant.
      const lesson = page.getByRole('dialog').last()
      await lesson.getByLabel('课程名称').click()
      await page.keyboard.press('Escape')
      // Waits for the field and not for the dialog: once the lesson is closed, last() would find
      // the timetable, which is still open.
      await lesson.getByLabel('课程名称').waitFor({ state: 'detached' })
      expect(await isFocused(entry)).toBe(true)
      await page.keyboard.press('Escape')
      await timetable.waitFor({ state: 'detached' })
      expect(await isFocused(shortcut)).toBe(true)

      await page.goto(`${origin}/v2/settings?section=campus`)
      await shortcut.waitFor()
      await page.getByRole('switch', { name: '课表快捷入口' }).click()
      await shortcut.waitFor({ state: 'detached' })
    },
  )
}
