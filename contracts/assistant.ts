/** What an answer was drawn from. */
export interface AnswerSource {
  /** Of the workspace's entity behind it. */
  id?: string
  title: string
  /** An https address, a page of the app, or only a name. */
  source: string
  /** The number by which the answer cites it; its place in the list unless said otherwise. */
  reference?: number
}

/** What the assistant can look up for an account. */
export interface AIKnowledgeStatus {
  /** How much there is of each kind. */
  categories?: Record<string, number | string>
  connections?: { school?: string }
}

/** One answered question, kept with the account that asked. */
export type Answer = {
  question: string
  /** A little Markdown, with the numbers of its sources in square brackets. */
  body: string
  sources: AnswerSource[]
  conversationId?: string
  previousAnswerId?: string
  coverage?: AIKnowledgeStatus
}

export interface AIChatRequest {
  question: string
  conversationId: string
  /** The same for every try of one question: it is answered once. */
  requestId: string
  /** The answer that the question follows. */
  previousAnswerId?: string
}

export type AIChatAnswer = Pick<Answer, 'question' | 'body' | 'sources' | 'coverage'>

/** Under this id the answer to a request is kept. */
export const answerId = (accountId: string, requestId: string) => `campus-ai:${accountId}:${requestId}`

/** What operators know of the campus; the assistant draws on what is published. */
export type Knowledge = {
  title: string
  body: string
  /** Separated by commas: a question that holds one of them is answered from it. */
  keywords: string
  /** Where it can be checked. */
  source: string
  status: 'draft' | 'published'
}

export interface AssistantEntities {
  answer: Answer
  knowledge: Knowledge
}

export interface AssistantCommands {
  /** Asks the assistant outside of a talk. */
  'knowledge.ask': { input: { question: string }; answer: { id: string } }
  'knowledge.save': { input: Knowledge & { id?: string }; answer: { id: string } }
  /** Complains about an answer. */
  'feedback.create': { input: { answerId: string; reason: string }; answer: { id: string } }
}

export interface AssistantRoutes {
  'POST /api/ai/chat': { body: AIChatRequest; answer: AIChatAnswer }
  'POST /api/ai/knowledge': { body: Record<string, never>; answer: AIKnowledgeStatus }
}
