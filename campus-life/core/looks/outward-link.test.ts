// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { outwardAddress } from './outward-link'

// URL parsing drops tabs and reads a backslash as a slash, so `/\t/elsewhere.example` and
// `/\\elsewhere.example` both name another host, although neither text begins with two plain
// slashes.
test.each([
  ['https://learn.example/essay', 'https://learn.example/essay'],
  [' HTTP://learn.example ', 'http://learn.example/'],
  ['/assets/exams.pdf', '/assets/exams.pdf'],
  ['//elsewhere.example', undefined],
  ['/\t/elsewhere.example', undefined],
  ['/\\elsewhere.example', undefined],
  ['javascript:alert(1)', undefined],
  ['data:text/html,hello', undefined],
  ['nowhere', undefined],
  ['https://', undefined],
  [undefined, undefined],
])('a link to %j leads to %j', (address, expected) => {
  expect(outwardAddress(address)).toBe(expected)
})
