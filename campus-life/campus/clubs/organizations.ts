// stays Chinese: this page speaks Chinese in both languages
import type {
  Organization,
  OrganizationPhoto,
  OrganizationPhotoSource,
  OrganizationProfileSupplement,
} from '../../../contracts/organizations'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { entitiesOf } from '../../core'

/**
 * Both the label of a button and the value that switches the category filter off.
 */
export const ALL = '全部'
const PAGE_SIZE = 12

/**
 * The fields that are text in each record: toRecord fills what is missing, so readers test for
 * empty and not for undefined.
 */
type Texts = Record<
  | 'name'
  | 'englishName'
  | 'category'
  | 'description'
  | 'contact'
  | 'image'
  | 'sourceUrl'
  | 'sourceLabel'
  | 'sourceDate',
  string
>
export type OrganizationRecord = Texts & {
  id: string
  imageSource?: OrganizationPhotoSource
  directoryOnly: boolean
  supplement?: OrganizationProfileSupplement
}

/**
 * Only null and undefined are replaced; an empty text stays as stored. The label of the source is
 * the one text with words as its default, because it is shown as a link.
 */
const toRecord = (id: string, data: Organization): OrganizationRecord => ({
  id,
  name: data.name ?? '',
  englishName: data.englishName ?? '',
  category: data.category ?? '',
  description: data.description ?? '',
  contact: data.contact ?? '',
  image: data.image ?? '',
  imageSource: data.imageSource,
  sourceUrl: data.sourceUrl ?? '',
  sourceLabel: data.sourceLabel ?? '官方组织介绍',
  sourceDate: data.sourceDate ?? '',
  directoryOnly: data.directoryOnly === true,
  supplement: data.profileSupplement,
})

/** The clubs that may be shown; those with a photograph come first. */
export const readOrganizations = (workspace: WorkspaceSnapshot | null) =>
  entitiesOf(workspace, 'organization')
    .filter(({ data }) => data.status === 'approved' && data.visibility === 'visible')
    .map(({ id, data }) => toRecord(id, data))
    .sort((one, other) => Number(!one.image) - Number(!other.image))

/**
 * A set keeps the order of first appearance, so "all" leads and the rest follow the list: clubs of
 * 桌游, 学术, 学术 give 全部, 桌游, 学术.
 */
export const categoriesOf = (organizations: OrganizationRecord[]) => [
  ...new Set([ALL, ...organizations.map(({ category }) => category)]),
]

/**
 * The spaces between the fields keep the end of one and the start of the next from forming a word.
 */
function searchedText({ name, englishName, category, description, supplement }: OrganizationRecord) {
  const { summary = '', introduction = '', activityTypes = [] } = supplement ?? {}
  return [name, englishName, category, description, summary, introduction, ...activityTypes]
    .join(' ')
    .toLocaleLowerCase()
}

export function findOrganizations(organizations: OrganizationRecord[], category: string, words: string) {
  // Lowered in the same way as the searched text. Empty words are found in every text, so then the
  // category alone decides.
  const wanted = words.trim().toLocaleLowerCase()
  return organizations.filter(
    (one) => (category === ALL || one.category === category) && searchedText(one).includes(wanted),
  )
}

/** A page of the list; a number beyond its end shows the last. */
export function pageOf<Item>(items: Item[], wanted: number) {
  // 25 clubs give ceil(25 / 12) = 3 pages, and none still give 1.
  const count = Math.max(1, Math.ceil(items.length / PAGE_SIZE))
  // Only the upper end is limited here; callers count from 1.
  const page = Math.min(wanted, count)
  // Page 2 takes the places 12 to 23; slice stops by itself at the end of a shorter last page.
  return { page, count, items: items.slice((page - 1) * PAGE_SIZE, page * PAGE_SIZE) }
}

/** The main photograph and the others, each once. */
export function galleryOf({ image, imageSource, supplement }: OrganizationRecord): OrganizationPhoto[] {
  // Put first, so that it opens the gallery and its source wins over that of a copy in the
  // supplement.
  const main = image ? [{ image, source: imageSource }] : []
  const byImage = new Map<string, OrganizationPhoto>()
  for (const photo of [...main, ...(supplement?.gallery ?? [])]) {
    if (!byImage.has(photo.image)) byImage.set(photo.image, photo)
  }
  return [...byImage.values()]
}

/** How old a picture is and what it was made for. */
export function photoNote({ kind, publishedAt = '', eventDate, year }: OrganizationPhotoSource) {
  // Each case returns; a kind not named here, such as the poster that the list knows, goes on to
  // the dates below.
  switch (kind) {
    case 'introduction':
      return `${publishedAt} 社团介绍原图`
    case 'artwork':
      return `${publishedAt} 推文作品配图`
    case 'historicalPhoto':
      // Without the date of the event only the report's is known, so the note says that the time
      // of the picture isn't.
      return eventDate ? `${eventDate} 活动` : `${publishedAt} 报道配图 · 拍摄时间未注明`
    case 'logo':
      return publishedAt ? `${publishedAt} 推文收录标识` : '社团标识'
  }
  // From here the date of publication goes before that of the event, and the year is the last
  // resort: a source with only year 2019 gives "2019 年历史活动".
  if (publishedAt) return `${publishedAt} 推文配图 · 拍摄时间未注明`
  if (eventDate) return `${eventDate} 活动`
  return year ? `${year} 年历史活动` : '历史活动'
}
