import { type ZodType, z } from 'zod'
import type { SportsRoute } from '../../contracts/sports-routes'
import { fail } from '../core/refusal'
import type { Sports, SportsUser, Versioned } from './sports'
import type { Grants } from './tokens'

export interface Call<Body = unknown, Query = unknown> {
  sports: Sports
  grants: Grants
  body: Body
  query: Query
  params: Record<string, string>
  headers: Record<string, string | undefined>
}

interface RouteShape<Body, Query> {
  body?: ZodType<Body>
  query?: ZodType<Query>
  /** Answers with the bare body instead of `{data, meta}`. */
  bare?: boolean
  /** Answers during maintenance too. */
  always?: boolean
  /** A write that may come without an `Idempotency-Key`: doing it twice does no harm. */
  keyless?: boolean
}

export interface Route extends RouteShape<unknown, unknown> {
  open: boolean
  run(call: Call & { user: SportsUser | null }): unknown
}

/** A route that needs a bearer token. What it returns is the answer's `data`; a `Page` brings its cursor. */
export function route<Body = unknown, Query = unknown>(
  definition: RouteShape<Body, Query> & { run(call: Call<Body, Query> & { user: SportsUser }): unknown },
) {
  return { ...definition, open: false } as Route
}

/** A route that answers without a token; `user` is there when a valid one was sent. */
export function openRoute<Body = unknown, Query = unknown>(
  definition: RouteShape<Body, Query> & {
    run(call: Call<Body, Query> & { user: SportsUser | null }): unknown
  },
) {
  return { ...definition, open: true } as Route
}

export class Page {
  constructor(
    readonly items: unknown[],
    readonly nextCursor: string | null,
  ) {}
}

export const listQuery = z.object({
  limit: z.coerce.number().int().min(1).max(100).default(50),
  cursor: z.string().optional(),
})

/** One page of a list. The cursor names the last item seen, so new items don't shift the pages. */
export function page<Item extends { id: string }>(
  items: Item[],
  { limit = 50, cursor }: { limit?: number; cursor?: string } = {},
) {
  const seen = cursor
    ? items.findIndex((item) => item.id === Buffer.from(cursor, 'base64url').toString())
    : -1
  if (cursor && seen < 0) fail(400, 'VALIDATION_FAILED', 'The cursor is unknown.')
  const slice = items.slice(seen + 1, seen + 1 + limit)
  const more = seen + 1 + limit < items.length
  return new Page(slice, more ? Buffer.from(slice.at(-1)!.id).toString('base64url') : null)
}

/** Changes a record whose version the caller knows; a stale one is refused. */
export function change<Item extends Versioned>(item: Item, data: Partial<Item>, expectedVersion: number) {
  if (expectedVersion !== item.version) {
    fail(409, 'CONFLICT_VERSION_MISMATCH', 'The record has changed.', { actualVersion: item.version })
  }
  return Object.assign(item, data, { version: item.version + 1 })
}

export interface OperationsModule {
  /** By method and path below `/api/v1`: `'POST /auth/refresh'`. */
  routes?: Partial<Record<SportsRoute, Route>>
}

export interface SeedModule {
  seed(sports: Sports): void
}
