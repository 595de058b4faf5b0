import type { ZodType } from 'zod'
import { fail } from '../core/refusal'

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null

/** The place of the first field that was given but not taken: a schema leaves out what it doesn't know. */
function unknownField(given: unknown, taken: unknown): string | undefined {
  if (!isRecord(given) || !isRecord(taken)) return
  for (const [name, value] of Object.entries(given)) {
    const inner = Object.hasOwn(taken, name) ? unknownField(value, taken[name]) : ''
    if (inner !== undefined) return inner ? `${name}.${inner}` : name
  }
}

/** What a schema makes of an input; one that doesn't fit, or says more than the schema knows, is refused. */
export function readInput(schema: ZodType, value: unknown) {
  const result = schema.safeParse(value)
  const field = result.success ? unknownField(value, result.data) : result.error.issues[0]?.path.join('.')
  if (result.success && field === undefined) return result.data
  return fail(400, 'INVALID_INPUT', `填写的内容有误${field ? `（${field}）` : ''}，请检查后再试。`)
}
