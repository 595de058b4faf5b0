/*
 * Offers account deletion and mounts its dialog only while it is open, so each opening starts with
 * the dialog's own state fresh.
 */
import { useRef, useState } from 'react'
import { translate } from '../language/language'
import { DeletionDialog } from './deletion-dialog'
import './account-deletion.css'

/** Where somebody can delete their account for good. */
export function AccountDeletion({ email }: { email: string }) {
  const [open, setOpen] = useState(false)
  const opener = useRef<HTMLButtonElement>(null)

  // Closing unmounts the dialog, so focus goes back to the button that opened it.
  function close() {
    setOpen(false)
    opener.current?.focus()
  }

  return (
    <section className="account-deletion">
      <h2>{translate('注销账户')}</h2>
      <p>{translate('永久删除本人澜汀舍账号及关联资料，操作前需要再次验证身份。')}</p>
      <button ref={opener} type="button" onClick={() => setOpen(true)}>
        {translate('申请注销账户')}
      </button>
      {open && <DeletionDialog email={email} onClose={close} />}
    </section>
  )
}
