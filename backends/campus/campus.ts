import type { SystemStatus } from '../../contracts/accounts'
import type { SystemModeRecord } from '../../contracts/console'
import type { AccountStatus, WorkspaceRelation } from '../../contracts/workspace'
import { fail } from '../core/refusal'
import type { World } from '../core/world'
import type { Scope, Visibility } from './operations'
import { createPictures } from './pictures'
import type { DataOf, StoredKind } from './stored'

export type Role = 'student' | 'teacher' | 'operator' | 'reviewer' | 'superadmin'

export type { AccountStatus }

export interface Account {
  id: string
  /** The name typed at the sign-in of staff and of the school account, in lower case. */
  loginName: string
  email: string
  /** Null until the person has given one. */
  name: string | null
  nickname?: string
  avatar?: string
  organization: string
  studentNumber?: string
  roles: Role[]
  /** Salted hash; without one there is no sign-in by password. */
  password?: string
  /** How far somebody who is no student has come with being certified as an alumnus. */
  alumni: 'student' | 'unsubmitted' | 'pending' | 'rejected' | 'approved'
  schoolAccount: 'connected' | 'missing' | 'suggested' | 'declined'
  /** Changed by `setAccountStatus` alone. */
  status: AccountStatus
  createdAt: string
}

export interface Entity<Data = Record<string, unknown>> {
  id: string
  kind: string
  ownerId: string
  version: number
  createdAt: string
  updatedAt: string
  data: Data
}

export interface Relation {
  accountId: string
  kind: WorkspaceRelation['kind']
  entityId: string
  createdAt: string
}

export interface Notification {
  id: string
  accountId: string
  /** Dotted, such as `coffee.accepted` or `room.joined`. */
  event: string
  body: string
  createdAt: string
  readAt: string | null
  /** Who raised it. */
  actorId?: string
  /** What it is about; `noticePaths` says where it leads. */
  entityId?: string
}

