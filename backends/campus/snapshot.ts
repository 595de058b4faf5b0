import { fail } from '../core/refusal'
import type { Account, Campus, Entity } from './campus'
import type { OperationsModule, Scope, Visibility } from './operations'

const scopes: Scope[] = ['all', 'app', 'teacher', 'mail', 'verification']

/** Everything one account may see, in the form that the app's stores keep. */
export function createSnapshots(modules: OperationsModule[]) {
  const visible: Record<string, Visibility> = Object.assign({}, ...modules.map((module) => module.visible))

  function sees(campus: Campus, account: Account, scope: Scope, entity: Entity) {
    const rule = visible[entity.kind] ?? {}
    if (scope !== 'all' && rule.scopes && !rule.scopes.includes(scope)) return false
    return entity.ownerId === account.id || (rule.to?.(entity, account, campus) ?? false)
  }

  return {
    take(campus: Campus, account: Account, asked = 'all') {
      const scope = scopes.find((one) => one === asked)
      if (!scope) fail(400, 'INVALID_SCOPE', '没有这样的范围。')
      const { id, roles, name, email, organization, studentNumber } = account
      const parts = modules.map((module) => module.snapshot?.({ campus, account, scope }) ?? {})

      return Object.assign(
        {
          entities: [...campus.entities.values()]
            .filter((entity) => sees(campus, account, scope, entity))
            .map((entity) => {
              const view = visible[entity.kind]?.view
              return view ? { ...entity, data: view(entity, account, campus) } : entity
            }),
          relations: campus.relations
            .filter((relation) => relation.accountId === id)
            .map(({ kind, entityId }) => ({ kind, entityId })),
          people: [...campus.accounts.values()].flatMap(({ id, name, nickname, avatar }) =>
            name === null ? [] : { id, name, nickname: nickname ?? name, avatar },
          ),
          notifications: campus.notifications
            .filter((notification) => notification.accountId === id)
            .map(({ accountId: _, ...notification }) => notification),
        },
        ...parts,
        {
          account: { id, roles, name, email, organization, studentNumber, status: 'active' },
          capabilities: Object.assign(
            { alumniStatus: account.alumni },
            isRestricted(account) && { alumniInteraction: 'certification-required' },
            ...parts.map((part) => part.capabilities),
          ),
        },
      )
    },
  }
}

/** Alumni read, but take part only once they are certified. */
export const isRestricted = ({ alumni }: Account) => alumni !== 'student' && alumni !== 'approved'
