/*
 * Serves social profiles with their lists, and handles following, blocking and dismissing. One GET
 * route does the reading: a draft id short-circuits it, otherwise it joins a profile, the
 * requested list and, on the reader's own profile, a few extras. Follows and dismissals are
 * relations from the reader to an id, while blocks go through setBlock; areApart then decides who
 * is left out of the follow lists. The forget hook clears an account's blocks, its videos and the
 * comments under its posts.
 */
import { z } from 'zod'
import type { CommunitySocialPage, SocialProfile } from '../../../contracts/community'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { forgetVideos, pictureAddresses } from '../community/media'
import { isReadable, markedBy } from '../community/notes'
import { tell } from '../community/notices'
import {
  areApart,
  blockedBy,
  followedBy,
  followersOf,
  follows,
  forgetBlocks,
  hasBlocked,
  setBlock,
  shownName,
} from '../community/people'
import { command, type OperationsModule, route } from '../operations'

const certified = { certified: true }
const pageSize = 20

const findPerson = (campus: Campus, id: string) =>
  campus.accounts.get(id) ?? fail(404, 'NOT_FOUND', '没有这位同学。')

/**
 * Counts depend on who asks, because notes are limited to those the reader may read. Likes and
 * saves are counted for visible notes alone: with three readable notes of which one is pending,
 * posts is 3 and appreciations come from the other two.
 */
function profileOf(campus: Campus, account: Account, person: Account): SocialProfile {
  const own = campus.ofKind('profile').find(({ ownerId }) => ownerId === person.id)?.data
  const notes = campus
    .ofKind('post')
    .filter((note) => note.ownerId === person.id && isReadable(campus, account, note))
  const shown = new Set(notes.flatMap(({ id, data }) => (data.status === 'visible' ? [id] : [])))
  return {
    id: person.id,
    name: shownName(person),
    avatar: person.avatar ?? '',
    cover: own?.cover ?? '',
    bio: own?.bio ?? '',
    following: followedBy(campus, person.id).length,
    followers: followersOf(campus, person.id).length,
    appreciations: campus.relations.filter(
      ({ kind, entityId }) => (kind === 'like' || kind === 'save') && shown.has(entityId),
    ).length,
    posts: notes.length,
    isFollowing: follows(campus, account.id, person.id),
    blocked: areApart(campus, account.id, person.id),
    blockedByMe: hasBlocked(campus, account.id, person.id),
    self: person.id === account.id,
  }
}

/** The members that only some lists have. The reader's own lists ignore whose profile it is. */
function listOf(campus: Campus, account: Account, person: Account, list: string, page: number) {
  const isApart = (id: string) => areApart(campus, account.id, id)
  // Pages start at 1 and hold 20 rows: page 2 of 45 takes indexes 20 to 39, and hasMore is true
  // because 45 is above 40.
  const part = <Value>(all: Value[]) => ({
    rows: all.slice((page - 1) * pageSize, page * pageSize),
    hasMore: all.length > page * pageSize,
  })
  const people = (ids: string[]): Partial<CommunitySocialPage> => {
    // Ids without an account are dropped before the page is cut, so they leave no gaps in it.
    const { rows, hasMore } = part(ids.flatMap((id) => campus.accounts.get(id) ?? []))
    const shown = rows.map((one) => ({
      id: one.id,
      name: shownName(one),
      avatar: one.avatar ?? '',
      self: one.id === account.id,
      isFollowing: follows(campus, account.id, one.id),
    }))
    return { people: shown, hasMore }
  }
  const own = <Kind extends 'draft' | 'report'>(kind: Kind) =>
    campus
      .ofKind(kind)
      .filter(({ ownerId }) => ownerId === account.id)
      .sort((one, other) => other.updatedAt.localeCompare(one.updatedAt))

  if (list === 'following') return people(followedBy(campus, person.id).filter((id) => !isApart(id)))
  if (list === 'followers') return people(followersOf(campus, person.id).filter((id) => !isApart(id)))
  // No isApart filter here: blocked people are the ones it would drop.
  if (list === 'blocked') return people(blockedBy(campus, account.id))
  if (list === 'reports') {
    const { rows, hasMore } = part(own('report'))
    // targetId is taken out, so the reporter's list does not hand back the id of the reported
    // content.
    const reports = rows.map(({ id, data: { targetId: _, ...report } }) => ({ id, ...report }))
    return { reports, hasMore }
  }
  if (list === 'dismissed') {
    const { rows, hasMore } = part(markedBy(campus, account.id, 'dismiss').reverse())
    return { dismissed: rows.map((id) => ({ id, title: campus.find(id, 'post').data.title })), hasMore }
  }
  if (list === 'drafts') {
    const { rows, hasMore } = part(own('draft'))
    return { drafts: rows.map(({ id, data }) => ({ id, title: data.title })), hasMore }
  }
  // An empty or unknown list name is not an error; the profile is then sent without a list.
  return {}
}

