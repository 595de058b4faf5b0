/*
 * Replaces the cover of one mail: prepareAttachment turns the picked picture into a data URL,
 * which goes out with the typed reason in a mail.cover command. The picker stays disabled until
 * the reason holds more than white space.
 */
import { useState } from 'react'
import { ErrorLine, Field, OutcomeLine, runCommand, translate, useTask } from '../../core'
import { PictureButton } from './picture-button'
import { prepareAttachment } from './prepare-attachment'

/** Another cover needs a reason first. */
export function CoverReplacement({ mailId, busy }: { mailId: string; busy: boolean }) {
  const task = useTask()
  const [reason, setReason] = useState('')

  const replace = (file: File) =>
    task.run(async () => {
      const { name, data } = await prepareAttachment(file)
      await runCommand('mail.cover', { id: mailId, cover: data, coverName: name, reason })
      // Reached only once the command has gone through, so a refused cover keeps its reason for
      // another try.
      setReason('')
      task.setInfo('活动封面已保存，并同步更新学生端。')
    }, '图片读取失败')

  return (
    <details className="ui-more intake-replace">
      <summary>{translate('更换封面')}</summary>
      <Field label="处理原因" value={reason} onChange={({ target }) => setReason(target.value)} />
      <PictureButton label="选择图片" disabled={busy || task.busy || !reason.trim()} onPick={replace} />
      <ErrorLine text={task.error} />
      <OutcomeLine text={task.info} />
    </details>
  )
}
