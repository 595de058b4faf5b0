import { type ComponentType, createElement, lazy, type ReactNode } from 'react'

export interface LazyScreen<Props = object> {
  (props: Props): ReactNode
  /** Starts the import ahead of need; a failure shows only when the screen is drawn. */
  preload(): void
}

/** React keeps what failed to load: these make it anew. */
const failed = new Set<() => void>()

/** The next look at a screen whose module didn't come asks for it again. */
export function forgetFailures() {
  for (const renew of failed) renew()
  failed.clear()
}

/** A screen in a module of its own. One import at a time; a failed one is forgotten, so the next use tries again. */
export function lazyComponent<Props extends object = object>(
  load: () => Promise<ComponentType<Props>>,
): LazyScreen<Props> {
  let pending: Promise<ComponentType<Props>> | undefined

  function start() {
    pending ??= load().catch((error) => {
      pending = undefined
      failed.add(renew)
      throw error
    })
    return pending
  }

  const make = () => lazy(async () => ({ default: await start() }))
  let Screen = make()
  const renew = () => {
    Screen = make()
  }
  return Object.assign((props: Props) => createElement(Screen as unknown as ComponentType<Props>, props), {
    preload: () => void start().catch(() => {}),
  })
}
