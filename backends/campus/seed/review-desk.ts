/*
 * Sets up the moderation queue with notes that wait, cases under claim, closed cases, a note
 * edited while it waited, and waiting comments. Entities are created first and then submitted, and
 * the open case is looked up by the note's id afterwards. From there, take writes the history
 * while claim or decide settles the state. The comments hang on post-03, an id that the seed of
 * the posts hands out.
 */
import type { Campus } from '../campus'
import type { NoteEntity } from '../community/records'
import { openCaseOf } from '../governance/cases'
import { decide } from '../governance/decisions'
import { waitingNotes } from '../governance/first-waiting'
import type { StoredCase } from '../governance/state'
import { submitForReview } from '../governance/submissions'

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour
const reviewer = 'song-zhiwei'
const colleague = 'gu-chen'

/** The reviewers' desk on an ordinary day: two pages that wait, and some cases of every fate. */
export function seed(campus: Campus) {
  const now = campus.clock.now()
  const notes = waitingNotes.map(({ author, pictures = [], ...words }, index) => {
    // The first note is 40 hours old and each further one 95 minutes younger, so the second has
    // waited 38 hours and 25 minutes. The list can hold 26 notes; a 27th would lie in the future.
    const at = now - (40 * hour - index * 95 * minute)
    const images = pictures.map((picture) => `/campus-life/note-${String(picture).padStart(2, '0')}.jpg`)
    const data = { ...words, images, videoId: null, status: 'pending' as const, views: 0 }
    const id = `waiting-${String(index + 1).padStart(2, '0')}`
    const note = campus.create('post', author, data, { id, at: new Date(at).toISOString() })
    submitForReview(campus, note, undefined, at)
    return note
  })
  claimSome(campus, notes)
  writeDecided(campus)
  writeComments(campus)
}

type Step = Pick<StoredCase['history'][number], 'operation'> & Partial<StoredCase['history'][number]>

/**
 * Appends steps three minutes apart and raises the version by one for each, so the resultVersion
 * of one entry is the expectedVersion of the next. The step is spread last and may replace any
 * default, the reviewer as actor included. Status and lease are left alone; the caller sets them.
 */
function take(campus: Campus, one: StoredCase, steps: Step[], from: number) {
  for (const [index, step] of steps.entries()) {
    const at = new Date(from + index * 3 * minute).toISOString()
    const versions = { expectedVersion: one.version, resultVersion: one.version + 1 }
    one.version += 1
    one.history.push({ id: campus.newId(), at, actorId: reviewer, reason: '', ...versions, ...step })
  }
}

function claimSome(campus: Campus, notes: NoteEntity[]) {
  const now = campus.clock.now()
  // Picks the third and the fifth note, so at least five must be waiting.
  const [, , busy, , late] = notes.map(({ id }) => openCaseOf(campus, id))
  const claim = (one: StoredCase, reviewerId: string, expiresAt: number) => {
    one.status = 'claimed'
    one.lease = { reviewerId, expiresAt, token: campus.newId() }
  }
  take(
    campus,
    busy!,
    [
      { operation: 'claim' },
      { operation: 'release' },
      {
        operation: 'assign',
        actorId: colleague,
        assigneeId: colleague,
        reason: '涉及剧照授权，我来联系社团。',
      },
      { operation: 'renew', actorId: colleague },
    ],
    now - 14 * minute,
  )
  // The steps fall 14, 11, 8 and 5 minutes ago. The lease goes to the colleague, who was assigned
  // the case and renewed it.
  claim(busy!, colleague, now + 8 * minute)
  take(campus, late!, [{ operation: 'claim' }], now - hour)
  // Claimed an hour ago with a lease that ran out 50 minutes ago, yet the status still says
  // claimed.
  claim(late!, reviewer, now - 50 * minute)
}

interface Decided {
  author: string
  board: string
  title: string
  body: string
  outcome: 'visible' | 'hidden' | 'deleted'
  reason: string
  tag?: string
  detail?: string
  /** Nobody is named where the record of who decided is missing. */
  by?: string
  days: number
}

