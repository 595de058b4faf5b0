/** Sends a mark: `true` sets it, `false` takes it away. */
type Send = (enabled: boolean) => Promise<unknown>

interface Mark {
  /** What the person wants to see; null once the mark has been taken back. */
  wanted: boolean | null
  running: boolean
  failure: unknown
}

/**
 * Marks that show at once. Of one thing only one command is on its way; of the presses meanwhile the last counts.
 * They outlive the screen that was pressed, and all screens that show the thing agree.
 */
export function createMarks() {
  const marks = new Map<string, Mark>()
  const viewers = new Map<string, Set<() => void>>()

  const tell = (name: string) => viewers.get(name)?.forEach((viewer) => viewer())

  function change(name: string, part: Partial<Mark>) {
    marks.set(name, { wanted: null, running: false, failure: null, ...marks.get(name), ...part })
    tell(name)
  }

  function forgetUnseen(name: string) {
    if (!viewers.has(name) && !marks.get(name)?.running) marks.delete(name)
  }

  return {
    get: (name: string) => marks.get(name),

    subscribe(name: string, viewer: () => void) {
      const seen = viewers.get(name) ?? new Set()
      viewers.set(name, seen.add(viewer))
      return () => {
        seen.delete(viewer)
        if (seen.size === 0) viewers.delete(name)
        forgetUnseen(name)
      }
    },

    /** `known` is what the backend has as far as anybody knows. */
    async set(name: string, enabled: boolean, known: boolean, send: Send) {
      const isRunning = marks.get(name)?.running
      change(name, { wanted: enabled, running: true, failure: null })
      if (isRunning) return
      const mine = () => marks.get(name)
      let sent = known
      while (mine() && mine()?.wanted !== sent) {
        sent = mine()?.wanted === true
        try {
          await send(sent)
        } catch (failure) {
          // Pressed again meanwhile, that press decides: the failed one may have arrived all the same.
          if (mine()?.wanted === sent) {
            change(name, { wanted: null, failure })
            break
          }
        }
      }
      if (mine()) change(name, { running: false })
      forgetUnseen(name)
    },

    /** The backend's own answer shows the mark by now. */
    confirm(name: string, stored: boolean) {
      const mark = marks.get(name)
      if (mark && !mark.running && mark.wanted === stored) change(name, { wanted: null })
    },

    reset() {
      const names = [...marks.keys()]
      marks.clear()
      names.forEach(tell)
    },
  }
}
