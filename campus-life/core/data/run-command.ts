import { invalidateShopLists, mainStore, onAccountChange } from './app-stores'
import { CampusApiError } from './errors'
import type { ApiAnswer } from './fetch'
import { newId } from './new-id'
import { apiRequest } from './request'

const keptIds = new Map<string, string>()
onAccountChange(() => keptIds.clear())

const keyOf = (action: string, input: unknown) => JSON.stringify({ action, input })

/** Commands that set a state: what matters is the last value, not each press. */
const setsState = (action: string, input: object) =>
  'enabled' in input || action.startsWith('preferences.') || action === 'profile.save'

/** Ids kept for another value of the same thing would repeat a change that has been overtaken. */
function forgetOvertaken(action: string, input: object) {
  const target = (value: object) => JSON.stringify({ ...value, enabled: undefined })
  for (const key of keptIds.keys()) {
    const kept = JSON.parse(key) as { action: string; input: object }
    if (kept.action !== action) continue
    if (!('enabled' in input) || target(kept.input) === target(input)) keptIds.delete(key)
  }
}

/** Sends a command. Its id stays the same until the outcome is known, so pressing again applies it once. */
export async function runCommand(
  action: string,
  input: object,
  requestId?: string,
  signal?: AbortSignal,
): Promise<ApiAnswer> {
  const key = keyOf(action, input)
  const id = requestId ?? keptIds.get(key) ?? newId()
  keptIds.set(key, id)
  try {
    const answer = await apiRequest('/api/commands', { action, input, requestId: id }, signal)
    keptIds.delete(key)
    if (setsState(action, input)) forgetOvertaken(action, input)
    if (action === 'shop.like') invalidateShopLists()
    else if (action !== 'post.view') mainStore.changed()
    return answer
  } catch (error) {
    if (error instanceof CampusApiError && error.status >= 400 && error.status < 500) keptIds.delete(key)
    if (signal?.aborted) throw new Error('操作等待超时，结果尚未确认，请刷新核对后重试。')
    throw error
  }
}
