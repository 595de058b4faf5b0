/*
 * Checks the console over its endpoints: who is let in, how accounts are filtered, banned and
 * deleted, what the audit keeps and how a ticket is answered. `read` and `send` act as the
 * superadmin gu-chen unless told otherwise, and `command` wraps `send`. The tests count on
 * starting from the same data: one case deletes lu-zhou, and the audit test later bans that
 * account as an active one.
 */
import { inflateRawSync } from 'node:zlib'
import { expect, test } from 'vitest'
import type { AccountFilters, AuditFilters, ConsoleAccount } from '../../../contracts/console'
import { testCampus } from '../test-campus'

const backend = testCampus('2026-10-14T01:40:00Z')

const read = (url: string, account = 'gu-chen') => backend.get(url, account)
const send = (url: string, payload: object, account = 'gu-chen') => backend.post(url, payload, account)
let count = 0
/**
 * The default is worked out at each call, so commands get `request 1`, `request 2` and so on and
 * none passes for a repeat of another. A test that looks for its own row gives an id.
 */
const command = (action: string, input: object, account?: string, requestId = `request ${++count}`) =>
  send('/api/commands', { action, input, requestId }, account)

const accountFilters: AccountFilters = {
  role: 'all',
  status: 'all',
  q: '',
  loginKind: 'all',
  emailType: 'all',
  schoolVerified: 'all',
  nameStatus: 'all',
  organization: '',
  createdFrom: '',
  createdThrough: '',
}
const auditFilters: AuditFilters = {
  requestId: '',
  from: '',
  to: '',
  actor: '',
  resource: '',
  action: '',
  result: 'all',
}
/**
 * `page` is spread last and wins over one among the filters.
 */
const address = (resource: string, filters: object, page = '1') =>
  `/api/admin/console/${resource}?${new URLSearchParams({ ...filters, page })}`
const accounts = async (filters: Partial<AccountFilters>) =>
  (await read(address('accounts', { ...accountFilters, ...filters }))).json()

const article = { titleEn: '', bodyEn: '', keywords: '', category: '其他', status: 'draft' }
const text = { q: '', status: 'all' }
// `allowed` lists the roles let in besides superadmins. `ask` is a function so that each account
// sends a request of its own.
test.each<[what: string, allowed: string[], ask: (account: string) => ReturnType<typeof read>]>([
  ['the overview', ['operator', 'reviewer'], (who) => read('/api/admin/console/overview', who)],
  ['the mode', [], (who) => read('/api/admin/console/system', who)],
  ['accounts', [], (who) => read(address('accounts', accountFilters), who)],
  ['guides', [], (who) => read(address('help', text), who)],
  ['the audit', [], (who) => read(address('audit', auditFilters), who)],
  ['its export', [], (who) => read(address('audit/export', auditFilters), who)],
  ['tickets', ['operator'], (who) => read(address('support', text), who)],
  [
    'a switch of the mode',
    [],
    (who) => {
      const { id, version } = backend.campus.system
      const change = { mode: 'NORMAL', title: '', message: '', reason: '升级', confirmed: true }
      return command('console.system.set', { id, expectedVersion: version, ...change }, who)
    },
  ],
  [
    'a ban',
    [],
    (who) => {
      const change = { expectedStatus: 'active', status: 'banned', reason: '广告' }
      return command('console.accounts.state', { id: 'lu-zhou', ...change }, who)
    },
  ],
  [
    'a deletion',
    [],
    async (who) => {
      // The snapshot is read as gu-chen even when `who` sends the deletion, so a 403 comes from
      // the deletion and not from the read.
      const { deletionSnapshot: expectedSnapshot } = (await accounts({ q: 'lu-zhou' })).items[0]
      const sure = { reason: '申请', confirmed: true, handoverConfirmed: false, requestId: 'x' }
      return send('/api/admin/accounts/delete', { id: 'lu-zhou', expectedSnapshot, ...sure }, who)
    },
  ],
  [
    'a guide',
    [],
    (who) =>
      command('console.help.save', { ...article, title: '借伞', body: '在前台。', expectedVersion: 0 }, who),
  ],
  [
    'an answer',
    ['operator'],
    (who) => {
      // Looked up at each call: the operator's answer changes the ticket, and the superadmin's has
      // to name the version after it.
      const { id, version } = backend.campus.find('ticket-map', 'supportTicket')
      const reply = { id, expectedVersion: version, status: 'resolved', reason: '东门已经补上。' }
      return command('console.support.update', reply, who)
    },
  ],
])('%s is for superadmins and %j alone', async (_, allowed, ask) => {
  const staff = { operator: 'he-qing', reviewer: 'song-zhiwei', student: 'lin-yushi', teacher: 'zhou-heming' }
  for (const [role, who] of Object.entries(staff)) {
    expect((await ask(who)).statusCode, role).toBe(allowed.includes(role) ? 200 : 403)
  }
  // The superadmin comes last. A deletion works only once, so this also shows that the refused
  // attempts left the account in place.
  expect((await ask('gu-chen')).statusCode).toBe(200)
})

test('accounts are found by what they are', async () => {
  const names = async (filters: Partial<AccountFilters>) =>
    (await accounts(filters)).items.map(({ name }: ConsoleAccount) => name)
  expect(await names({ status: 'banned' })).toEqual(['周拾贝'])
  expect(await names({ role: 'unverified' })).toEqual(['访客小陈'])
  expect(await names({ nameStatus: 'required' })).toEqual([''])
  // Sorted, because the order of the list is not what is tested.
  expect((await names({ loginKind: 'ADMIN' })).sort()).toEqual(['何青', '宋知微', '顾晨'])
  expect(await names({ q: 'lin.yushi', createdFrom: '2024-08-29', createdThrough: '2024-09-02' })).toEqual([
    '林雨时',
  ])
  // Together with the range above this tests both bounds: the account was created after 28 August
  // and no later than 2 September.
  expect(await names({ q: 'lin.yushi', createdThrough: '2024-08-28' })).toEqual([])
})

