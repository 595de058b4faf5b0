import type { ExerciseRecord } from '../../../../contracts/sports'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import type { LiveExercise } from '../checkin/session'

/** The server has the record, whoever sent it: the exercise is over on this device too. */
export const completeSubmission = async (
  _app: CheckinHost,
  _session: LiveExercise,
  _record: ExerciseRecord,
) => {}

export const submissionActions: CheckinActions = {}
