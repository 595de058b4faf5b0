import { fail } from '../core/refusal'
import type { World } from '../core/world'

export type Role = 'student' | 'teacher' | 'operator' | 'reviewer' | 'superadmin'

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
  kind: 'like' | 'save' | 'participate' | 'follow' | 'message.read'
  entityId: string
}

export interface Notification {
  id: string
  accountId: string
  /** Dotted, such as `coffee.accepted` or `room.joined`. */
  event: string
  body: string
  createdAt: string
  readAt: string | null
}

/** The whole state of the campus-life backend: one store of entities and what hangs on it. */
export function createCampus(world: World) {
  const { clock, newId } = world
  const accounts = new Map<string, Account>()
  const entities = new Map<string, Entity>()
  const rooms = new Map<string, unknown>()
  const listeners = new Set<(event: string, data: object) => void>()

  return {
    ...world,
    accounts,
    entities,
    relations: [] as Relation[],
    notifications: [] as Notification[],
    status: { mode: 'NORMAL' as 'NORMAL' | 'MAINTENANCE', title: '', message: '' },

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
        ...account,
      }
      accounts.set(whole.id, whole)
      return whole
    },

    create<Data extends object>(
      kind: string,
      ownerId: string,
      data: Data,
      { id = newId(), at = clock.iso() }: { id?: string; at?: string } = {},
    ) {
      const entity = { id, kind, ownerId, version: 1, createdAt: at, updatedAt: at, data }
      entities.set(id, entity as unknown as Entity)
      return entity as Entity<Data>
    },

    find<Data = Record<string, unknown>>(id: string, kind?: string) {
      const entity = entities.get(id)
      if (!entity || (kind && entity.kind !== kind)) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      return entity as Entity<Data>
    },

    ofKind: <Data = Record<string, unknown>>(kind: string) =>
      [...entities.values()].filter((entity) => entity.kind === kind) as Entity<Data>[],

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

    setRelation(relation: Relation, enabled: boolean) {
      const same = (one: Relation) =>
        one.accountId === relation.accountId &&
        one.kind === relation.kind &&
        one.entityId === relation.entityId
      this.relations = this.relations.filter((one) => !same(one))
      if (enabled) this.relations.push(relation)
    },

    notify(accountId: string, event: string, body: string, at = clock.iso()) {
      this.notifications.push({ id: newId(), accountId, event, body, createdAt: at, readAt: null })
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

/** Changes the account's own entity of a kind; the first change makes it. */
export function changeOwn(campus: Campus, accountId: string, kind: string, data: object): Entity {
  const own = campus.ofKind(kind).find(({ ownerId }) => ownerId === accountId)
  return own ? campus.change(own, data) : campus.create(kind, accountId, { ...data })
}
