/*
 * Reads whether the service is under maintenance and, for a signed-in student, what that does to
 * the time left for evidence. The announcement is fetched without sign-in and normalised first,
 * and the optional callback gets a reading that does not depend on the to-dos. Only under
 * maintenance with a session are the to-dos fetched and folded into one timing. A failure in that
 * second part leaves the first reading as the answer, while an invalid announcement is thrown to
 * the caller.
 */
import type { ProofTodo, SystemModeAnnouncement } from '../../../../contracts/sports'
import { tx } from '../i18n'
import { call } from './call'
import { isWholeNumber } from './checks'
import { ApiError } from './errors'
import { currentApiSessionEpoch, hasApiSession, isCurrentApiSessionEpoch } from './sign-in'

/** What a maintenance does to the time left for handing in more evidence. */
export type SupplementTiming =
  | { kind: 'noActiveTask' | 'unavailable' | 'expiredBeforeMaintenance' | 'receivedBeforeMaintenance' }
  | { kind: 'paused'; serverConfirmedRemainingSeconds: number }

export interface SystemModeStatus {
  mode: 'NORMAL' | 'MAINTENANCE'
  policyVersion: number | null
  updatedAt: string | null
  title: string
  message: string
  estimatedRecoveryTime: string | null
  supplementTiming: SupplementTiming
}

/** The callback gets a first reading before the student's to-dos are asked for. */
export async function getSystemModeStatus(
  onAnnouncement?: (status: SystemModeStatus) => void,
): Promise<SystemModeStatus> {
  // Taken before the first wait, so that a change of session during either request shows up in the
  // later comparison.
  const epoch = currentApiSessionEpoch()
  const status = normalizeSystemModeProjection(await call('GET /system-mode/announcement', { auth: false }))
  const awaitsTodos = status.mode === 'MAINTENANCE' && hasApiSession()
  const first: SystemModeStatus = {
    ...status,
    supplementTiming: { kind: awaitsTodos ? 'unavailable' : 'noActiveTask' },
  }
  onAnnouncement?.(first)
  if (!awaitsTodos) return first

  try {
    const { listOwnProofTodos } = await import('./resources')
    const { items } = await listOwnProofTodos()
    // The session changed while waiting, so these to-dos may belong to another student and are
    // dropped.
    if (!isCurrentApiSessionEpoch(epoch)) return first
    return { ...first, supplementTiming: supplementTimingOf(items) }
  } catch {
    return first
  }
}

function normalizeSystemModeProjection(answer: SystemModeAnnouncement) {
  const mode = typeof answer.mode === 'string' ? answer.mode.trim().toUpperCase() : ''
  // ' maintenance ' passes after trimming and upper-casing; a missing or unknown mode is an error
  // and is not taken for NORMAL.
  if (mode !== 'NORMAL' && mode !== 'MAINTENANCE') {
    throw new ApiError(
      502,
      { code: 'SYSTEM_MODE_INVALID_RESPONSE' },
      { method: 'GET', route: '/system-mode/announcement' },
    )
  }
  // Outside maintenance an announcement is ignored even if the server sends one.
  const announcement = mode === 'MAINTENANCE' ? answer.announcement : null
  return {
    mode,
    policyVersion: Number.isInteger(answer.policyVersion) ? answer.policyVersion! : null,
    updatedAt: typeof answer.updatedAt === 'string' ? answer.updatedAt : null,
    title: tx(announcement?.titleZh ?? '', announcement?.titleEn ?? ''),
    message: tx(announcement?.bodyZh ?? '', announcement?.bodyEn ?? ''),
    estimatedRecoveryTime: announcement?.estimatedRecoveryAt ?? null,
  } as const
}

export function supplementTimingOf(todos: ProofTodo[]): SupplementTiming {
  if (todos.length === 0) return { kind: 'noActiveTask' }
  // A to-do without an expired flag counts as open here but fails the strict test below, so it
  // turns the result into 'unavailable'.
  const open = todos.filter(({ expired }) => expired !== true)
  if (open.length === 0) return { kind: 'expiredBeforeMaintenance' }
  const paused = open.filter(
    (todo) => todo.paused === true && todo.expired === false && isWholeNumber(todo.remainingSeconds, 0),
  )
  if (paused.length < open.length) return { kind: 'unavailable' }
  // The shortest time counts: 3600 and 900 seconds give 900. The list can't be empty here, because
  // open is not and both have the same length.
  const remaining = Math.min(...paused.map(({ remainingSeconds }) => remainingSeconds))
  return { kind: 'paused', serverConfirmedRemainingSeconds: remaining }
}
