import { fail } from './refusal'

/**
 * Applies what belongs to one key once and gives its answer again, also while the first is still running.
 * `keeps` says which outcomes settle the key; any other leaves it open for another try. A key that comes again
 * with other `content` is refused: the earlier answer would be a lie.
 */
export function createOnce<Answer>(keeps: (outcome: { answer?: Answer; error?: unknown }) => boolean) {
  const known = new Map<string, { answer: Promise<Answer>; content: string }>()

  return (key: string, apply: () => Promise<Answer>, content = '') => {
    const earlier = known.get(key)
    if (earlier && earlier.content !== content) {
      fail(409, 'REQUEST_ID_REUSED', '这个请求编号已经用于另一项操作，请重新操作。')
    }
    if (earlier) return earlier.answer
    const answer = apply()
    known.set(key, { answer, content })
    answer.then(
      (value) => keeps({ answer: value }) || known.delete(key),
      (error) => keeps({ error }) || known.delete(key),
    )
    return answer
  }
}