/** The whole state of the campus-life backend: one store of entities and what hangs on it. */
export function createCampus(world: World, rules: Rules) {
  const { clock, newId } = world
  const accounts = new Map<string, Account>()
  const entities = new Map<string, Entity>()
  const rooms = new Map<string, unknown>()
  const listeners = new Set<(event: string, data: object) => void>()

  return {
    ...world,
    accounts,
    entities,
    pictures: createPictures(),
    relations: [] as Relation[],
    notifications: [] as Notification[],
    /** Replaced by `changeMode` alone. */
    system: {
      id: 'system',
      version: 1,
      mode: 'NORMAL',
      title: '',
      message: '',
      updatedAt: clock.iso(),
    } as SystemModeRecord,

    changeMode({ mode, title, message }: SystemStatus) {
      const { id, version } = this.system
      this.system = { id, version: version + 1, mode, title, message, updatedAt: clock.iso() }
    },

    /** State that belongs to one subject alone, made when first asked for. */
    own<State>(subject: string, create: () => State): State {
      if (!rooms.has(subject)) rooms.set(subject, create())
      return rooms.get(subject) as State
    },

    addAccount(account: Partial<Account> & Pick<Account, 'id' | 'name' | 'email' | 'roles'>) {
      const whole: Account = {
        loginName: account.email.split('@')[0]!.toLowerCase(),
        organization: '',
        alumni: account.roles.length > 0 ? 'student' : 'unsubmitted',
        schoolAccount: 'connected',
        status: 'active',
        createdAt: clock.iso(),
        ...account,
      }
      accounts.set(whole.id, whole)
      return whole
    },

    create<Kind extends StoredKind>(
      kind: Kind,
      ownerId: string,
      data: DataOf<Kind>,
      { id = newId(), at = clock.iso() }: { id?: string; at?: string } = {},
    ) {
      if (entities.has(id)) throw new Error(`Two things have the id "${id}".`)
      // A copy: the first records come from lists that outlive a reset.
      const entity = {
        id,
        kind,
        ownerId,
        version: 1,
        createdAt: at,
        updatedAt: at,
        data: structuredClone(data),
      }
      entities.set(id, entity as Entity)
      return entity as Entity<DataOf<Kind>>
    },

    find<Kind extends StoredKind>(id: string, kind?: Kind) {
      const entity = entities.get(id)
      if (!entity || (kind && entity.kind !== kind)) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      return entity as Entity<DataOf<Kind>>
    },

    ofKind: <Kind extends StoredKind>(kind: Kind) =>
      [...entities.values()].filter((entity) => entity.kind === kind) as Entity<DataOf<Kind>>[],

    /** Changes an entity; a version that is no longer the current one is refused. */
    change<Data extends object>(entity: Entity<Data>, data: Partial<Data>, expectedVersion?: number) {
      if (expectedVersion !== undefined && expectedVersion !== entity.version) {
        fail(409, 'VERSION_CONFLICT', '内容已被更新，请刷新后再试。')
      }
      Object.assign(entity.data, data)
      entity.version += 1
      entity.updatedAt = clock.iso()
      return entity
    },

    /**
     * Changes what isn't an entity's words, such as its views or a reviewer's decision. The version stays, so
     * nobody who edits the words meanwhile meets a 409.
     */
    changeAside<Data extends object>(entity: Entity<Data>, data: Partial<Data>) {
      Object.assign(entity.data, data)
      return entity
    },

    /** Whether an account may see an entity, by the `visible` of its kind. */
    sees(account: Account, entity: Entity<object>, scope: Scope = 'all') {
      if (entity.ownerId === account.id) return true
      return rules.visible[entity.kind]?.to?.(entity, { campus: this, account, scope }) ?? false
    },

    /** Finds what an account may see; anything else isn't there for it. */
    findFor<Kind extends StoredKind>(account: Account, id: string, kind?: Kind) {
      const entity = this.find(id, kind)
      return this.sees(account, entity) ? entity : fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
    },

    /** Sets or takes off a mark; one that is set again keeps its time. */
    setRelation(relation: Omit<Relation, 'createdAt'>, enabled: boolean, at = clock.iso()) {
      const { accountId, kind, entityId } = relation
      const index = this.relations.findIndex(
        (one) => one.accountId === accountId && one.kind === kind && one.entityId === entityId,
      )
      if (enabled && index < 0) this.relations.push({ accountId, kind, entityId, createdAt: at })
      if (!enabled && index >= 0) this.relations.splice(index, 1)
    },

    notify(
      accountId: string,
      event: string,
      body: string,
      { at = clock.iso(), ...about }: Pick<Notification, 'actorId' | 'entityId'> & { at?: string } = {},
    ) {
      const notice: Notification = {
        id: newId(),
        accountId,
        event,
        body,
        createdAt: at,
        readAt: null,
        ...about,
      }
      this.notifications.push(notice)
      return notice
    },

    /** The page that a notice leads to, if what it is about is still there for its reader. */
    noticePath({ accountId, entityId = '' }: Notification) {
      const entity = entities.get(entityId)
      const reader = accounts.get(accountId)
      if (entity && reader && this.sees(reader, entity)) return rules.noticePaths[entity.kind]?.(entity)
      const person = accounts.get(entityId)
      return person && rules.noticePaths.account?.(person)
    },

    /** Takes away an account and all that belongs to it, also what only its subjects know of. */
    deleteAccount(account: Account) {
      const { id } = account
      for (const forget of rules.forget) forget(this, account)
      accounts.delete(id)
      for (const { id: entityId, ownerId } of [...entities.values()]) {
        if (ownerId === id) entities.delete(entityId)
      }
      const remains = (entityId: string) => entities.has(entityId) || accounts.has(entityId)
      this.relations = this.relations.filter(
        ({ accountId, entityId }) => accountId !== id && remains(entityId),
      )
      this.notifications = this.notifications.filter(
        ({ accountId, actorId }) => accountId !== id && actorId !== id,
      )
    },

    /** Tells everybody who listens to the event stream. */
    publish: (event: string, data: object) => listeners.forEach((listener) => listener(event, data)),
    subscribe(listener: (event: string, data: object) => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}

export type Campus = ReturnType<typeof createCampus>

/** What the operations files say of kinds of entities, and of accounts that go. */
export interface Rules {
  visible: Record<string, Visibility>
  noticePaths: Record<string, ((about: { id: string }) => string) | undefined>
  forget: ((campus: Campus, account: Account) => void)[]
}

/** Changes the account's own entity of a kind; the first change makes it. */
export function changeOwn<Kind extends StoredKind>(
  campus: Campus,
  accountId: string,
  kind: Kind,
  data: DataOf<Kind>,
) {
  const own = campus.ofKind(kind).find(({ ownerId }) => ownerId === accountId)
  return own ? campus.change(own, data) : campus.create(kind, accountId, data)
}
