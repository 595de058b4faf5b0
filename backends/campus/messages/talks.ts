/*
 * Keeps direct messages in a store of the campus, one talk per pair of accounts, and presents them
 * as an inbox, a thread or a single picture. `sendDirect` checks whether the sender may write,
 * stores the pictures and passes on to `writeTo`, which appends the message and raises or
 * refreshes the reader's notice. What is unread follows from that notice: the talk remembers its
 * id and the index of the first message it covers, while its read state lives in
 * `campus.notifications`. Reading a thread therefore marks nothing as read here.
 */
import type { DirectInbox, DirectMessage, DirectThread } from '../../../contracts/messages'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { areApart, follows, shownName } from '../community/people'

interface StoredMessage {
  id: string
  from: string
  body: string
  /** Names under which `campus.pictures` keeps them, or the addresses of files. */
  images: string[]
  createdAt: string
}

/** What two people write to each other. It is no entity: those travel with every workspace read. */
interface Talk {
  people: [string, string]
  messages: StoredMessage[]
  /** By reader: the notice that says something is unread, and the first message it stands for. */
  notices: Map<string, { noticeId: string; from: number }>
}

const pageSize = 20

const talksOf = (campus: Campus) => campus.own('direct talks', () => new Map<string, Talk>())
/**
 * Sorted, so both directions lead to the same talk: `b` writing to `a` and `a` writing to `b` both
 * give `a b`.
 */
const nameOf = (one: string, other: string) => [one, other].sort().join(' ')
const findTalk = (campus: Campus, one: string, other: string) => talksOf(campus).get(nameOf(one, other))

/** The notice of a talk that its reader hasn't opened yet. */
function unreadNotice(campus: Campus, { notices }: Talk, readerId: string) {
  // The talk's own record may outlive the notice. Once that is read or gone from the list, the
  // result is undefined and callers treat the whole talk as read.
  const raised = notices.get(readerId)
  const notice = raised && campus.notifications.find(({ id }) => id === raised.noticeId)
  return notice && !notice.readAt ? { notice, from: raised.from } : undefined
}

/**
 * A message made of pictures alone has an empty body.
 */
const preview = ({ body }: StoredMessage) => body || '[图片]'

/** Strangers write once; more when the other has answered, or both follow each other. */
function mayWrite(campus: Campus, account: Account, person: string) {
  const messages = findTalk(campus, account.id, person)?.messages ?? []
  return (
    !messages.some(({ from }) => from === account.id) ||
    messages.some(({ from }) => from === person) ||
    (follows(campus, account.id, person) && follows(campus, person, account.id))
  )
}

export function writeTo(
  campus: Campus,
  from: string,
  to: string,
  { body, images = [] }: { body: string; images?: string[] },
  at = campus.clock.iso(),
) {
  const name = nameOf(from, to)
  // Nothing is checked here, neither the accounts nor the right to write; a caller has to do that
  // first, as `sendDirect` does.
  const talk: Talk = talksOf(campus).get(name) ?? { people: [from, to], messages: [], notices: new Map() }
  talksOf(campus).set(name, talk)
  const message = { id: campus.newId(), from, body, images, createdAt: at }
  talk.messages.push(message)

  const text = `${shownName(campus.accounts.get(from))}：${preview(message)}`
  const unread = unreadNotice(campus, talk, to)
  // An unread notice takes the newest text and time but keeps its `from`. Raised at index 3 and
  // followed by two more messages, it still counts from 3.
  if (unread) Object.assign(unread.notice, { body: text, createdAt: at })
  else {
    // The notice that was read makes room, or a long talk would fill the list.
    const earlier = talk.notices.get(to)?.noticeId
    campus.notifications = campus.notifications.filter(({ id }) => id !== earlier)
    const { id } = campus.notify(to, 'community.message', text, { actorId: from, entityId: from, at })
    // The message has been pushed already, so its index is the length less one: 4 for the fifth.
    talk.notices.set(to, { noticeId: id, from: talk.messages.length - 1 })
  }
  return message
}

