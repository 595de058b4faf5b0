// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { authService, routeAccountLogin } from './auth-service'
import { METHODS } from './methods'

/**
 * Builds a new Response inside the fake fetch for each call, because a response body can be read
 * only once.
 */
const answer = (status: number, body: string, type = 'application/json') =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(body, { status, headers: { 'Content-Type': type } })),
  )
afterEach(() => vi.unstubAllGlobals())

// The string "true" must not pass for a confirmation, and an HTML answer outranks its status: 429
// gives the preview text there, not the one about too many requests.
test.each([
  { status: 200, body: '{"sent":true,"message":"去看邮箱"}', outcome: '去看邮箱' },
  { status: 200, body: '{"sent":"true"}', outcome: '账号服务未返回有效确认，请稍后重试。' },
  { status: 429, body: '{}', outcome: '请求过于频繁，请稍后再试。' },
  { status: 400, body: '{"message":"地址不对"}', outcome: '地址不对' },
  { status: 500, body: 'no json', outcome: '操作未完成，请检查填写的信息。' },
  { status: 429, body: '<p>', type: 'text/html', outcome: '当前预览尚未接入账号服务，验证码邮件不会发送。' },
])('asking for a code, answered $status $body: $outcome', async ({ status, body, type, outcome }) => {
  answer(status, body, type)
  // Turning a rejection into its message lets successes and refusals share one comparison.
  const text = await authService.sendCode('a@b.example').catch((error: Error) => error.message)
  expect(text).toBe(outcome)
})

test('a school account keeps its letters, the product’s own accounts are known in any', () => {
  // Only the identifier is trimmed; spaces in a password belong to it.
  expect(routeAccountLogin(' Lin.Yu ', ' secret ')).toEqual({
    path: 'school-login',
    input: { identifier: 'Lin.Yu', password: ' secret ' },
  })
  expect(routeAccountLogin(' QUELMARIS ', 'x').input).toMatchObject({ identifier: 'quelmaris' })
})

test('students and alumni have entrances of their own', () => {
  // The first method of each audience judges the same address; undefined means that it is
  // accepted.
  const refusals = (address: string) => [
    METHODS.student[0].refuse(address),
    METHODS.alumni[0].refuse(address),
  ]
  expect(refusals('me@stu.kolu.example')).toEqual([undefined, expect.stringContaining('在校学生')])
  expect(refusals('me@mail.example')).toEqual([expect.stringContaining('@stu.kolu.example'), undefined])
})
