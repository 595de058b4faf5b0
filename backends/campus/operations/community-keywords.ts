/*
 * Keeps the list of community keywords that staff roles can add, reword, switch on or off and
 * delete. Saving goes through refuseRepeated first, which turns away a word that differs from
 * another entry only in case or surrounding spaces. New words start enabled, and rewording leaves
 * that switch as it was.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { isStaff } from '../account-status'
import type { Campus, Role } from '../campus'
import { command, type OperationsModule } from '../operations'

const roles: Role[] = ['operator', 'reviewer', 'superadmin']

/** Letters match in either case, so a word stands there once. */
function refuseRepeated(campus: Campus, word: string, ownId = '') {
  const isSame = (other: string) => other.trim().toLocaleLowerCase() === word.toLocaleLowerCase()
  // The entry being saved is left out of the comparison, so changing "Spam" to "SPAM" on the same
  // id passes, while adding "spam" as a new entry is refused.
  const isTaken = campus.ofKind('communityKeyword').some(({ id, data }) => id !== ownId && isSame(data.word))
  if (isTaken) fail(409, 'KEYWORD_TAKEN', '词库里已经有这个词汇。')
}

export const commands: OperationsModule['commands'] = {
  'keyword.save': command(
    z.object({ id: z.string().optional(), word: z.string().max(80).regex(/\S/) }),
    ({ campus, account, input }) => {
      const word = input.word.trim()
      const known = input.id === undefined ? undefined : campus.find(input.id, 'communityKeyword')
      refuseRepeated(campus, word, known?.id)
      if (known) return { id: campus.change(known, { word }).id }
      return { id: campus.create('communityKeyword', account.id, { word, enabled: true }).id }
    },
    { roles },
  ),
  'keyword.set': command(
    z.object({ id: z.string(), enabled: z.boolean() }),
    ({ campus, input: { id, enabled } }) => {
      campus.change(campus.find(id, 'communityKeyword'), { enabled })
      return { id }
    },
    { roles },
  ),
  'keyword.delete': command(
    z.object({ id: z.string() }),
    ({ campus, input: { id } }) => {
      // The result is unused; the lookup checks the kind, since entities.delete would take the id
      // of any entity.
      campus.find(id, 'communityKeyword')
      campus.entities.delete(id)
      return { id }
    },
    { roles },
  ),
}

export const visible: OperationsModule['visible'] = {
  communityKeyword: { to: (_keyword, { account }) => isStaff(account) },
}
