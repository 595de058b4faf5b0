/** The names behind the colons of a route's path. */
export type RouteParams<Path extends string> = Path extends `${string}:${infer Name}/${infer Rest}`
  ? Name | RouteParams<`/${Rest}`>
  : Path extends `${string}:${infer Name}`
    ? Name
    : never

/**
 * Commands that set a state: only the last value counts, not each press. The listed fields of the input say
 * what is set, for instance `'relation.set': ['id', 'kind']`.
 */
export type StateCommands<Commands extends Record<keyof Commands, { input: object }>> = {
  readonly [Action in keyof Commands]?: readonly (keyof Commands[Action]['input'])[]
}
