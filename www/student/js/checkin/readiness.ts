/*
 * Answers with the first obstacle to starting an exercise, as a text in the current language. The
 * checks run from the account through enrollment, category, allocation and course to the hours,
 * and a return hides whatever comes after it, so their order decides which message is shown.
 */
import { tx } from '../i18n'
import type { CheckinHost } from './checkin-host'
import { categoryLocked, checkinState, findCurrentCourse, isOpenSession } from './checkin-state'
import { canStartExercise } from './session'

/** Why no exercise can begin now, or null. With a server, only the server knows its hours and limits. */
export function blockedReason(app: CheckinHost) {
  const { workspace } = app.state
  // A missing status becomes 'UNDEFINED' and blocks too; upper or lower case makes no difference.
  if (String(workspace.student.accountStatus).toUpperCase() !== 'ACTIVE') {
    return tx('账号状态异常，无法打卡', 'Account status prevents check-in.')
  }
  if (!app.hasActiveEnrollment()) {
    return tx(
      '你尚未加入本学期体育课程，请先扫码或输入邀请码加入',
      'You have not joined a sports course this semester. Scan a QR code or enter an invitation code first.',
    )
  }
  // An open session skips the checks below, but the account and enrollment checks above still
  // apply to it.
  if (isOpenSession(workspace.activeServerSession)) return null // it is taken up again
  if (categoryLocked(workspace, checkinState(app).setup.creditType)) {
    return tx(
      '该类别目标时长为 0，已关闭打卡，请选择其他类别。',
      'This category has a zero-hour target and is closed. Choose another category.',
    )
  }
  if (workspace.creditPolicy?.allocationPending) {
    return tx(
      '课程总目标已调整，等待教师分配两类目标后即可开始打卡。',
      'The course target changed. New check-ins resume after your teacher allocates both category targets.',
    )
  }
  if (!findCurrentCourse(workspace)) {
    return tx(
      '当前课程尚未开放打卡，请联系任课教师',
      'Check-in is not open for the current course. Contact your instructor.',
    )
  }
  return app.isApiMode() ? null : canStartExercise(workspace.checkInTimeWindow)
}
