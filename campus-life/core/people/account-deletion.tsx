/*
 * Shows the section with the button that opens the deletion dialog. The dialog's code is a
 * separate chunk, fetched once the section is mounted, and the countdown lives here so that
 * closing the dialog does not reset it.
 */
import { Suspense, useEffect, useRef, useState } from 'react'
import { useCountdown } from '../forms/use-countdown'
import { lazyComponent } from '../start/lazy-component'
import { translate } from '../words/language'
import './account-deletion.css'

const DeletionDialog = lazyComponent(async () => (await import('./deletion-dialog')).DeletionDialog)

/** Where somebody can delete their account for good. */
export function AccountDeletion({ email }: { email: string }) {
  const [open, setOpen] = useState(false)
  const opener = useRef<HTMLButtonElement>(null)
  const countdown = useCountdown() // goes on while the dialog is closed
  // The void keeps the effect from returning the result of preload, which React would take for a
  // cleanup function.
  useEffect(() => void DeletionDialog.preload(), [])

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
      <Suspense>{open && <DeletionDialog email={email} countdown={countdown} onClose={close} />}</Suspense>
    </section>
  )
}
