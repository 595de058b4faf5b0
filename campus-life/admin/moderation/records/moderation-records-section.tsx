// stays Chinese: decisions are recorded in these words
import { useState } from 'react'
import {
  type EarlierDecision,
  MODERATION_DISPOSITIONS,
  type ModerationDisposition,
} from '../../../../contracts/moderation'
import {
  apiRequest,
  downloadFile,
  ErrorLine,
  Field,
  orReadAgain,
  pathTo,
  Select,
  useResource,
} from '../../../core'
import { StaffPages, usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { Reading } from '../pieces'
import { useSearchWords } from '../use-search-words'
import { useTaskAbout } from '../use-task-about'
import { ModerationRecordEntry } from './moderation-record'
import { type Draft, draftOf, RevisionForm } from './revision-form'

/**
 * Compared with the total only, and not sent with the request, so it has to agree with the page
 * size of the answers. With 50 records `next` is null; with 51 it follows `hasMore`.
 */
const rowsOnPage = 50
/**
 * An empty string means that a field doesn't filter. The cast widens the type of `disposition`,
 * which would otherwise accept no other value than the empty one.
 */
const noFilters = { reasonTag: '', disposition: '' as '' | ModerationDisposition, from: '', to: '' }
const nothingEarlier: EarlierDecision[] = []

/** What was decided and why: about everything, or about one note or comment. */
export function ModerationRecordsSection({
  targetId,
  legacy = nothingEarlier,
}: {
  /**
   * Without it the section covers all decisions, gets a heading for screen readers, and offers no
   * earlier decisions for labelling.
   */
  targetId?: string
  legacy?: EarlierDecision[]
}) {
  const [filters, setFilters] = useState(noFilters)
  const pages = usePages()
  // New words and the return to the first page happen in the same timer callback, so the words
  // aren't first asked for at the old page number.
  const words = useSearchWords(pages.restart)
  const { reasonTag, disposition, from, to } = filters
  // The list and the CSV download share this object, so the file follows the same filters. It
  // takes the settled words, not the text being typed, so a keystroke alone starts no read.
  const query = {
    ...(targetId && { targetId }),
    page: pages.number,
    reasonTag,
    q: words.words,
    disposition,
    from,
    to,
  }
  const { data, error, isReading, refresh } = useStaffRead(
    pathTo('GET /api/admin/community/moderation-records', { query }),
    { scope: 'review' },
  )
  const taxonomy = useResource(pathTo('GET /api/admin/community/reason-taxonomy'), { quiet: true })
  // Until the taxonomy has arrived, or if it can't be read, there are no entries: the filter then
  // offers only the choice for all tags, and records show bare codes.
  const entries = taxonomy.data?.entries ?? []
  // An unknown code stands for itself: if only `a` has a label, 甲, then ['a', 'b'] becomes 甲、b.
  // Old records stay readable even when a code has left the taxonomy.
  const labels = (tags: string[]) =>
    tags.map((tag) => entries.find(({ code }) => code === tag)?.label ?? tag).join('、')
  const [draft, setDraft] = useState<Draft | null>(null)
  // Keyed by the audit id, because an earlier decision has no record id yet. The one `busy` covers
  // downloads and revisions, so either of them disables the buttons of both.
  const { busy, error: refusal, setError, run } = useTaskAbout(draft?.sourceAuditId)

  // Returns to the first page with each change, since page 3 of the former result may not exist in
  // the narrower one.
  const filter = (next: Partial<typeof noFilters>) => {
    setFilters({ ...filters, ...next })
    pages.restart()
  }
  // True only for the first page with nothing filtered or searched. Elsewhere a record missing
  // from the list may simply be filtered out or on another page.
  const isPlain =
    pages.number === 1 && words.words === '' && Object.values(filters).every((value) => value === '')
  // Keeps the earlier decisions whose id is no listed record's sourceAuditId. With earlier
  // decisions x and y and a record made from x, only y is offered for labelling.
  const unlabeled =
    targetId && data && isPlain
      ? legacy.filter(({ id }) => data.items.every(({ sourceAuditId }) => sourceAuditId !== id))
      : []

  const download = () =>
    run(
      () =>
        downloadFile(
          pathTo('GET /api/admin/community/moderation-records.csv', { query }),
          '审核记录-待核验.csv',
          { otherwise: '下载失败，请缩小范围或重新登录。' },
        ),
      '下载失败',
    )
  /** After a colleague's revision the next press carries its number; what was typed stays. */
  async function readAgain() {
    // Called only through `save`, which needs an open form, so the draft exists. Its own targetId
    // is used because the section's may be absent.
    const { targetId: id, sourceAuditId } = draft!
    // Asks by target alone, leaving out the filters on screen, which could hide the very record
    // that is being looked for.
    const path = pathTo('GET /api/admin/community/moderation-records', { query: { targetId: id } })
    const { items } = await apiRequest(path, undefined, { force: true })
    const now = items.find((one) => one.sourceAuditId === sourceAuditId)
    // Only the id and the revision number are exchanged. The form's key is the sourceAuditId,
    // which stays, so the form isn't mounted anew and keeps what was typed. A draft without id and
    // with revision 0, labelled meanwhile by a colleague, gets that record's id and, say, revision
    // 1. A form that has been closed stays closed.
    if (now) setDraft((before) => before && { ...before, id: now.id, labelRevision: now.labelRevision })
    await refresh()
  }
  // The form builds the command; this decides what happens around it.
  const save = (command: () => Promise<unknown>) =>
    void run(async () => {
      // If this rejects, the lines below don't run, so the form stays open with its text. Only a
      // command that went through closes it and reads the list again.
      await orReadAgain(command, readAgain)
      setDraft(null)
      await refresh()
    }, '修订失败')

  return (
    <section className="mod-record-section" aria-label="结构化审核记录" lang="zh-CN">
      {!targetId && <h3 className="sr-only">结构化审核记录</h3>}
      <div className="mod-record-filter">
        <Select
          label="原因标签"
          value={reasonTag}
          onChange={({ target }) => filter({ reasonTag: target.value })}
        >
          <option value="">全部标签</option>
          {entries.map(({ code, label }) => (
            <option key={code} value={code}>
              {label}
            </option>
          ))}
        </Select>
        <Field label="原因关键词" maxLength={100} {...words.field} />
        <Select
          label="处理类型"
          value={disposition}
          onChange={({ target }) => filter({ disposition: target.value as typeof disposition })}
        >
          <option value="">全部处理</option>
          {Object.entries(MODERATION_DISPOSITIONS).map(([value, label]) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </Select>
        <Field
          label="开始日期"
          type="date"
          value={from}
          onChange={({ target }) => filter({ from: target.value })}
        />
        <Field
          label="结束日期"
          type="date"
          value={to}
          onChange={({ target }) => filter({ to: target.value })}
        />
        <button type="button" className="ui-btn" disabled={busy} onClick={download}>
          下载筛选结果 CSV
        </button>
      </div>
      <p className="ui-small ui-soft">导出包含待核验审核资料；不自动作为已核验训练样本。</p>
      {(error || refusal) && (
        <div className="mod-failure">
          <ErrorLine text={refusal || error} />
          <button
            type="button"
            className="ui-btn is-small"
            onClick={() => {
              // The refusal is shown in preference to the read error, so it has to be cleared
              // first; otherwise it would stay on screen after a successful read.
              setError('')
              void refresh()
            }}
          >
            重新读取
          </button>
        </div>
      )}
      {draft && (
        <RevisionForm
          key={draft.sourceAuditId}
          draft={draft}
          busy={busy}
          save={save}
          onCancel={() => setDraft(null)}
        />
      )}
      {!data && !error && <Reading what="审核记录" />}
      {data?.items.length === 0 && (
        <p className="ui-small ui-soft">暂无结构化记录。旧处理原因仍保留在原审核历史中。</p>
      )}
      {data && (
        <StaffPages
          pages={pages}
          next={data.total > rowsOnPage ? data.hasMore : null}
          isReading={isReading}
          isOpen={draft !== null}
        >
          <ul className="mod-record-list">
            {data.items.map((record) => (
              <ModerationRecordEntry
                key={record.id}
                record={record}
                labels={labels}
                busy={busy}
                isOpen={record.id === draft?.id}
                onRevise={() => setDraft(record)}
              />
            ))}
          </ul>
        </StaffPages>
      )}
      {targetId && unlabeled.length > 0 && (
        <details className="ui-more">
          <summary>历史原因补标</summary>
          <ul className="mod-record-list">
            {unlabeled.map((entry) => (
              <li key={entry.id}>
                <p>{entry.reason || '原记录未填写原因'}</p>
                <button
                  type="button"
                  className="ui-btn is-small"
                  disabled={busy}
                  onClick={() => setDraft(draftOf(targetId, entry))}
                >
                  补充标签
                </button>
              </li>
            ))}
          </ul>
        </details>
      )}
    </section>
  )
}