const decided: Decided[] = [
  {
    author: 'qiao-muyan',
    board: '生活',
    title: '新修的操场，第一圈',
    body: '塑胶还有一点味道，慢慢跑刚好。',
    outcome: 'visible',
    reason: '图片为本人拍摄，内容正常。',
    by: reviewer,
    days: 2,
  },
  {
    author: 'yan-beichuan',
    board: '互助',
    title: '低价转让考试资料，量大从优',
    body: '包含未公开的题目，私聊发价目表。',
    outcome: 'hidden',
    reason: '出售未公开试题，违反社区规则。',
    tag: 'RIGHTS',
    detail: '正文写明包含未公开的题目并报价。',
    by: reviewer,
    days: 3,
  },
  {
    author: 'tang-yinuo',
    board: '校园',
    title: '重复发送的社团招新海报',
    body: '同一张海报第四次发送。',
    outcome: 'deleted',
    reason: '应社团要求清理重复内容。',
    by: colleague,
    days: 6,
  },
  {
    author: 'ning-anhe',
    board: '生活',
    title: '窗台上的鸽子一家',
    body: '两只小的已经会拍翅膀了。',
    outcome: 'visible',
    reason: '',
    days: 9,
  },
]

/** Cases that are closed, each by another way. */
function writeDecided(campus: Campus) {
  const now = campus.clock.now()
  for (const [
    index,
    { author, outcome, reason, tag, detail = '', by, days, ...words },
  ] of decided.entries()) {
    const at = now - days * day
    const images = ['/campus-life/note-04.jpg']
    const data = { ...words, images, videoId: null, status: 'pending' as const, views: 0 }
    const id = `decided-${index + 1}`
    const note = campus.create('post', author, data, { id, at: new Date(at).toISOString() })
    submitForReview(campus, note, undefined, at)
    const one = openCaseOf(campus, note.id)!
    // The actorId has to be written out as undefined. Left away, the default in take would stay
    // and name the reviewer for a case whose decider is unknown.
    const first: Step = by
      ? { operation: 'claim', actorId: by }
      : { operation: 'legacy_claim', actorId: undefined }
    // The second entry gets an extra step first, which moves its claim three minutes later. The
    // decision comes 20 minutes after the start, behind both.
    take(
      campus,
      one,
      index === 1 ? [{ operation: 'access_revoked', actorId: colleague }, first] : [first],
      at,
    )
    const tags = tag && { primaryReasonTag: tag, reasonTags: [tag], reasonDetail: detail }
    decide(campus, note, {
      action: outcome === 'deleted' ? 'post.delete' : 'case.decide',
      outcome,
      reason,
      reviewerId: by,
      isMaintenance: outcome === 'deleted',
      ...tags,
      at: new Date(at + 20 * minute).toISOString(),
    })
    // Must come after decide, which still works on the note.
    if (outcome === 'deleted') campus.entities.delete(note.id)
  }
  supersedeOne(campus)
}

/** Its author has written it anew before anybody looked. */
function supersedeOne(campus: Campus) {
  const now = campus.clock.now()
  const words = { title: '社团海报终稿', body: '时间改到周六下午三点。', board: '活动' }
  const images = ['/campus-life/note-06.jpg']
  const data = { ...words, images, videoId: null, status: 'pending' as const, views: 0 }
  const at = new Date(now - 20 * hour).toISOString()
  const note = campus.create('post', 'wen-zhixia', data, { id: 'waiting-edited', at })
  submitForReview(campus, note, undefined, now - 20 * hour)
  // The change has to stand between the two submissions, so that the second one, an hour later,
  // carries other words than the first.
  campus.change(note, { body: '时间改到周六下午四点，地点不变。' })
  submitForReview(campus, note, undefined, now - 19 * hour)
}

/** Comments have no case: they wait in the queue alone. */
function writeComments(campus: Campus) {
  const now = campus.clock.now()
  for (const [index, [author, body]] of (
    [
      ['yan-beichuan', '有人说全校停课，是真的吗？'],
      ['lu-zhou', '把身份证号遮一下吧，图里看得到。'],
    ] as const
  ).entries()) {
    // The first comment is two hours old, the second three.
    const at = now - (index + 2) * hour
    const data = { postId: 'post-03', body, status: 'pending' as const }
    const comment = campus.create('comment', author, data, { at: new Date(at).toISOString() })
    submitForReview(campus, comment, undefined, at)
  }
}