export function sendDirect(
  campus: Campus,
  account: Account,
  { targetId, body, images = [] }: { targetId: string; body: string; images?: string[] },
) {
  if (!campus.accounts.has(targetId)) fail(404, 'NOT_FOUND', '没有这位同学。')
  if (targetId === account.id) fail(400, 'OWN_ACCOUNT', '不能给自己发私信。')
  if (areApart(campus, account.id, targetId)) fail(403, 'BLOCKED', '当前无法与该用户互动。')
  if (!body && images.length === 0) fail(400, 'EMPTY_MESSAGE', '请填写消息内容。')
  if (!mayWrite(campus, account, targetId)) {
    fail(403, 'ANSWER_REQUIRED', '对方回复或互相关注前，只能发送一条私信。')
  }
  // Pictures are stored after all the refusals above, so a refused message leaves none behind.
  return writeTo(campus, account.id, targetId, {
    body,
    images: images.map((image) => campus.pictures.keep(image)),
  })
}

const personOf = (account: Account) => ({
  id: account.id,
  name: shownName(account),
  avatar: account.avatar ?? '',
})

export function readInbox(campus: Campus, { id }: Account): DirectInbox {
  const conversations = [...talksOf(campus).values()].flatMap((talk) => {
    // For a talk between two others this finds one of them; the `includes` check below drops it,
    // as it does talks whose other side has no account any more.
    const other = campus.accounts.get(talk.people.find((one) => one !== id)!)
    const last = talk.messages.at(-1)
    if (!talk.people.includes(id) || !other || !last) return []
    // Without an unread notice the slice starts at the end and counts 0. With `from` 3 and six
    // messages, of which the reader wrote the one at index 4, it counts 2.
    const from = unreadNotice(campus, talk, id)?.from ?? talk.messages.length
    const unread = talk.messages.slice(from).filter((message) => message.from !== id).length
    const { createdAt } = last
    return { ...personOf(other), body: preview(last), createdAt, unread, mine: last.from === id }
  })
  return { accountId: id, conversations }
}

/**
 * Whatever starts with a slash is passed on as an address; other values are picture names and get
 * the path that carries the message's id.
 */
const addressOf = (id: string, picture: string) =>
  picture.startsWith('/') ? picture : `/api/community/direct/${id}/images/${picture}`

const presentMessage = (reader: string, { from, images, ...message }: StoredMessage): DirectMessage => ({
  ...message,
  images: images.map((picture) => addressOf(message.id, picture)),
  mine: from === reader,
})

export function readThread(campus: Campus, account: Account, personId: string, page: number): DirectThread {
  const person = campus.accounts.get(personId) ?? fail(404, 'NOT_FOUND', '没有这位同学。')
  const talk = findTalk(campus, account.id, personId)
  const messages = talk?.messages ?? []
  const unread = talk && unreadNotice(campus, talk, account.id)
  return {
    accountId: account.id,
    profile: {
      ...personOf(person),
      blocked: areApart(campus, account.id, personId),
      self: personId === account.id,
    },
    selfProfile: personOf(account),
    messages: messages.slice(-page * pageSize).map((message) => presentMessage(account.id, message)),
    messagesHasMore: messages.length > page * pageSize,
    canSendDirect: mayWrite(campus, account, personId),
    unreadNoticeIds: unread ? [unread.notice.id] : [],
  }
}

/** A picture is there for the two who talk, and for nobody else. */
export function readPicture(campus: Campus, { id }: Account, messageId = '', picture = '') {
  // The picture must belong to the very message named, in a talk of this reader. Otherwise the
  // answer is the same 404, whether or not the picture exists.
  const talk = [...talksOf(campus).values()].find(
    ({ people, messages }) =>
      people.includes(id) &&
      messages.some((message) => message.id === messageId && message.images.includes(picture)),
  )
  return talk ? campus.pictures.read(picture) : fail(404, 'NOT_FOUND', '没有这张图片。')
}

export function forgetTalks(campus: Campus, accountId: string) {
  for (const [name, { people }] of talksOf(campus)) {
    // A Map may lose the current entry while it is walked. The talk goes as a whole, so the other
    // person loses it too.
    if (people.includes(accountId)) talksOf(campus).delete(name)
  }
}
