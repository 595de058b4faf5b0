/*
 * Checks lookup, template filling and table loading on fresh language instances, so no state leaks
 * between tests or from the shared one.
 */
import { expect, test, vi } from 'vitest'
import { createLanguage } from './language'

/**
 * The empty translation is deliberate: it must count as found. The last row swaps its
 * placeholders.
 */
const table = {
  确认: 'Confirm',
  页: '',
  '{0} 条匹配': '{0} matches',
  '按提交日期统计：最近 {0} 天共 {1} 条记录': 'By submission date: {1} records in the last {0} days',
}

async function english() {
  const language = createLanguage(async () => table)
  await language.loadEnglishTable()
  language.setLanguage('en')
  return language
}

test('looks whole texts up and keeps the white space around them', async () => {
  const { translate, setLanguage } = await english()
  // The ideographic space counts as white space, so it is trimmed for the lookup and then put
  // back.
  expect(translate(' 确认\u3000')).toBe(' Confirm\u3000')
  expect(translate('第三页')).toBe('第三页')
  expect(translate(' 页')).toBe(' ')
  // A name inherited from Object.prototype must not pass for a translation.
  expect(translate('constructor')).toBe('constructor')
  expect(translate(null)).toBeNull()
  setLanguage('zh')
  expect(translate('确认')).toBe('确认')
})

test('fills values in the order that the English text gives them', async () => {
  const { translateTemplate, setLanguage } = await english()
  expect(translateTemplate`按提交日期统计：最近 ${7} 天共 ${12} 条记录`).toBe(
    'By submission date: 12 records in the last 7 days',
  )
  // Filling is a single pass, so a value that looks like a placeholder stays as it is.
  expect(translateTemplate`${'{1}'} 条匹配`).toBe('{1} matches')
  setLanguage('zh')
  expect(translateTemplate`${0} 条匹配${null}`).toBe('0 条匹配')
})

test('fetches the table once, and again after a failure', async () => {
  const fetchTable = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(table)
  const { loadEnglishTable } = createLanguage(fetchTable)
  // Both calls share one fetch and fail together. The failure clears it, so the next pair fetches
  // again and the last call uses the stored table: two fetches in all.
  await expect(Promise.all([loadEnglishTable(), loadEnglishTable()])).rejects.toThrow('offline')
  await Promise.all([loadEnglishTable(), loadEnglishTable()])
  await loadEnglishTable()
  expect(fetchTable).toHaveBeenCalledTimes(2)
})
