const CATEGORIES = [
  '学术讲座',
  '职业发展',
  '文艺演出',
  '体育运动',
  '社团活动',
  '志愿公益',
  '竞赛挑战',
  '学习交流',
  '校园生活',
  '其他活动',
]

export interface ActivityEditorial {
  category: string
  tags: string[]
  coverTitle: string
  coverSubtitle: string
}

type Data = Record<string, unknown>

/** Editorial words are written by a service; they count only while they fit the text they were written for. */
export function readEditorial(activity: Data): ActivityEditorial | null {
  const editorial = activity.editorial as Data | null | undefined
  if (typeof editorial !== 'object' || editorial === null) return null
  const { provider, inputKey, category, tags, coverTitle, coverSubtitle } = editorial
  const isSound =
    provider === 'deepseek' &&
    inputKey === editorialInputKey(activity) &&
    CATEGORIES.includes(category as string) &&
    Array.isArray(tags) &&
    tags.length >= 1 &&
    tags.length <= 3 &&
    tags.every((tag) => isClean(tag, 16) && tag.trim()) &&
    isClean(coverTitle, 36) &&
    coverTitle.trim() &&
    isClean(coverSubtitle, 24)
  if (!isSound) return null
  return {
    category: category as string,
    tags: [...new Set(tags as string[])],
    coverTitle: (coverTitle as string).trim(),
    coverSubtitle: (coverSubtitle as string).trim(),
  }
}

const isClean = (value: unknown, length: number): value is string =>
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what is looked for
  typeof value === 'string' && value.length <= length && !/[<>\u0000-\u001f]/.test(value)

/** Names the text that editorial words belong to (FNV-1a over its UTF-16 units); the backend does the same. */
export function editorialInputKey(activity: Data): string {
  const cut = (field: string, length: number) => String(activity[field] ?? '').slice(0, length)
  const text = JSON.stringify({
    title: cut('title', 500),
    description: cut('description', 4000),
    host: cut('host', 500),
    location: cut('location', 500),
    conditions: cut('conditions', 1000),
  })
  let hash = 2166136261
  for (let index = 0; index < text.length; index += 1) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619)
  }
  return (hash >>> 0).toString(16)
}
