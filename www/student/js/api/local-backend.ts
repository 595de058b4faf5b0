/*
 * Starts the local backend on a free port and routes the client's fetch to it, logging each
 * request on the way. The client's modules are imported dynamically, so that resetting the module
 * registry gives a client with fresh state while localStorage is kept or cleared separately. Call
 * reset before a test for a new server and client, reload to imitate a restarted page, and close
 * at the end to undo the stubs.
 */
import type { AddressInfo } from 'node:net'
import { vi } from 'vitest'
import type { Fault } from '../../../../backends/core/faults'

const morning = Date.parse('2026-11-18T04:00:00Z')

/** The client in Node against the real local backend, over HTTP: what the tests of this folder stand on. */
export async function startLocalBackend() {
  // Kept before the stub goes in; inside the stub, the global fetch would be the stub itself.
  const reach = globalThis.fetch
  const calls: { route: string; headers: Record<string, string> }[] = []
  let server = await listen()

  // The client asks for relative addresses, which Node's fetch can't resolve alone. `server` is
  // read at each call, so requests follow a reset to the new port.
  vi.stubGlobal('fetch', (address: string, options: RequestInit = {}) => {
    const route = `${options.method ?? 'GET'} ${address.replace('/api/v1', '')}`
    calls.push({ route, headers: { ...(options.headers as Record<string, string>) } })
    return reach(new URL(address, server.origin), options)
  })
  vi.stubGlobal('localStorage', createStorage())

  return {
    calls,
    // Matches by beginning, so a route ending in /join-capabilities also finds
    // /join-capabilities/member.
    called: (route: string) => calls.filter((one) => one.route.startsWith(route)),
    // A getter, since reset replaces the server and a stored value would still show the old one's
    // data.
    get sports() {
      return server.backends.current.sports.sports
    },
    get grants() {
      return server.backends.current.sports.grants
    },
    fault: (path: string, fault: Partial<Fault>) =>
      server.backends.faults.add({
        path: path.startsWith('/minio') ? path : `/api/v1${path}`,
        times: 1,
        ...fault,
      }),
    /** Lets the clocks of both sides run on. */
    pass(seconds: number) {
      vi.setSystemTime(Date.now() + seconds * 1000)
      server.backends.current.world.clock.set(Date.now())
    },
    /** A fresh start of everything but the server: the device keeps what it stored. */
    async reload() {
      vi.resetModules()
      return openClient()
    },
    /** Server and device as on the first day. */
    async reset() {
      server.close()
      vi.resetModules()
      // Only Date is faked. The real timers have to go on, or the HTTP traffic between client and
      // server could stall.
      vi.useFakeTimers({ now: morning, toFake: ['Date'] })
      server = await listen()
      localStorage.clear()
      calls.length = 0
      return openClient()
    },
    close() {
      server.close()
      vi.useRealTimers()
      vi.unstubAllGlobals()
    },
  }
}

export type LocalBackend = Awaited<ReturnType<typeof startLocalBackend>>

async function listen() {
  const { createServer } = await import('../../../../backends/server')
  const { host, backends } = await createServer({ now: morning })
  await host.listen({ port: 0, host: '127.0.0.1' })
  const { port } = host.server.address() as AddressInfo
  return {
    backends,
    origin: `http://127.0.0.1:${port}`,
    close() {
      // Connections kept alive would otherwise hold the old server open after close.
      host.server.closeAllConnections()
      host.server.close()
    },
  }
}

async function openClient() {
  // Imported here and not at the top, so that each call after vi.resetModules gets new module
  // state.
  const api = await import('./index')
  const client = {
    ...api,
    ...(await import('./resources')),
    ...(await import('./workspace')),
    ...(await import('./uploads')),
    ...(await import('./document-uploads')),
    ...(await import('./record-proofs')),
    ...(await import('./feedback-attachments')),
    ...(await import('../checkin/media/checkin-drafts')),
    ...(await import('../i18n')),
  }
  const signIn = async (name: string) => {
    const { challengeId } = await api.requestStudentSignInCode(`${name}@stu.kolu.example`)
    return api.verifyStudentSignInCode(challengeId, '123456')
  }
  return { ...client, signIn }
}

export type Client = Awaited<ReturnType<typeof openClient>>

/**
 * Stands in for the browser's storage: a missing key gives null and values become strings. The
 * Map's insertion order makes key(index) stable.
 */
export function createStorage(): Storage {
  const entries = new Map<string, string>()
  return {
    get length() {
      return entries.size
    },
    clear: () => entries.clear(),
    getItem: (key) => entries.get(key) ?? null,
    key: (index) => [...entries.keys()][index] ?? null,
    removeItem: (key) => void entries.delete(key),
    setItem: (key, value) => void entries.set(key, String(value)),
  }
}
