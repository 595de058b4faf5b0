import type { WorkspaceSnapshot } from '../../../contracts/workspace'

/** The record of a kind that belongs to the signed-in person, for instance the preferences. */
export const ownEntity = (workspace: WorkspaceSnapshot | null | undefined, kind: string) =>
  workspace?.entities?.find((entity) => entity.kind === kind && entity.ownerId === workspace.account.id)
