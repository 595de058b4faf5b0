import type { ZodType } from 'zod'
import type { Account, Campus, Entity, Role } from './campus'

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

interface RouteShape<Body, Query> {
  body?: ZodType<Body>
  query?: ZodType<Query>
  /** One of these roles is needed. */
  roles?: Role[]
}

export interface Route {
  body?: ZodType
  query?: ZodType
  roles?: Role[]
  open: boolean
  run(call: Call & { account: Account | null }): unknown
}

/** Bytes instead of JSON, for instance a picture. */
export class FileAnswer {
  constructor(
    readonly bytes: Uint8Array,
    readonly type: string,
    readonly name?: string,
  ) {}
}

/** A route for signed-in accounts. It answers with an object, or with a `FileAnswer`. */
export function route<Body = unknown, Query = unknown>(
  definition: RouteShape<Body, Query> & {
    run(call: Call<Body, Query> & { account: Account }): object | Promise<object>
  },
) {
  return { ...definition, open: false } as Route
}

/** A route that also answers people who are not signed in; `account` is null for them. */
export function openRoute<Body = unknown, Query = unknown>(
  definition: RouteShape<Body, Query> & {
    run(call: Call<Body, Query> & { account: Account | null }): object | Promise<object>
  },
) {
  return { ...definition, open: true } as Route
}

export interface CommandCall<Input = unknown> {
  campus: Campus
  account: Account
  input: Input
}

export interface Command {
  input: ZodType
  roles?: Role[]
  run(call: CommandCall): unknown
}

/** What `POST /api/commands` does for one action; what it returns is the answer's `data`. */
export function command<Input>(
  input: ZodType<Input>,
  run: (call: CommandCall<Input>) => unknown,
  { roles }: { roles?: Role[] } = {},
) {
  return { input, roles, run } as Command
}

export interface OperationsModule {
  /** By method and path: `'GET /api/rooms/:id'`. */
  routes?: Record<string, Route>
  commands?: Record<string, Command>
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
