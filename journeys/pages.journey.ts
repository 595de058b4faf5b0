import { expect } from 'vitest'
import { journey } from './browser'

for (const width of [390, 1280]) {
  for (const [address, text] of [
    ['/v2/login', '澜汀舍'],
    ['/campus-map/viewer/', '校园地图'],
    ['/student/', 'KOLU Sports'],
  ] as const) {
    journey(`${address} opens at ${width} px`, { width }, async ({ page, origin }) => {
      await page.goto(origin + address)
      await page.getByText(text).first().waitFor()
      expect(await page.evaluate(() => document.body.scrollWidth <= innerWidth)).toBe(true)
    })
  }
}
