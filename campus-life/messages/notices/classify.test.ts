// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { classifyInteractionEvent } from '../../../contracts/messages'
import { noticeCategory, noticeLinkLabel } from './classify'

// An event, its interaction group and its category. Undefined means that the classifier finds no
// group: community.follow.back begins like community.follow yet has none, while its category still
// goes by the prefix.
test.each([
  ['community.commentlike', 'reactions', '社区'],
  ['community.comment.new', 'comments', '社区'],
  ['community.follow', 'followers', '社区'],
  ['community.follow.back', undefined, '社区'],
  ['community.message', undefined, '社区'],
  ['comment.hidden', 'comments', '社区'],
  ['alumni.booking.confirmed', undefined, '交流'],
  ['alumni.certified', undefined, '系统'],
  ['activity.reminder', undefined, '活动'],
])('%s', (event, group, category) => {
  expect([classifyInteractionEvent(event), noticeCategory(event)]).toEqual([group, category])
})

/**
 * The label depends on id, kind and data, so the dates can stay empty.
 */
const entity = (id: string, kind: string, data: object) => ({
  id,
  kind,
  version: 1,
  createdAt: '',
  updatedAt: '',
  data: data as Record<string, unknown>,
})
/**
 * 'asked' points to 'team', a room the account belongs to. No entity is called 'note', so labels
 * for it come from the event alone.
 */
const workspace = {
  account: { id: 'me', roles: ['student'] },
  entities: [
    entity('walk', 'activity', { status: 'published' }),
    entity('draft', 'activity', { status: 'draft' }),
    entity('team', 'room', { isMember: true }),
    entity('asked', 'roomApplication', { roomId: 'team' }),
    entity('answer', 'comment', { postId: 'note' }),
  ],
}

// Undefined marks the cases without a label: a draft activity, a hidden post, and
// community.posted, which must not pass for community.post.
test.each([
  ['activity.reminder', 'walk', '查看活动'],
  ['activity.reminder', 'draft', undefined],
  ['room.joined', 'team', '查看队伍'],
  ['room.applied', 'asked', '查看队伍申请'],
  ['post.published', 'note', '查看帖子'],
  ['community.post', 'note', '查看帖子'],
  ['community.posted', 'note', undefined],
  ['post.hidden', 'note', undefined],
  ['comment.removed', 'answer', '查看评论所在帖子'],
  ['community.follow', undefined, '查看粉丝'],
])('%s about %s: %s', (event, entityId, label) => {
  expect(noticeLinkLabel({ event, entityId }, workspace)).toBe(label)
})
