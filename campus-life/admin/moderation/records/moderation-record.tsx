// stays Chinese: decisions are recorded in these words
import { MODERATION_DISPOSITIONS, type ModerationRecord } from '../../../../contracts/moderation'
import { NoteVideo } from '../../../core'
import { campusTime, deviceTime, Photos } from '../pieces'

/**
 * Used only to decide whether the closing note appears; the list itself isn't cut here. At
 * labelRevision 21 there is no note, from 22 on there is. The note's sentence spells out twenty in
 * words, so both must change together.
 */
const shownRevisions = 20

/** What was decided, and behind it the words and pictures it was decided on. */
export function ModerationRecordEntry({
  record,
  labels,
  busy,
  isOpen,
  onRevise,
}: {
  record: ModerationRecord
  /**
   * Gives one joined string. An empty string for no tags matters, because the entry then shows its
   * own words for a decision without labels.
   */
  labels(tags: string[]): string
  /**
   * Blocks the revise button while a task runs, so that the draft can't be exchanged beneath a
   * command that is still under way.
   */
  busy: boolean
  /**
   * Marks the entry whose revision form is open. When false, the attribute is left out altogether.
   */
  isOpen: boolean
  onRevise(): void
}) {
  const { id, disposition, snapshot, labelRevision } = record
  // The id is encoded so that a slash or question mark in it can't change the path. Pictures are
  // addressed by position: a mediaCount of 3 gives /images/0, /images/1 and /images/2, and a video
  // is at /video.
  const address = `/api/admin/community/moderation-records/${encodeURIComponent(id)}`
  return (
    <li aria-current={isOpen || undefined}>
      <p className="ui-num">
        <b>{`${campusTime(record.createdAt)} · ${record.sourceAction === 'content.ai.review' ? 'DeepSeek初审 · ' : ''}${MODERATION_DISPOSITIONS[disposition]}`}</b>
        {` · 内容版本 ${record.contentVersion ?? '未知'} · 标签版本 ${labelRevision}`}
      </p>
      <p>{`${labels(record.reasonTags) || '无违规标签'} · ${record.reasonText || '未填写原因'}`}</p>
      <details className="ui-more">
        <summary>当时正文与原始原因</summary>
        {!record.snapshotVerified && <p>原始内容快照缺失，待核验。</p>}
        <h4>{snapshot.title}</h4>
        <p className="mod-prose">{snapshot.body}</p>
        <Photos
          addresses={Array.from({ length: record.mediaCount }, (_, index) => `${address}/images/${index}`)}
          alt={(number) => `审核快照图片 ${number}`}
        />
        {record.hasVideo && <NoteVideo src={`${address}/video`} />}
        {record.originalReasonText && <p>{record.originalReasonText}</p>}
        {record.revisions.map((revision) => (
          <p key={revision.labelRevision} className="ui-small">
            {`修订 ${revision.labelRevision} · ${deviceTime(revision.createdAt)} · ${labels(revision.reasonTags)}：${revision.reasonText}（${revision.changeNote}）`}
          </p>
        ))}
        {labelRevision > shownRevisions + 1 && (
          <p className="ui-small">此处显示最近二十次修订，完整记录保留在审计库。</p>
        )}
      </details>
      {disposition !== 'author_deleted' && (
        <button type="button" className="ui-btn is-small is-plain" disabled={busy} onClick={onRevise}>
          修订标签与原因
        </button>
      )}
    </li>
  )
}
