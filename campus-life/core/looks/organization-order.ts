import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'

const hasImage = ({ data }: WorkspaceEntity) => typeof data.image === 'string' && data.image !== ''

/** Four clubs to meet; `random` (0 to 1) lets others come to the front from visit to visit. */
export function organizationsToMeet(data: WorkspaceSnapshot | null, random: number): WorkspaceEntity[] {
  const place = ({ id }: WorkspaceEntity) => (id.charCodeAt(0) * 31 + id.length + random * 997) % 97
  return (data?.entities ?? [])
    .filter(
      ({ kind, data: club }) =>
        kind === 'organization' && club.status === 'approved' && club.visibility === 'visible',
    )
    .sort((a, b) => Number(hasImage(b)) - Number(hasImage(a)) || place(a) - place(b))
    .slice(0, 4)
}
