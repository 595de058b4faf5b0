/*
 * Takes in the pictures and videos of notes and decides who may open them. Content stores the bare
 * names of pictures, which pictureAddresses turns into addresses for readers and keepMedia turns
 * back when content is saved. Videos lie in a map of the campus, each with its owner. Reading goes
 * through the note, draft or submission that holds the file.
 */
import type { NoteContent } from '../../../contracts/community'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity } from '../campus'
import type { FileAnswer } from '../operations'
import { isReviewer } from './people'

interface Video {
  ownerId: string
  file: FileAnswer
}

type Holder = Entity<Pick<NoteContent, 'images' | 'videoId'>>

/**
 * A picture named p in note n becomes /api/community/posts/n/images/p. A name that starts with a
 * slash already is an address and stays as it is.
 */
const addressOf = (id: string, picture: string) =>
  picture.startsWith('/') ? picture : `/api/community/posts/${id}/images/${picture}`

export const pictureAddresses = ({ id, data }: Entity<Pick<NoteContent, 'images'>>) =>
  data.images.map((picture) => addressOf(id, picture))

/** Keeps new pictures and finds the others among those that the note or its draft had before. */
function keepPicture(campus: Campus, given: string, sources: Holder[]) {
  if (given.startsWith('data:')) return campus.pictures.keep(given)
  const known = sources.flatMap(({ data }) => data.images)
  // Whole addresses are compared, so the id in them must be that of a source. The result is the
  // bare name, which lets a draft's picture go on under the id of its note.
  const picture = known.find((one) => sources.some(({ id }) => addressOf(id, one) === given))
  return picture ?? fail(400, 'UNKNOWN_PICTURE', '有图片已经失效，请移除后重新添加。')
}

const videos = (campus: Campus) => campus.own('community videos', () => new Map<string, Video>())

export function keepVideo(campus: Campus, ownerId: string, file: FileAnswer, id = campus.newId()) {
  videos(campus).set(id, { ownerId, file })
  return id
}

/** The pictures and the video of a note, as they are kept. */
export function keepMedia(
  campus: Campus,
  account: Account,
  content: Pick<NoteContent, 'images' | 'videoId'>,
  sources: (Holder | undefined)[],
) {
  const known = sources.filter((source) => source !== undefined)
  const { videoId } = content
  // A video passes if the account brought it or if a source already has it, so an edit by someone
  // else doesn't lose it.
  const isOwn = videos(campus).get(videoId ?? '')?.ownerId === account.id
  if (videoId && !isOwn && !known.some(({ data }) => data.videoId === videoId)) {
    fail(400, 'UNKNOWN_VIDEO', '视频已经失效，请移除后重新添加。')
  }
  return { images: content.images.map((given) => keepPicture(campus, given, known)), videoId }
}

export const hasMedia = ({ images, videoId }: Pick<NoteContent, 'images' | 'videoId'>) =>
  images.length > 0 || videoId !== null

const holders = (campus: Campus): Holder[] => [
  ...campus.ofKind('post'),
  ...campus.ofKind('draft'),
  ...campus.ofKind('submission'),
]

/**
 * Reviewers see what others hold except their drafts.
 */
const maySee = (campus: Campus, account: Account, holder: Holder) =>
  isReviewer(account)
    ? holder.kind !== 'draft' || holder.ownerId === account.id
    : campus.sees(account, holder)

const refuse = () => fail(404, 'NOT_FOUND', '内容不存在或已经删除。')

export function readPicture(campus: Campus, account: Account, id = '', picture = '') {
  const holder = campus.entities.get(id) as Holder | undefined
  // The id may belong to an entity of another kind, hence the optional images. A missing picture
  // and a forbidden one get the same 404.
  const isThere = holder?.data.images?.includes(picture) && maySee(campus, account, holder)
  return isThere ? campus.pictures.read(picture) : refuse()
}

/** The bytes alone; whoever asks has been checked. */
export const videoFile = (campus: Campus, id: string) => (videos(campus).get(id) ?? refuse()).file

export function readVideo(campus: Campus, account: Account, id = '') {
  const video = videos(campus).get(id) ?? refuse()
  // A function, so that the search through all holders is spared when the owner asks.
  const isShown = () =>
    holders(campus).some((holder) => holder.data.videoId === id && maySee(campus, account, holder))
  return video.ownerId === account.id || isShown() ? video.file : refuse()
}

export function forgetVideos(campus: Campus, accountId: string) {
  for (const [id, { ownerId }] of videos(campus)) if (ownerId === accountId) videos(campus).delete(id)
}
