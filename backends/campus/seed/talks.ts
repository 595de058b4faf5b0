/*
 * Fills the inbox of one account, `own`, with private talks, team messages, interactions and
 * official notices, then adds notices sent to several people. The steps share `ago`, which turns a
 * span in milliseconds into an ISO time before the campus clock. Read marks are set by sweeps over
 * `campus.notifications` that see only what has been written so far. The order of the steps
 * therefore matters: `interact` marks older notices of every account as read, so those that
 * `deliver` leaves unread have to come after it.
 */
import type { Campus } from '../campus'
import { areApart, shownName } from '../community/people'
import type { NoteEntity } from '../community/records'
import { keepBatch, sendNotice } from '../messages/deliveries'
import { firstTalks, firstTeamTalks, longComment } from '../messages/first-talks'
import { writeTo } from '../messages/talks'

const own = 'lin-yushi'
const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

/** What waits for 林雨时: conversations, interactions and official notices; and what operators sent before. */
export function seed(campus: Campus) {
  const ago = (time: number) => new Date(campus.clock.now() - time).toISOString()
  talk(campus, ago)
  talkInTeams(campus, ago)
  interact(campus, ago)
  tellOfficially(campus, ago)
  deliver(campus, ago)
}

type Ago = (time: number) => string

/**
 * A notice counts as read at the moment it was created. One that already has a read time keeps it,
 * so sweeps can be repeated over the same notices.
 */
function markRead(campus: Campus, isRead: (notice: Campus['notifications'][number]) => boolean) {
  for (const notice of campus.notifications) if (isRead(notice)) notice.readAt ??= notice.createdAt
}

/**
 * Covers both directions of a talk: messages the person received and messages the person sent.
 */
const markTalkRead = (campus: Campus, person: string) =>
  markRead(
    campus,
    ({ event, accountId, actorId }) => event === 'community.message' && [accountId, actorId].includes(person),
  )

function talk(campus: Campus, ago: Ago) {
  for (const { person, hoursAgo, lines, picture } of firstTalks) {
    const written = lines.split('\n')
    for (const [index, line] of written.entries()) {
      // A leading `>` marks a line written by `own`; the sign is cut off before the line is
      // stored.
      const isOwn = line.startsWith('>')
      const isPictured = picture && index === written.length - 2
      // Everything was read but the last two words of 青禾.
      if (!picture || index < written.length - 1) markTalkRead(campus, person)
      // Lines are grouped in fours from the end, 9 minutes apart. Of six lines the last four fall
      // exactly at `hoursAgo` and the first two 9 minutes before.
      writeTo(
        campus,
        isOwn ? own : person,
        isOwn ? person : own,
        { body: isOwn ? line.slice(1) : line, images: isPictured ? [picture] : [] },
        // A few words in the same minute, then a pause.
        ago(hoursAgo * hour + Math.floor((written.length - 1 - index) / 4) * 9 * minute),
      )
    }
    // The sweep inside the loop never reaches the line written after it, so the last line needs
    // one more.
    if (!picture) markTalkRead(campus, person)
  }
}

function talkInTeams(campus: Campus, ago: Ago) {
  // The member has to join before the loop, which gives read marks only to those in the list at
  // that time.
  campus.find('room-run', 'room').data.members.push('xu-anran')
  for (const { room, hoursAgo, lines } of firstTeamTalks) {
    for (const [index, [author, body]] of lines.entries()) {
      // Lines are 11 minutes apart and the last falls at `hoursAgo`: the first of five is 44
      // minutes older.
      const at = ago(hoursAgo * hour + (lines.length - 1 - index) * 11 * minute)
      const { id } = campus.create('message', author, { roomId: room, body }, { at })
      // Only the last message of `room-run` gets no read marks, so it stays unread for its
      // members.
      const isLast = index === lines.length - 1 && room === 'room-run'
      for (const accountId of campus.find(room, 'room').data.members) {
        if (!isLast) campus.setRelation({ accountId, kind: 'message.read', entityId: id }, true)
      }
    }
  }
}

