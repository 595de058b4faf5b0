/*
 * Replays two conversations through the assistant and stores its answers. Questions run in order
 * because each answer's id is handed to the next question.
 */
import { answerId } from '../../../contracts/assistant'
import { writeAnswer } from '../assistant/answers'
import type { Campus } from '../campus'

const day = 86_400_000

/** Two talks with the assistant from the days before; what was asked, in order. */
const talks: [conversationId: string, daysAgo: number, questions: string[]][] = [
  ['first-clubs', 6, ['帮我了解一下学校的学术科技类社团。', '那文化艺术类的呢？']],
  ['dormitory-network', 2, ['宿舍连不上校园网，怎么办？']],
]

export function seed(campus: Campus) {
  const account = campus.accounts.get('lin-yushi')!
  for (const [conversationId, daysAgo, questions] of talks) {
    let previousAnswerId: string | undefined
    for (const [index, question] of questions.entries()) {
      // The number starts at 1, so the first talk yields first-clubs-1 and first-clubs-2, the
      // second 90 seconds later.
      const id = answerId(account.id, `${conversationId}-${index + 1}`)
      const at = new Date(campus.clock.now() - daysAgo * day + index * 90_000).toISOString()
      const answer = writeAnswer(campus, account, question, previousAnswerId)
      // Undefined for an opening question, in which case the spread adds no previousAnswerId field
      // at all.
      const follows = previousAnswerId && { previousAnswerId }
      campus.create('answer', account.id, { question, ...answer, conversationId, ...follows }, { id, at })
      previousAnswerId = id
    }
  }
}
