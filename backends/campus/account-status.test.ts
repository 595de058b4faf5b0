/*
 * Runs the campus backend through injected HTTP requests while statuses are changed directly
 * through `setAccountStatus`, to pin down what muting and banning do to the person concerned. Each
 * test builds its own world with `start`, so a status set in one doesn't reach the other. The
 * session cookie is made before any status changes, which lets the tests see whether a running
 * session survives.
 */
import Fastify from 'fastify'
import { expect, test } from 'vitest'
import { createWorld } from '../core/world'
import { setAccountStatus } from './account-status'
import { createCampusBackend } from './server'

async function start() {
  const { campus, sessions, mount } = await createCampusBackend(createWorld())
  const app = Fastify()
  mount(app)
  const account = campus.accounts.get('gu-chen')!
  const set = (id: string, status: 'active' | 'muted' | 'banned') =>
    setAccountStatus({ account, endSessions: sessions.endAll }, campus.accounts.get(id)!, status)
  const cookie = sessions.start(campus.accounts.get('lin-yushi')!).split(';')[0]!
  return { app, set, cookie }
}

test('whoever is muted reads and marks, but writes nothing to others', async () => {
  const { app, set, cookie } = await start()
  const command = async (action: string, input: object) => {
    const payload = { action, input, requestId: action }
    return (await app.inject({ method: 'POST', url: '/api/commands', payload, headers: { cookie } })).json()
  }
  const words = { title: '湖边', body: '有雾。', board: '校园', images: [], videoId: null }
  // The test itself makes no post or room `x`: the mute is expected to answer before any complaint
  // about the target.
  const written: [string, object][] = [
    ['post.create', words],
    ['comment.create', { postId: 'x', body: '好看' }],
    ['direct.send', { targetId: 'lu-zhou', body: '在吗' }],
    ['message.send', { roomId: 'x', body: '在吗' }],
  ]
  set('lin-yushi', 'muted')
  for (const [action, input] of written) {
    expect(await command(action, input), action).toMatchObject({ code: 'ACCOUNT_MUTED' })
  }
  expect(await command('draft.save', words)).toMatchObject({ data: {} })
  set('lin-yushi', 'active')
  // The request id is that of the refused `post.create`, so a refusal must not be kept as the
  // answer to that id.
  expect(await command('post.create', words)).toMatchObject({ data: {} })
})

test('a ban ends the visit, and the sign-in says why it refuses', async () => {
  const { app, set, cookie } = await start()
  const visit = () => app.inject({ url: '/api/auth/me', headers: { cookie } })
  const payload = { identifier: 'lin.yushi', password: 'lake-and-tower' }
  const signIn = () => app.inject({ method: 'POST', url: '/api/auth/sign-in', payload })
  set('lin-yushi', 'banned')
  expect([(await visit()).statusCode, (await signIn()).json().code]).toEqual([401, 'ACCOUNT_BANNED'])
  set('lin-yushi', 'active')
  // Lifting a ban revives no ended session: the old cookie still gets 401, and only a new sign-in
  // helps.
  expect([(await visit()).statusCode, (await signIn()).statusCode]).toEqual([401, 200])
  expect(() => set('he-qing', 'banned')).toThrow('受保护')
})
