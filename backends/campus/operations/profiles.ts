import { z } from 'zod'
import { fail } from '../../core/refusal'
import { type Account, type Campus, changeOwn } from '../campus'
import { command, type OperationsModule, route } from '../operations'

/** Some screens send a picture as it is, up to 5 MB of it. */
const image = z.string().max(7_000_000, '图片过大，请换一张不超过 5 MB 的图片。')

/** Nothing, the address that the account has already, or a new picture, which gets an address of its own. */
function avatarAddress(campus: Campus, { id, avatar: current = '' }: Account, given: string) {
  if (given === '' || given === current) return given
  return `/api/community/avatars/${id}?v=${campus.pictures.keep(given)}`
}

/** The profile itself goes to its owner alone, with the cover whole; others get name and avatar. */
export const commands: OperationsModule['commands'] = {
  'profile.save': command(
    z.object({
      nickname: z.string().trim().min(1).max(40),
      avatar: image,
      bio: z.string().max(500).optional(),
      cover: image.optional(),
    }),
    ({ campus, account, input }) => {
      const avatar = avatarAddress(campus, account, input.avatar)
      Object.assign(account, { nickname: input.nickname, avatar })
      return changeOwn(campus, account.id, 'profile', { ...input, avatar })
    },
  ),
}

export const routes: OperationsModule['routes'] = {
  'GET /api/community/avatars/:id': route({
    run({ campus, params }) {
      const { avatar } = campus.accounts.get(params.id!) ?? fail(404, 'NOT_FOUND', '没有这位同学。')
      return campus.pictures.read(avatar?.split('?v=')[1])
    },
  }),
}
