import type { OperationsModule } from '../operations'

interface Room {
  members: string[]
}

export const visible: OperationsModule['visible'] = {
  room: {
    to: ({ data }) => data.visibility === 'visible',
    view({ data: { members, ...data } }, { account }) {
      return { ...data, isMember: (members as string[]).includes(account.id) }
    },
  },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  room: ({ id }) => `/v2/partners/teams?item=${encodeURIComponent(id)}`,
}

export const forget: OperationsModule['forget'] = (campus, { id }) => {
  for (const { data } of campus.ofKind<Room>('room')) {
    data.members = data.members.filter((member) => member !== id)
  }
}