test('a deletion whose answer got lost is answered again, and one of a changed account refused', async () => {
  const { id, deletionSnapshot } = (await accounts({ q: 'lin.yushi' })).items[0]
  const sure = { reason: '本人申请', confirmed: true, handoverConfirmed: false }
  const remove = (requestId: string, expectedSnapshot = deletionSnapshot) =>
    send('/api/admin/accounts/delete', { id, expectedSnapshot, ...sure, requestId })
  // Changes the account behind the snapshot taken above, so the first attempt meets a conflict.
  backend.campus.accounts.get(id)!.organization = '理学院'
  expect((await remove('one')).statusCode).toBe(409)
  const fresh = (await accounts({ q: 'lin.yushi' })).items[0].deletionSnapshot
  // The headers are made while the account exists; the 401 below shows that they stop working with
  // its deletion.
  const visit = { url: '/api/auth/me', headers: backend.headersOf(id) }
  expect((await remove('one', fresh)).json()).toEqual({ deleted: true })
  // The same request id gets the same answer although the account is gone; a new id gets a 404.
  expect((await remove('one', fresh)).json()).toEqual({ deleted: true })
  expect((await remove('two', fresh)).statusCode).toBe(404)
  expect((await backend.ask(visit)).statusCode).toBe(401)
  const { items } = (await read(address('audit', { ...auditFilters, resource: id }))).json()
  // The id `one` was sent three times, yet a single row is expected: neither the conflict nor the
  // repeat adds another.
  expect(items).toMatchObject([{ action: 'console.accounts.delete', requestId: 'one', reason: '本人申请' }])
})

test('staff and one’s own account stay', async () => {
  for (const id of ['gu-chen', 'song-zhiwei']) {
    const [account] = (await accounts({ q: id })).items
    expect(account.canDelete).toBe(false)
    const change = { id, expectedStatus: 'active', status: 'banned', reason: '试试' }
    expect((await command('console.accounts.state', change)).statusCode).toBe(403)
    const sure = { reason: '试试', confirmed: true, handoverConfirmed: true, requestId: id }
    // The snapshot is fresh and both confirmations are given, so only the rule about staff and
    // one's own account is left to refuse.
    const input = { id, expectedSnapshot: account.deletionSnapshot, ...sure }
    expect((await send('/api/admin/accounts/delete', input)).statusCode).toBe(403)
  }
})

test('the audit tells who did what, but never their words, and its table runs nothing', async () => {
  const before = (await read(address('audit', auditFilters))).json().total
  await command('direct.send', { targetId: 'lu-zhou', body: '别告诉别人' }, 'lin-yushi', 'letter')
  await command('post.view', { id: 'nowhere', openId: 'a' }, 'lin-yushi')
  const change = { id: 'lu-zhou', expectedStatus: 'active', status: 'banned' }
  await command('console.accounts.state', { ...change, reason: '=SUM(A1)，联系 lu.zhou@mail.example' })
  const { items, total } = (await read(address('audit', auditFilters))).json()
  // Three commands add two rows. The letter is found below and the ban stands in the export, so
  // `post.view` left none.
  expect(total - before).toBe(2)
  const letter = items.find(({ requestId }: { requestId: string }) => requestId === 'letter')
  expect(letter).toMatchObject({ action: 'direct.send', actorId: 'lin-yushi', role: 'student', reason: '' })
  expect(JSON.stringify(items)).not.toContain('别告诉别人')

  // Page 7 is asked for and the rows are still there: the export doesn't go by pages.
  const archive = await read(address('audit/export', { ...auditFilters, actor: 'gu-chen' }, '7'))
  const table = unpack(archive.rawPayload)
  expect(table.startsWith('\uFEFF"时间（UTC+8）","操作"')).toBe(true)
  expect(table).toContain(`"顾*","gu-chen","superadmin","lu-zhou"`)
  // The leading apostrophe makes a spreadsheet take the cell as text and not as a formula; the
  // mail address in the reason is masked.
  expect(table).toContain(`"'=SUM(A1)，联系 ***"`)
  expect(table).not.toContain('lin-yushi')
})

/** The first file of an archive, found by the lengths in its head. */
function unpack(archive: Buffer) {
  // The head of a ZIP entry has 30 fixed bytes, with the lengths of the name at 26 and of the
  // extra field at 28. A name of 9 bytes without extras puts the data at 39. The packed size at 18
  // has to be filled in, or the slice would be empty.
  const from = 30 + archive.readUInt16LE(26) + archive.readUInt16LE(28)
  return inflateRawSync(archive.subarray(from, from + archive.readUInt32LE(18))).toString()
}

test('an answer to a ticket leads its writer to it; a second one meets what changed', async () => {
  const { id, version: expectedVersion } = backend.campus.find('ticket-map', 'supportTicket')
  // Both answers carry the version read above; the first one raises it, so the second is refused.
  const answer = (reason: string) =>
    command('console.support.update', { id, expectedVersion, status: 'resolved', reason }, 'he-qing')
  expect((await answer('东门已经补上。')).statusCode).toBe(200)
  expect((await answer('我来看看。')).statusCode).toBe(409)
  const notice = backend.campus.notifications.at(-1)!
  expect([notice.accountId, backend.campus.noticePath(notice)]).toEqual([
    'lin-yushi',
    '/v2/help?tab=support&ticket=ticket-map',
  ])
})
