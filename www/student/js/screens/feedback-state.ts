/*
 * Holds what the feedback screen shows in one object at app.ui.feedback, which feedbackState makes
 * anew when the user id or the sign-in epoch has changed. Callers change that object in place and
 * draw again. When the page is hidden, the unsent part goes to tab memory, and the next fresh
 * object takes it back if the user id still matches.
 */
import type { UserFacingError } from '../api'
import type { FeedbackAttachment } from '../api/feedback-attachments'
import type { FeedbackTicket } from '../api/resources'
import { currentApiSessionEpoch, currentApiUserId } from '../api/sign-in'
import { createTabMemory } from '../browser-storage'
import { tx } from '../i18n'
import type { App } from '../shell/contract'

declare module '../shell/contract' {
  interface ScreenStates {
    feedback?: FeedbackState
  }
}

type Preview = Pick<FeedbackAttachment, 'id' | 'fileName' | 'mimeType'> & { url: string }

export interface FeedbackState {
  /** The sign-in that it belongs to. */
  owner: string
  tab: 'new' | 'tickets'
  selectedCategory: string
  dropdownOpen: boolean
  description: string
  attachments: FeedbackAttachment[]
  uploading: boolean
  uploadLabel: string
  submitting: boolean
  /** A report whose fate isn't known: as long as it stays as it was, it is sent under the same key. */
  submissionIntent?: {
    /**
     * The values as they were sent; the next attempt is compared with them to decide whether the
     * key may be used again.
     */
    input: { category: string; content: string; attachmentIds: string[] }
    key: string
  }
  /** It waits to be sent again; whoever comes back to the screen may change it. */
  isHeld: boolean
  invalidField: 'description' | null
  error: Pick<UserFacingError, 'title' | 'message'> | null
  success: string | null
  tickets: FeedbackTicket[]
  loadingTickets: boolean
  preview: Preview | null
}

export const MAX_FEEDBACK_DESCRIPTION = 2000
export const mostAttachments = 5

type Unsent = Pick<FeedbackState, 'selectedCategory' | 'description' | 'attachments' | 'submissionIntent'>

/** A phone may drop the page while its student takes a photo for the report. */
const memory = createTabMemory<Unsent & { userId: string | null }>('report')
/**
 * One listener for each app, however many sign-ins it goes through; the weak set doesn't keep an
 * app alive.
 */
const watched = new WeakSet<App>()

function keepWhileAway(app: App) {
  if (watched.has(app)) return
  watched.add(app)
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState !== 'hidden') return
    const { feedback } = app.ui
    // A chosen category alone isn't worth keeping. With no state, or with neither text nor
    // attachments, an older copy is dropped too, so that it can't come back later.
    if (!feedback?.description && !feedback?.attachments.length) return memory.forget()
    const { selectedCategory, description, attachments, submissionIntent } = feedback
    const userId = currentApiUserId()
    // The intent goes along, so a report sent just before the page was dropped can still be
    // repeated under its key.
    memory.keep({ userId, selectedCategory, description, attachments, submissionIntent })
  })
}

export const forgetUnsent = memory.forget

function unsent(): Partial<Unsent> | null {
  // Empty memory gives an undefined user id, which equals neither a real id nor the null of nobody
  // signed in.
  const { userId, ...kept } = memory.read() ?? { userId: undefined }
  return userId === currentApiUserId() ? kept : null
}

export function feedbackState(app: App) {
  // The epoch makes a second sign-in of the same user start afresh, while the kept draft is
  // matched by user id alone.
  const owner = `${currentApiUserId()}:${currentApiSessionEpoch()}`
  if (app.ui.feedback?.owner !== owner) {
    keepWhileAway(app)
    // The kept draft is spread last so that it wins over the defaults; spreading null adds
    // nothing.
    app.ui.feedback = {
      owner,
      tab: 'new',
      selectedCategory: 'BUG',
      dropdownOpen: false,
      description: '',
      attachments: [],
      uploading: false,
      uploadLabel: '',
      submitting: false,
      isHeld: false,
      invalidField: null,
      error: null,
      success: null,
      tickets: [],
      loadingTickets: false,
      preview: null,
      ...unsent(),
    }
  }
  return app.ui.feedback
}

const categories: Record<string, [zh: string, en: string]> = {
  BUG: ['功能异常', 'Bug'],
  SUGGESTION: ['功能建议', 'Suggestion'],
  ACCESSIBILITY: ['无障碍问题', 'Accessibility'],
  PRIVACY: ['隐私问题', 'Privacy'],
  OTHER: ['其他', 'Other'],
}
export const FEEDBACK_CATEGORIES = Object.keys(categories)
/**
 * An unknown code is shown as it stands. The own-property check keeps a code such as "constructor"
 * from finding something inherited.
 */
export const categoryLabel = (code: string) =>
  Object.hasOwn(categories, code) ? tx(...categories[code]!) : code

const statuses: Record<string, [zh: string, en: string]> = {
  OPEN: ['待受理', 'Pending'],
  IN_PROGRESS: ['受理中', 'In progress'],
  WAITING_TECH: ['待技术团队处理', 'Awaiting technical team'],
  RESOLVED: ['处理完成', 'Resolved'],
  CLOSED: ['已关闭', 'Closed'],
}
export const feedbackStatusLabel = (status: string) =>
  Object.hasOwn(statuses, status) ? tx(...statuses[status]!) : tx('状态暂不可用', 'Status unavailable')

/** Signed in, and nothing stands still for a maintenance. */
export const canSend = (app: App) => app.isApiMode() && app.isWriteAllowed()
/** A report on its way, or of unknown fate, isn't changed. */
export const canWrite = (app: App, { uploading, submitting, isHeld }: FeedbackState) =>
  canSend(app) && !uploading && !submitting && !isHeld
