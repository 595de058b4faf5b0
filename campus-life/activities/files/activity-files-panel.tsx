import { useState } from 'react'
import type { CommandInput } from '../../../contracts/campus-commands'
import type { ActivityMailFile } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { ErrorLine, Icon, icons, pathTo, translate, useResource, useUiLanguage } from '../../core'
import { FileReviewDialog } from './file-review-dialog'
import './files.css'

export type FileReview = CommandInput<'mail.file.review'>

interface Props {
  /** Students see what is public for this activity. */
  activityId?: string
  /** Operators see all that came with this mail. */
  mailId?: string
  /** Among them the activities for which a file can be made public. */
  entities?: WorkspaceEntity[]
  busy?: boolean
  /** Lets the files be made public; answers whether that was done. */
  onReview?(review: FileReview): Promise<boolean>
}

/** The activities that came from a mail, or from one that was split from it. */
function candidatesOf(mailId: string, entities: WorkspaceEntity[]) {
  const mails = new Set(
    entities
      .filter(({ id, kind, data }) => kind === 'mail' && (id === mailId || data.parentMailId === mailId))
      .map(({ id }) => id),
  )
  return entities.filter(({ kind, data }) => kind === 'activity' && mails.has(String(data.mailId)))
}

/** What came with a school mail. Without files it shows nothing. */
export function ActivityFilesPanel({ activityId, mailId, entities = [], busy = false, onReview }: Props) {
  useUiLanguage()
  const query = mailId ? { mailId } : { activityId }
  const path = mailId || activityId ? pathTo('GET /api/activity-mail/files', { query }) : null
  const { data, error: failure, refresh } = useResource(path)
  const files = data?.files ?? []
  const [refusal, setRefusal] = useState('')
  const error = refusal || failure
  const [chosen, setChosen] = useState<ActivityMailFile>()
  /** Once refused, a press goes on from what a colleague has made of the file, and still does what its button says. */
  const latest = refusal ? files.find(({ id }) => id === chosen?.id) : undefined
  const candidates = mailId ? candidatesOf(mailId, entities) : []
  if (files.length === 0 && !error) return null

  async function review(input: FileReview) {
    const isDone = await onReview?.(input)
    if (isDone) setChosen(undefined)
    else await refresh()
    setRefusal(isDone ? '' : '保存未完成，请刷新附件后重试。')
  }

  return (
    <section className="activity-files">
      <h3>{translate('活动文件')}</h3>
      {error && (
        <div className="activity-files-error">
          <ErrorLine text={error} />
          <button
            type="button"
            className="ui-btn is-small"
            onClick={() => {
              setRefusal('')
              void refresh()
            }}
          >
            {translate('重试')}
          </button>
        </div>
      )}
      {files.map((file) => (
        <div key={file.id} className="activity-file">
          <a href={file.url} download={file.name}>
            <Icon of={icons.download} size={20} />
            <span>{`${file.name} · ${Math.ceil(file.size / 1024)} KB`}</span>
          </a>
          {onReview && (
            <button
              type="button"
              className="ui-btn is-plain is-small"
              disabled={busy || candidates.length === 0}
              onClick={() => {
                setRefusal('')
                setChosen(file)
              }}
            >
              {translate(file.publicActivityIds?.length ? '调整公开范围' : '设为公开')}
            </button>
          )}
        </div>
      ))}
      {mailId && files.length > 0 && candidates.length === 0 && (
        <p className="ui-small ui-soft">{translate('活动核实后，可逐文件设置公开范围。')}</p>
      )}
      {chosen && (
        <FileReviewDialog
          key={chosen.id}
          file={{ ...chosen, version: latest?.version ?? chosen.version }}
          candidates={candidates}
          busy={busy}
          error={error}
          onReview={review}
          onClose={() => setChosen(undefined)}
        />
      )}
    </section>
  )
}
