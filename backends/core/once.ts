/**
 * Applies what belongs to one key once and gives its answer again, also while the first is still running.
 * `keeps` says which outcomes settle the key; any other leaves it open for another try.
 */
export function createOnce<Answer>(keeps: (outcome: { answer?: Answer; error?: unknown }) => boolean) {
  const known = new Map<string, Promise<Answer>>()

  return (key: string, apply: () => Promise<Answer>) => {
    const earlier = known.get(key)
    if (earlier) return earlier
    const answer = apply()
    known.set(key, answer)
    answer.then(
      (value) => keeps({ answer: value }) || known.delete(key),
      (error) => keeps({ error }) || known.delete(key),
    )
    return answer
  }
}
