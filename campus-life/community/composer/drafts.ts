import type { CommunityDraft, CommunityPost } from '../../../contracts/community'
import { apiRequest, CampusApiError, messageOf } from '../../core'
import type { DraftReceipt, PendingDraftSave } from './draft-saver'

/** The draft was saved, but it isn't the one that was expected: somebody else changes it too. */
export class DraftMismatch extends Error {}

export async function readDraft(id: string, signal: AbortSignal) {
  const path = `/api/community/social?draft=${encodeURIComponent(id)}`
  const { draft } = await apiRequest<{ draft?: CommunityDraft | null }>(path, undefined, { signal })
  return draft ?? null
}

/** The note that a draft changes; none when it has been deleted meanwhile. */
export async function readSource(id: string, signal: AbortSignal) {
  const path = `/api/community/posts/${encodeURIComponent(id)}`
  try {
    return (await apiRequest<{ post: CommunityPost }>(path, undefined, { signal })).post
  } catch (error) {
    if (error instanceof CampusApiError && error.status === 404) return
    throw error
  }
}

/** Saves a draft and reads it back. It is no ordinary command: nothing that is on the screen changes by it. */
export async function sendDraft(
  { input, requestId }: PendingDraftSave,
  signal: AbortSignal,
): Promise<DraftReceipt> {
  const body = { action: 'draft.save', input, requestId }
  const { data } = await apiRequest<{ data?: { id?: string } }>('/api/commands', body, { signal })
  const id = data?.id ?? ''
  const draft = id && (await confirm(id, signal))
  if (!draft || draft.version !== (input.version ?? 0) + 1) {
    throw new DraftMismatch('草稿结果与预期版本不一致，请保留当前内容并重新打开草稿。')
  }
  return { id, version: draft.version }
}

/** The draft is stored by now. A refused read says nothing about that, so it goes on without its status. */
async function confirm(id: string, signal: AbortSignal) {
  try {
    return await readDraft(id, signal)
  } catch (error) {
    throw new Error(messageOf(error, '草稿保存失败，请重试。'))
  }
}
