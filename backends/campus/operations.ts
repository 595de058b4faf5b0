import { createHash } from 'node:crypto'
import type { ZodType, z } from 'zod'
import type { CampusCommand, CampusCommands } from '../../contracts/campus-commands'
import type { CampusEntities, EntityKind } from '../../contracts/campus-entities'
import type { CampusRoute, CampusRoutes } from '../../contracts/campus-routes'
import type { WorkspaceSnapshot } from '../../contracts/workspace'
import type { Account, Campus, Entity, Role } from './campus'
import type { DataOf, StoredKind } from './stored'

/** The same type with every part written out, so that it doesn't matter how it was put together. */
type Plain<Value> = Value extends object ? { [Key in keyof Value]: Plain<Value[Key]> } : Value
type Same<One, Other> =
  (<T>() => T extends Plain<One> ? 1 : 2) extends <T>() => T extends Plain<Other> ? 1 : 2 ? true : false

/** The fields in which a schema and the contract differ. */
type Differing<Schema, Contract> = {
  [Field in keyof Schema | keyof Contract]-?: Field extends keyof Schema & keyof Contract
    ? Same<Schema[Field], Contract[Field]> extends true
      ? never
      : Field
    : Field
}[keyof Schema | keyof Contract]

/** Asks of a schema that it takes exactly what the contract says; else the compiler names the fields. */
type Agreed<Schema extends ZodType, Contract> =
  Same<z.input<Schema>, Contract> extends true
    ? unknown
    : [Differing<z.input<Schema>, Contract>] extends [never]
      ? { 'differs from contracts/': never }
      : {
          [Field in Differing<
            z.input<Schema>,
            Contract
          > as `${string & Field} differs from contracts/`]: never
        }

type MaybeLater<Value> = Value | Promise<Value>

interface Request {
  campus: Campus
  /** Ends every session of an account, for instance when it is deleted. */
  endSessions(accountId: string): void
  /** Ends those of the signed-in account on other devices, for instance after a new password. */
  endOtherSessions(): void
}

export interface Call<Body = unknown, Query = unknown> extends Request {
  body: Body
  query: Query
  /** Parts of the path named with a colon. */
  params: Record<string, string>
  headers: Record<string, string | undefined>
  /** Sets a header of the answer. */
  header(name: string, value: string): void
  signIn(account: Account): void
  signOut(): void
}

/** Who may call. */
interface Rights {
  /** One of these roles is needed. */
  roles?: Role[]
  /** Refuses alumni who aren't certified yet: they read, but take no part. */
  certified?: boolean
  /** Puts words before others, so it refuses whoever is muted. */
  speaks?: boolean
}

/** Takes a file as it is, or a form with files; anything else is answered 415, what is larger 413. */
interface Upload {
  types: string[]
  /** Bytes of the whole body. */
  limit: number
}

/** Bytes instead of JSON, for instance a picture. */
export class FileAnswer {
  /** Names the content. Worked out once: a video is asked for in many pieces. */
  private digest?: string

  constructor(
    readonly bytes: Uint8Array,
    readonly type: string,
    readonly name?: string,
  ) {}

  get etag() {
    this.digest ??= createHash('sha256').update(this.bytes).digest('base64url')
    return `"${this.digest}"`
  }
}

type Part<Name extends CampusRoute, Key extends string> =
  CampusRoutes[Name] extends Record<Key, infer Value> ? Value : undefined
type IsFile<Value> = Value extends Blob | FormData ? true : false

/** What a route can't do without: a schema for its query and its body, or what it takes as a file. */
type Needed<Name extends CampusRoute> = {
  [Key in keyof CampusRoutes[Name] as Key extends 'body' | 'query'
    ? IsFile<CampusRoutes[Name][Key]> extends true
      ? 'upload'
      : Key
    : never]: IsFile<CampusRoutes[Name][Key]> extends true ? Upload : ZodType
}

