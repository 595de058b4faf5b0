// stays Chinese: staff know the console by these words
import { type FormEvent, useState } from 'react'
import type { ConsoleAccount } from '../../../contracts/console'
import { Drawer, ErrorLine, TextArea, useAdminAccount } from '../../core'
import { formatConsoleTime, identityOf } from './labels'
import { ConsoleBadge, ConsoleCheck, ConsoleFacts } from './pieces'
import { type useConsoleResource, useOwnSaveError } from './use-console-resource'
import { WriteButton } from './write-button'

export interface AccountForm {
  account: ConsoleAccount
  /** Changes when somebody else has changed the account: what was confirmed is asked again. */
  overtaken: number
  /**
   * The same resource the table uses, so a write started here also shows as saving there.
   */
  resource: ReturnType<typeof useConsoleResource<'accounts'>>
  onClose(): void
}

/** Which confirmations are ticked; all lapse when the account turns out to be another than the one they were about. */
export function useConfirmations(overtaken: number) {
  // The ticks are stored with the count they were made under, which is what lets them lapse
  // without an effect or a reset.
  const [state, setState] = useState({ overtaken, ticked: [] as string[] })
  // Compared during rendering, so no render shows an outdated tick. Ticked under 0 and now at 1,
  // the list reads as empty at once.
  const ticked = state.overtaken === overtaken ? state.ticked : []
  return {
    has: (name: string) => ticked.includes(name),
    // Builds on the ticks that still hold, not on the stored ones, so a lapsed tick can't return
    // with the next. The name is taken out before it is added, which keeps it from standing twice.
    set: (name: string, on: boolean) =>
      setState({ overtaken, ticked: [...ticked.filter((one) => one !== name), ...(on ? [name] : [])] }),
  }
}

/** Shows an account, and suspends it or lets it in again. */
export function AccountDrawer({ account, overtaken, resource, onClose }: AccountForm) {
  const own = useAdminAccount()
  const [reason, setReason] = useState('')
  const confirmed = useConfirmations(overtaken)
  const { saving, write } = resource
  const saveError = useOwnSaveError(resource)
  const { id, name, email, login_name = '', roles, organization, status, created_at } = account
  // One staff role among several is enough. For these accounts, and for one's own, neither the
  // form nor its button is rendered.
  const isProtected =
    id === own.id || roles.some((role) => ['superadmin', 'operator', 'reviewer'].includes(role))
  const isBanned = status === 'banned'

  async function submit(event: FormEvent) {
    event.preventDefault()
    // The handler asks for the same as the button: a tick that still holds and a reason that is
    // more than spaces.
    if (!confirmed.has('account') || !reason.trim()) return
    // Anything but 'banned' leads to a suspension, so the button's label and this value must
    // follow the same isBanned.
    const next = isBanned ? 'active' : 'banned'
    // Sends the status on show beside the one wanted, for example expectedStatus 'active' with
    // status 'banned', so a change made meanwhile can be told apart. After a failed write the
    // drawer stays open with the reason still filled in.
    if (await write('console.accounts.state', { id, expectedStatus: status, status: next, reason })) onClose()
  }

  return (
    <Drawer
      title={name || '账号详情'}
      onClose={onClose}
      foot={
        !isProtected && (
          <>
            <ErrorLine text={saveError} />
            <WriteButton
              form="account-state"
              busy={saving}
              waiting="保存中…"
              isDanger={!isBanned}
              disabled={!confirmed.has('account') || !reason.trim()}
            >
              {isBanned ? '确认启用账号' : '确认停用账号'}
            </WriteButton>
          </>
        )
      }
    >
      <ConsoleFacts
        facts={[
          ['账号 ID', id],
          ['邮箱', email],
          ['登录账号', login_name],
          ['身份', identityOf(account)],
          ['组织', organization],
          ['创建时间', formatConsoleTime(created_at)],
        ]}
      />
      <p className="admin-state">
        <ConsoleBadge value={status} />
      </p>
      {isProtected ? (
        <p className="ui-soft">管理身份和本人账号受保护，沿用既有管理员职责及账号安全流程。</p>
      ) : (
        <form className="admin-form" id="account-state" onSubmit={submit}>
          <TextArea
            label="操作原因"
            placeholder="填写账号状态变更的依据"
            maxLength={1000}
            rows={4}
            value={reason}
            onChange={({ target }) => setReason(target.value)}
          />
          <ConsoleCheck
            checked={confirmed.has('account')}
            disabled={saving}
            onChange={(on) => confirmed.set('account', on)}
          >
            已核对账号和处理依据
          </ConsoleCheck>
        </form>
      )}
    </Drawer>
  )
}
