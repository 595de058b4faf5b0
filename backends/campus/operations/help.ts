/*
 * Lets people search the published help articles, open support tickets and read their own tickets
 * back. Both lists are cut into pages by the same helper after filtering, so hasMore speaks of the
 * matches and not of everything stored. A new ticket starts as pending with no replies, and
 * notices about it lead to the support tab.
 */
import { z } from 'zod'
import { SUPPORT_CATEGORIES } from '../../../contracts/help'
import { command, type OperationsModule, route } from '../operations'

const pageSize = 20
/**
 * Not optional, so a request without a page is refused.
 */
const page = z.coerce.number<number>().int().min(1)

/**
 * With 41 matches, page 2 holds items 20 to 39 and hasMore is true, as 41 > 40; page 3 holds the
 * last one.
 */
const partOf = <Item>(all: Item[], page: number) => ({
  items: all.slice((page - 1) * pageSize, page * pageSize),
  hasMore: all.length > page * pageSize,
})

/** Both have reads of their own. */
export const visible: OperationsModule['visible'] = {
  helpArticle: { scopes: [] },
  supportTicket: { scopes: [] },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  supportTicket: ({ id }) => `/v2/help?tab=support&ticket=${encodeURIComponent(id)}`,
}

/**
 * The pattern refuses text made of blanks alone but trims nothing, so outer spaces are kept.
 */
export const commands: OperationsModule['commands'] = {
  'console.support.create': command(
    z.object({
      title: z.string().max(150).regex(/\S/),
      body: z.string().max(5000).regex(/\S/),
      category: z.enum(SUPPORT_CATEGORIES),
    }),
    ({ campus, account, input }) =>
      campus.create('supportTicket', account.id, { ...input, status: 'pending', replies: [] }),
  ),
}

export const routes: OperationsModule['routes'] = {
  'GET /api/help': route({
    query: z.object({ q: z.string().max(100), page }),
    run({ campus, query }) {
      // Every word must occur somewhere in the article, in either language. An empty search gives
      // one empty word, which matches all published articles.
      const words = query.q.toLowerCase().split(/\s+/)
      const found = campus.ofKind('helpArticle').filter(({ data: { status, ...article } }) => {
        // The status is left out, so searching for it finds nothing by itself. The line breaks
        // keep a word from matching across the border of two fields.
        const text = Object.values(article).join('\n').toLowerCase()
        return status === 'published' && words.every((word) => text.includes(word))
      })
      const guides = found.map(({ id, data: { title, titleEn, body, bodyEn, category } }) => {
        return { id, title, titleEn, body, bodyEn, category }
      })
      return partOf(guides, query.page)
    },
  }),
  'GET /api/support': route({
    query: z.object({ page }),
    run({ campus, account, query }) {
      // The sort is stable, so the reversal decides the order of tickets with the same createdAt.
      // Both steps work on the filter's copy.
      const own = campus
        .ofKind('supportTicket')
        .filter(({ ownerId }) => ownerId === account.id)
        .reverse()
        .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
      return partOf(
        own.map(({ id, createdAt, data }) => ({ id, createdAt, ...data })),
        query.page,
      )
    },
  }),
}
