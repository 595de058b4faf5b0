import { esc, trusted } from '../markup'

/**
 * What markup tells actions through `data-*`, in one list, so that both sides spell it alike:
 * `enrollmentId` here is `data-enrollment-id` in the page and `element.dataset.enrollmentId` in an action.
 */
export type SharedAttributes = {
  /** Named actions: on a press, a form's submission, typing, and a finished change. */
  action?: string
  submit?: string
  input?: string
  change?: string

  /** Arguments of actions. */
  tab?: string
  value?: string
  field?: string
  enrollmentId?: string
  courseId?: string
  noticeId?: string
  recordId?: string
  draftId?: string
  /** An application for an exemption, and a document that is about to go with it. */
  exemptionId?: string
  proofId?: string
  articleId?: string
  ticketId?: string
  attachmentId?: string
  mediaId?: string
  /** Of a file, for whoever shows it. */
  name?: string
  /** Where the file of a record's evidence is. */
  source?: string

  /** The scroll offset of this container is kept under its key. */
  scrollKey?: string
  /** Another screen never goes on in the nodes of the last one. */
  screen?: string
  /** The camera's picture and a proof that is played. */
  liveCameraVideo?: string
  proofPreviewVideo?: string
  previewId?: string
  previewSource?: string

  /** The check-in page, read by its layout and motion. */
  checkinPage?: 'preparation' | 'running' | 'finished' | 'submitted' | 'records' | 'record-detail' | 'home'
  checkinPhase?: 'idle' | 'active' | 'paused' | 'finished' | 'submitted' | 'record-detail'
  checkinSession?: string
  checkinOwner?: string
  /** Moves from its old place to its new one; both pages name it alike. */
  checkinMotion?: string
  checkinEnter?: string
  checkinNumber?: string
  checkinError?: string
  checkinDisclosure?: string
  checkinCollapse?: string
  checkinScroll?: string
  checkinRecord?: string
  checkinEndDialog?: string
  /** The chosen kind of credit, and whether the exercise may start. */
  category?: string
  ready?: 'true' | 'false'
  checkinGlyph?: string
  checkinSportKey?: string

  /** Evidence, in its strip and in its queue. */
  proofType?: 'image' | 'video'
  proofTitle?: string
  queueId?: string
  queueState?: string
  uploadPhase?: string
  transferPhase?: string
  previewDraft?: string
  recordStatus?: string
}

const attributeName = (name: string) =>
  `data-${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`

/** The attributes as markup: `<button ${data({ action: 'root.tab', tab })}>`. Absent values are left out. */
export const data = (attributes: SharedAttributes) =>
  trusted(
    Object.entries(attributes)
      .filter(([, value]) => value != null)
      .map(([name, value]) => `${attributeName(name)}="${esc(value)}"`)
      .join(' '),
  )
