import type { RouteParams } from '../../../../contracts/calls'
import type { SportsApiEnvelope } from '../../../../contracts/sports'
import type { SportsRoute, SportsRoutes } from '../../../../contracts/sports-routes'
import { invalidSuccessResponse } from './checks'
import { listAllCursorPages, request, type SportsRequestOptions } from './request'

type Named<Route extends SportsRoute> = [RouteParams<Route>] extends [never]
  ? object
  : { params: Record<RouteParams<Route>, string> }
type WithBody<Route extends SportsRoute> = SportsRoutes[Route] extends { body: infer Body }
  ? { body: Body }
  : object

type CallOptions<Route extends SportsRoute> = Named<Route> &
  WithBody<Route> & {
    query?: Query
    /** The key of this intent; a new one unless given, none at all for null. */
    key?: string | null
    auth?: boolean
    revokes?: boolean
  }
type Arguments<Route extends SportsRoute> =
  object extends CallOptions<Route> ? [options?: CallOptions<Route>] : [options: CallOptions<Route>]

type Answer<Route extends SportsRoute> = SportsRoutes[Route]['answer']
type AnsweredRoute = {
  [Route in SportsRoute]: unknown extends Answer<Route> ? never : Route
}[SportsRoute]
type ItemOf<List> = List extends (infer Item)[] ? Item : never
type Query = Record<string, string | number | null | undefined>

interface AnyOptions {
  params?: Record<string, string>
  body?: unknown
  query?: Query
  key?: string | null
  auth?: boolean
  revokes?: boolean
}

/** The address of a route: names filled in as one segment each, absent query values left out. */
export function pathOf(route: SportsRoute, params: Record<string, string> = {}, query: Query = {}) {
  const path = route
    .slice(route.indexOf(' ') + 1)
    .replace(/:(\w+)/g, (_, name: string) => encodeURIComponent(params[name] ?? ''))
  const asked = Object.entries(query)
    .filter(([, value]) => value !== null && value !== undefined)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
  return asked.length ? `${path}?${asked.join('&')}` : path
}

/** Runs one route of the backend and answers with its data: without them it didn't succeed. */
export async function call<Route extends AnsweredRoute>(route: Route, ...options: Arguments<Route>) {
  return (await callForEnvelope(route, ...options)).data
}

/** The same with the whole envelope, for cursors. */
export async function callForEnvelope<Route extends AnsweredRoute>(
  route: Route,
  ...[options]: Arguments<Route>
) {
  const [path, prepare] = prepared(route, options)
  const envelope = await request<SportsApiEnvelope<Answer<Route>> | null>(path, {
    ...prepare,
    includeMeta: true,
  })
  if (typeof envelope?.data === 'object' && envelope.data) return envelope
  throw invalidSuccessResponse(envelope, path, prepare.method)
}

/** Runs a route whose answer only says that it was done. */
export async function tell<Route extends Exclude<SportsRoute, AnsweredRoute>>(
  route: Route,
  ...[options]: Arguments<Route>
) {
  await request(...prepared(route, options))
}

export function callForAllPages<Route extends SportsRoute>(route: Route, ...[options]: Arguments<Route>) {
  return listAllCursorPages<ItemOf<Answer<Route>>>(prepared(route, options)[0])
}

function prepared(route: SportsRoute, options: AnyOptions = {}): [string, SportsRequestOptions] {
  const { params, query, body, key, auth, revokes } = options
  const method = route.slice(0, route.indexOf(' '))
  return [
    pathOf(route, params, query),
    {
      method,
      body,
      auth,
      revokes,
      idempotent: method !== 'GET' && key !== null,
      headers: key ? { 'Idempotency-Key': key } : undefined,
    },
  ]
}