/** Each like and comment that the first notes received has its notice; those of the last two days are unread. */
function interact(campus: Campus, ago: Ago) {
  // Nobody is told of their own deeds, nor of those by people kept apart from them. The checks sit
  // here so that each caller below gets them.
  const says = (actorId: string, event: string, entityId: string, words: string, at: string) => {
    if (actorId === own || areApart(campus, own, actorId)) return
    const body = `${shownName(campus.accounts.get(actorId))}${words}`
    campus.notify(own, `community.${event}`, body, { actorId, entityId, at })
  }
  const notes = new Map(
    campus.ofKind('post').flatMap((note) => (note.ownerId === own ? [[note.id, note]] : [])),
  )
  const aboutNote = ({ data }: NoteEntity) => `了你的笔记《${data.title}》`
  const [group] = notes.values()

  // Written before the comments are walked through, so that it gets its notice there like the
  // others.
  campus.create(
    'comment',
    'tang-yinuo',
    { postId: group!.id, body: longComment, status: 'visible' },
    { at: ago(9 * hour) },
  )
  for (const { accountId, kind, entityId, createdAt } of campus.relations) {
    const note = notes.get(entityId)
    if (note && kind === 'like') says(accountId, kind, entityId, `赞${aboutNote(note)}`, createdAt)
    if (note && kind === 'save') says(accountId, kind, entityId, `收藏${aboutNote(note)}`, createdAt)
  }
  for (const { id, ownerId, createdAt, data } of campus.ofKind('comment')) {
    const note = notes.get(data.postId)
    if (note) says(ownerId, 'comment', id, `评论${aboutNote(note)}：${data.body}`, createdAt)
  }

  // The likes and the two answers below hang on this comment, so `own` must already have written
  // one.
  const [asked] = campus.ofKind('comment').filter(({ ownerId }) => ownerId === own)
  const fans = ['meng-shiyu', 'wen-zhixia', 'qiao-muyan', 'bai-luzhou']
  for (const [index, fan] of fans.entries()) {
    campus.setRelation({ accountId: fan, kind: 'like', entityId: asked!.id }, true)
    says(fan, 'commentlike', asked!.id, '赞了你的评论', ago((index + 3) * 5 * hour))
  }
  const followers = campus.relations.filter(({ kind, entityId }) => kind === 'follow' && entityId === own)
  for (const [index, { accountId }] of followers.entries()) {
    says(accountId, 'follow', accountId, '关注了你', ago((index + 1) * 31 * hour))
  }

  // Called only after the walk over all comments. Otherwise the reply and the mention could get a
  // plain comment notice as well as their own.
  const answer = (author: string, body: string, hoursAgo: number, replyToId?: string) => {
    const { postId } = asked!.data
    const about = {
      postId,
      body,
      status: 'visible' as const,
      ...(replyToId && { parentId: replyToId, replyToId }),
    }
    return campus.create('comment', author, about, { at: ago(hoursAgo * hour) })
  }
  const reply = answer('ji-yuanqiao', '不客气，下次一起去。', 5, asked!.id)
  says('ji-yuanqiao', 'reply', reply.id, `回复了你：${reply.data.body}`, reply.createdAt)
  const mention = answer('lu-zhou', '@雨时 你要的笔记我放在一楼寄存柜了。', 7)
  says('lu-zhou', 'mention', mention.id, `在评论中@了你：${mention.data.body}`, mention.createdAt)
  says('meng-shiyu', 'comment', 'post-gone', '评论了你的笔记', ago(4 * day))
  campus.notify(own, 'community.like', '有人赞了你的笔记', { at: ago(90 * day) })

  // ISO times of one format sort as strings in order of time. The comment, mention and reply from
  // 9, 7 and 5 hours ago stay unread, while the likes on the comment, 15 hours old and more,
  // become read. Messages are left out because `talk` has settled them.
  markRead(campus, ({ event, createdAt }) => event !== 'community.message' && createdAt < ago(12 * hour))
}

const official: [event: string, body: string, hoursAgo: number, entityId?: string][] = [
  ['room.joined', '许安然加入了队伍“晨跑搭子，配速随意”。', 2, 'room-run'],
  ['activity.reminder', '你参加的“湖畔古琴夜”今晚 19:00 开始。', 8, 'guqin-evening'],
  ['coffee.move', '周鹤鸣老师想把 Coffee Chat 改到另一天，请回复。', 5, 'coffee-moved'],
  ['post.pending', '笔记《钟楼下的值班表》已进入审核，通过后公开。', 3, 'post-pending'],
  ['activity.updated', '“清晨观鸟，走一圈湖”的集合地点不变，时间提前十分钟。', 40, 'bird-walk'],
  ['activity.updated', '“旧书交换”原定的加场已经取消。', 70, 'book-exchange-extra'],
]

function tellOfficially(campus: Campus, ago: Ago) {
  for (const [event, body, hoursAgo, entityId] of official) {
    const notice = campus.notify(own, event, body, { entityId, at: ago(hoursAgo * hour) })
    // Of the official notices, those from 40 and 70 hours ago are read and the others wait.
    if (hoursAgo > 24) notice.readAt = notice.createdAt
  }
}

function deliver(campus: Campus, ago: Ago) {
  // Only the first of these three gets a read time, a day after it was sent; the batch then keeps
  // the ids of all three.
  const earlier = ['lu-zhou', 'tang-yinuo', 'meng-shiyu'].map((accountId) =>
    campus.notify(accountId, 'system.notice', '迎新周的志愿者证明可以领取了。', { at: ago(30 * day) }),
  )
  earlier[0]!.readAt = ago(29 * day)
  const ids = earlier.map(({ id }) => id)
  keepBatch(campus, 'batch-volunteers', ago(30 * day), ids)

  const send = (body: string, recipients: string[], time: number) => {
    const { id } = sendNotice(campus, 'he-qing', recipients, body, ago(time))
    return campus.find(id, 'noticeDelivery')
  }
  const readers = [own, 'shen-qinghe', 'jiang-xiaoman', 'lu-zhou', 'pei-nanxing']
  const hours = '图书馆期中周延长开放到 23:30，二层讨论间可以提前一天预约。'
  send(hours, readers, 3 * day)
  // The notices are recognised by their exact text, which is why it is held in a constant. Two of
  // the five readers are left unread.
  markRead(
    campus,
    ({ accountId, body }) => body === hours && accountId !== 'lu-zhou' && accountId !== 'pei-nanxing',
  )

  const water = send('周六上午学生公寓 3 号楼停水两小时，请提前接水。', ['wen-zhixia', 'ning-anhe'], day)
  // Failed deliveries are added by hand to the stored record, next to what `sendNotice` recorded
  // for the two recipients.
  water.data.deliveries.push(
    { recipientId: 'bai-luzhou', status: 'failed', attempts: 1, error: 'delivery_timeout' },
    { recipientId: 'fang-lan', status: 'failed', attempts: 1, error: 'recipient_ineligible' },
  )
}
