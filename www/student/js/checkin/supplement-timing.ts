/*
 * Works out what a student is told during maintenance about the time left for supplementary
 * evidence. resolveMaintenanceTiming reduces the server's status and the list of tasks to one
 * timing, and its kind selects the words in maintenanceTimingPresentation. No clock is read and
 * nothing counts down here; the times come from the data passed in.
 */
import type { SupplementTiming } from '../api'

interface ProofTodoClock {
  paused?: boolean
  expired?: boolean
  remainingSeconds?: number | null
}

/** The server's own word counts; without it, the shortest time that it confirmed as paused. */
export function resolveMaintenanceTiming(
  status: { mode?: string; supplementTiming?: SupplementTiming | null } | null = {},
  proofTodos: readonly ProofTodoClock[] | null = [],
): SupplementTiming {
  // Checked first, so a timing supplied outside maintenance is ignored. A null status ends here
  // too.
  if (String(status?.mode ?? '').toUpperCase() !== 'MAINTENANCE') return { kind: 'noActiveTask' }
  const given = status?.supplementTiming
  if (given && typeof given === 'object') return given

  const remaining = (Array.isArray(proofTodos) ? (proofTodos as readonly ProofTodoClock[]) : [])
    .filter((todo) => todo.paused === true && todo.expired === false)
    .map((todo) => todo.remainingSeconds)
    .filter((seconds): seconds is number => Number.isSafeInteger(seconds) && seconds! >= 0)
  // Math.min without arguments gives Infinity, so an empty list has to leave before that.
  if (remaining.length === 0) return { kind: 'unavailable' }
  return { kind: 'paused', serverConfirmedRemainingSeconds: Math.min(...remaining) }
}

export function formatRemainingTime(seconds: unknown, english: boolean) {
  // Rounding up keeps the last seconds visible as a minute: 3601 seconds become 61 minutes, shown
  // as 1h 1m.
  const minutes = Math.ceil(Math.max(0, Number(seconds) || 0) / 60)
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  const parts = english
    ? [hours && `${hours}h`, rest && `${rest}m`]
    : [hours && `${hours}小时`, rest && `${rest}分钟`]
  // Zero parts drop out, so 7200 seconds read 2h; when both are gone, the fixed zero text steps
  // in.
  return parts.filter(Boolean).join(english ? ' ' : '') || (english ? '0m' : '0分钟')
}

const words = {
  paused: {
    status: ['计时已暂停', 'Timing paused'],
    detail: [
      '维护期间不消耗剩余时间。系统恢复 NORMAL 后将重新查询服务器，并按剩余时间继续；不会重置完整窗口或补扣维护时间。',
      'Maintenance does not consume this time. After the server restores NORMAL, the app will query again and continue from the remainder; it will not reset the full window or deduct maintenance time.',
    ],
  },
  expiredBeforeMaintenance: {
    status: ['维护前已逾期', 'Expired before maintenance'],
    detail: [
      '本次维护不会重新开放补证机会；仍以服务器记录的终结事实为准。',
      'This maintenance does not reopen the supplementary-evidence opportunity. The server-recorded final state remains authoritative.',
    ],
  },
  receivedBeforeMaintenance: {
    status: ['补证已受理', 'Supplementary evidence received'],
    detail: [
      '学生补证计时已经结束。等待后续处理不会造成补证逾期。',
      'The student timer has ended. Waiting for further processing will not cause a supplementary-evidence deadline miss.',
    ],
  },
  unavailable: {
    status: ['状态暂不可确认', 'Status temporarily unavailable'],
    detail: [
      '若你有尚未结束的补证任务，维护期间计时和自动逾期均应暂停。当前客户端尚未取得服务器确认的剩余时间，恢复后将重新查询，不会在本机自行判定逾期。',
      'If you have an unfinished supplementary-evidence task, its timer and automatic expiry should be paused during maintenance. The app has not received server-confirmed remaining time and will query again after recovery instead of deciding expiry locally.',
    ],
  },
} as const

/** The words of the timing panel, or null when there is nothing to say. */
export function maintenanceTimingPresentation(timing: SupplementTiming | null | undefined, english: boolean) {
  if (!timing || timing.kind === 'noActiveTask') return null
  // An unknown kind gets the words for "unavailable", and hasOwn keeps inherited names from
  // passing as kinds.
  const { status, detail } = Object.hasOwn(words, timing.kind) ? words[timing.kind] : words.unavailable
  const language = english ? 1 : 0
  const isPaused = timing.kind === 'paused'
  // The formatter returns a text even for zero seconds, so a paused timing with nothing left still
  // shows its time.
  const remaining = isPaused && formatRemainingTime(timing.serverConfirmedRemainingSeconds, english)
  return {
    title: english ? 'Supplementary evidence timing' : '补证计时',
    status: status[language],
    remainingTime: remaining
      ? english
        ? `Time remaining (server confirmed): ${remaining}`
        : `剩余时间（服务器确认）：${remaining}`
      : null,
    detail: detail[language],
    isPaused,
  }
}
