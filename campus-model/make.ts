import { written } from './write'

/**
 * Writes the whole campus again: `npm run campus`, or `npm run campus models` for one part. Each folder named
 * here has a `make.ts` whose `make` writes its files and says in a few words what they hold. Later folders may
 * read what earlier ones wrote.
 */
const folders = [
  'records',
  'outside',
  'reference-map',
  'models',
  'miniature',
  'materials',
  'pictures',
  'faculty',
]
/** Not the same on every machine, so only on request. */
const onRequest = ['views', 'exams', 'screens']

const chosen = process.argv.slice(2)
for (const folder of chosen.length ? [...folders, ...onRequest] : folders) {
  if (chosen.length && !chosen.includes(folder)) continue
  const step = new URL(`./${folder}/make.ts`, import.meta.url)
  const start = performance.now()
  const { make }: { make: () => Promise<string> } = await import(step.href)
  const contents = await make()
  const { files, bytes } = written()
  const seconds = ((performance.now() - start) / 1000).toFixed(1)
  console.log(`${folder}: ${contents} (${files} files, ${(bytes / 1e6).toFixed(2)} MB, ${seconds} s)`)
}
