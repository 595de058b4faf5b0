/**
 * npm run english          prints the texts given to `translate` that have no English yet
 * npm run english -- all   prints every Chinese text without English, labels in tables included
 * npm run english -- people  only files whose path holds this word
 */
import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { parseAst } from 'vite'

type Node = { type: string; [key: string]: unknown }

const root = fileURLToPath(new URL('..', import.meta.url))
const words = process.argv.slice(2)
const everything = words.includes('all')
const only = words.filter((word) => word !== 'all')

const isNode = (value: unknown): value is Node =>
  typeof value === 'object' && value !== null && typeof (value as Node).type === 'string'

const children = (node: Node) => Object.values(node).flat().filter(isNode)

function template(node: Node) {
  const pieces = node.quasis as { value: { cooked: string } }[]
  return pieces.map(({ value }, index) => (index ? `{${index - 1}}` : '') + value.cooked).join('')
}

/** The texts below a node; outside `translate` they only count when everything is asked for. */
function texts(node: Node, translated: boolean): string[] {
  if (node.type === 'TaggedTemplateExpression') {
    const own = (node.tag as Node).name === 'translateTemplate' ? [template(node.quasi as Node)] : []
    return [...own, ...children(node.quasi as Node).flatMap((child) => texts(child, false))]
  }
  if (node.type === 'CallExpression' && (node.callee as Node).name === 'translate') {
    return (node.arguments as Node[]).flatMap((argument) => texts(argument, true))
  }
  if (translated && node.type === 'Literal' && typeof node.value === 'string') return [node.value]
  if (translated && node.type === 'TemplateLiteral') return [template(node)]
  if (translated && node.type === 'JSXText') return [node.value as string]
  return children(node).flatMap((child) => texts(child, translated && node.type !== 'BinaryExpression'))
}

const files = readdirSync(`${root}campus-life`, { recursive: true, encoding: 'utf8' })
  .filter((file) => /\.tsx?$/.test(file) && !file.includes('.test.'))
  .map((file) => `campus-life/${file}`)
const tables = files.filter((file) => file.endsWith('/english.ts'))
const known = new Set<string>()
for (const table of tables) {
  const rows = (await import(`${root}${table}`)).default as Record<string, string>
  for (const text of Object.keys(rows)) known.add(text)
}

let missing = 0
for (const file of files.sort()) {
  if (tables.includes(file) || (only.length && !only.some((word) => file.includes(word)))) continue
  const program = parseAst(
    readFileSync(`${root}${file}`, 'utf8'),
    { lang: file.endsWith('x') ? 'tsx' : 'ts' },
    file,
  )
  const lacking = new Set(
    texts(program as unknown as Node, everything)
      .map((text) => text.trim())
      .filter((text) => /\p{Script=Han}/u.test(text) && !known.has(text)),
  )
  if (lacking.size === 0) continue
  missing += lacking.size
  console.log(`\n${file}`)
  for (const text of lacking) console.log(`  ${text}`)
}
console.log(missing ? `\n${missing} texts lack English.` : 'Every text has its English.')
