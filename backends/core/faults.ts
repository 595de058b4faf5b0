/** What the next calls of a path suffer; a journey asks for it under `/__local/faults`. */
export interface Fault {
  /** The call's path begins with this. */
  path: string
  method?: string
  /** How many calls it meets; 1 unless said otherwise. */
  times: number
  delay?: number
  /** Refuse with this answer instead of applying the call. */
  status?: number
  code?: string
  message?: string
  /** Answer with this text, as a portal between the two would. */
  body?: string
  /** Apply the call, then cut the line before the answer. */
  drop?: boolean
}

export function createFaults() {
  let waiting: Fault[] = []
  return {
    add: (fault: Fault) => void waiting.push(fault),
    clear() {
      waiting = []
    },
    take(method: string, path: string) {
      const fault = waiting.find(
        (one) => path.startsWith(one.path) && (!one.method || one.method === method) && one.times > 0,
      )
      if (fault) fault.times -= 1
      waiting = waiting.filter((one) => one.times > 0)
      return fault
    },
  }
}
