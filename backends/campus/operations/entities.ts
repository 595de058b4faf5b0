/*
 * Sets who may see activities, organizations, posts, profiles and rooms, by testing each record's
 * status or visibility.
 */
import type { OperationsModule, Visibility } from '../operations'

/**
 * Only 'hidden' shuts an activity out, so one without a visibility still shows. Organizations must
 * say 'visible'.
 */
const published: Visibility = {
  to: ({ data }) => data.status === 'published' && data.visibility !== 'hidden',
}
const shown: Visibility = { to: ({ data }) => data.status === 'visible' }
const approved: Visibility = { to: ({ data }) => data.status === 'approved' && data.visibility === 'visible' }

/** What everybody may see of the kinds that several subjects share. */
export const visible: OperationsModule['visible'] = {
  activity: published,
  organization: approved,
  post: shown,
  profile: { to: () => true },
  room: {
    to: ({ data }) => data.visibility === 'visible',
    // The member list is withheld; readers learn only whether they are in it.
    view({ data: { members, ...data } }, { id }) {
      return { ...data, isMember: (members as string[]).includes(id) }
    },
  },
}
