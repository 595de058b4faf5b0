/*
 * Holds the build report against the three exported models on disk, by name, hash and size, so
 * that a model exported without a fresh report makes the test fail.
 */
import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { projectFolder } from '../write'

test('the build report tells of the models that are shipped', () => {
  const read = (path: string) => readFileSync(join(projectFolder, 'static', path))
  const report = JSON.parse(read('evidence/build-report.json').toString())
  const shipped = [0, 1, 2].map((level) => {
    const bytes = read(`campus-map/exports/campus-lod${level}.glb`)
    const sha256 = createHash('sha256').update(bytes).digest('hex')
    return { file: `campus-lod${level}.glb`, sha256, bytes: bytes.length }
  })
  // The order counts too: level 0 comes first in the report.
  expect(report.exports).toEqual(shipped)
})
