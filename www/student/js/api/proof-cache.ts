import { readRaw, writeRaw } from './sign-in'
import type { RecordProof } from './views'

// Which proofs a record had when this device last saw them; the server's list replaces it when shown.

const readCache = (): Record<string, RecordProof[]> => JSON.parse(readRaw('recordProofCache') ?? '{}')

export function readRecordProofs(recordId: string): RecordProof[] {
  try {
    const proofs = readCache()[recordId]
    return Array.isArray(proofs) ? proofs : []
  } catch {
    return []
  }
}

export function cacheRecordProofs(recordId: string, proofs: RecordProof[]) {
  try {
    writeRaw('recordProofCache', JSON.stringify({ ...readCache(), [recordId]: proofs }))
  } catch {
    // A cache that can't be read stays as it is.
  }
}
