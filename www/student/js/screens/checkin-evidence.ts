import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { html, type Markup } from '../markup'

/** The evidence of an exercise, while it runs and when it has ended. */
export const evidenceSectionHtml = (_app: CheckinHost, _finished: boolean): Markup => html``
export const captureButtonsHtml = (_app: CheckinHost, _allowVideo: boolean, _compact: boolean): Markup =>
  html``
export const draftListHtml = (_app: CheckinHost, _submissionRequired: boolean, _compact: boolean): Markup =>
  html``
export const draftPreviewOverlayHtml = (_app: CheckinHost): Markup | '' => ''
export const checkinMediaStatus = (_app: CheckinHost): Markup | '' => ''
export const attachDraftVideoPreview = (_app: CheckinHost) => {}

export const evidenceActions: CheckinActions = {}
