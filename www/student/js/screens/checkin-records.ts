import type { ExerciseRecordView } from '../api'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { html } from '../markup'

export const renderRecordsTab = (_app: CheckinHost) => html``
export const renderRecordDetail = (_app: CheckinHost, record: ExerciseRecordView) =>
  html`<h1 class="headline-small">${record.taskTitle}</h1>`

/** Reads the first page of records, or adds the next one. */
export const reloadRecordList = async (_app: CheckinHost, _append = false) => {}

export const recordActions: CheckinActions = {}
