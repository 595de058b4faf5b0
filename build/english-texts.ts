import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { parseAst } from 'vite'

type Node = { type: string; start: number; end: number; [key: string]: unknown }

const root = fileURLToPath(new URL('..', import.meta.url))
const isNode = (value: unknown): value is Node =>
  typeof value === 'object' && value !== null && typeof (value as Node).type === 'string'

const children = (node: Node) => Object.values(node).flat().filter(isNode)

function template(node: Node) {
  const pieces = node.quasis as { value: { cooked: string } }[]
  return pieces.map(({ value }, index) => (index ? `{${index - 1}}` : '') + value.cooked).join('')
}

/** The text of a node itself, as the English table would name it. */
function textOf(node: Node) {
  if (node.type === 'Literal' && typeof node.value === 'string') return node.value
  if (node.type === 'TemplateLiteral') return template(node)
  if (node.type === 'JSXText') return (node.value as string).replace(/\s*\n\s*/g, ' ')
  return ''
}

/**
 * Chinese texts of one file. Those that are data and no words of the app (names in a sample, parts of a pattern)
 * have a comment `stays Chinese: why` in their own line or above the statement, or above the whole file.
 */
function chineseTexts(source: string, file: string) {
  const lines = source.split('\n')
  const marked = /(\/\/|\/\*).*\bstays Chinese\b/
  const lineAt = (position: number) => source.slice(0, position).split('\n').length - 1
  function isData(node: Node) {
    const line = lineAt(source.slice(node.start).search(/\S/) + node.start)
    return marked.test(lines[line]!) || (line > 0 && marked.test(lines[line - 1]!))
  }
  function texts(node: Node): string[] {
    const text = textOf(node).trim()
    const isText = /\p{Script=Han}/u.test(text)
    const isStatement = /(Statement|Declaration|Property|PropertyDefinition)$/.test(node.type)
    if ((isText || isStatement) && isData(node)) return []
    const inside = children(node).flatMap(texts)
    return isText ? [text, ...inside] : inside
  }
  if (marked.test(lines[0]!)) return []
  return texts(parseAst(source, { lang: file.endsWith('x') ? 'tsx' : 'ts' }, file) as unknown as Node)
}

/** Staff know the console by its Chinese words; only the titles of its pages and dialogs come in English too. */
const isConsole = (file: string) => /^campus-life\/workspace\/(?!sports\/)/.test(file)

function chineseTitles(source: string, file: string) {
  function titles(node: Node): string[] {
    const { key, value, callee, arguments: given } = node as Node & Record<string, Node & { name: string }>
    const title =
      (node.type === 'Property' && key?.name === 'title' && value) ||
      (node.type === 'CallExpression' &&
        /^open(ConsoleForm)?$/.test(callee?.name ?? '') &&
        (given as unknown as Node[])[0])
    const text = title ? textOf(title) : ''
    return [...(/\p{Script=Han}/u.test(text) ? [text] : []), ...children(node).flatMap(titles)]
  }
  return titles(parseAst(source, { lang: file.endsWith('x') ? 'tsx' : 'ts' }, file) as unknown as Node)
}

/** By file, what the app says in Chinese only. `words` choose files by their path. */
export async function textsWithoutEnglish(words: string[] = []) {
  const files = readdirSync(`${root}campus-life`, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.tsx?$/.test(file) && !file.includes('.test.'))
    .map((file) => `campus-life/${file}`)
    .sort()
  const tables = files.filter((file) => file.endsWith('/english.ts'))
  const known = new Set<string>()
  for (const table of tables) {
    const rows = (await import(`${root}${table}`)).default as Record<string, string>
    for (const text of Object.keys(rows)) known.add(text)
  }
  const lacking: Record<string, string[]> = {}
  for (const file of files) {
    if (tables.includes(file) || (words.length && !words.some((word) => file.includes(word)))) continue
    const textsOf = isConsole(file) ? chineseTitles : chineseTexts
    const missing = textsOf(readFileSync(root + file, 'utf8'), file).filter((text) => !known.has(text))
    if (missing.length) lacking[file] = [...new Set(missing)]
  }
  return lacking
}
