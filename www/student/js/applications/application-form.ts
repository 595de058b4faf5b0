import type { ExemptionApplication } from '../../../../contracts/sports'
import type { ExemptionApplicationView } from '../api'
import type { ApplicationProof } from '../api/document-uploads'
import { tx } from '../i18n'

export const MAX_ORGANIZATION = 128
export const MAX_EXEMPTION_REASON = 1000
export const MAX_EXEMPTION_MEDIA_ITEMS = 3

type Texts = readonly [chinese: string, english: string]

interface ExemptionType {
  checkin: boolean
  applicationType: ExemptionApplication['applicationType']
  applicationSubtype: ExemptionApplication['applicationSubtype']
  label: Texts
  option: Texts
}

export type OfferedType = '800m' | '1000m' | 'team' | 'club'

/** What the form offers. */
export const EXEMPTION_TYPES: Record<OfferedType, ExemptionType> = {
  '800m': {
    checkin: false,
    applicationType: 'PHYSICAL_TEST',
    applicationSubtype: 'RUN_800M',
    label: ['800m 免测', '800 m test exemption'],
    option: ['800m 耐力跑免测', '800 m endurance-run exemption'],
  },
  '1000m': {
    checkin: false,
    applicationType: 'PHYSICAL_TEST',
    applicationSubtype: 'RUN_1000M',
    label: ['1000m 免测', '1000 m test exemption'],
    option: ['1000m 耐力跑免测', '1000 m endurance-run exemption'],
  },
  team: {
    checkin: true,
    applicationType: 'EXERCISE_CHECK_IN',
    applicationSubtype: 'SCHOOL_TEAM',
    label: ['校队免打卡', 'Team check-in exemption'],
    option: ['校队免打卡', 'School-team check-in exemption'],
  },
  club: {
    checkin: true,
    applicationType: 'EXERCISE_CHECK_IN',
    applicationSubtype: 'STUDENT_CLUB',
    label: ['社团免打卡', 'Club check-in exemption'],
    option: ['社团免打卡', 'Student-club check-in exemption'],
  },
}

export const isOffered = (type: string | undefined): type is OfferedType =>
  type !== undefined && Object.hasOwn(EXEMPTION_TYPES, type)

/** An application of another kind can be read and supplemented, but not begun here. */
export const isCheckinType = (type: string) => isOffered(type) && EXEMPTION_TYPES[type].checkin

export const typeLabel = (type: string) =>
  isOffered(type) ? tx(...EXEMPTION_TYPES[type].label) : tx('特殊申请', 'Special application')

export function enduranceExemptionTypeForGender(gender: string | null | undefined) {
  const word = String(gender ?? '')
    .trim()
    .toLowerCase()
  return word === 'male' ? '1000m' : word === 'female' ? '800m' : null
}

/** One document of the form. */
export interface FormProof extends ApplicationProof {
  id: string
  name: string
  size: number
  /** Absent when only the server has it. */
  file?: File
  coverLoaded?: boolean
  coverUrl?: string
}

/** An application that wasn't sent yet. Whatever still works on it, like an upload, holds this very object. */
export interface ApplicationForm {
  /** Where the device keeps it: nowhere without a class, and no more once it was sent or thrown away. */
  key: string | null
  /** Empty for the new application of a class; others stand behind the card of one that the server has. */
  place: string
  type: ExemptionApplicationView['type']
  organization: string
  reason: string
  proofs: FormProof[]
  /** Ids of uploaded documents that were taken out: the server may still have them in the application. */
  removed?: string[]
  /** The draft that filled it when its type was chosen. */
  filledBy?: ExemptionApplicationView | null
  notice: string | null
}

export const emptyForm = (
  type: ApplicationForm['type'],
  owner: string | null,
  place = '',
): ApplicationForm => ({
  key: owner && owner + place,
  place,
  type,
  organization: '',
  reason: '',
  proofs: [],
  notice: null,
})

export const holdsAnything = ({ organization, reason, proofs }: ApplicationForm) =>
  Boolean(organization || reason || proofs.length)

// What became of an application

const statuses: Record<string, Texts> = {
  DRAFT: ['草稿', 'Draft'],
  SUBMITTED: ['审核中', 'Under review'],
  SUPPLEMENT_REQUIRED: ['需补材料', 'Additional materials required'],
  APPROVED: ['已通过', 'Approved'],
  REJECTED: ['已驳回', 'Rejected'],
  REVOKED: ['已撤销', 'Revoked'],
  EXPIRED: ['已过期', 'Expired'],
}

/** Words of applications that no server knows. stays Chinese: they are compared, not shown */
const statusWords: Record<string, string> = {
  待审核: 'SUBMITTED',
  审核中: 'SUBMITTED',
  需补材料: 'SUPPLEMENT_REQUIRED',
  已通过: 'APPROVED',
  已驳回: 'REJECTED',
  已过期: 'EXPIRED',
}

type Status = Pick<ExemptionApplicationView, 'status' | 'serverStatus'>

export const statusOf = ({ status, serverStatus }: Status) => serverStatus || statusWords[status] || status
export function statusText(application: Status) {
  const texts = statuses[statusOf(application)]
  return texts ? tx(...texts) : application.status
}

const places: Record<string, string> = { DRAFT: ':draft:', SUPPLEMENT_REQUIRED: ':supplement:' }

/** Where the form of an application waits that can still be written on. */
export const placeOf = (application: ExemptionApplicationView) =>
  (places[statusOf(application)] ?? ':sent:') + application.id

export const isSupplement = ({ place }: ApplicationForm) => place.startsWith(places.SUPPLEMENT_REQUIRED!)

// Its documents

export function exemptionProofDescriptor(
  proof: ExemptionApplicationView['proofFiles'][number],
  index: number,
) {
  const record = typeof proof === 'string' ? { source: proof } : proof
  const source = record.source || record.previewUrl || ''
  const mediaId = record.mediaId || (source.startsWith('media:') ? source.slice('media:'.length) : null)
  const last = source.split(/[?#]/)[0]!.split('/').at(-1)!
  return {
    mediaId,
    address: mediaId ? null : source || null,
    name:
      record.name ||
      record.fileName ||
      (/\.(jpe?g|png|webp|pdf)$/i.test(last) ? last : tx(`证明文件 ${index + 1}`, `Proof file ${index + 1}`)),
  }
}
