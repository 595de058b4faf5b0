/*
 * Shows a form that saves the account's name on the server and then reads the session again, so
 * that the rest of the app can learn of it. Saving and signing out run through one shared task,
 * which supplies the busy flag and the error line for both. The page also offers account deletion
 * as another way out.
 */
import { type FormEvent, useState } from 'react'
import { CAMPUS_PHOTOGRAPHS } from '../../../contracts/pictures'
import type { WorkspaceAccount } from '../../../contracts/workspace'
import { mainStore } from '../data/app-stores'
import { apiRequest } from '../data/request'
import { signOut } from '../data/sign-out'
import { Field } from '../forms/fields'
import { useRequestId } from '../forms/use-request-id'
import { useTask } from '../forms/use-task'
import { ErrorLine } from '../looks/feedback'
import { translate } from '../words/language'
import { AccountDeletion } from './account-deletion'
import { validateDisplayName } from './display-name'
import './name-page.css'

/**
 * Falls back to the first photograph if the id is not found, which requires the list to have at
 * least one entry.
 */
const photograph = CAMPUS_PHOTOGRAPHS.find(({ id }) => id === 'morning-campus') ?? CAMPUS_PHOTOGRAPHS[0]!

/** Stands in front of the app until the account has a name. */
export function NamePage({ account }: { account: WorkspaceAccount }) {
  // Prefills the account's present name only if it passes validation; otherwise the field starts
  // empty. The initializer runs once, so a later change of account does not overwrite what was
  // typed.
  const [name, setName] = useState(() => validateDisplayName(account.name)?.name ?? '')
  const { busy, error, run } = useTask()
  const requestId = useRequestId()

  function save(event: FormEvent) {
    event.preventDefault()
    run(async () => {
      // The request id is derived through the hook from the name being sent, so it is asked for
      // anew at each submit.
      const answer = await apiRequest('/api/account/name', { name, requestId: requestId.of(name) })
      // An answer without an explicit saved: true counts as a failure, and the session is then not
      // read again.
      if (answer.saved !== true) throw new Error('姓名保存结果尚未确认，请重试。')
      await mainStore.session.read({ force: true })
    }, '姓名保存失败，请重试。')
  }

  const leave = () => run(signOut, '退出失败，请重试。')

  return (
    <main className="name-page">
      <div className="name-photo" aria-hidden="true">
        <img src={photograph.source} alt="" decoding="async" />
      </div>
      <div className="name-column">
        <h1 className="ui-display">{translate('完善姓名')}</h1>
        <p className="ui-soft ui-hint">
          {translate(
            '请先填写姓名，便于平台内的成员区分和交流。姓名不能与现有成员重复，填写姓名不代表学校身份已经认证。',
          )}
        </p>
        <form onSubmit={save}>
          <Field
            label="姓名"
            name="name"
            autoComplete="name"
            maxLength={40}
            required
            disabled={busy}
            value={name}
            onChange={(event) => setName(event.target.value)}
          />
          <ErrorLine text={error} />
          <button type="submit" className="ui-btn is-primary is-wide" disabled={busy || !name.trim()}>
            {translate(busy ? '保存中…' : '保存并继续')}
          </button>
        </form>
        <button type="button" className="ui-btn is-plain name-leave" disabled={busy} onClick={leave}>
          {translate('退出登录')}
        </button>
        <AccountDeletion email={account.email ?? ''} />
      </div>
    </main>
  )
}
