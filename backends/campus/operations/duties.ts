/*
 * Lets a superadmin set another account's status and roles in one command. The request is checked
 * in full first; then the status, the roles and the staff identity are updated in that order.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { setAccountStatus } from '../account-status'
import type { Account, Role } from '../campus'
import { command, type OperationsModule } from '../operations'
import { vouchForStaff } from '../staff-identity'

const allRoles: Role[] = ['student', 'teacher', 'reviewer', 'operator', 'superadmin']

/** Whoever is given a duty belongs to the school; whoever has none left only looks. */
function setRoles(who: Account, roles: Role[]) {
  // Compares with the old roles, so it must run before they are replaced. Going from teacher and
  // student to student alone adds nothing and leaves one role, so alumni stays as it was.
  if (roles.some((role) => !who.roles.includes(role))) who.alumni = 'student'
  else if (roles.length === 0 && who.alumni === 'student') who.alumni = 'unsubmitted'
  who.roles = roles
}

/**
 * The role_ fields are accepted but not read; the roles array decides.
 */
const ticked = z.boolean().optional()

export const commands: OperationsModule['commands'] = {
  'account.update': command(
    z.object({
      id: z.string(),
      status: z.enum(['active', 'muted', 'banned']),
      roles: z.array(z.string()),
      reason: z.string().max(1000).regex(/\S/),
      role_student: ticked,
      role_teacher: ticked,
      role_reviewer: ticked,
      role_operator: ticked,
      role_superadmin: ticked,
    }),
    (call) => {
      const { campus, account, input } = call
      const who = campus.accounts.get(input.id) ?? fail(404, 'NOT_FOUND', '没有这个账号。')
      if (who === account) fail(403, 'OWN_ACCOUNT', '不能调整自己的账号，请由另一位超级管理员处理。')
      // Filtering the known list gives a fixed order and drops repeats. ['student','student']
      // passes with 1 against 1, while ['student','x'] gives 1 against 2 and is refused.
      const roles = allRoles.filter((role) => input.roles.includes(role))
      if (roles.length < new Set(input.roles).size) fail(400, 'UNKNOWN_ROLE', '所选职责不存在，请重新选择。')
      setAccountStatus(call, who, input.status)
      setRoles(who, roles)
      vouchForStaff(campus, who)
      return { id: who.id }
    },
    { roles: ['superadmin'] },
  ),
}
