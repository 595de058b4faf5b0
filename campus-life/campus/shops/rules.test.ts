/*
 * Pins down the small pure rules of the shop list: page numbers, filters from the address, order
 * and cover choice.
 */
import { expect, test } from 'vitest'
import type { ShopRecord } from '../../../contracts/shops'
import { byPhotos, pageNumber, readFilters, withCover } from './rules'

test('only whole numbers from 1 are pages', () => {
  // Null and '' both convert to 0, and 1e99 is whole but beyond the safe integers, so all three
  // become 1.
  const pages = [null, '', '0', '-3', '1.5', 'two', '1e99', '2'].map(pageNumber)
  expect(pages).toEqual([1, 1, 1, 1, 1, 1, 1, 2])
})

test('an unknown scope in the address narrows nothing', () => {
  expect(readFilters(new URLSearchParams('q=面&scope=moon'))).toEqual({ q: '面', scope: '', category: '' })
})

test('shops with more photographs come first, the rest keep their order', () => {
  // Only the number of images matters here, so they are empty strings.
  const shops = [3, 0, 3].map((count, index) => ({ id: `${index}`, data: { images: Array(count).fill('') } }))
  expect(byPhotos(shops as unknown as ShopRecord[]).map(({ id }) => id)).toEqual(['0', '2', '1'])
})

test('a new cover leaves the order of the others', () => {
  expect(withCover(['a', 'b', 'c', 'd'], 2)).toEqual(['c', 'a', 'b', 'd'])
})
