import type { CampusEntities, EntityKind } from '../../../contracts/campus-entities'
import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'

/** The records of a kind that the workspace brings. */
export const entitiesOf = <Kind extends EntityKind>(
  workspace: WorkspaceSnapshot | null | undefined,
  kind: Kind,
) =>
  (workspace?.entities ?? []).filter((entity) => entity.kind === kind) as WorkspaceEntity<
    CampusEntities[Kind]
  >[]

/** The record of a kind that belongs to the signed-in person, for instance the preferences. */
export const ownEntity = <Kind extends EntityKind>(
  workspace: WorkspaceSnapshot | null | undefined,
  kind: Kind,
) => entitiesOf(workspace, kind).find(({ ownerId }) => ownerId === workspace?.account.id)
