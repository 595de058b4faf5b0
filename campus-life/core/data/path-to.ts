import type { RouteParams } from '../../../contracts/calls'
import type { CampusRoute, CampusRoutes } from '../../../contracts/campus-routes'

declare const agreed: unique symbol

/** An address that knows what it answers and what it takes; only the compiler sees it. */
export type Address<Answer, Body = unknown> = string & {
  readonly [agreed]: { answer: Answer; body: Body }
}

type Body<Route extends CampusRoute> = CampusRoutes[Route] extends { body: infer Value } ? Value : object

type Parts<Route extends CampusRoute> = ([RouteParams<Route>] extends [never]
  ? object
  : { params: Record<RouteParams<Route>, string> }) &
  (CampusRoutes[Route] extends { query: infer Query }
    ? object extends Query
      ? { query?: Query }
      : { query: Query }
    : object)

/**
 * The address of a route of the contract, for `apiRequest`:
 * `apiRequest(pathTo('GET /api/students/search', { query: { number } }))`.
 */
export function pathTo<Route extends CampusRoute>(
  route: Route,
  ...[parts]: object extends Parts<Route> ? [parts?: Parts<Route>] : [parts: Parts<Route>]
) {
  const { params = {}, query = {} } = (parts ?? {}) as Record<'params' | 'query', Record<string, string>>
  const path = route
    .slice(route.indexOf(' ') + 1)
    .replace(/:(\w+)/g, (_, name: string) => encodeURIComponent(params[name] ?? ''))
  const asked = Object.entries(query).filter(([, value]) => value !== undefined)
  return (asked.length ? `${path}?${new URLSearchParams(asked)}` : path) as Address<
    CampusRoutes[Route]['answer'],
    Body<Route>
  >
}
