import { expect, test } from 'vitest'
import { z } from 'zod'
import { command, type OperationsModule, route } from './operations'

test('a schema or an answer that differs from the contract does not compile', () => {
  const answer = () => ({}) as never
  const key = z.literal('searchable')
  const commands: OperationsModule['commands'] = {
    // @ts-expect-error a field too few
    'preferences.searchable': command(z.object({ key }), answer),
    // @ts-expect-error one that may be left out
    'preferences.preview': command(z.object({ key, enabled: z.boolean().optional() }), answer),
    // @ts-expect-error a misspelled one that may be left out
    'preferences.schedule': command(z.object({ hiddenDailyCurses: z.string().optional() }), answer),
  }
  const routes: OperationsModule['routes'] = {
    // @ts-expect-error no schema for its query
    'GET /api/students/search': route({ run: () => ({ students: [] }) }),
    // @ts-expect-error another answer
    'GET /api/system/status': route({ run: () => ({ mode: 'NORMAL' }) }),
  }
  expect(Object.keys({ ...commands, ...routes })).toHaveLength(5)
})
