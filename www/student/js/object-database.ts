interface Options {
  name: string
  store: string
  /** Where a row holds its key; null when the key stands outside. */
  keyPath?: string | null
  blocked?: string
  /** The message of a transaction that ended without an error of its own. */
  failed: string
}

/** One object store of the browser; the connection opens at the first use. */
export function createObjectDatabase({ name, store, keyPath = 'key', blocked, failed }: Options) {
  let connection: Promise<IDBDatabase> | null = null

  function open() {
    connection ??= connect().catch((error) => {
      connection = null
      throw error
    })
    return connection
  }

  const connect = () =>
    new Promise<IDBDatabase>((resolve, reject) => {
      const request = indexedDB.open(name, 1)
      request.onupgradeneeded = () => request.result.createObjectStore(store, { keyPath })
      request.onerror = () => reject(request.error)
      if (blocked) request.onblocked = () => reject(new Error(blocked))
      request.onsuccess = () => {
        const database = request.result
        database.onclose = () => {
          connection = null
        }
        database.onversionchange = () => {
          connection = null
          database.close()
        }
        resolve(database)
      }
    })

  return {
    open,
    /** Runs one request, or several, in a transaction of their own; gives the result of the last. */
    async run<Result>(
      mode: IDBTransactionMode,
      work: (store: IDBObjectStore) => IDBRequest<Result> | undefined,
    ) {
      const database = await open()
      return new Promise<Result>((resolve, reject) => {
        const transaction = database.transaction(store, mode)
        // A failed request ends the transaction, and only then the transaction knows why.
        transaction.onabort = () => reject(transaction.error ?? new Error(failed))
        const request = work(transaction.objectStore(store))
        transaction.oncomplete = () => resolve(request?.result as Result)
      })
    },
    /** Closes the connection; the next use opens a new one. */
    async reconnect() {
      const stale = connection
      connection = null
      await stale?.then((database) => database.close()).catch(() => {})
    },
  }
}

/** Asks the browser to keep what was stored; it may say no. */
export function keepStorage() {
  globalThis.navigator?.storage?.persist?.().catch(() => {})
}
