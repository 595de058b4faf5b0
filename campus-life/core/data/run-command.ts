import {
  type CampusCommand,
  type CommandAnswer,
  type CommandInput,
  stateCommands,
} from '../../../contracts/campus-commands'
import { invalidateShopLists, mainStore, onAccountChange } from './app-stores'
import { isRefused } from './errors'
import { newId } from './new-id'
import { isAdminRequest } from './paths'
import { apiRequest } from './request'

const keptIds = new Map<string, string>()
onAccountChange(() => keptIds.clear())

const keyOf = (action: string, input: unknown) => JSON.stringify({ action, input })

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
  const id = requestId ?? keptIds.get(key) ?? newId()
  keptIds.set(key, id)
  try {
    const answer = await apiRequest<{ data: CommandAnswer<Action> }>(
      '/api/commands',
      { action, input, requestId: id },
      signal ? { signal } : { timeout: timeLimit(key.length) },
    )
    keptIds.delete(key)
    forgetOvertaken(action, input)
    const name: string = action
    if (name === 'shop.like') invalidateShopLists()
    else if (name !== 'post.view') mainStore.changed()
    return answer
  } catch (error) {
    if (isRefused(error)) keptIds.delete(key)
    if (signal?.aborted) throw new Error('操作等待超时，结果尚未确认，请刷新核对后重试。')
    throw error
  }
}
