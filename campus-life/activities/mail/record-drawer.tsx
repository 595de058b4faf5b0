/*
 * Shows one activity of a mail in a drawer with three tabs and lets an operator correct it. The
 * list hands over its copy of the mail, the drawer fetches the same one by id, and what is shown
 * comes from the copy with the higher version. Editing holds on to the version and fields from its
 * start, and saving sends that version as the expected one. Typed text lives in a map outside the
 * form, so it survives a change of tab; cancelling or a successful save empties it.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react'
import type { MailActivityFields, MailCandidate, SchoolMailRecord } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import {
  apiRequest,
  Drawer,
  decodeHtmlEntities,
  ErrorLine,
  isNewsOrInformation,
  LoadingText,
  pathTo,
  StaffTabs,
  translate,
  useAskToClose,
  useResource,
  useUiLanguage,
} from '../../core'
import { RecordEditor } from './record-editor'
import { MAIL_RECORD_STATUS_LABELS } from './record-list'
import { fullTime } from './times'

type Mail = WorkspaceEntity<SchoolMailRecord>

/**
 * The ids stay literal types through `as const`; the type of the `tab` state is derived from them.
 */
const TABS = [
  { id: 'content', label: '活动内容' },
  { id: 'files', label: '图片与文件' },
  { id: 'source', label: '邮件来源' },
] as const

/** What an operator edits, in the version from when the editing began. */
interface Editing {
  version: number
  /**
   * `save` compares this object by identity to see whether the same editing is still open, so
   * don't copy it in between.
   */
  fields: MailCandidate
}

export interface RecordEdit extends MailActivityFields {
  id: string
  expectedVersion: number
  /**
   * 0 if the drawer was opened without an index.
   */
  candidateIndex: number
}

export function RecordDrawer({
  mail,
  index,
  canOperate,
  busy,
  messages,
  onClose,
  onEdit,
  filesOf,
  resolution,
}: {
  mail: Mail
  /** Which of the activities in the mail. */
  index: number | undefined
  canOperate: boolean
  busy: boolean
  /** What the page has to say. */
  messages: ReactNode
  onClose(): void
  onEdit(edit: RecordEdit): Promise<boolean>
  /** What follows the pictures of a mail. */
  filesOf: ReactNode
  /** Ties a correction to its activity. */
  resolution: ReactNode
}) {
  useUiLanguage()
  const path = pathTo('GET /api/activity-mail/records/:id', { params: { id: mail.id } })
  const { data: full, error, refresh } = useResource(path)
  // The list hears first that a colleague has changed the mail; it lacks nothing but pictures.
  const isOld = full !== null && full.version < mail.version
  // On a tie the fetched copy wins. With version 3 fetched and 4 in the list, the list's copy is
  // shown until the refresh brings a newer one.
  const latest = full && !isOld ? full : mail
  // Rewritten on each render, so that `save`, which goes on after its awaits, reads the newest
  // mail and not the one its closure captured.
  const known = useRef(latest)
  known.current = latest
  useEffect(() => {
    if (isOld) void refresh()
  }, [isOld, refresh])
  const [tab, setTab] = useState<(typeof TABS)[number]['id']>('content')
  const [editing, setEditing] = useState<Editing | null>(null)
  // Made once and then changed in place. The editor reads it for its defaults when it is mounted
  // again.
  const [typed] = useState(() => new Map<string, string>())
  const { askToClose, question, noteTyping } = useAskToClose(onClose)
  const { record, purpose } = latest.data
  // Compared with undefined because index 0 is valid. Without an index, or without a candidate at
  // that place, the fields of the record itself are used.
  const fieldsOf = ({ data }: Mail) => (index !== undefined && data.candidates?.[index]) || data.record.fields
  const fields = fieldsOf(latest)
  // A failed fetch counts as read, too: the loading texts then give way to what the list's copy
  // holds, below the error.
  const isRead = Boolean(full || error)

  function forgetTyped() {
    typed.clear()
    noteTyping(false)
  }

  async function save({ version, fields: stored }: Editing, edited: MailActivityFields) {
    noteTyping()
    const edit = { ...edited, id: mail.id, expectedVersion: version, candidateIndex: index ?? 0 }
    // Acts only while the editing that was sent is still open. If the operator cancelled or
    // changed the tab during the request, `current` is null and stays null, so the form doesn't
    // reopen.
    const goOn = (next: Editing | null) =>
      setEditing((current) => (current?.fields === stored ? next : current))
    if (await onEdit(edit)) {
      forgetTyped()
      return goOn(null)
    }
    // If a colleague was quicker, the next press goes on from their version: the form keeps only what was typed.
    const now = await apiRequest(path, undefined, { force: true }).catch(() => known.current)
    // The editor stays mounted and merges these fields with what it was opened with. If editing
    // began at version 3 and a colleague stored 4, the next press sends 4 as the expected version.
    // Should the forced fetch fail, the newest copy known here takes its place.
    goOn({ version: now.version, fields: fieldsOf(now) })
  }

  // Editing can't start before the fetched copy is there, and isn't offered for a `revision`. The
  // review images are read from the fetched copy even while it is behind.
  return (
    <Drawer
      wide
      title={fields.title || record.source.subject}
      eyebrow={MAIL_RECORD_STATUS_LABELS[record.status]}
      onClose={askToClose}
      foot={question && <ErrorLine text={question} />}
    >
      {messages}
      <ErrorLine text={error} />
      <div className="intake-record-tabs">
        <StaffTabs
          label={translate('活动详情')}
          value={tab}
          items={TABS}
          onChange={(next) => {
            setTab(next)
            // Ends the editing but leaves `typed` alone, so pressing edit again brings the text
            // back.
            setEditing(null)
          }}
        />
        {tab === 'content' && canOperate && purpose !== 'revision' && !editing && (
          <button
            type="button"
            className="ui-btn"
            disabled={!full || busy}
            onClick={() => setEditing({ version: latest.version, fields })}
          >
            {translate('编辑')}
          </button>
        )}
      </div>
      {tab === 'content' &&
        (editing ? (
          <RecordEditor
            fields={editing.fields}
            typed={typed}
            busy={busy}
            onType={(name, value) => {
              typed.set(name, value)
              noteTyping()
            }}
            onCancel={() => {
              // Unlike a change of tab, cancelling gives up what was typed.
              forgetTyped()
              setEditing(null)
            }}
            onSave={(edited) => save(editing, edited)}
          />
        ) : (
          <Content record={record} fields={fields} isRead={isRead} />
        ))}
      {tab === 'files' && (
        <div className="intake-files">
          {full?.data.reviewImages?.map(({ name, data }) => (
            <img key={data} className="intake-cover" src={data} alt={name} />
          ))}
          {record.source.cover && (
            <img className="intake-cover" src={record.source.cover.data} alt={translate('活动封面')} />
          )}
          {filesOf}
        </div>
      )}
      {tab === 'source' &&
        (isRead ? (
          <Source record={record}>{resolution}</Source>
        ) : (
          <LoadingText value={translate('正在读取邮件…')} />
        ))}
    </Drawer>
  )
}

