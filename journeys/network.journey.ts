/*
 * Takes one account through three states of the relations page: no connections, a list in pages,
 * and the example graph. The follows are written straight into the backend's store, and the page
 * is then reloaded before its counter is read.
 */
import { expect } from 'vitest'
import { journey } from './browser'

journey(
  'the network is empty, has thirteen connections, or shows its example',
  { account: 'tao-ran' },
  async ({ page, origin, backends }) => {
    await page.goto(`${origin}/v2/me`)
    await page.getByRole('link', { name: '关系网络' }).click()
    await page.getByText('还没有连接，标记活动或加入队伍后会自动出现。').waitFor()

    const { campus } = backends.current.campus
    const clubs = campus
      .ofKind('organization')
      .filter(({ data }) => data.status === 'approved' && data.visibility === 'visible')
    // Thirteen follows make three pages only at five or six to a page, so the last page is partly
    // filled.
    for (const { id } of clubs.slice(0, 13)) {
      campus.setRelation({ accountId: 'tao-ran', kind: 'follow', entityId: id }, true)
    }
    await page.reload()
    await page.getByText('1 / 3').waitFor()
    await page.getByRole('button', { name: '下一页' }).click()
    await page.getByRole('button', { name: '下一页' }).click()
    await page.getByText('3 / 3').waitFor()
    expect(await page.getByRole('button', { name: '下一页' }).isDisabled()).toBe(true)

    await page.getByLabel('示例关系图').check()
    await page.getByText('示例模式').first().waitFor()
    await page.getByText('1 / 1').waitFor()
  },
)
