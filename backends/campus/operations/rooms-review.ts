/*
 * Lets reviewers and superadmins act on a room, with a reason that can't be blank. Removing a
 * member takes a path of its own; the other decisions go to takeMeasure.
 */
import { z } from 'zod'
import { command, type OperationsModule } from '../operations'
import { removeMember, takeMeasure } from '../rooms/measures'

export const commands: OperationsModule['commands'] = {
  'room.moderate': command(
    z.object({
      id: z.string(),
      decision: z.enum(['hide', 'restore', 'finish', 'remove']),
      memberId: z.string().max(100).optional(),
      reason: z.string().max(1000).regex(/\S/),
    }),
    ({ campus, account, input: { id, decision, memberId = '', reason } }) => {
      // A memberId left out reaches removeMember as an empty string, not as undefined.
      const room = campus.find(id, 'room')
      const why = { reviewer: account, reason }
      if (decision === 'remove') removeMember(campus, room, memberId.trim(), why)
      else takeMeasure(campus, room, decision, why)
      return { id }
    },
    { roles: ['reviewer', 'superadmin'] },
  ),
}
