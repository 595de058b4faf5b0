import type {
  ClientErrorReport,
  FeedbackAttachment,
  FeedbackHistory,
  FeedbackTicketProjection,
  HelpArticle,
  NotificationProjection,
} from '../../contracts/sports'
import type { Sports } from './sports'

export interface Ticket extends FeedbackTicketProjection {
  userId: string
  replies: FeedbackHistory['items']
  attachmentIds: string[]
}

export interface StoredAttachment extends FeedbackAttachment {
  userId: string
  confirmed: boolean
}

/** Notices, help and what students report. */
export const supportOf = (sports: Sports) =>
  sports.own('support', () => ({
    notices: new Map<string, NotificationProjection & { userId: string }>(),
    tickets: new Map<string, Ticket>(),
    attachments: new Map<string, StoredAttachment>(),
    articles: [] as HelpArticle[],
    clientErrors: [] as ClientErrorReport[],
  }))
