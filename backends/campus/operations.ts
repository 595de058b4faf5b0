import type { ZodType, z } from 'zod'
import type { CampusCommand, CampusCommands } from '../../contracts/campus-commands'
import type { CampusRoute, CampusRoutes } from '../../contracts/campus-routes'
import type { Account, Campus, Entity, Role } from './campus'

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

export interface Call<Body = unknown, Query = unknown> {
  campus: Campus
  body: Body
  query: Query
  /** Parts of the path named with a colon. */
  params: Record<string, string>
  headers: Record<string, string | undefined>
  /** Sets a header of the answer. */
  header(name: string, value: string): void
  signIn(account: Account): void
  signOut(): void
  /** Ends every session of an account, for instance when it is deleted. */
  endSessions(accountId: string): void
}

/** Bytes instead of JSON, for instance a picture. */
export class FileAnswer {
  constructor(
    readonly bytes: Uint8Array,
    readonly type: string,
    readonly name?: string,
  ) {}
}

type Part<Name extends CampusRoute, Key extends string> =
  CampusRoutes[Name] extends Record<Key, infer Value> ? Value : undefined
type IsFile<Value> = Value extends Blob | FormData ? true : false

/** The schemas that a route can't do without: one for its query, one for a body that is no file. */
type Needed<Name extends CampusRoute> = {
  [Key in keyof CampusRoutes[Name] as Key extends 'body' | 'query'
    ? IsFile<CampusRoutes[Name][Key]> extends true
      ? never
      : Key
    : never]: ZodType
}

interface Definition<Name extends CampusRoute, Body extends ZodType, Query extends ZodType, Who> {
  body?: Body & Agreed<Body, Part<Name, 'body'>>
  query?: Query & Agreed<Query, Part<Name, 'query'>>
  /** One of these roles is needed. */
  roles?: Role[]
  run(
    call: Call<
      IsFile<Part<Name, 'body'>> extends true ? Part<Name, 'body'> : z.output<Body>,
      z.output<Query>
    > & {
      account: Who
    },
  ): MaybeLater<CampusRoutes[Name]['answer'] extends Blob ? FileAnswer : CampusRoutes[Name]['answer']>
}

export interface Route<Name extends CampusRoute = CampusRoute> {
  /** Says which route of the contract this is; there is no value. */
  name?: Name
  body?: ZodType
  query?: ZodType
  roles?: Role[]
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

export interface CommandCall<Input = unknown> {
  campus: Campus
  account: Account
  input: Input
}

export interface Command<Action extends CampusCommand = CampusCommand> {
  /** Says which command of the contract this is; there is no value. */
  action?: Action
  input: ZodType
  roles?: Role[]
  run(call: CommandCall): unknown
}

/** What `POST /api/commands` does for one action; what it returns is the answer's `data`. */
export function command<Action extends CampusCommand, Schema extends ZodType>(
  input: Schema & Agreed<Schema, CampusCommands[Action]['input']>,
  run: (call: CommandCall<z.output<Schema>>) => MaybeLater<CampusCommands[Action]['answer']>,
  { roles }: { roles?: Role[] } = {},
) {
  return { input, roles, run } as unknown as Command<Action>
}

export interface OperationsModule {
  /** By method and path: `'GET /api/rooms/:id'`. */
  routes?: { [Name in CampusRoute]?: Route<Name> }
  commands?: { [Action in CampusCommand]?: Command<Action> }
  /** Who sees the entities of a kind besides their owner, and in which scopes they come. */
  visible?: Record<string, Visibility>
  /** Further members of the workspace snapshot; the `capabilities` of all modules are joined. */
  snapshot?(call: { campus: Campus; account: Account; scope: Scope }): {
    capabilities?: Record<string, unknown>
    [member: string]: unknown
  }
}

export type Scope = 'all' | 'app' | 'teacher' | 'mail' | 'verification'

export interface Visibility {
  to?(entity: Entity, account: Account, campus: Campus): boolean
  /** The data as this account gets them; all of them unless said otherwise. */
  view?(entity: Entity, account: Account, campus: Campus): object
  /** All scopes unless said otherwise. */
  scopes?: Scope[]
}

export interface SeedModule {
  seed(campus: Campus): void
}
