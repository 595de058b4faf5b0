// stays Chinese: as the tools
import { useState } from 'react'
import type { QualityItem } from '../../../../contracts/moderation'
import { apiRequest, orReadAgain, pathTo, runCommand, SearchBox, TextArea } from '../../../core'
import { useOpen, usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { DeskList } from '../desk-list'
import { arrive, Choice } from '../pieces'
import { useSearchWords } from '../use-search-words'
import { useTaskAbout } from '../use-task-about'

/**
 * The keys are what the command gets as `value`; the texts are the two options of the form, in
 * this order.
 */
const values = { low_quality: '标记低质', clear: '撤销低质标记' }
type Value = keyof typeof values
/**
 * Texts for a mark already stored, as the list shows it. A stale mark gets a warning there instead
 * of its text.
 */
const said = { low_quality: '已标记低质', clear: '已撤销标记' }

/** Notes that the home page shows later; nobody but staff sees the mark. */
export function QualityMarkTool() {
  const pages = usePages()
  // A new search begins at the first page, since the number of the current page belongs to the
  // results of the old words.
  const words = useSearchWords(pages.restart)
  const query = { page: pages.number, q: words.words }
  const path = pathTo('GET /api/admin/community/quality', { query })
  const list = useStaffRead(path, { scope: 'review' })
  const [open, setOpen] = useOpen<QualityItem>(path)
  const { busy, error, run } = useTaskAbout(open?.id)

  // There is no read of a single note here: its id goes in as the search text, and the first hit
  // on page 1 is taken. Without a hit the open item stays as it was. The inner `path` hides the
  // one of the list, so the list keeps its own page and words.
  async function readAgain(id: string) {
    const path = pathTo('GET /api/admin/community/quality', { query: { page: 1, q: id } })
    const { items } = await apiRequest(path, undefined, { force: true })
    // The form is keyed by id, so the same note read again keeps the choice and the text typed,
    // while the next save sends the fresh versions.
    if (items[0]) setOpen(items[0])
  }
  const save = ({ id, version, qualityVersion }: QualityItem, value: Value, reason: string) =>
    run(async () => {
      // Two counters, one of the note and one of its mark. Both come from the item the form was
      // opened with, so the command names the state that was judged, even if the list has been
      // read again since.
      const versions = { expectedVersion: version, expectedQualityVersion: qualityVersion }
      // A rejection here skips the lines below: the form stays open with its text, and the list
      // isn't refreshed.
      await orReadAgain(
        () => runCommand('content.quality.set', { id, ...versions, value, reason }),
        () => readAgain(id),
      )
      // Closes the form before the list is read, so a finished decision can't be sent a second
      // time while that read runs.
      setOpen(null)
      await list.refresh()
    }, '保存失败')

  return (
    <section aria-label="内部质量标记">
      <p className="mod-sum">
        仅调整首页刷新推荐的优先级，所有帖子仍可查看。标记及说明仅工作人员可见，不作为违规原因。
      </p>
      <div className="mod-bar ui-toolbar">
        <SearchBox
          className=""
          text={words.text}
          onClear={words.clear}
          clearLabel="清除搜索词"
          aria-label="按标题或帖子编号查找"
          placeholder="按标题或帖子编号查找"
          maxLength={100}
          disabled={busy}
          {...words.field}
        />
      </div>
      <DeskList
        of="帖子"
        none="没有符合条件的帖子。"
        list={list}
        refusal={error}
        pages={pages}
        next={list.data?.hasMore}
        busy={busy}
        beside={
          open && (
            <MarkForm
              key={open.id}
              item={open}
              busy={busy}
              onSave={(value, reason) => save(open, value, reason)}
            />
          )
        }
      >
        {list.data?.items.map((one) => (
          <li key={one.id} aria-current={one.id === open?.id || undefined}>
            <b>{one.title}</b>
            <small className={one.stale ? 'is-warn' : undefined}>
              {one.stale ? '内容已变化，旧标记不生效' : one.value ? said[one.value] : '未标记'}
            </small>
            <button
              type="button"
              className="ui-btn is-small is-plain"
              disabled={busy}
              onClick={() => setOpen(one)}
            >
              人工核对
            </button>
          </li>
        ))}
      </DeskList>
    </section>
  )
}

/**
 * Holds the choice and the explanation until they are saved. Both live as long as the form shows
 * the same note; another id mounts a new form with empty text.
 */
function MarkForm({
  item,
  busy,
  onSave,
}: {
  item: QualityItem
  busy: boolean
  onSave(value: Value, reason: string): void
}) {
  // A stale mark counts as none. With `low_quality` in force the form starts at `clear`; with a
  // stale `low_quality`, or no mark, it starts at `low_quality`.
  const isMarked = item.value === 'low_quality' && !item.stale
  // The starting value is read at mounting only. If the note is read again and its mark has
  // changed, the choice on the screen stays.
  const [value, setValue] = useState<Value>(isMarked ? 'clear' : 'low_quality')
  const [reason, setReason] = useState('')
  return (
    <article ref={arrive} tabIndex={-1} aria-label={item.title}>
      <form
        className="ui-stack"
        onSubmit={(event) => {
          // Keeps the browser from submitting the form itself, which would load the page anew and
          // lose the state.
          event.preventDefault()
          onSave(value, reason)
        }}
      >
        <h3 className="ui-title">{item.title}</h3>
        <p className="mod-prose">{item.body}</p>
        {item.reason && <p className="ui-small ui-soft">{`上次说明：${item.reason}`}</p>}
        <Choice label="质量标记" options={values} value={value} disabled={busy} onChange={setValue} />
        <TextArea
          label="内部说明"
          required
          maxLength={1000}
          disabled={busy}
          value={reason}
          onChange={({ target }) => setReason(target.value)}
        />
        <button type="submit" className="ui-btn is-primary" disabled={busy}>
          保存质量标记
        </button>
      </form>
    </article>
  )
}
