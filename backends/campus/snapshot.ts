/*
 * Assembles the workspace of one account from functions that the operation modules contribute.
 * `createSnapshots` gathers them once; each `take` checks the scope, builds a `Look` and asks
 * every function with it. Entities pass through three steps: the kind must belong to the scope,
 * the account must see the entity, and the kind's own rule may then choose and reshape what is
 * sent.
 */
import type { WorkspaceEntity } from '../../contracts/workspace'
import { joinTables } from '../core/modules'
import { fail } from '../core/refusal'
import type { Account, Campus, Entity } from './campus'
import type { Look, OperationsModule, Scope, Visibility } from './operations'
import type { StoredKind } from './stored'

const scopes: Scope[] = ['all', 'app', 'teacher', 'mail', 'verification']

/** The members that don't belong to one subject. */
const common: OperationsModule['snapshot'] = {
  // Fields are named one by one, so anything else an account holds stays behind unless it is added
  // here.
  account({ account: { id, roles, name, email, organization, studentNumber, status } }) {
    return { id, roles, name, email, organization, studentNumber, status }
  },
  relations: ({ campus, account }) =>
    campus.relations
      .filter(({ accountId }) => accountId === account.id)
      .map(({ accountId: _, ...relation }) => relation),
  // Status and roles go only to a superadmin in the scope `all`. Accounts without a name are left
  // out.
  people({ campus, account, scope }) {
    const isOverseen = scope === 'all' && account.roles.includes('superadmin')
    return [...campus.accounts.values()].flatMap((one) => {
      const { id, name, nickname, avatar, organization, status, roles } = one
      if (name === null) return []
      const person = { id, name, nickname: nickname ?? name, avatar, organization }
      return isOverseen ? { ...person, status, roles } : person
    })
  },
  // Sorting is stable, so reversing first puts the later of two notifications with the same time
  // ahead. Both work on a copy, not on the campus's own list.
  notifications: ({ campus, account }) =>
    campus.notifications
      .filter(({ accountId }) => accountId === account.id)
      .map(({ accountId: _, actorId: __, ...notification }) => notification)
      .reverse()
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt)),
}

/** What one account finds in its workspace, in the form that the app's stores keep. */
export function createSnapshots(modules: Map<string, OperationsModule>, visible: Record<string, Visibility>) {
  const capabilities = [...modules.values()].flatMap(({ snapshot }) => snapshot?.capabilities ?? [])
  const members = new Map<string, OperationsModule>([['snapshot.ts', { snapshot: { ...common, entities } }]])
  // Capabilities are taken out because they are merged into one object, while each other member
  // stands under its own name.
  for (const [file, { snapshot: { capabilities: _, ...snapshot } = {} }] of modules) {
    members.set(file, { snapshot })
  }
  const answers = Object.entries<((look: Look) => unknown) | undefined>(joinTables(members, 'snapshot'))

  function entities(look: Look): WorkspaceEntity[] {
    const { campus, account } = look
    const marks = campus.relations.filter(({ accountId }) => accountId === account.id)
    const marked = new Set(marks.map(({ entityId }) => entityId))
    const kinds = new Set([...campus.entities.values()].map(({ kind }) => kind as StoredKind))
    return [...kinds].flatMap((kind) => ofKind(kind, look, marked))
  }

  // A kind without listed scopes belongs to whichever scope is asked. `carried` gets what the
  // account may see, plus the ids it has marked.
  function ofKind(kind: StoredKind, look: Look, marked: Set<string>) {
    const { campus, account, scope } = look
    const { scopes = [scope], carried, view } = visible[kind] ?? {}
    if (!scopes.includes(scope)) return []
    const seen = campus.ofKind(kind).filter((entity) => campus.sees(account, entity, scope))
    const sent: Entity<object>[] = carried?.(seen, { ...look, marked }) ?? seen
    if (kind === 'mail' || (scope === 'all' && ['activity', 'answer', 'post', 'room'].includes(kind))) {
      sent.sort((one, other) => other.createdAt.localeCompare(one.createdAt))
    }
    // Each entity is copied before its data is replaced, so a view doesn't alter what is stored.
    return sent.map((entity) => ({
      ...entity,
      data: (view?.(entity as (typeof seen)[number], look) ?? entity.data) as Record<string, unknown>,
    }))
  }

  return {
    take(campus: Campus, account: Account, asked = 'all') {
      const scope = scopes.find((one) => one === asked)
      if (!scope) fail(400, 'INVALID_SCOPE', '没有这样的范围。')
      // An account without a name can still take the narrower scopes.
      if (scope === 'all' && account.name === null) {
        fail(403, 'ACCOUNT_NAME_REQUIRED', '请先填写姓名，再进入工作台。')
      }
      const look: Look = { campus, account, scope }
      // Later capabilities overwrite earlier ones of the same name. For an unrestricted account
      // `Object.assign` gets false, which adds nothing.
      return {
        ...Object.fromEntries(answers.map(([member, answer]) => [member, answer?.(look)])),
        capabilities: Object.assign(
          { alumniStatus: account.alumni },
          isRestricted(account) && { alumniInteraction: 'certification-required' },
          ...capabilities.map((answer) => answer(look)),
        ),
      }
    },
  }
}

/** Alumni read, but take part only once they are certified. */
export const isRestricted = ({ alumni }: Account) => alumni !== 'student' && alumni !== 'approved'
