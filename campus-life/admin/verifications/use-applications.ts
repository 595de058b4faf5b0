/*
 * Wraps the shared verification workspace so that mutate first reloads it and compares the record
 * with what the reviewer had on screen, and only then sends the decision.
 */
import { recordState, refuseIfChanged } from '../../community'
import { type LiveWorkspace, useTask, useWorkspace, verificationWorkspaceStore } from '../../core'

/** The applications as reviewers see them. A decision goes out only if nobody was quicker. */
export function useApplications(): LiveWorkspace {
  const live = useWorkspace(0, verificationWorkspaceStore)
  const { busy, error, setError, run } = useTask()

  return {
    ...live,
    busy: busy || live.busy,
    error: error || live.error,
    async mutate(action, input, requestId) {
      const { workspace, refresh } = verificationWorkspaceStore
      const state = () => recordState(workspace.getSnapshot().data, (input as { id?: string }).id)
      // Read before the reload, or both sides of the comparison would be the new state.
      const shown = state()
      let isDone = false
      await run(async () => {
        await refuseIfChanged(shown, () => refresh().then(state))
        isDone = await live.mutate(action, input, requestId)
      }, '保存失败')
      return isDone
    },
    refresh() {
      // The task's error is shown before the store's, so a reload alone would leave it standing.
      setError('')
      return live.refresh()
    },
  }
}
