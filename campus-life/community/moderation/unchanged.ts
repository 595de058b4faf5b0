import type { WorkspaceSnapshot } from '../../../contracts/workspace'

export const RECORD_CHANGED = '这条内容刚刚被处理或修改过，请核对后再决定。'

/**
 * Lets a decision go out only if its record still stands as it was shown. Few commands carry a version by which the
 * backend would refuse them, so an old page would undo what a colleague has decided.
 */
export async function refuseIfChanged(shown: string, readAgain: () => Promise<string>) {
  const now = await readAgain()
  if (now && now !== shown) throw new Error(RECORD_CHANGED)
}

/** How a record of the workspace stands; nothing once it is gone. */
export function recordState(workspace: WorkspaceSnapshot | null, id: string | undefined) {
  const entity = workspace?.entities?.find((one) => one.id === id)
  const { status, visibility } = entity?.data ?? {}
  const record = entity
    ? [entity.version, status, visibility]
    : [...(workspace?.alumni?.profiles ?? []), ...(workspace?.people ?? [])].find((one) => one.id === id)
  return record ? JSON.stringify(record) : ''
}
