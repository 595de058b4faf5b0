/** What takes longer than the limit, in ms, has failed, whatever still comes of it. */
export const inTime = <Answer>(answer: Promise<Answer>, limit: number, failure: string) =>
  Promise.race([answer, new Promise<never>((_, refuse) => setTimeout(refuse, limit, new Error(failure)))])
