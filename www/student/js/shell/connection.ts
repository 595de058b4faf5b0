import { getSystemModeStatus, networkFailureMessage, toUserFacingError } from '../api'
import { connectionMessage } from '../screens/startup'
import type { App, ConnectionError, SystemModeStatus } from './contract'
import { createPause } from './pause'

type Connection = Pick<
  App,
  'isWriteAllowed' | 'applySystemModeStatus' | 'refreshSystemMode' | 'retryConnection' | 'showNetworkFailure'
>

/** One call may fail while the rest gets through: the notice doesn't stay for that until the next poll. */
const RECHECK_MS = 4000

export function createConnection(app: App): Connection {
  const { state, page } = app
  let reading: Promise<void> | undefined
  let retrying: Promise<void> | undefined
  let notice = ''
  /** Calls may go on being refused for a maintenance that is over by the mode. */
  const mayLoadAgain = createPause()

  /** A notice that says the same as before is no reason to draw the page again under the student's hands. */
  function showConnectionError(error: ConnectionError) {
    if (!state.connectionError) setTimeout(() => app.refreshSystemMode(), RECHECK_MS)
    const before = state.connectionError && notice
    notice = connectionMessage(error)
    state.connectionError = error
    if (notice !== before) app.render()
  }

  /** On a line that stands still a try takes its time. */
  function showReconnecting(isReconnecting: boolean) {
    state.isReconnecting = isReconnecting
    if (state.connectionError) app.render()
  }

  async function read() {
    try {
      const status = await getSystemModeStatus((early) => app.applySystemModeStatus(early))
      app.applySystemModeStatus(status)
    } catch (error) {
      if ((error as { code?: string }).code === 'SYSTEM_MAINTENANCE') {
        app.applySystemModeStatus({ ...state.systemModeStatus, mode: 'MAINTENANCE' })
      } else {
        showConnectionError(toUserFacingError(error, { log: false }))
      }
    } finally {
      reading = undefined
    }
  }

  async function retry() {
    if (page.remoteSystemMode) {
      await reading
      await app.refreshSystemMode()
    } else if (state.connectionError) {
      // Nothing reads the mode here, so the retry itself is what ends the notice.
      state.connectionError = null
      app.render()
    }
    const ready = !state.connectionError && state.systemMode === 'NORMAL'
    if (ready && state.authenticated && !state.isLoading) await app.reloadApiWorkspace()
  }

  return {
    isWriteAllowed: () => state.systemMode === 'NORMAL' && !state.courseSwitchInProgress,

    applySystemModeStatus(status) {
      const { mode } = status
      if (mode !== 'NORMAL' && mode !== 'MAINTENANCE') return
      const next: SystemModeStatus = {
        mode,
        supplementTiming: status.supplementTiming ?? { kind: 'unavailable' },
        title: status.title ?? '',
        message: status.message ?? '',
        estimatedRecoveryTime: status.estimatedRecoveryTime ?? null,
        plannedMaintenanceAt: null,
        policyVersion: status.policyVersion ?? null,
        updatedAt: status.updatedAt ?? null,
      }
      const isLeftOver = state.lastError?.code === 'SYSTEM_MAINTENANCE' && !state.isLoading
      const recovered = mode === 'NORMAL' && (state.systemMode === 'MAINTENANCE' || isLeftOver)
      const changed =
        !state.systemModeChecked ||
        state.connectionError !== null ||
        state.systemMode !== mode ||
        JSON.stringify(next) !== JSON.stringify(state.systemModeStatus)

      Object.assign(state, {
        connectionError: null,
        systemMode: mode,
        systemModeChecked: true,
        systemModeStatus: next,
      })
      if (recovered && state.authenticated && mayLoadAgain()) void app.reloadApiWorkspace()
      else if (changed) app.render()
    },

    refreshSystemMode() {
      if (!page.remoteSystemMode) return undefined
      reading ??= read()
      return reading
    },

    retryConnection() {
      if (retrying) return retrying
      showReconnecting(true)
      retrying = retry().finally(() => {
        retrying = undefined
        showReconnecting(false)
      })
      return retrying
    },

    showNetworkFailure(failure) {
      showConnectionError(
        failure
          ? toUserFacingError(failure, { log: false })
          : { category: 'NETWORK', title: networkFailureMessage() },
      )
    },
  }
}