interface Definition<Name extends CampusRoute, Body extends ZodType, Query extends ZodType, Who>
  extends Rights {
  body?: Body & Agreed<Body, Part<Name, 'body'>>
  query?: Query & Agreed<Query, Part<Name, 'query'>>
  upload?: Upload
  run(
    call: Call<
      IsFile<Part<Name, 'body'>> extends true ? Part<Name, 'body'> : z.output<Body>,
      z.output<Query>
    > & {
      account: Who
    },
  ): MaybeLater<CampusRoutes[Name]['answer'] extends Blob ? FileAnswer : CampusRoutes[Name]['answer']>
}

export interface Route<Name extends CampusRoute = CampusRoute> extends Rights {
  /** Says which route of the contract this is; there is no value. */
  name?: Name
  body?: ZodType
  query?: ZodType
  upload?: Upload
  open: boolean
  run(call: Call & { account: Account | null }): unknown
}

/** A route for signed-in accounts. */
export function route<Name extends CampusRoute, Body extends ZodType, Query extends ZodType>(
  definition: Definition<Name, Body, Query, Account> & Needed<Name>,
) {
  return { ...definition, open: false } as unknown as Route<Name>
}

/** A route that also answers people who are not signed in; `account` is null for them. */
export function openRoute<Name extends CampusRoute, Body extends ZodType, Query extends ZodType>(
  definition: Definition<Name, Body, Query, Account | null> & Needed<Name>,
) {
  return { ...definition, open: true } as unknown as Route<Name>
}

export interface CommandCall<Input = unknown> extends Request {
  account: Account
  input: Input
}

export interface Command<Action extends CampusCommand = CampusCommand> extends Rights {
  /** Says which command of the contract this is; there is no value. */
  action?: Action
  input: ZodType
  run(call: CommandCall): unknown
}

/** What `POST /api/commands` does for one action; what it returns is the answer's `data`. */
export function command<Action extends CampusCommand, Schema extends ZodType>(
  input: Schema & Agreed<Schema, CampusCommands[Action]['input']>,
  run: (call: CommandCall<z.output<Schema>>) => MaybeLater<CampusCommands[Action]['answer']>,
  rights: Rights = {},
) {
  return { input, run, ...rights } as unknown as Command<Action>
}

export interface OperationsModule {
  /** By method and path: `'GET /api/rooms/:id'`. */
  routes?: { [Name in CampusRoute]?: Route<Name> }
  commands?: { [Action in CampusCommand]?: Command<Action> }
  /** By kind of entity: who sees it besides its owner, and how it comes with the workspace. */
  visible?: { [Kind in StoredKind]?: Visibility<Kind> }
  /** By kind of entity: the page that a notice about it leads to; `account` for one about somebody. */
  noticePaths?: { [Kind in StoredKind]?: (entity: Entity<DataOf<Kind>>) => string } & {
    account?(account: Account): string
  }
  /** Further members of the workspace, by name. `capabilities` may come from several files. */
  snapshot?: { [Member in keyof WorkspaceSnapshot]?: (look: Look) => WorkspaceSnapshot[Member] }
  /** Does what has become due since the last call, for instance the end of a check. */
  due?(campus: Campus): void
  /** Takes away what this subject keeps of an account that is deleted, besides its entities, marks and notices. */
  forget?(campus: Campus, account: Account): void
}

/** The workspace reads; `all` is the one that names no scope. */
export type Scope = 'all' | 'app' | 'teacher' | 'mail' | 'verification'

/** Who looks, and in which scope. */
export interface Look {
  campus: Campus
  account: Account
  scope: Scope
}

export interface Visibility<Kind extends StoredKind = StoredKind> {
  to?(entity: Entity<DataOf<Kind>>, look: Look): boolean
  /** The data as this account gets them; all of them unless said otherwise. */
  view?(entity: Entity<DataOf<Kind>>, look: Look): Kind extends EntityKind ? CampusEntities[Kind] : object
  /** The workspace reads that carry them; all unless said otherwise. */
  scopes?: Scope[]
  /** Those that the workspace carries of the ones the account may see, where screens don't need them all. */
  carried?(entities: Entity<DataOf<Kind>>[], look: Look & { marked: Set<string> }): Entity<DataOf<Kind>>[]
}

export interface SeedModule {
  seed(campus: Campus): void
}
