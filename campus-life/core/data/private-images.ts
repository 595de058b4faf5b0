/**
 * Fetches pictures with the session cookie and shares each as one object URL among its users.
 * `load` joins an open entry or starts one, and `release` gives it back; an entry without users
 * lingers for 30 seconds, or goes at once while more than 20 MiB are held. `setOwner` has to come
 * before `load`, since without an owner a URL is handed back unchanged, and a change of owner
 * drops all entries.
 */
const lingering = 30_000
const roomy = 20 * 2 ** 20

interface Entry {
  promise: Promise<string>
  users: number
  controller: AbortController
  size: number
  objectUrl?: string
  timer?: ReturnType<typeof setTimeout>
}

/** Pictures that need the session cookie, as object URLs that live while somebody shows them. */
export function createPrivateImages() {
  const entries = new Map<string, Entry>()
  let owner = ''
  let generation = 0
  let total = 0

  function isPrivate(url: string) {
    if (!owner) return false
    const path = url.startsWith(location.origin) ? url.slice(location.origin.length) : url
    return /^\/api\/community\/(avatars\/|posts\/[^/]+\/images\/)/.test(path)
  }

  function evict(key: string, entry: Entry) {
    // A late timer or failure must not remove a newer entry under the same key.
    if (entries.get(key) !== entry) return
    entries.delete(key)
    drop(entry)
  }

  function drop(entry: Entry) {
    clearTimeout(entry.timer)
    entry.controller.abort()
    if (entry.objectUrl) URL.revokeObjectURL(entry.objectUrl)
    total -= entry.size
  }

  async function load(url: string, entry: Entry, mine: number) {
    const timer = setTimeout(() => entry.controller.abort(), 15_000)
    try {
      const { signal } = entry.controller
      const response = await fetch(url, { credentials: 'same-origin', cache: 'no-store', signal })
      if (!response.ok) throw new Error('图片读取失败')
      const blob = await response.blob()
      // After an abort `drop` has already run, so an object URL made now would not be revoked.
      if (!blob.type.startsWith('image/') || signal.aborted) throw new Error('图片不可用')
      entry.objectUrl = URL.createObjectURL(blob)
      entry.size = blob.size
      total += blob.size
      const picture = new Image()
      picture.src = entry.objectUrl
      // Data that calls itself an image but can't be decoded fails here, and `open` evicts it, so
      // the next `load` asks again.
      await picture.decode()
      // stays Chinese: nobody reads it
      if (mine !== generation) throw new Error('账号已变化')
      return entry.objectUrl
    } finally {
      clearTimeout(timer)
    }
  }

  function open(key: string, url: string) {
    const entry: Entry = {
      promise: Promise.resolve(''),
      users: 0,
      controller: new AbortController(),
      size: 0,
    }
    entries.set(key, entry)
    entry.promise = load(url, entry, generation).catch((error) => {
      evict(key, entry)
      throw error
    })
    return entry
  }

  function clear() {
    // Tells a load that is still decoding that its URL has been revoked.
    generation += 1
    for (const entry of entries.values()) drop(entry)
    entries.clear()
    total = 0
  }

  return {
    clear,
    setOwner(id: string) {
      if (id !== owner) clear()
      owner = id
    },
    /** Every picture that is asked for is released once. */
    load(url: string): { promise: Promise<string>; release(): void } {
      if (!isPrivate(url)) return { promise: Promise.resolve(url), release() {} }
      const key = `${owner}|${url}`
      const entry = entries.get(key) ?? open(key, url)
      entry.users += 1
      clearTimeout(entry.timer)

      return {
        promise: entry.promise,
        release() {
          entry.users -= 1
          if (entry.users > 0 || entries.get(key) !== entry) return
          if (total > roomy) evict(key, entry)
          else entry.timer = setTimeout(() => evict(key, entry), lingering)
        },
      }
    },
  }
}
