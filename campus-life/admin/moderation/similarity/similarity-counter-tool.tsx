// stays Chinese: as the tools
import { useState } from 'react'
import type { SimilarityCounter } from '../../../../contracts/moderation'
import { pathTo } from '../../../core'
import { useOpen, usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { DeskList } from '../desk-list'
import { campusTime, RefreshButton } from '../pieces'
import { SimilarityPairReview } from './similarity-pair-review'
import './similarity.css'

interface Page {
  items: SimilarityCounter[]
  hasMore: boolean
}

/**
 * Typed over all states of the contract, so a state added there won't compile until it has words
 * here.
 */
const states: Record<SimilarityCounter['state'], string> = {
  held: '待审核占位',
  consumed: '已公开计数',
  released: '未公开已释放',
  exempt: '人工纠错豁免',
}
/**
 * Limits how many records can be picked at once. At 20 the unpicked boxes are disabled, but picked
 * ones still respond, so that a place can be freed.
 */
const most = 20

/** How often the same words and pictures were submitted; people judge what only looks alike. */
export function SimilarityCounterTool() {
  const pages = usePages()
  const path = pathTo('GET /api/admin/community/similarity', { query: { page: pages.number } })
  const list = useStaffRead<Page>(path, { scope: 'review' })
  const { data } = list
  /** The records themselves: a new submission may push one onto the next page. */
  const [chosen, setPicked] = useOpen<SimilarityCounter[]>(path)
  // After a save the pick is set to null, which counts as nothing picked; the review panel then
  // disappears because it has no members.
  const picked = chosen ?? []
  // Set by the review panel through onBusyChange. While it works, the boxes are locked, since
  // another pick would change the panel's key and mount it anew in the middle of a command.
  const [busy, setBusy] = useState(false)

  // Compares ids, because a new read delivers new objects for the same records.
  const isPicked = ({ id }: SimilarityCounter) => picked.some((one) => one.id === id)
  // Picked records that are on the current page, in the form in which they were last read.
  const listed = data?.items.filter(isPicked) ?? []
  // Fresh copies come first, then the picks that are not on this page, as they were when picked.
  // If A was picked at version 1 and the page now has it at version 2, the panel gets version 2,
  // which its commands send along. The order is that of the page, not of picking.
  const members = [...listed, ...picked.filter(({ id }) => !listed.some((one) => one.id === id))]
  function pick(record: SimilarityCounter, isChecked: boolean) {
    setPicked(isChecked ? [...picked, record] : picked.filter(({ id }) => id !== record.id))
  }

  // The panel's key is made from the picked ids in the order of picking. A refresh that reorders
  // or renews `members` therefore keeps the notes typed in the panel, while picking or unpicking a
  // record starts it afresh.
  return (
    <section aria-label="相似内容计数观察">
      <p className="mod-sum">
        仅观察完全一致的规范化文字与媒体引用，不代表已完成语义相似判断。配额与拦截未启用，不限制发帖。
      </p>
      <RefreshButton busy={busy} onPress={list.refresh}>
        刷新计数
      </RefreshButton>
      <DeskList
        of="计数"
        none="暂无计数记录，历史投稿不补造提交时间。"
        look="is-pick"
        list={list}
        pages={pages}
        next={data?.hasMore}
        busy={busy}
        beside={
          members.length > 0 && (
            <SimilarityPairReview
              key={picked.map(({ id }) => id).join()}
              members={members}
              onBusyChange={setBusy}
              onConflict={list.refresh}
              onSaved={() => setPicked(null)}
            />
          )
        }
      >
        {data?.items.map((record) => (
          <li key={record.id}>
            <label className="mod-check">
              <input
                type="checkbox"
                className="ui-check"
                aria-label={`选择此记录：${record.title}`}
                checked={isPicked(record)}
                disabled={busy || !record.reviewable || (!isPicked(record) && picked.length >= most)}
                onChange={({ target }) => pick(record, target.checked)}
              />
              <b>{record.title}</b>
            </label>
            {record.stale && (
              <small className="is-warn">原帖已有新版本，核对将使用本记录对应的历史原稿。</small>
            )}
            {!record.reviewable && <small className="is-warn">原稿不可核对或内容已删除。</small>}
            <small>{states[record.state]}</small>
            <small>{`原提交日同组 ${record.dayCount} 条 · 原提交周同组 ${record.weekCount} 条`}</small>
            <small className="ui-num">{`提交时间：${campusTime(record.submittedAt)}`}</small>
            <details>
              <summary>周期与关联</summary>
              <small>{`帖子：${record.targetId}`}</small>
              <small>{`组：${record.groupId}`}</small>
              <small className="ui-num">
                {`日开始：${campusTime(record.dayStart)} · 周开始：${campusTime(record.weekStart)}`}
              </small>
            </details>
          </li>
        ))}
      </DeskList>
    </section>
  )
}
