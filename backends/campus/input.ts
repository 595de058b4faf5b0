import type { ZodType, z } from 'zod'
import { fail } from '../core/refusal'

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null

/** The place of the first field that was given but not taken: a schema leaves out what it doesn't know. */
function unknownField(given: unknown, taken: unknown): string | undefined {
  if (!isRecord(given) || !isRecord(taken)) return
  for (const [name, value] of Object.entries(given)) {
    const inner = Object.hasOwn(taken, name) ? unknownField(value, taken[name]) : ''
    if (inner !== undefined) return inner ? `${name}.${inner}` : name
  }
}

/** What forms call the fields that people fill in themselves. */
const labels: Record<string, string | undefined> = {
  bio: '介绍',
  body: '内容',
  capacity: '人数',
  category: '类别',
  city: '城市',
  comment: '评价',
  conditions: '参与条件',
  contact: '联系方式',
  description: '介绍',
  endAt: '结束时间',
  endTime: '结束时间',
  evidence: '核验说明',
  experience: '经历',
  graduationYear: '毕业年份',
  host: '主办方',
  keywords: '关键词',
  location: '地点',
  major: '专业',
  memberId: '成员的账号标识',
  messageId: '邮件标识',
  name: '名称',
  nickname: '昵称',
  note: '说明',
  organization: '学院或组织',
  period: '节次',
  place: '地点',
  question: '问题',
  reason: '原因',
  sender: '发件方',
  source: '来源',
  stars: '星级',
  startAt: '开始时间',
  startTime: '开始时间',
  studentNumber: '学号',
  subject: '主题',
  teacher: '教师',
  time: '时间',
  title: '标题',
  topic: '交流问题',
  topics: '交流话题',
  weekday: '星期',
  weeks: '周次',
}

/** Says what to change, where a field has a name that people know. */
function adviceOn(issue: z.core.$ZodIssue) {
  // A schema may say it better, in its own words.
  if (/\p{Script=Han}/u.test(issue.message)) return issue.message
  const label = labels[String(issue.path.at(-1))]
  if (!label) return
  if (issue.code === 'too_big') {
    const most = String(issue.maximum)
    return issue.origin === 'string'
      ? `“${label}”最多 ${most} 个字，请缩短后再试。`
      : `“${label}”最多为 ${most}，请修改后再试。`
  }
  if (issue.code === 'too_small' && issue.origin !== 'string') {
    return `“${label}”至少为 ${issue.minimum}，请修改后再试。`
  }
  const isEmpty = issue.code === 'too_small' || (issue.code === 'invalid_format' && issue.pattern === '/\\S/')
  return isEmpty ? `请填写“${label}”。` : `“${label}”填写有误，请检查后再试。`
}

/** What a schema makes of an input; one that doesn't fit, or says more than the schema knows, is refused. */
export function readInput(schema: ZodType, value: unknown) {
  const result = schema.safeParse(value)
  const issue = result.error?.issues[0]
  const field = issue ? issue.path.join('.') : unknownField(value, result.data)
  if (result.success && field === undefined) return result.data
  const advice = issue && adviceOn(issue)
  return fail(400, 'INVALID_INPUT', advice ?? `填写的内容有误${field ? `（${field}）` : ''}，请检查后再试。`)
}
