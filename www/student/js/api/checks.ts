/*
 * Tests values from outside against the shapes the API promises, and builds the error for an
 * answer that breaks them. The guards take unknown and narrow the type, so a caller can read
 * fields once they pass.
 */
import { ApiError } from './errors'
import { uuid } from './uuid'

const uuidPattern = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-8][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i
const dateTimePattern = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}(\.\d+)?(Z|[+-]\d{2}:\d{2})$/

/** The failure for a success answer that breaks the contract. */
export function invalidSuccessResponse(envelope: unknown, route: string, method = 'POST') {
  // Without a usable id a fresh one is made; a long one is cut to 128 characters.
  const requestId = (envelope as { meta?: { requestId?: unknown } } | null)?.meta?.requestId
  return new ApiError(
    502,
    {
      code: 'SYSTEM_INVALID_RESPONSE',
      requestId: typeof requestId === 'string' && requestId ? requestId.slice(0, 128) : uuid(),
    },
    { method, route },
  )
}

export const isUuid = (value: unknown): value is string =>
  typeof value === 'string' && uuidPattern.test(value)

/**
 * The pattern alone would accept month 13, as in 2024-13-01T00:00:00Z; Date.parse gives NaN for
 * it.
 */
export const isApiDateTime = (value: unknown): value is string =>
  typeof value === 'string' && dateTimePattern.test(value) && !Number.isNaN(Date.parse(value))

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const hasExactKeys = (value: unknown, keys: readonly string[]): value is Record<string, unknown> =>
  isRecord(value) && Object.keys(value).sort().join() === [...keys].sort().join()

/**
 * Zero is refused unless from is lowered.
 */
export const isWholeNumber = (value: unknown, from = 1): value is number =>
  Number.isSafeInteger(value) && (value as number) >= from

export const isFilledText = (value: unknown): value is string => typeof value === 'string' && value !== ''
