import type { AIKnowledgeStatus, AnswerSource } from '../../../contracts/assistant'
import type { Account, Campus } from '../campus'
import { type Topic, topics } from './topics'

const canBeAsked = `这个问题我还查不到可靠的资料。你可以换个说法，或者问我这些：

- 今天还有哪些课和待办？
- 最近有什么活动？
- 有哪些学术类社团？
- 在读证明找谁办？
- 期末考试是什么时候？`

/** What is published and has one of its keywords in the question. */
function isAbout(question: string) {
  const asked = question.toLowerCase()
  return ({ data: { status, keywords } }: { data: { status: string; keywords: string } }) =>
    status === 'published' &&
    keywords.split(/[\s,，、]+/).some((word) => word && asked.includes(word.toLowerCase()))
}

/** "那明天呢？" means the matter of the answer before, so its questions are looked through from the last one on. */
function topicOf(campus: Campus, account: Account, question: string, previous?: string): Topic | undefined {
  const own = topics.find(({ asks }) => asks.test(question))
  if (own || !/^(那|还有|然后)|呢[？?]?$/.test(question)) return own
  const before = campus
    .ofKind('answer')
    .find(({ id, ownerId }) => id === previous && ownerId === account.id)?.data
  return before && topicOf(campus, account, before.question, before.previousAnswerId)
}

/** Answers from what the account may see; there is no language model behind it. */
export function writeAnswer(campus: Campus, account: Account, question: string, previous?: string) {
  const sources: AnswerSource[] = []
  function cite(source: AnswerSource) {
    const known = sources.findIndex((one) => one.title === source.title && one.source === source.source)
    return `[${known < 0 ? sources.push(source) : known + 1}]`
  }
  const days = question.includes('后天') ? 2 : question.includes('明天') ? 1 : 0
  const topic = topicOf(campus, account, question, previous)
  const known = campus.ofKind('knowledge').filter(isAbout(question))
  const guide = topic ? undefined : campus.ofKind('helpArticle').find(isAbout(question))
  const parts = known.map(({ data: { title, body, source } }) => `${body}${cite({ title, source })}`)
  if (topic) parts.push(topic.write({ campus, account, question, days, cite }))
  if (guide) parts.push(`${guide.data.body}${cite({ title: guide.data.title, source: '/v2/help' })}`)
  return { body: parts.join('\n\n') || canBeAsked, sources }
}

/** What can be looked up for an account. */
export function knowledgeOf(campus: Campus, account: Account): AIKnowledgeStatus {
  const categories: Record<string, number> = {}
  for (const { category, count } of topics) {
    categories[category] = (categories[category] ?? 0) + count({ campus, account })
  }
  categories.deadline = campus.ofKind('learningItem').filter(({ ownerId }) => ownerId === account.id).length
  return {
    categories,
    connections: { school: account.schoolAccount === 'connected' ? 'connected' : 'missing' },
  }
}