function readDraft(campus: Campus, account: Account, id: string) {
  const draft = campus.ofKind('draft').find((one) => one.id === id && one.ownerId === account.id)
  // A draft that is gone or belongs to someone else gives null rather than an error.
  if (!draft) return { draft: null }
  return { draft: { version: draft.version, data: { ...draft.data, images: pictureAddresses(draft) } } }
}

export const routes: OperationsModule['routes'] = {
  'GET /api/community/social': route({
    query: z.object({
      person: z.string().optional(),
      list: z.string().optional(),
      page: z.coerce.number<number>().int().min(1).optional(),
      draft: z.string().optional(),
    }),
    run({ campus, account, query: { person: id = '', list = '', page = 1, draft } }) {
      if (draft !== undefined) return readDraft(campus, account, draft)
      const person = findPerson(campus, id || account.id)
      return {
        profile: profileOf(campus, account, person),
        ...listOf(campus, account, person, list, page),
        ...(person === account && {
          followingIds: followedBy(campus, account.id),
          draftCount: campus.ofKind('draft').filter(({ ownerId }) => ownerId === account.id).length,
        }),
      }
    },
  }),
}

export const commands: OperationsModule['commands'] = {
  'social.follow': command(
    z.object({ targetId: z.string(), enabled: z.boolean() }),
    ({ campus, account, input: { targetId, enabled } }) => {
      findPerson(campus, targetId)
      if (targetId === account.id) fail(400, 'OWN_ACCOUNT', '不能关注自己。')
      // Unfollowing skips this check, so a follow can be dropped even when the two are apart.
      if (enabled && areApart(campus, account.id, targetId)) fail(403, 'BLOCKED', '无法与该用户互动。')
      campus.setRelation({ accountId: account.id, kind: 'follow', entityId: targetId }, enabled)
      // The notice is about the follower, not the target: its entityId is what the account notice
      // path turns into a profile link.
      const about = { actorId: account.id, entityId: account.id }
      if (enabled) tell(campus, { ...about, to: targetId, event: 'follow', says: '关注了你' })
      return { id: targetId }
    },
    certified,
  ),
  'social.block': command(
    z.object({ targetId: z.string(), enabled: z.boolean() }),
    ({ campus, account, input: { targetId, enabled } }) => {
      findPerson(campus, targetId)
      if (targetId === account.id) fail(400, 'OWN_ACCOUNT', '不能屏蔽自己。')
      setBlock(campus, { by: account.id, target: targetId }, enabled)
      // Blocking ends follows in both directions. Lifting the block does not bring them back; both
      // sides would have to follow again.
      if (enabled) {
        campus.setRelation({ accountId: account.id, kind: 'follow', entityId: targetId }, false)
        campus.setRelation({ accountId: targetId, kind: 'follow', entityId: account.id }, false)
      }
      return { id: targetId }
    },
    certified,
  ),
  'social.dismiss': command(
    z.object({ id: z.string(), enabled: z.boolean().optional() }),
    ({ campus, account, input: { id, enabled = true } }) => {
      // Only dismissing needs a post the reader can find, so a dismissal can be undone after the
      // post has gone.
      if (enabled) campus.findFor(account, id, 'post')
      campus.setRelation({ accountId: account.id, kind: 'dismiss', entityId: id }, enabled)
      return { id }
    },
    certified,
  ),
}

export const noticePaths: OperationsModule['noticePaths'] = {
  account: ({ id }) => `/v2/community?person=${encodeURIComponent(id)}`,
}

export const forget: OperationsModule['forget'] = (campus, { id }) => {
  forgetBlocks(campus, id)
  forgetVideos(campus, id)
  for (const { id: commentId, data } of campus.ofKind('comment')) {
    // The owner is looked up through the post, so this works only while the account's posts are
    // still stored. Comments the account wrote under other people's posts are not touched here.
    if (campus.entities.get(data.postId)?.ownerId === id) campus.entities.delete(commentId)
  }
}
