/*
 * Writes the community's notes and the life around them: likes, saves, follows, comments, and what
 * one account keeps to itself. The notes come first, because the later steps take their ids,
 * owners and creation times from them. The authors of the notes double as the readers who react,
 * follow and comment. Choices that look random are arithmetic on list positions, so the same lists
 * give the same pattern on each run, while times are counted back from the campus clock.
 */
import { readFileSync } from 'node:fs'
import { HERO_PHOTO_VARIANTS } from '../../../contracts/hero-photos'
import type { Campus } from '../campus'
import { firstComments, firstNotes, shortComments } from '../community/first-notes'
import { keepVideo } from '../community/media'
import { setBlock } from '../community/people'
import type { NoteEntity, StoredComment } from '../community/records'
import { count, keepBack, submitForReview } from '../governance/submissions'
import { captureVersion } from '../governance/versions'
import { FileAnswer } from '../operations'
import { profileOf } from '../people/alumni'

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

const readers = [...new Set(firstNotes.map(({ author }) => author))]
/**
 * A number names a numbered file, so 6 becomes note-06.jpg. A string is a key into the hero
 * photos, whose second variant is taken; an unknown key throws.
 */
const pictureOf = (picture: number | string) =>
  typeof picture === 'number'
    ? `/campus-life/note-${String(picture).padStart(2, '0')}.jpg`
    : HERO_PHOTO_VARIANTS[picture]![1]!.url

/** The first dozen within three days, the others over three weeks. */
const ageOf = (index: number) => (index < 12 ? index * 5 + 2 : 62 + (index - 12) ** 1.08 * 7.2) * hour

/** Who would have written between one and seven in the morning wrote the evening before. */
function writtenAt(time: number) {
  // Adding eight hours and reading the UTC hour gives the hour in Beijing whatever the machine's
  // time zone. A note at 03:30 there moves back seven hours to 20:30 the evening before, and 06:59
  // becomes 23:59. The hour after midnight stays untouched.
  const hourOfDay = new Date(time + 8 * hour).getUTCHours()
  return new Date(hourOfDay > 0 && hourOfDay < 7 ? time - 7 * hour : time).toISOString()
}

export function seed(campus: Campus) {
  const notes = writeNotes(campus)
  react(campus, notes)
  follow(campus)
  writeComments(campus, notes)
  keepOwnThings(campus, notes)
}

function writeNotes(campus: Campus) {
  const now = campus.clock.now()
  const film = readFileSync(new URL('lake-rain.webm', import.meta.url))
  return firstNotes.map(({ author, pictures = [], ...words }, index) => {
    const isFilm = words.title === '湖边的雨，录了几秒'
    const data = {
      ...words,
      images: pictures.map(pictureOf),
      videoId: isFilm ? keepVideo(campus, author, new FileAnswer(film, 'video/webm'), 'lake-rain') : null,
      status: 'visible' as const,
      views: 40 + ((index * 37) % 160),
      alumniId: profileOf(campus, author)?.id,
    }
    const id = `post-${String(index + 1).padStart(2, '0')}`
    // Index 0 is 2 hours old, index 11 is 57 and index 12 is 62, so the two formulas join without
    // a jump backwards.
    const at = writtenAt(now - ageOf(index))
    const note = campus.create('post', author, data, { id, at })
    // Goes by the age from the formula, not by the shifted time; the fourteen days are first
    // passed at index 42.
    const source = ageOf(index) > 14 * day ? 'migration_current' : 'creation'
    count(campus, captureVersion(campus, note, source, at), 'consumed')
    return note
  })
}

/** Some notes are dear to many, most to a few. */
function react(campus: Campus, notes: NoteEntity[]) {
  for (const [index, { id, ownerId, createdAt }] of notes.entries()) {
    const warmth = [9, 3, 6, 2, 7, 1, 4][index % 7]!
    for (const [place, accountId] of readers.entries()) {
      if (accountId === ownerId) continue
      const at = new Date(Date.parse(createdAt) + (place + 1) * 9 * minute).toISOString()
      // Mood runs from 0 to 12, and as 7 and 13 share no factor, thirteen readers in a row get
      // thirteen different moods. With a warmth of 9, nine of them would like the note and those
      // with mood 0, 1 or 2 would save it too. Whoever saves has therefore also liked.
      const mood = (place * 7 + index * 5) % 13
      if (mood < warmth) campus.setRelation({ accountId, kind: 'like', entityId: id }, true, at)
      if (mood < warmth / 4) campus.setRelation({ accountId, kind: 'save', entityId: id }, true, at)
    }
  }
}

function follow(campus: Campus) {
  for (const [index, accountId] of readers.entries()) {
    // The steps wrap round the list. With more than eight readers, no step leads back to the
    // reader itself.
    for (const step of [1, 3, 4, 8]) {
      const entityId = readers[(index + step) % readers.length]!
      // Leaves out this pair in both directions, because keepOwnThings later sets a block between
      // them.
      const isApart =
        [accountId, entityId].includes('yan-beichuan') && [accountId, entityId].includes('lin-yushi')
      if (!isApart) campus.setRelation({ accountId, kind: 'follow', entityId }, true)
    }
  }
}

