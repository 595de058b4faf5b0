// stays Chinese: staff know the console by these words
import { type FormEvent, useState } from 'react'
import { Drawer, ErrorLine, TextArea, useRequestId } from '../../core'
import { type AccountForm, useConfirmations } from './account-drawer'
import { identityOf } from './labels'
import { ConsoleCheck, ConsoleFacts } from './pieces'
import { useOwnSaveError } from './use-console-resource'
import { WriteButton } from './write-button'

/** Deletes an account for good. A deletion whose answer got lost goes out again as the same one. */
export function DeletionDrawer({ account, overtaken, resource, onClose }: AccountForm) {
  // The reason and both ticks live in this drawer and not in the account, so a failed write leaves
  // them as they are for another try.
  const [reason, setReason] = useState('')
  const confirmed = useConfirmations(overtaken)
  const requestId = useRequestId()
  const { saving, write } = resource
  const saveError = useOwnSaveError(resource)
  const { id, name, email, login_name, roles, deletionSnapshot } = account
  const isTeacher = roles.includes('teacher')
  // The identity tick and a reason that isn't just spaces are needed for everyone, the handover
  // tick only for teachers. With the reason "离职" and only 'identity' ticked, a student's account
  // passes and a teacher's doesn't.
  const isSure = confirmed.has('identity') && !!reason.trim() && (!isTeacher || confirmed.has('handover'))

  async function submit(event: FormEvent) {
    event.preventDefault()
    // The textarea's required accepts a reason made of spaces; the trim in isSure doesn't, so the
    // same condition that disables the button also stops the submit.
    if (!isSure) return
    // Built only after isSure has held, so confirmed can be a plain true. For anyone but a teacher
    // handoverConfirmed goes out as false, since no such box was shown. deletionSnapshot is sent
    // back as it came with the account.
    const body = {
      id,
      expectedSnapshot: deletionSnapshot,
      reason: reason.trim(),
      confirmed: true,
      handoverConfirmed: isTeacher && confirmed.has('handover'),
    }
    // The id is asked for with the finished body, so every field that belongs to the deletion must
    // be in body before this line; the id itself stays out of what it is derived from.
    const request = { ...body, requestId: requestId.of(body) }
    // Closes only when the write reports success. Otherwise the drawer stays open and its foot
    // shows saveError.
    if (await write('console.accounts.delete', request, '/api/admin/accounts/delete')) onClose()
  }

  return (
    <Drawer
      title="删除该用户"
      onClose={onClose}
      foot={
        <>
          <ErrorLine text={saveError} />
          <div className="admin-foot">
            <button type="button" className="ui-btn" disabled={saving} onClick={onClose}>
              取消
            </button>
            <WriteButton
              form="account-deletion"
              busy={saving}
              waiting="正在删除…"
              isDanger
              disabled={!isSure}
            >
              确认永久删除
            </WriteButton>
          </div>
        </>
      }
    >
      <ConsoleFacts
        facts={[
          ['姓名', name || '未填写'],
          ['账号', email || login_name || id],
          ['账号 ID', id],
          ['身份', identityOf(account)],
        ]}
      />
      <p className="ui-banner admin-warning" data-tone="bad">
        将永久删除该账号、个人资料与内容、本人创建的队伍和帖子及关联记录，并退出该用户的所有登录会话。此操作无法恢复。
      </p>
      <form className="admin-form" id="account-deletion" onSubmit={submit}>
        <TextArea
          label="删除原因"
          required
          maxLength={1000}
          rows={4}
          disabled={saving}
          value={reason}
          onChange={({ target }) => setReason(target.value)}
        />
        {isTeacher && (
          <ConsoleCheck
            checked={confirmed.has('handover')}
            disabled={saving}
            onChange={(on) => confirmed.set('handover', on)}
          >
            已完成该教师的全部职责移交
          </ConsoleCheck>
        )}
        <ConsoleCheck
          checked={confirmed.has('identity')}
          disabled={saving}
          onChange={(on) => confirmed.set('identity', on)}
        >
          已核对用户身份，并确认永久删除该账号及关联数据
        </ConsoleCheck>
      </form>
    </Drawer>
  )
}
