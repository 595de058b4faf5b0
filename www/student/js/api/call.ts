import type { RouteParams } from '../../../../contracts/calls'
import type { SportsApiEnvelope } from '../../../../contracts/sports'
import type { SportsRoute, SportsRoutes } from '../../../../contracts/sports-routes'
import { invalidSuccessResponse, isFilledText, isWholeNumber } from './checks'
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

/** Runs one route of the backend and answers with its data. */
export function call<Route extends SportsRoute>(route: Route, ...[options]: Arguments<Route>) {
  return request<Answer<Route>>(...prepared(route, options))
}

/** The same with the whole envelope, for cursors and checked answers. */
export function callForEnvelope<Route extends SportsRoute>(route: Route, ...[options]: Arguments<Route>) {
  const [path, prepare] = prepared(route, options)
  return request<SportsApiEnvelope<Answer<Route>> | null>(path, { ...prepare, includeMeta: true })
}

/** The same where the next step needs some of the fields: an answer without them is no success. */
export async function callForFields<Route extends SportsRoute>(
  route: Route,
  fields: readonly (keyof Answer<Route>)[],
  ...options: Arguments<Route>
): Promise<Answer<Route>> {
  const envelope = await callForEnvelope(route, ...options)
  const answer = envelope?.data
  const isThere = (value: unknown) => isFilledText(value) || isWholeNumber(value)
  if (answer && fields.every((field) => isThere(answer[field]))) return answer
  const [path, { method }] = prepared(route, options[0])
  throw invalidSuccessResponse(envelope, path, method)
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
