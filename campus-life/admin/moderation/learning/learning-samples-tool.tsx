// stays Chinese: as the tools
import { useState } from 'react'
import { COMMUNITY_RULES } from '../../../../contracts/community'
import { DEFAULT_REASON_TAXONOMY, type LearningSample } from '../../../../contracts/moderation'
import { apiRequest, downloadFile, Field, orReadAgain, pathTo } from '../../../core'
import { useOpen, usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { DeskList } from '../desk-list'
import { findAgain } from '../find-again'
import { RefreshButton } from '../pieces'
import { useSearchWords } from '../use-search-words'
import { useTaskAbout } from '../use-task-about'
import { SampleForm } from './sample-form'

/**
 * Typed by status, so a new status in the contract fails type checking here until it has a label.
 */
const statuses: Record<LearningSample['status'], string> = {
  verified: '已核验',
  unverified: '待核验',
  excluded: '已排除',
  superseded: '已失效',
}
/**
 * Joins both lists into one lookup. If a code is in both, the label from DEFAULT_REASON_TAXONOMY
 * wins, because a Map keeps the last entry for a key.
 */
const labels = new Map<string, string>(
  [...COMMUNITY_RULES, ...DEFAULT_REASON_TAXONOMY].map(({ code, label }) => [code, label]),
)
/**
 * A tag without a label stands for itself: if only a has the label X, the tags a and b give X、b.
 * No tags give an empty string, which SampleForm replaces with its own words.
 */
export const reasonLabels = (tags: string[]) => tags.map((tag) => labels.get(tag) ?? tag).join('、')

/** What people decided, prepared to be learnt from: somebody checks each before it counts. */
export function LearningSamplesTool() {
  const pages = usePages()
  const [from, setFrom] = useState('')
  const [to, setTo] = useState('')
  const words = useSearchWords(pages.restart)
  // Used for the list and for the CSV path, so a changed filter reaches both.
  const query = { page: pages.number, q: words.words, from, to }
  const path = pathTo('GET /api/admin/community/samples', { query })
  const list = useStaffRead(path, { scope: 'review' })
  // Holds the sample itself and not just its id, because the form needs its texts and revision
  // numbers. A save sends these numbers as the expected ones until readAgain sets newer ones.
  const [open, setOpen] = useOpen<LearningSample>(path)
  const { busy, error, run } = useTaskAbout(open?.recordId)

  /** Somebody was quicker: the next press carries the new numbers, what was typed stays. */
  async function readAgain() {
    // Searches by page number alone, leaving out the words and dates, so the record can be found
    // even if it no longer fits the current filter.
    const now = await findAgain(
      (number) =>
        apiRequest(pathTo('GET /api/admin/community/samples', { query: { page: number } }), undefined, {
          force: true,
        }),
      ({ recordId }) => recordId === open?.recordId,
    )
    // The recordId is the same and is the form's key, so React keeps the form mounted with what
    // was typed. The confirmation still lapses if a revision number has changed. If nothing is
    // found, the open sample stays as it was.
    if (now) setOpen(now)
  }
  // SampleForm passes its command here without running it. Closing and refreshing come last, so a
  // rejection leaves the form open for another try.
  const save = (command: () => Promise<unknown>) =>
    run(async () => {
      await orReadAgain(command, readAgain)
      setOpen(null)
      await list.refresh()
    }, '保存失败')
  // Goes through the same run as saving, so the two share busy and the error line.
  const download = () =>
    run(
      () =>
        downloadFile(pathTo('GET /api/admin/community/samples.csv', { query }), '已核验样本-内部复核.csv', {
          otherwise: '下载失败，请缩小范围',
        }),
      '下载失败',
    )

  return (
    <section aria-label="学习样本核验">
      <p className="mod-sum">
        核验资料仅用于内部整理；训练用途和正式规则仍须批准。含媒体的资料须另行完成媒体脱敏。
      </p>
      <div className="mod-record-filter">
        <Field label="处理原因筛选" maxLength={100} {...words.field} />
        <Field
          label="开始日期"
          type="date"
          value={from}
          onChange={({ target }) => {
            setFrom(target.value)
            // A page number counted under the old dates may lie beyond the end of the new result,
            // so a changed filter starts paging again.
            pages.restart()
          }}
        />
        <Field
          label="结束日期"
          type="date"
          value={to}
          onChange={({ target }) => {
            setTo(target.value)
            // As for the start date: the old page number means nothing in the new range.
            pages.restart()
          }}
        />
        <RefreshButton busy={busy} onPress={list.refresh}>
          刷新样本
        </RefreshButton>
        <button type="button" className="ui-btn" disabled={busy} onClick={download}>
          下载已核验样本 CSV
        </button>
      </div>
      <DeskList
        of="样本"
        none="没有符合条件的样本。"
        list={list}
        refusal={error}
        pages={pages}
        next={list.data?.hasMore}
        busy={busy}
        beside={
          open && (
            <SampleForm
              key={open.recordId}
              sample={open}
              busy={busy}
              save={save}
              onCancel={() => setOpen(null)}
            />
          )
        }
      >
        {list.data?.items.map((sample) => (
          <li key={sample.recordId} aria-current={sample.recordId === open?.recordId || undefined}>
            <b>{sample.sourceInput.title || '内容记录'}</b>
            <small>
              {`${statuses[sample.status]} · 标签版本 ${sample.labelRevision} · 样本版本 ${sample.sampleRevision}`}
            </small>
            {sample.ineligibility && <small className="is-warn">{sample.ineligibility}</small>}
            <button
              type="button"
              className="ui-btn is-small is-plain"
              disabled={busy}
              onClick={() => setOpen(sample)}
            >
              核验或排除
            </button>
          </li>
        ))}
      </DeskList>
    </section>
  )
}
