/*
 * Serves the help desk: superadmins list and save help articles, while operators and superadmins
 * list support tickets, answer them and close feedback. The lists filter records by status and
 * text, lift their data to the top level and page the result. The commands find a record by id,
 * check that it is still in the state the writer saw, and then change it. Articles and tickets use
 * a version number for that, feedback its pending status.
 */
import { z } from 'zod'
import { HELP_CATEGORIES } from '../../../contracts/help'
import { fail } from '../../core/refusal'
import { isOperator } from '../community/people'
import { mentions, newestFirst, page, pageOf, passes } from '../console/pages'
import { command, type OperationsModule, route } from '../operations'

const superadmin = { roles: ['superadmin' as const] }
const support = { roles: ['operator' as const, 'superadmin' as const] }
const query = z.object({ q: z.string(), status: z.string(), page })
/**
 * The pattern asks for one character that is not blank, anywhere in the text: three spaces fail, '
 * a' passes. Nothing is trimmed.
 */
const words = (length: number) => z.string().max(length).regex(/\S/)

export const visible: OperationsModule['visible'] = {
  feedback: { to: (_, { account }) => isOperator(account), scopes: ['all'] },
}

export const routes: OperationsModule['routes'] = {
  'GET /api/admin/console/help': route({
    ...superadmin,
    query,
    run({ campus, query: { q, status, page } }) {
      // One search covers both languages and the keywords, so a word from the English title finds
      // the article too.
      const found = campus.ofKind('helpArticle').filter(({ data }) => {
        const { title, body, titleEn, bodyEn, keywords } = data
        return passes(status, data.status) && mentions(q, title, body, titleEn, bodyEn, keywords)
      })
      const articles = found.map(({ id, version, createdAt, updatedAt, data }) => {
        return { id, version, createdAt, updatedAt, ...data }
      })
      return pageOf(newestFirst(articles), page)
    },
  }),
  'GET /api/admin/console/support': route({
    ...support,
    query,
    run({ campus, query: { q, status, page } }) {
      // The search reads the ticket's own title and body, not its replies.
      const found = campus
        .ofKind('supportTicket')
        .filter(({ data }) => passes(status, data.status) && mentions(q, data.title, data.body))
        .map(({ id, ownerId, version, createdAt, data }) => ({ id, ownerId, version, createdAt, ...data }))
      // Feedback ignores the filters and the page number, so the full list comes with each page of
      // tickets.
      const legacy = newestFirst(campus.ofKind('feedback')).map(({ id, data }) => ({ id, ...data }))
      return { ...pageOf(newestFirst(found), page), legacy }
    },
  }),
}

export const commands: OperationsModule['commands'] = {
  'console.help.save': command(
    z.object({
      id: z.string().optional(),
      version: z.number().optional(),
      createdAt: z.string().optional(),
      updatedAt: z.string().optional(),
      expectedVersion: z.number(),
      title: words(150),
      body: words(20_000),
      titleEn: z.string().max(150),
      bodyEn: z.string().max(20_000),
      keywords: z.string().max(500),
      category: z.enum(HELP_CATEGORIES),
      status: z.enum(['draft', 'published', 'archived']),
    }),
    ({ campus, account, input }) => {
      // The schema accepts version and both times, but they are dropped here. Left in the rest,
      // they would be stored as part of the article's data.
      const { id, version: _, createdAt: __, updatedAt: ___, expectedVersion, ...article } = input
      // Without an id the article is new, and expectedVersion is not looked at.
      if (id === undefined) return { id: campus.create('helpArticle', account.id, article).id }
      const known = campus.find(id, 'helpArticle')
      // An editor opened at version 3 is refused once the article stands at 4, before anything is
      // written. The message asks the writer to save their own text first, since reopening brings
      // the colleague's version.
      if (known.version !== expectedVersion) {
        const way = '请先复制自己的文字，关闭后重新打开再改。'
        fail(409, 'VERSION_CONFLICT', `这篇文章刚刚被同事修改。${way}`)
      }
      campus.change(known, article)
      return { id }
    },
    superadmin,
  ),
  'console.support.update': command(
    z.object({
      id: z.string(),
      expectedVersion: z.number(),
      status: z.enum(['pending', 'processing', 'resolved']),
      reason: words(2000),
    }),
    ({ campus, account, input: { id, expectedVersion, status, reason: body } }) => {
      const ticket = campus.find(id, 'supportTicket')
      const reply = { id: campus.newId(), at: campus.clock.iso(), body }
      // Status and reply go in as one change, and the version check is left to that call. The
      // replies are copied into a new array, so the stored one is not altered on the way.
      campus.change(ticket, { status, replies: [...ticket.data.replies, reply] }, expectedVersion)
      // The owner is told after the change, so a change that throws sends no notice.
      campus.notify(ticket.ownerId, 'support.replied', `你的反馈《${ticket.data.title}》有新的回复。`, {
        actorId: account.id,
        entityId: id,
      })
      return { id }
    },
    support,
  ),
  'feedback.resolve': command(
    z.object({ id: z.string(), reason: words(1000) }),
    ({ campus, input: { id, reason } }) => {
      const feedback = campus.find(id, 'feedback')
      // The status does the work of a version here: a second answer to the same feedback is
      // refused and cannot overwrite the first resolution.
      if (feedback.data.status !== 'pending') fail(409, 'ALREADY_RESOLVED', '这条反馈已经处理过了。')
      campus.change(feedback, { status: 'resolved', resolution: reason })
      return { id }
    },
    support,
  ),
}
