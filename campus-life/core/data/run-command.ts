import {
  type CampusCommand,
  type CommandAnswer,
  type CommandInput,
  stateCommands,
} from '../../../contracts/campus-commands'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { appWorkspaceStore, invalidateShopLists, mainStore, onAccountChange } from './app-stores'
import { isRefused } from './errors'
import { newId } from './new-id'
import { entitiesOf } from './own-entity'
import { isAdminRequest } from './paths'
import { apiRequest } from './request'

const keptIds = new Map<string, { id: string; known: string }>()
/** What was deleted from here. */
const deletedIds = new Set<string>()
onAccountChange(() => {
  keptIds.clear()
  deletedIds.clear()
})

const keyOf = (action: string, input: unknown) => JSON.stringify({ action, input })

/**
 * What a press on these is about. Once that is known to have changed, the same press means something new: to follow
 * again, or to ask again after a refusal.
 */
const subjects: Partial<Record<CampusCommand, (workspace: WorkspaceSnapshot | null) => unknown>> = {
  'alumni.follow': (workspace) => workspace?.alumni?.follows,
  'alumni.request': (workspace) => workspace?.alumni?.bookings,
  'coffee.answer': (workspace) => entitiesOf(workspace, 'coffeeBooking'),
  'coffee.book': (workspace) => entitiesOf(workspace, 'coffeeBooking'),
  'room.apply': (workspace) => entitiesOf(workspace, 'roomApplication'),
}
const knownFor = (action: CampusCommand) =>
  JSON.stringify(
    [appWorkspaceStore, mainStore].map((store) => subjects[action]?.(store.workspace.getSnapshot().data)),
  )

/** Words that are meant anew, also if they are the same, once what was made of them has been deleted. */
const writings: CampusCommand[] = ['comment.create', 'shop.review.create']
const idOf = (value: unknown) => (value as { id: string }).id

/** Whether a command was sent and nobody knows yet what became of it. */
export const isUnanswered = (action: CampusCommand, input: unknown) => keptIds.has(keyOf(action, input))

/** Ids kept for another value of the same thing would repeat a change that has been overtaken. */
function forgetOvertaken(action: string, input: object) {
  const fields = stateCommands[action]
  if (!fields) return
  const target = (value: object) => JSON.stringify(value, [...fields])
  for (const key of keptIds.keys()) {
    const kept = JSON.parse(key) as { action: string; input: object }
    if (kept.action === action && target(kept.input) === target(input)) keptIds.delete(key)
  }
}

/** A command without an answer is given up in the end; pictures may take their time on a slow line. */
const timeLimit = (size: number) => (isAdminRequest('/api/commands') ? 60_000 : 30_000) + size / 16

/** Sends a command. Its id stays the same until the outcome is known, so pressing again applies it once. */
export async function runCommand<Action extends CampusCommand>(
  action: Action,
  input: CommandInput<Action>,
  requestId?: string,
  signal?: AbortSignal,
): Promise<{ data: CommandAnswer<Action> }> {
  const key = keyOf(action, input)
  const known = knownFor(action)
  const kept = keptIds.get(key)
  const id = requestId ?? (kept?.known === known ? kept.id : newId())
  keptIds.set(key, { id, known })
  try {
    const answer = await apiRequest<{ data: CommandAnswer<Action> }>(
      '/api/commands',
      { action, input, requestId: id },
      signal ? { signal } : { timeout: timeLimit(key.length) },
    )
    keptIds.delete(key)
    forgetOvertaken(action, input)
    const name: string = action
    if (name.endsWith('.delete')) deletedIds.add(idOf(input))
    if (kept && writings.includes(action) && deletedIds.has(idOf(answer.data))) {
      return runCommand(action, input, undefined, signal) // this was the answer that got lost before
    }
    if (name === 'shop.like') invalidateShopLists()
    else if (name !== 'post.view') mainStore.changed()
    return answer
  } catch (error) {
    if (isRefused(error)) keptIds.delete(key)
    if (signal?.aborted) throw new Error('操作等待超时，结果尚未确认，请刷新核对后重试。')
    throw error
  }
}