type MailRecord = SchoolMailRecord['record']

function Content({
  record: { source },
  fields,
  isRead,
}: {
  record: MailRecord
  fields: MailCandidate
  isRead: boolean
}) {
  // For news or information the times and the place become false, which `Terms` leaves out; host
  // and conditions remain.
  const isEvent = !isNewsOrInformation(fields)
  return (
    <>
      {source.cover && (
        <img className="intake-cover" src={source.cover.data} alt={translate('原邮件活动配图')} />
      )}
      {fields.description ? (
        <p className="intake-prose">{fields.description}</p>
      ) : !isRead ? (
        <LoadingText value={translate('正在读取活动内容…')} />
      ) : source.body ? (
        <>
          <p className="ui-help">{translate('介绍待整理，以下为邮件原文')}</p>
          <p className="intake-prose">{decodeHtmlEntities(source.body)}</p>
        </>
      ) : (
        <p className="intake-prose">{translate('原邮件未提供可读介绍，请核对图片与文件。')}</p>
      )}
      <Terms
        of={{
          [translate('时间')]: isEvent && fullTime(fields.startAt),
          [translate('结束')]: isEvent && fullTime(fields.endAt),
          [translate('地点')]: isEvent && fields.location,
          [translate('主办方')]: fields.host,
          [translate('参与条件')]: fields.conditions,
        }}
      />
    </>
  )
}

/**
 * Leaves out false, undefined and empty values. The labels are the keys of `of`, so two equal
 * labels would collapse into one row.
 */
const Terms = ({ of }: { of: Record<string, string | false | undefined> }) => (
  <dl className="intake-terms">
    {Object.entries(of).map(
      ([term, value]) =>
        value && (
          <div key={term}>
            <dt>{term}</dt>
            <dd>{value}</dd>
          </div>
        ),
    )}
  </dl>
)

function Source({ record: { source, history }, children }: { record: MailRecord; children: ReactNode }) {
  // stays Chinese: elsewhere 主题 is how the app looks
  const subject = useUiLanguage() === 'en' ? 'Subject' : '主题'
  // The history is shown newest first, from a reversed copy. Keys count from the oldest entry:
  // three entries get 3, 2, 1, and a fourth gets 4 while the others keep theirs.
  return (
    <>
      <Terms of={{ [translate('发件人')]: source.sender, [subject]: source.subject }} />
      <pre className="intake-prose">{decodeHtmlEntities(source.body)}</pre>
      {children}
      <details className="ui-more">
        <summary>{translate('处理历史')}</summary>
        <ul className="intake-history">
          {history.toReversed().map(({ action, at, reason }, step) => (
            <li key={history.length - step}>
              {action} · <span className="ui-num">{fullTime(at)}</span>
              <br />
              {reason}
            </li>
          ))}
        </ul>
      </details>
    </>
  )
}
