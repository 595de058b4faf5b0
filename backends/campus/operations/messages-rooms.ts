/*
 * Carries the talk inside rooms: sending, marking as read, and who gets to see the messages. Both
 * commands first pass the same gate, which asks for membership and a room that is open and
 * visible. Seeing messages asks for membership alone, so that rule does not depend on the room's
 * status.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { command, type OperationsModule } from '../operations'
import type { StoredRoom } from './rooms'

/**
 * An id that is unknown or names something other than a room counts as no membership.
 */
const isMember = (campus: Campus, { id }: Account, roomId: string) => {
  const room = campus.entities.get(roomId)
  return room?.kind === 'room' && (room.data as unknown as StoredRoom).members.includes(id)
}

function openRoom(campus: Campus, account: Account, roomId: string) {
  const { status, visibility } = campus.find(roomId, 'room').data
  // The three causes share one refusal, so the caller cannot tell a closed room from one they are
  // not in.
  if (!isMember(campus, account, roomId) || status !== 'open' || visibility !== 'visible') {
    fail(403, 'NOT_A_MEMBER', '此群聊已结束或当前无法访问。')
  }
}

export const commands: OperationsModule['commands'] = {
  'message.send': command(
    z.object({ roomId: z.string(), body: z.string().trim().min(1).max(500) }),
    ({ campus, account, input }) => {
      openRoom(campus, account, input.roomId)
      return { id: campus.create('message', account.id, input).id }
    },
    { certified: true, speaks: true },
  ),
  'message.read': command(
    z.object({ roomId: z.string(), ids: z.array(z.string()) }),
    ({ campus, account, input: { roomId, ids } }) => {
      openRoom(campus, account, roomId)
      for (const entityId of ids) {
        const message = campus.entities.get(entityId)
        // Ids are skipped without an error unless they name a message of this very room. Otherwise
        // membership in one room would allow marks on the messages of another.
        if (message?.kind !== 'message' || message.data.roomId !== roomId) continue
        campus.setRelation({ accountId: account.id, kind: 'message.read', entityId }, true)
      }
      return { id: roomId }
    },
    { certified: true },
  ),
}

export const visible: OperationsModule['visible'] = {
  message: {
    to: ({ data }, { campus, account }) => isMember(campus, account, data.roomId),
    scopes: ['all', 'app'],
    /** The app sorts them by itself; the console turns them round. */
    carried: (messages, { scope }) =>
      scope === 'all'
        ? messages.toReversed().sort((one, other) => other.createdAt.localeCompare(one.createdAt))
        : messages,
  },
}

/** What was said in a team goes with the team. */
export const forget: OperationsModule['forget'] = (campus, { id }) => {
  // Goes by the owner of the room, not the author of the message. The room must still exist at
  // this point: without it no owner is found and its messages stay.
  for (const message of campus.ofKind('message')) {
    if (campus.entities.get(message.data.roomId)?.ownerId === id) campus.entities.delete(message.id)
  }
}
