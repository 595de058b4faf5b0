import type { OperationsModule } from '../operations'

/** How many of the latest notes travel with the workspace, for the search and the ranking of activities. */
const recent = 40

export const visible: OperationsModule['visible'] = {
  post: {
    to: ({ data }) => data.status === 'visible',
    carried(notes, { account, marked }) {
      const latest = new Set(
        notes.toSorted((a, b) => b.createdAt.localeCompare(a.createdAt)).slice(0, recent),
      )
      return notes.filter((note) => latest.has(note) || note.ownerId === account.id || marked.has(note.id))
    },
  },
}
