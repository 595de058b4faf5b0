import { type ComponentType, createElement, lazy, type ReactNode, useState } from 'react'

export interface LazyScreen<Props = object> {
  (props: Props): ReactNode
  /** Starts the import ahead of need; a failure shows only when the screen is drawn. */
  preload(): Promise<void>
}

/** React keeps what failed to load: these make it anew. */
const failed = new Set<() => void>()

/** The next look at a screen whose module didn't come asks for it again. */
export function forgetFailures() {
  for (const renew of failed) renew()
  failed.clear()
}

/** What is there already is drawn at once: React shows a placeholder for anything lazy, and for a while. */
function Chosen<Props extends object>({ choose, props }: { choose(): ComponentType<Props>; props: Props }) {
  const [Component] = useState(choose)
  return createElement(Component, props)
}

/** A screen in a module of its own. One import at a time; a failed one is forgotten, so the next use tries again. */
export function lazyComponent<Props extends object = object>(
  load: () => Promise<ComponentType<Props>>,
): LazyScreen<Props> {
  let pending: Promise<ComponentType<Props>> | undefined
  let loaded: ComponentType<Props> | undefined

  async function fetch() {
    try {
      loaded = await load()
      return loaded
    } catch (error) {
      pending = undefined
      failed.add(renew)
      throw error
    }
  }
  function start() {
    pending ??= fetch()
    return pending
  }

  const make = () => lazy(async () => ({ default: await start() }))
  let Screen = make()
  const renew = () => {
    Screen = make()
  }
  const preload = () =>
    start().then(
      () => {},
      () => {},
    )
  const choose = () => loaded ?? (Screen as unknown as ComponentType<Props>)
  return Object.assign((props: Props) => createElement(Chosen<Props>, { choose, props }), { preload })
}