function writeComments(campus: Campus, notes: NoteEntity[]) {
  const write = (author: string, data: Omit<StoredComment, 'status'>, at: number) =>
    campus.create('comment', author, { ...data, status: 'visible' }, { at: new Date(at).toISOString() }).id

  const asked = notes.find(({ data }) => data.title.startsWith('谁有去年'))!
  let at = Date.parse(asked.createdAt)
  for (const [author, body, ...replies] of firstComments) {
    // The clock runs on through the thread: a comment with two replies falls at 17, 20 and 23
    // minutes, and the next comment at 40. Each reply answers the one before it, while parentId
    // stays with the comment that opened the thread.
    at += 17 * minute
    const parentId = write(author, { postId: asked.id, body }, at)
    let replyToId = parentId
    for (const [answering, words] of replies) {
      at += 3 * minute
      replyToId = write(answering, { postId: asked.id, body: words, parentId, replyToId }, at)
    }
  }
  for (const [index, note] of notes.entries()) {
    if (note === asked || index % 3 === 2) continue
    // Index 3 makes four attempts, at 25, 50, 75 and 100 minutes after the note. An attempt that
    // lands on the note's own author is skipped, so there can be fewer comments.
    for (let place = 0; place <= index % 4; place += 1) {
      const author = readers[(index * 3 + place * 5 + 1) % readers.length]!
      if (author === note.ownerId) continue
      const body = shortComments[(index + place * 3) % shortComments.length]!
      write(author, { postId: note.id, body }, Date.parse(note.createdAt) + (place + 1) * 25 * minute)
    }
  }
}

/** What 林雨时 finds behind the own page: drafts, what was kept back or taken down, reports and people blocked. */
function keepOwnThings(campus: Campus, notes: NoteEntity[]) {
  const own = 'lin-yushi'
  const reviewerId = 'song-zhiwei'
  const ago = (time: number) => ({ at: new Date(campus.clock.now() - time).toISOString() })
  const plain = { images: [], videoId: null }
  const published = { ...plain, views: 12 }

  const waiting = {
    ...published,
    title: '钟楼下的值班表',
    body: '志愿讲解队这周的排班贴出来了，照片里有。想换班的同学在下面说一声。',
    board: '活动',
    images: [pictureOf('campus-clock')],
    status: 'pending' as const,
  }
  const pending = campus.create('post', own, waiting, { id: 'post-pending', ...ago(3 * hour) })
  submitForReview(campus, pending, undefined, campus.clock.now() - 3 * hour)

  // The edit below needs a note by this account on this board; without one, reading its data
  // throws.
  const source = notes.find(({ ownerId, data }) => ownerId === own && data.board === '生活')!
  const { title, board, images, videoId } = source.data
  const longer = `${source.data.body}\n\n更新：它长出了第十二片叶子。`
  const edit = { title, board, images, videoId, body: longer, sourcePostId: source.id, sourceVersion: 1 }
  campus.create('draft', own, edit, ago(5 * hour))
  const begun = { ...plain, title: '雨天适合去的五个地方', body: '一、图书馆三楼靠窗\n二、', board: '校园' }
  campus.create('draft', own, begun, ago(2 * day))

  const refused = {
    ...plain,
    title: '提醒：宿舍楼下的小广告别信',
    body: '今天又看到“代写论文”的贴纸，已经撕掉交给保卫处。大家看到也别扫码。',
    board: '互助',
  }
  keepBack(campus, own, refused, ['代写论文'], ago(4 * day).at)

  const hidden = {
    ...published,
    title: '实验楼的门禁好像坏了',
    body: '昨晚十点推门就进去了，希望老师看到以后修一下。',
    board: '校园',
    status: 'visible' as const,
  }
  const note = campus.create('post', own, hidden, { id: 'post-hidden', ...ago(6 * day) })
  const why = '涉及安全细节，请直接联系保卫处。'
  // The decision that follows is written by hand, so its before and outcome must agree with this
  // change of status.
  campus.changeAside(note, { status: 'hidden' })
  campus.create(
    'contentDecision',
    own,
    {
      targetId: note.id,
      targetVersion: 1,
      before: 'visible',
      outcome: 'hidden',
      action: 'content.review',
      disposition: 'violation',
      reason: why,
      originalReason: why,
      reviewerId,
      labelRevision: 0,
      revisions: [],
      title: hidden.title,
      body: hidden.body,
    },
    ago(5 * day),
  )

  const advert = notes.find(({ data }) => data.title.startsWith('二手显示器'))!
  const report = {
    targetId: advert.id,
    title: advert.data.title,
    status: 'rejected' as const,
    reason: '广告营销：看起来像商家',
    resolution: '已核实为同学个人闲置转让，符合社区规则。谢谢你的留意。',
  }
  campus.create('report', own, report, ago(3 * day))
  const seen = notes.find(({ data }) => data.title.startsWith('凌晨一点'))!
  campus.setRelation({ accountId: own, kind: 'dismiss', entityId: seen.id }, true)
  setBlock(campus, { by: own, target: 'yan-beichuan' }, true)
}
