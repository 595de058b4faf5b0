/*
 * Decides how people in the faculty list are classed, filtered and described, with no request and
 * no screen of its own. The filters ask for the role, then the area table, and last a cached text
 * in which the searched words are looked up. The other helpers turn raw values into something to
 * show, such as tags, a card count, a day or a title line.
 */
import type { FacultySummary } from './snapshot'

/** What people write of their research decides in which areas they are found. */
export const FACULTY_RESEARCH_AREAS: Record<string, RegExp> = {
  人工智能:
    /人工智能|机器学习|深度学习|计算机视觉|神经网络|artificial intelligence|machine learning|deep learning|computer vision|neural network/i,
  商业管理: /管理|金融|营销|会计|经济|商业|management|finance|marketing|accounting|economics|business/i,
  传媒: /传播|新闻|媒体|传媒|communication|journalism|media/i,
  人文社科: /心理|社会|语言|文化|文学|历史|psychology|sociology|linguistic|culture|literature|history/i,
  科学技术:
    /数学|物理|化学|生物|环境|统计|计算|工程|math|physics|chemistry|biology|environment|statistics|comput|engineering/i,
}

/** The first that fits counts, so a visiting professor is a visitor. */
const roleRules = [
  ['visiting', /客座|访问|荣誉|荣休|visiting|adjunct|emeritus|honorary/i],
  ['academic', /教授|讲师|导师|professor|lecturer|instructor/i],
  ['research', /研究助理|研究员|实验|research|laboratory/i],
] as const

export type FacultyRole = (typeof roleRules)[number][0] | 'other'

export const ROLE_LABELS: Record<FacultyRole | 'all', string> = {
  academic: '教学与科研教师',
  visiting: '客座、访问与荣休教师',
  research: '研究与教辅人员',
  other: '其他公开人员',
  all: '全部公开人员',
}
export const roleLabel = (role: string) =>
  Object.hasOwn(ROLE_LABELS, role) ? ROLE_LABELS[role as FacultyRole] : ROLE_LABELS.all

type Titles = Pick<FacultySummary, 'title' | 'administrativeTitle'>

/**
 * Both titles are tested as one text, so a person with an empty title can still be classed by the
 * administrative one. 访问 in either field outweighs 教授 in the other.
 */
export function facultyRoleClass({ title, administrativeTitle }: Titles): FacultyRole {
  const titles = `${title} ${administrativeTitle}`
  return roleRules.find(([, words]) => words.test(titles))?.[0] ?? 'other'
}

/**
 * Lower-cased search text, built once for each person object and released with it. A person
 * changed in place would still be found by the old text.
 */
const haystacks = new WeakMap<FacultySummary, string>()

function haystackOf(person: FacultySummary) {
  const known = haystacks.get(person)
  if (known) return known
  const { name, nameEn, title, administrativeTitle, research, education, searchText, units } = person
  // A missing education or searchText joins as nothing, not as 'undefined'.
  const haystack = [name, nameEn, title, administrativeTitle, research, education, searchText, ...units]
    .join(' ')
    .toLocaleLowerCase()
  haystacks.set(person, haystack)
  return haystack
}

export function matchesFacultyFilters(
  person: FacultySummary,
  words: string,
  unit: string,
  area: string,
  role: string,
) {
  if (unit && !person.units.includes(unit)) return false
  // A role that isn't known fits nobody, while an empty unit or area leaves its filter off.
  if (role !== 'all' && facultyRoleClass(person) !== role) return false
  if (
    area &&
    !(Object.hasOwn(FACULTY_RESEARCH_AREAS, area) && FACULTY_RESEARCH_AREAS[area]!.test(person.research))
  ) {
    return false
  }
  const wanted = words.trim().toLocaleLowerCase()
  // Each word may be found in a different field: '林 learning' meets the name and the research.
  return !wanted || wanted.split(/\s+/).every((word) => haystackOf(person).includes(word))
}

/** Up to three short names out of free text; the marks of a list are none, whatever follows them. */
export function researchTags(research: string) {
  // List marks have to go before the split, because 、 also separates: '1、机器人' would otherwise
  // yield the tag '1'. Putting $1 back keeps the separator for the split.
  const pieces = research
    .replace(/(^|[\n；;、，,。•])\s*(?:[-–·]|\d+[.)、])\s*/g, '$1')
    .split(/[\n；;、，,。•]+/)
  return [...new Set(pieces.map((piece) => piece.trim()).filter(Boolean))].slice(0, 3)
}

export const isAchievementSection = (title: string) =>
  /论文|出版|著作|成果|项目|publication|research project|grant|paper|book/i.test(title)

/** How many cards an address asks for. */
export const shownCount = (n: string | null) => Math.min(840, Math.max(24, Math.floor(Number(n)) || 24))

/** The day in UTC+8, written alike in both languages. */
export function snapshotDate(instant: string) {
  const date = new Date(instant)
  // Formatting an invalid date throws, so an unreadable instant ends here as an empty string.
  if (Number.isNaN(date.getTime())) return ''
  // 17:00 UTC is already 01:00 of the next day in this zone.
  return new Intl.DateTimeFormat('zh-CN', {
    timeZone: 'Asia/Shanghai',
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
  }).format(date)
}

export const titleLine = ({ title, administrativeTitle, units }: FacultySummary) =>
  [title || administrativeTitle, ...units].filter(Boolean)
