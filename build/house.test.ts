/*
 * Holds two rules of the repository as tests. The first takes every TypeScript file that git
 * lists, finds the first row of the table that fits its path, and compares its relative imports
 * with what that row allows. The second asks for the texts without English, with no filter, and
 * expects an empty object.
 */
import { execSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { dirname, join, normalize } from 'node:path'
import { fileURLToPath } from 'node:url'
import { expect, test } from 'vitest'
import { textsWithoutEnglish } from './english-texts'

const root = fileURLToPath(new URL('..', import.meta.url))
const shared = 'contracts/|settings$'

/** What a folder may import besides itself; a test may also start a backend. */
const houses: [folder: RegExp, imports: string][] = [
  [/^(contracts\/|settings\.ts)/, shared],
  [/^campus-life\/core\//, shared],
  [/^campus-life\/[^/]+\//, `${shared}|campus-life/[^/]+(/index)?$`],
  [/^www\/(boot|student|campus-map|promo)\//, shared],
  [/^backends\/(?!start)/, `${shared}|build/content-policy$`],
  [/^campus-model\//, `${shared}|build/|static/`],
]
/** The app's entry, the backend that tests of the sports client talk to, and the one whose screens are pictured. */
const doors = ['www/boot/app.ts', 'www/student/js/api/local-backend.ts', 'campus-model/screens/make.ts']

/**
 * Untracked files count too unless git ignores them, so a new file is checked before it is added.
 */
const sources = execSync('git ls-files --cached --others --exclude-standard "*.ts" "*.tsx"', {
  cwd: root,
  encoding: 'utf8',
})
  .trim()
  .split('\n')

test('folders import only what they may', () => {
  const faults = sources.flatMap((file) => {
    // The first fitting row wins, so the row for campus-life/core has to stand before the wider
    // one for campus-life. Files that fit no row are not checked.
    const found = houses.find(([folder]) => folder.test(file))
    if (!found || doors.includes(file)) return []
    // The matched part of the path is the folder's own ground. For
    // campus-life/activities/cards/a.ts it is campus-life/activities/; there '../../community'
    // becomes campus-life/community and passes, while '../../community/feed' is reported.
    const own = file.match(found[0])![0]
    const allowed = new RegExp(`^(${found[1]}${file.includes('.test.') ? '|backends/|www/' : ''})`)
    const text = readFileSync(join(root, file), 'utf8')
    // Only single-quoted paths that begin with a dot are looked at, so packages don't matter here.
    return [...text.matchAll(/(?:\bfrom|\bimport)\s*\(?\s*'(\.[^']+)'/g)]
      .map(([, path]) => normalize(join(dirname(file), path!)))
      .filter((path) => !path.startsWith(own) && !allowed.test(path))
      .map((path) => `${file} imports ${path}`)
  })
  expect(faults).toEqual([])
})

test('every Chinese text of the app has its English', async () => {
  expect(await textsWithoutEnglish()).toEqual({})
}, 60_000)
