/*
 * Answers the request for one person's social profile, their own or somebody else's. It finds the
 * account, takes the first profile entity they own and their posts, and counts follows and likes
 * from the shared relations list at each read, so no stored totals have to be kept in step.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { type OperationsModule, route } from '../operations'

/** The social profile, as the student's own page shows it first. */
export const routes: OperationsModule['routes'] = {
  'GET /api/community/social': route({
    query: z.object({
      person: z.string().default(''),
      list: z.string().default(''),
      page: z.coerce.number<number>().int().min(1).default(1),
      draft: z.string().optional(),
    }),
    run({ campus, account, query }) {
      // An empty person, which is also the default, means the caller. An unknown id ends in a 404.
      const person =
        campus.accounts.get(query.person || account.id) ?? fail(404, 'NOT_FOUND', '没有这位同学。')
      const own = campus.ofKind('profile').find(({ ownerId }) => ownerId === person.id)?.data
      const notes = campus.ofKind('post').filter(({ ownerId }) => ownerId === person.id)
      // Counts relations by what they point at. For followers that is the person's id, for
      // appreciations the ids of their posts: two posts with 3 and 4 likes give 7, and no posts
      // give 0.
      const relationsTo = (kind: string, ids: string[]) =>
        campus.relations.filter((relation) => relation.kind === kind && ids.includes(relation.entityId))
          .length
      return {
        profile: {
          id: person.id,
          self: person.id === account.id,
          name: own?.nickname ?? person.nickname ?? person.name ?? '',
          avatar: own?.avatar ?? person.avatar ?? '',
          bio: own?.bio ?? '',
          cover: own?.cover ?? '',
          following: campus.relations.filter(
            ({ accountId, kind }) => accountId === person.id && kind === 'follow',
          ).length,
          followers: relationsTo('follow', [person.id]),
          appreciations: relationsTo(
            'like',
            notes.map(({ id }) => id),
          ),
          posts: notes.length,
          isFollowing: false,
          blocked: false,
          blockedByMe: false,
        },
      }
    },
  }),
}
