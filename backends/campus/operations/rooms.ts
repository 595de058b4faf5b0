import type { Room } from '../../../contracts/rooms'
import type { OperationsModule } from '../operations'

export type StoredRoom = Omit<Room, 'isMember'> & { members: string[] }

export const visible: OperationsModule['visible'] = {
  room: {
    to: ({ data }) => data.visibility === 'visible',
    view({ data: { members, ...data } }, { account }) {
      return { ...data, isMember: members.includes(account.id) }
    },
  },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  room: ({ id }) => `/v2/partners/teams?item=${encodeURIComponent(id)}`,
}

export const forget: OperationsModule['forget'] = (campus, { id }) => {
  for (const { data } of campus.ofKind('room')) {
    data.members = data.members.filter((member) => member !== id)
  }
}
