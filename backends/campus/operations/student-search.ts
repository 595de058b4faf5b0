/*
 * Finds students by the start of their number, leaving out those who don't want to be found.
 */
import { z } from 'zod'
import { type OperationsModule, route } from '../operations'

export const routes: OperationsModule['routes'] = {
  /** Students whose number begins with these digits; four at least, so that nobody can leaf through all. */
  'GET /api/students/search': route({
    query: z.object({ number: z.string().trim() }),
    run({ campus, query: { number } }) {
      if (!/^\d{4,}$/.test(number)) return { students: [] }
      // Only an explicit false counts, so people without stored preferences can be found and
      // previewed.
      const without = (key: 'searchable' | 'profilePreview') =>
        new Set(
          campus
            .ofKind('preferences')
            .filter(({ data }) => data[key] === false)
            .map(({ ownerId }) => ownerId),
        )
      const hidden = without('searchable')
      const plain = without('profilePreview')
      const students = [...campus.accounts.values()]
        .filter(({ id, studentNumber }) => studentNumber?.startsWith(number) && !hidden.has(id))
        .flatMap(({ id, name, nickname, avatar, organization }) =>
          name === null ? [] : { id, name, nickname, ...(!plain.has(id) && { avatar, organization }) },
        )
      return { students: students.slice(0, 10) }
    },
  }),
}
