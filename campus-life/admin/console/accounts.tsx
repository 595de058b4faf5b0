// stays Chinese: what isn't translated here staff know by these words
import { useState } from 'react'
import type { AccountFilters, ConsoleAccount } from '../../../contracts/console'
import { Icon, icons, useUiLanguage } from '../../core'
import { AccountDrawer } from './account-drawer'
import { DeletionDrawer } from './deletion-drawer'
import { CONSOLE_ROLE_LABELS, formatConsoleTime, identityOf } from './labels'
import {
  ConsoleBadge,
  ConsoleFilterField,
  ConsoleRefreshButton,
  ConsoleStatus,
  ConsoleSurface,
  ConsoleTable,
} from './pieces'
import { useConsoleFilters } from './use-console-filters'
import { readConsole, useConsoleResource } from './use-console-resource'

/**
 * 'all' and the empty string stand for no restriction. Besides starting the filter form, this is
 * the base for looking up the open account again, where the filters in use could hide it.
 */
const initial: AccountFilters = {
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

/**
 * The form adds values and set when it renders, so they are left out of the type. Each name must
 * be a key of AccountFilters, because it also serves as the React key.
 */
const fields: Omit<Parameters<typeof ConsoleFilterField<AccountFilters>>[0], 'values' | 'set'>[] = [
  { label: '搜索账号', name: 'q', placeholder: '姓名、邮箱或登录账号' },
  {
    label: '身份',
    name: 'role',
    options: [
      ['all', '全部身份'],
      ['unverified', '未完成身份验证'],
      ...Object.entries(CONSOLE_ROLE_LABELS as Record<string, string>),
    ],
  },
  {
    label: '账号状态',
    name: 'status',
    options: [
      ['all', '全部状态'],
      ['active', '启用'],
      ['banned', '停用'],
    ],
  },
  {
    label: '账号类型',
    name: 'loginKind',
    options: [
      ['all', '全部类型'],
      ['PERSONAL', '个人账号'],
      ['ADMIN', '独立管理账号'],
    ],
  },
  {
    label: '邮箱类型',
    name: 'emailType',
    options: [
      ['all', '全部邮箱'],
      ['school', '学校邮箱'],
      ['other', '非学校邮箱'],
    ],
  },
  {
    label: '学校账号验证',
    name: 'schoolVerified',
    options: [
      ['all', '全部验证状态'],
      ['yes', '已连接学校账号'],
      ['no', '未连接学校账号'],
    ],
  },
  {
    label: '姓名填写',
    name: 'nameStatus',
    options: [
      ['all', '全部姓名状态'],
      ['required', '待填写或重新填写'],
      ['completed', '已填写'],
      ['not_required', '无需此流程'],
    ],
  },
  { label: '组织', name: 'organization' },
  { label: '注册开始日期', name: 'createdFrom', type: 'date' },
  { label: '注册结束日期', name: 'createdThrough', type: 'date' },
]

/**
 * Same order as the cells of a row below; a new column needs both.
 */
const head = ['用户', '身份', '组织', '状态', '创建时间', '操作']

/** In a narrow column an address goes on after its @, not within a word. */
function breakAfterAt(address: string) {
  // Login names and ids come through here too; without an @ there is no domain, and they are
  // returned unchanged. The wbr only permits a break, so nothing is added to the text on a wide
  // screen.
  const [name, domain] = address.split('@')
  if (!domain) return address
  return (
    <>
      {name}@<wbr />
      {domain}
    </>
  )
}

export function AdminAccounts() {
  useUiLanguage()
  const filters = useConsoleFilters(initial)
  // One state for both drawers: deletes chooses between them, so they can't be open together.
  const [open, setOpen] = useState<{ account: ConsoleAccount; deletes: boolean } | null>(null)
  /** Counts how often the open account was changed by somebody else: its confirmations no longer hold. */
  const [overtaken, setOvertaken] = useState(0)
  // Runs the open account's refresh when a colleague was faster. The drawer then shows the account
  // as it is now, and what was ticked about the earlier one lapses.
  const resource = useConsoleResource('accounts', filters.applied, async () => {
    if (!open) return
    const { id, email, login_name, name } = open.account
    // AccountFilters has no id field, so the search goes by email, login name or name, whichever
    // comes first and isn't empty.
    const found = await readConsole('accounts', { ...initial, q: email || login_name || name, page: '1' })
    // The search may bring up others with a similar name or address; only the id tells which one
    // is meant.
    const account = found?.items.find((one) => one.id === id)
    // Spreading open keeps deletes, so the same drawer stays in place. If the account isn't among
    // the results, the earlier copy remains on show.
    if (account) setOpen({ ...open, account })
    // Counted even when nothing was found, since the confirmations were about a state that has
    // passed. The updater form is needed because the count captured before the await may be old.
    setOvertaken((count) => count + 1)
  })
  const { data, saving } = resource
  // Ignored while a write is running. A drawer that closes itself after its write uses the
  // function from the render it was submitted in, where saving was still false, so that call goes
  // through.
  const close = () => saving || setOpen(null)

  // The selected row is found by id, not by object, because the refresh above puts another copy of
  // the account into open. With undefined in place of false, the other rows carry no aria-selected
  // at all. The trash button depends on canDelete as delivered with each account.
  return (
    <>
      <ConsoleStatus resource={resource} />
      <ConsoleSurface title="用户与账号" isPage actions={<ConsoleRefreshButton resource={resource} />}>
        <form className="admin-filter is-accounts" onSubmit={filters.submit}>
          {fields.map((field) => (
            <ConsoleFilterField key={field.name} {...field} values={filters.draft} set={filters.setDraft} />
          ))}
          <div className="admin-filter-end">
            <button type="submit" className="ui-btn">
              <Icon of={icons.search} className="is-s" />
              查询账号
            </button>
            <button type="button" className="ui-btn is-plain" onClick={filters.reset}>
              重置
            </button>
          </div>
        </form>
        <ConsoleTable resource={resource} pages={filters.pages} head={head} isOpen={open !== null}>
          {data?.items.map((account) => (
            <tr key={account.id} aria-selected={open?.account.id === account.id || undefined}>
              <td className="is-main">
                <b>{account.name}</b>
                <small>{breakAfterAt(account.email || account.login_name || account.id)}</small>
              </td>
              <td>{identityOf(account)}</td>
              <td>{account.organization || '—'}</td>
              <td>
                <ConsoleBadge value={account.status} />
              </td>
              <td className="ui-num">{formatConsoleTime(account.created_at)}</td>
              <td className="admin-acts">
                <button
                  type="button"
                  className="ui-btn is-small is-plain"
                  onClick={() => setOpen({ account, deletes: false })}
                >
                  查看账号
                </button>
                {account.canDelete && (
                  <button
                    type="button"
                    className="ui-icon-btn admin-delete"
                    aria-label="删除该用户"
                    title="删除该用户"
                    disabled={saving}
                    onClick={() => setOpen({ account, deletes: true })}
                  >
                    <Icon of={icons.trash} className="is-s" />
                  </button>
                )}
              </td>
            </tr>
          ))}
        </ConsoleTable>
      </ConsoleSurface>
      {open && !open.deletes && (
        <AccountDrawer account={open.account} overtaken={overtaken} resource={resource} onClose={close} />
      )}
      {open?.deletes && (
        <DeletionDrawer account={open.account} overtaken={overtaken} resource={resource} onClose={close} />
      )}
    </>
  )
}
