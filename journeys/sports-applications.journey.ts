/*
 * Plays a student applying for exemption from the 800 m run, up to the school's approval, and a
 * second visit where bad files, too many files and a full device get in the way. The page is
 * worked as a student would, while `steer` cuts answers and makes the school's decisions. What the
 * server really holds is read straight from `backends`, so the page's words and the server's state
 * are checked apart. Each journey is one long chain: later steps count on the drafts and files
 * that earlier ones left behind. Fixed waits of 300 ms stand before several reloads and
 * departures, as what was just typed must be stored by then.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { applicationsOf } from '../backends/sports/applications'
import { mediaOf } from '../backends/sports/media'
import { twoPagePdf } from '../backends/sports/pdf'
import { schoolOf } from '../backends/sports/school'
import { isFocused, journey } from './browser'
import { photo, take } from './sports-files'
import { signedIn } from './sports-student'

const lin = 'l260104201@stu.kolu.example'
/** A student without a running exercise is answered with 404; cut lines and what the client says of them. */
const cut = /40[149] \(|ERR_|KOLU_WEB_CLIENT_ERROR/
/** The browser itself asks again when a line is cut. */
const lostAnswer = { drop: true, times: 30 }

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const documents = (page: Page) => page.locator('.doc-list > li')
const reason = (page: Page) => page.locator('#exemption-reason')
const send = (page: Page) => page.locator('[data-action="exemption.submit"]')
const sent = (page: Page) => page.getByText('申请已提交，可在“我的申请”查看审核进度。')
const tab = (page: Page, name: string) => page.getByRole('radio', { name, exact: true }).click()

/**
 * Works from anywhere the tab bar is shown, also right after a reload. It ends at the heading and
 * picks neither of the two tabs, so callers that need the form choose it themselves.
 */
async function openApplications(page: Page) {
  await page.getByRole('tab', { name: '我的', exact: true }).click()
  await page.locator('[data-action="profile.openExemption"]').click()
  await page.getByRole('heading', { name: '体育免测与免打卡申请' }).waitFor()
}

/** Leaves by the page's own button, and opens the form again. */
async function leaveAndReturn(page: Page) {
  await page.locator('[data-action="exemption.back"]').click()
  await openApplications(page)
  await tab(page, '提交申请')
}

type Backends = Parameters<Parameters<typeof journey>[2]>[0]['backends']

/**
 * Reads the server's own list afresh at each call. Applications of other types are left out, so
 * the team draft can't disturb the counts below.
 */
const runs = ({ current }: Backends) =>
  [...applicationsOf(current.sports.sports).exemptions.values()].filter(
    ({ applicationSubtype }) => applicationSubtype === 'RUN_800M',
  )

/** The server does what it is asked, but nobody hears of it. */
async function sendWithLostAnswer(
  page: Page,
  backends: Backends,
  steer: Steer,
  method: string,
  path: string,
) {
  // The fault has to be in place before the click. It covers 30 requests, because a single lost
  // answer would be made good by the browser's repeat and the client would never see a failure.
  await steer('faults', { method, path, ...lostAnswer })
  await send(page).click()
  // The button can be pressed again and the error is shown before the faults are cleared. Clearing
  // earlier could let a late repeat through, and the send would succeed after all; not clearing
  // would cut the next plain send too.
  await page.locator('[data-action="exemption.submit"]:enabled').waitFor()
  await page.locator('.user-facing-error-panel').waitFor()
  backends.faults.clear()
}
type Steer = (what: string, body?: object) => Promise<void>

journey(
  'an exemption outlives a closed page and lost answers, is returned, supplemented and approved',
  { expected: cut },
  async ({ page, origin, steer, backends }) => {
    await signedIn(page, origin, lin)
    await openApplications(page)
    await tab(page, '提交申请')
    await page.locator('[data-value="team"]').click()
    await expect.poll(() => reason(page).inputValue()).not.toBe('') // its draft
    await page.locator('[data-value="800m"]').click()
    // The form holds one text per type: team comes with a draft, 800m has none yet and must not
    // inherit the other's words.
    await expect.poll(() => reason(page).inputValue()).toBe('')
    // Blanks alone count as no reason. The refusal also moves the focus into the field, and the
    // message goes away once there are real words.
    await reason(page).fill('   ')
    await send(page).click()
    await page.getByText('请填写申请理由或补充说明').waitFor()
    expect(await isFocused(reason(page))).toBe(true)
    await reason(page).fill('膝盖手术后恢复中')
    await page.getByText('请填写申请理由或补充说明').waitFor({ state: 'detached' })
    await page.locator('[data-value="team"]').click() // with a draft that has words of its own
    await page.locator('[data-value="800m"]').click()
    expect(await reason(page).inputValue()).toBe('膝盖手术后恢复中')

    // This is a bare file header of 24 bytes with no picture behind it, so it can't be converted.
    // It must leave no entry behind: the list checked after the reload has two files, not three.
    await take(page, '拍照', 'IMG_0001.HEIC', Buffer.from('\0\0\0\x18ftypheic\0\0\0\0mif1heic', 'latin1'))
    await page.getByText('此图片格式无法在当前设备转换').waitFor()
    // The name has no ending here, and the PDF's is in capitals. Both come back tidied below, as
    // `IMG_0002.jpg` and `诊断证明.pdf`.
    await take(page, '拍照', 'IMG_0002', await photo('teal'))
    await take(page, '选择照片或 PDF', '诊断证明.PDF', twoPagePdf([['诊断证明'], ['附页']]))
    await documents(page).nth(1).waitFor()
    await page.waitForTimeout(300) // the device writes the bytes down
    // An older draft is opened, thrown away and begun anew: the unsent application waits.
    await tab(page, '我的申请')
    await page.locator('.application-card', { hasText: '草稿' }).click()
    await button(page, '删除草稿').click()
    await page.getByText('本机草稿已删除').waitFor()
    await reason(page).fill('别的')
    // Without this pause the reload could overtake the storing of the new text, which is looked
    // for again further down.
    await page.waitForTimeout(300)
    await page.reload()
    await openApplications(page)
    await tab(page, '提交申请')
    // Two drafts are stored by now. The form comes back with the 800m one and both its files,
    // although the team text was typed last.
    await page.getByText('已恢复本机草稿').waitFor()
    expect(await reason(page).inputValue()).toBe('膝盖手术后恢复中')
    expect(await documents(page).locator('b').allTextContents()).toEqual(['IMG_0002.jpg', '诊断证明.pdf'])
    // Even when it is of the same type by now, the draft keeps what was written on it.
    await page.locator('[data-value="team"]').click()
    await leaveAndReturn(page)
    await tab(page, '我的申请')
    await page.locator('.application-card', { hasText: '草稿' }).click()
    await expect.poll(() => reason(page).inputValue()).toBe('别的')
    await leaveAndReturn(page)
    await page.locator('[data-value="800m"]').click()

    // The second entry is the PDF of two pages. Going back in the browser must close the preview
    // alone and leave the form with its text standing.
    await documents(page).nth(1).locator('.doc-open').click()
    await page.getByText('1 / 2').waitFor()
    await button(page, '下一页').click()
    await page.getByText('2 / 2').waitFor()
    await page.goBack()
    await page.locator('.material-preview').waitFor({ state: 'detached' })
    expect(await reason(page).inputValue()).toBe('膝盖手术后恢复中')

    const applications = '/api/v1/exemption-applications'
    await take(page, '拍照', '错拍.jpg', await photo('coral'))
    await documents(page).nth(2).waitFor()
    // The first cut falls on a POST, the next on a PATCH. The server has carried out what it was
    // asked, so the client must go on with the application that exists there instead of making
    // another.
    await sendWithLostAnswer(page, backends, steer, 'POST', applications)
    await sendWithLostAnswer(page, backends, steer, 'PATCH', applications)
    // The server has the wrong photo by now.
    await button(page, '移除').last().click()
    await leaveAndReturn(page)
    // The removal was made after two failed sends, and it has to survive leaving the form: three
    // files less the wrong photo are two.
    await page.getByText('2 / 3 个文件').waitFor()
    await sendWithLostAnswer(page, backends, steer, 'POST', applications)
    await send(page).click()
    await sent(page).waitFor()
    const title = page.getByRole('heading', { name: '体育免测与免打卡申请' })
    await expect.poll(() => isFocused(title)).toBe(true) // not somewhere in the list
    // Send was pressed four times, three of them with a lost answer, and still there may be one
    // application. `others` would hold the duplicates.
    const [application, ...others] = runs(backends)
    expect(others).toEqual([])
    expect(application).toMatchObject({ status: 'SUBMITTED', reason: '膝盖手术后恢复中' })
    // An id the server has no file for becomes `undefined` here and fails the comparison below
    // instead of throwing. Two types in this order also show that the wrong photo, already
    // uploaded, is no longer attached.
    const files = application!.mediaIds.map((id) => mediaOf(backends.current.sports.sports).all.get(id))
    expect(files.map((file) => file?.verifiedMimeType)).toEqual(['image/jpeg', 'application/pdf'])

    // An unsent form waits while another application gets more material.
    await tab(page, '提交申请')
    await page.locator('[data-value="team"]').click()
    await reason(page).fill('校队冬训，尚未写完')
    // Speaks for the school. It keeps to the application found above, so both decisions fall on
    // the same one.
    const decide = (decision: string, publicComment?: string) =>
      steer('sports/application', { applicationId: application!.id, decision, publicComment })
    await decide('SUPPLEMENT_REQUIRED', '请补一份复查记录。')
    await page.waitForTimeout(300)
    // Starts with a reload, so the second call also proves that an unfinished supplement is kept
    // on the device. The card is found by the school's comment, which sets it apart from the other
    // applications.
    const supplement = async () => {
      await page.reload()
      await openApplications(page)
      await page.locator('.application-card', { hasText: '请补一份复查记录。' }).click()
      await button(page, '补交证明材料').click()
    }
    await supplement()
    await reason(page).fill('这是复查记录')
    await take(page, '拍照', '又错拍.jpg', await photo('teal'))
    await documents(page).waitFor()
    await sendWithLostAnswer(page, backends, steer, 'PATCH', applications)
    // A click refuses a locator that matches several elements, so there is a single remove button:
    // the two files sent earlier can't be taken out here.
    await button(page, '移除').click()
    await page.waitForTimeout(300)
    await supplement()
    // The counter includes the two files that were sent before. After the wrong photo is removed
    // it must say 2 again, which leaves room for one more.
    await page.getByText('2 / 3 个文件').waitFor()
    expect(await reason(page).inputValue()).toBe('这是复查记录')
    await take(page, '拍照', '复查.jpg', await photo('coral'))
    await documents(page).waitFor()
    await sendWithLostAnswer(page, backends, steer, 'POST', applications)
    await send(page).click()
    await sent(page).waitFor()
    // The supplement goes into the same application and replaces its reason. Its files are added
    // to the old ones: 2 + 1 = 3, without the wrong photo.
    expect(runs(backends)).toMatchObject([{ status: 'SUBMITTED', reason: '这是复查记录' }])
    expect(runs(backends)[0]!.mediaIds).toHaveLength(3)
    await tab(page, '提交申请')
    // The team form was left unsent before the supplement began, and two reloads and a submission
    // later its text is still there.
    await expect.poll(() => reason(page).inputValue()).toBe('校队冬训，尚未写完')

    await decide('APPROVED')
    const { enrollments } = schoolOf(backends.current.sports.sports)
    // Approval has to reach the student's enrollment as well, not just the application's own
    // status.
    expect(enrollments.get(application!.enrollmentId)!.physicalResult.status).toBe('EXEMPT')
    await page.reload()
    await openApplications(page)
    await page.locator('.application-card', { hasText: '800m 免测' }).getByText('已通过').waitFor()
  },
)

journey(
  'files that are none are refused in words, a form takes three, and nothing written is gone after Back',
  { expected: cut },
  async ({ page, origin }) => {
    await signedIn(page, origin, lin)
    await openApplications(page)
    // The draft that the student starts with is thrown away first, so the form is empty and the
    // file counts below begin at zero.
    await page.locator('.application-card', { hasText: '草稿' }).click()
    await button(page, '删除草稿').click()
    await page.getByText('本机草稿已删除').waitFor()
    const choose = async (files: { name: string; buffer: Buffer }[]) => {
      // The wait is set up before the click, as the chooser may open at once and the event would
      // be missed. Several files go in together, which `take` can't do.
      const chooser = page.waitForEvent('filechooser')
      await button(page, '选择照片或 PDF').click()
      await (await chooser).setFiles(files.map((file) => ({ ...file, mimeType: '' })))
    }
    const picture = await photo('teal')
    // Both names look acceptable and the contents don't: one file has no bytes, the other is plain
    // text called a PDF.
    await choose([
      { name: 'empty.jpg', buffer: Buffer.alloc(0) },
      { name: 'notes.pdf', buffer: Buffer.from('only words') },
    ])
    await page.getByText('材料仅支持不超过 10 MB 的').waitFor()
    // Six files for three places: three are added and three are counted as refused. The names
    // contain markup, which must appear as text in the list.
    await choose(
      Array.from({ length: 6 }, (_, index) => ({
        name: `<img src=x onerror=alert(${index})>.jpg`,
        buffer: picture,
      })),
    )
    await page.getByText('已添加 3 个文件，另有 3 个文件因格式、大小或数量限制未添加。').waitFor()
    await documents(page).getByText('<img src=x onerror=alert(0)>.jpg').waitFor()
    expect(await button(page, '拍照').isDisabled()).toBe(true)
    await button(page, '移除').last().press('Enter')
    await page.getByText('2 / 3 个文件').waitFor()
    expect(await isFocused(button(page, '移除').last())).toBe(true) // not what sends the form, or deletes it

    await reason(page).fill('代替删掉的草稿')
    await page.waitForTimeout(300) // the device writes the bytes down
    await leaveAndReturn(page)
    await expect.poll(() => reason(page).inputValue()).toBe('代替删掉的草稿')
    // From here on storing through `put` fails as on a full device, until the page is loaded anew,
    // which doesn't happen again. The text typed next must still come back after leaving the form,
    // and the failure must be told.
    await page.evaluate(() => {
      IDBObjectStore.prototype.put = () => {
        throw new DOMException('full', 'QuotaExceededError')
      }
    })
    await reason(page).fill('手机已满')
    await page.waitForTimeout(300)
    await tab(page, '我的申请')
    await page.locator('.application-card', { hasText: '草稿' }).click()
    await leaveAndReturn(page)
    await expect.poll(() => reason(page).inputValue()).toBe('手机已满')
    await page.getByText('本机草稿保存失败').waitFor()
  },
)
