/*
 * Reads one deadline from the school through the API and shows it in a modal sheet, with a way to
 * check again and to download its files. DeadlineDetailSheet owns the request, the running
 * download and the single error banner, and passes a reply on to Detail only when it is complete.
 * Detail keeps no state: a click on a file goes back up through `onDownload`, and the id of the
 * running download comes down again to mark its row.
 */
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import {
  Banner,
  downloadFile,
  formatBeijing,
  Icon,
  icons,
  OutwardLink,
  TrappedModal,
  translate,
  translateTemplate,
  useResource,
  useTask,
} from '../core'
import {
  attachmentSize,
  type DeadlineAttachment,
  type DeadlineDetail,
  deadlineStatus,
  isFromSchool,
} from './deadline-detail'
import './deadline-detail-sheet.css'

const dateAndTime = (instant: string | undefined) =>
  formatBeijing(instant ?? '', { dateStyle: 'full', timeStyle: 'short', hourCycle: 'h23' }) ||
  translate('学校尚未返回有效时间')

/** One deadline: when, in what state, what is asked for, and the files that belong to it. */
export function DeadlineDetailSheet({ id, onClose }: { id: string; onClose: () => void }) {
  // The school is asked each time, so only somebody who wants to know asks again.
  const reading = useResource<DeadlineDetail>('/api/learning/command', {
    question: { operation: 'deadline.detail', input: { id } },
    quiet: true,
  })
  // `downloading` holds the id of the file being fetched, or an empty string when none is.
  const { doing: downloading, error: downloadError, setError, run } = useTask()
  // Detail reads the fields of `item` and maps over `warnings` without further checks, so a reply
  // lacking either must not reach it.
  const isComplete = reading.data?.item && Array.isArray(reading.data.warnings)
  const loading = reading.loading || reading.busy
  // Null during a new check as well, so old details and their download buttons leave the sheet
  // until the answer is in.
  const detail = !loading && isComplete ? reading.data : null
  const unreadable = reading.data && !isComplete ? 'DDL详情读取失败，请重试。' : ''
  // One banner serves three kinds of failure: a failed download comes before a failed reading, and
  // that before a reply with parts missing. While loading it stays empty.
  const error = loading ? '' : downloadError || reading.error || unreadable

  // The download error outranks the others in the banner, so it is cleared first; otherwise it
  // would still stand there after a successful check.
  function readAgain() {
    setError('')
    reading.refresh()
  }

  // Both ids are encoded so that neither can change the shape of the path: "a/b" becomes "a%2Fb".
  // The file's id goes to `run` as its last argument, and the rows compare `downloading` with that
  // id.
  function download({ id: file, name }: DeadlineAttachment) {
    const path = `/api/learning/deadlines/${encodeURIComponent(id)}/files/${encodeURIComponent(file)}`
    run(() => downloadFile(path, name, { otherwise: '附件读取失败，请重试。' }), '附件下载失败。', file)
  }

  return (
    <TrappedModal title="DDL详情" onClose={onClose}>
      <div className="ui-sheet-body due-detail" aria-busy={loading}>
        {loading && (
          <p className="loading-text" role="status" aria-label={translate('正在加载DDL详情')}>
            <span className="loading-ring" aria-hidden="true" />
          </p>
        )}
        <Banner tone="bad" text={error} />
        {!loading && (
          <button type="button" className="ui-btn is-small" onClick={readAgain}>
            <Icon of={icons.refresh} size={18} />
            {translate('重新核对')}
          </button>
        )}
        {detail && <Detail detail={detail} downloading={downloading} onDownload={download} />}
      </div>
    </TrappedModal>
  )
}

/**
 * Translates only the label. The children appear as given, so the caller translates them where
 * needed.
 */
const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div>
    <dt>{translate(label)}</dt>
    <dd>{children}</dd>
  </div>
)

/**
 * Expects a reply that the sheet has found complete. A missing description or attachment list is
 * filled with a sentence instead of leaving an empty section.
 */
function Detail({
  detail: { item, warnings, fresh, connected, sourceUrl },
  downloading,
  onDownload,
}: {
  detail: DeadlineDetail
  /**
   * Any value other than an empty string disables the buttons of all rows, so one download runs at
   * a time; the matching row also changes its label.
   */
  downloading: string
  onDownload(attachment: DeadlineAttachment): void
}) {
  // The hints about stale content and logging in appear for school items only. The download
  // buttons look at `connected` and `fresh` whatever the source is.
  const fromSchool = isFromSchool(item)
  // Tells two kinds of nothing apart: with 'available' an empty description or file list means
  // that the school gave none, otherwise that it could not be checked.
  const isChecked = item.schoolContentStatus === 'available'
  return (
    <>
      <div>
        <h3 className="ui-title">{item.title}</h3>
        <p className="ui-soft">{item.course || translate('学校未提供课程名称')}</p>
      </div>
      <dl>
        <Fact label="截止时间">
          {dateAndTime(item.startAt)}
          <small>{translate('北京时间（UTC+8）')}</small>
        </Fact>
        <Fact label="来源">
          {fromSchool ? 'Tessaly' : translate('个人记录')}
          {item.schoolCheckedAt && (
            <small>{translateTemplate`最近同步：${dateAndTime(item.schoolCheckedAt)}`}</small>
          )}
        </Fact>
        <Fact label="状态">{translate(deadlineStatus(item))}</Fact>
      </dl>
      {warnings.map((warning) => (
        <Banner key={warning} tone="warn" text={warning} />
      ))}
      {fromSchool && !fresh && (
        <p className="ui-hint">{translate('当前说明未完成实时核对；缓存内容可能已变化。')}</p>
      )}
      {fromSchool && !connected && (
        <Link className="due-link" to="/v2/login">
          {translate('使用学校账号登录后核对')}
        </Link>
      )}
      <section>
        <h4>{translate('作业说明')}</h4>
        <p className="due-words">
          {item.description || translate(isChecked ? '学校未提供文字说明。' : '说明暂时无法核对。')}
        </p>
      </section>
      {item.instructions && (
        <section>
          <h4>{translate('提交要求')}</h4>
          <p className="due-words">{item.instructions}</p>
        </section>
      )}
      <section>
        <h4>{translate('附件信息')}</h4>
        {item.attachments?.length ? (
          <ul className="due-files">
            {item.attachments.map((attachment) => (
              <li key={attachment.id}>
                <span>
                  <b>{attachment.name}</b>
                  <small>{attachmentSize(attachment)}</small>
                </span>
                <button
                  type="button"
                  className="ui-btn is-small"
                  aria-label={`${translate('下载')} ${attachment.name}`}
                  disabled={!connected || !fresh || downloading !== ''}
                  onClick={() => onDownload(attachment)}
                >
                  {translate(downloading === attachment.id ? '读取中…' : '下载')}
                </button>
              </li>
            ))}
          </ul>
        ) : (
          <p>{translate(isChecked ? '学校未返回可用的作业附件。' : '附件信息暂时无法核对。')}</p>
        )}
      </section>
      <OutwardLink className="due-link" to={sourceUrl}>
        {translate('前往Tessaly核对原始作业')}
        <Icon of={icons.arrowOut} size={16} />
      </OutwardLink>
    </>
  )
}
