import type { SchoolMailRecord } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import type { ActivityDisplayRow, VisibilityTarget } from './display-rows'

export type VisibilityInput = VisibilityTarget & { publish: boolean; reason: string }

export interface BatchPublishResult {
  key: string
  title: string
  success: boolean
  error?: string
}

type Mail = WorkspaceEntity<SchoolMailRecord>

/**
 * Shows rows one after another. The first activity of a mail that is shown may split the mail; the others then
 * belong to its children, which `save` brings with the entities it answers.
 */
export async function publishActivitiesInBatch(
  rows: readonly ActivityDisplayRow[],
  save: (input: VisibilityInput) => Promise<WorkspaceEntity[]>,
  onProgress: (results: BatchPublishResult[]) => void,
) {
  if (rows.length === 0) throw new Error('请选择活动。')
  const splits = new Map<string, Mail[]>()
  const results: BatchPublishResult[] = []
  for (const row of rows) {
    const { key, title } = row
    try {
      const target = targetOf(row, splits)
      // stays Chinese: the history keeps it
      const entities = await save({ ...target, publish: true, reason: '管理员批量开放展示' })
      const children = childrenOf(row.input.id, entities)
      if (children) splits.set(row.input.id, children)
      results.push({ key, title, success: true })
    } catch (failure) {
      const error = (failure instanceof Error && failure.message) || '开放失败，请刷新后重试。'
      results.push({ key, title, success: false, error })
    }
    onProgress([...results])
  }
  return results
}

function targetOf({ input, index, shown, changeable }: ActivityDisplayRow, splits: Map<string, Mail[]>) {
  if (shown || !changeable) throw new Error('该活动当前不能开放展示。')
  const children = splits.get(input.id)
  if (!children || index === undefined) return input
  const child = children[index]
  if (!child) throw new Error('拆分后的活动未读回，请刷新后重试。')
  return { id: child.id, expectedVersion: child.version, candidateIndex: 0 }
}

/** What a mail was split into, in the order of its activities, if all of it was read back. */
function childrenOf(id: string, entities: WorkspaceEntity[]) {
  const mails = new Map(entities.filter(({ kind }) => kind === 'mail').map((mail) => [mail.id, mail as Mail]))
  const { resolvedAs, childMailIds } = mails.get(id)?.data ?? {}
  if (resolvedAs !== 'split' || !Array.isArray(childMailIds)) return
  const children = childMailIds.map((child) => mails.get(child))
  return children.includes(undefined) ? undefined : (children as Mail[])
}
