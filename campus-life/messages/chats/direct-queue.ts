/*
 * Builds the shared queue for private messages from the send command, the wording of errors, new
 * ids and the clock, and clears it when another account is signed in.
 */
import { CampusApiError, isRefused, mainStore, messageOf, newId, runCommand } from '../../core'
import { createSendQueue } from './send-queue'

const accountId = () => mainStore.session.getSnapshot().data?.account?.id ?? ''

export const directQueue = createSendQueue({
  async send(person, { accountId: writer, requestId, body, images }) {
    // A message keeps the account it was written under; if that has changed, it fails before the
    // command runs.
    if (writer !== accountId()) throw new CampusApiError(403, '登录账号已变化，请重新进入会话。')
    const input = { targetId: person, body, ...(images.length > 0 && { images }) }
    return (await runCommand('direct.send', input, requestId)).data
  },
  explain: (error) => ({
    failure: messageOf(error, '') || '发送失败，请重试。',
    isRefused: isRefused(error),
  }),
  newId,
  now: () => new Date().toISOString(),
})

let owner = accountId()
mainStore.session.subscribe(() => {
  const id = accountId()
  // While the session is read anew nobody is known for a moment.
  if (mainStore.session.getSnapshot().data && id !== owner) {
    owner = id
    directQueue.clear()
  }
})
