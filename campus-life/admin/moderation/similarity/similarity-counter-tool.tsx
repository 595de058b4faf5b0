// stays Chinese: as the tools
import { useState } from 'react'
import type { SimilarityCounter } from '../../../../contracts/moderation'
import { ErrorLine, pathTo } from '../../../core'
import { campusTime, DeskPager, Reading, RefreshButton } from '../pieces'
import { useDeskRead } from '../use-desk-read'
import { SimilarityPairReview } from './similarity-pair-review'
import './similarity.css'

interface Page {
  items: SimilarityCounter[]
  hasMore: boolean
}

const states: Record<SimilarityCounter['state'], string> = {
  held: '待审核占位',
  consumed: '已公开计数',
  released: '未公开已释放',
  exempt: '人工纠错豁免',
}
const most = 20

/** How often the same words and pictures were submitted; people judge what only looks alike. */
export function SimilarityCounterTool() {
  const [page, setPage] = useState(1)
  const path = pathTo('GET /api/admin/community/similarity', { query: { page } })
  const list = useDeskRead(path, { scope: 'review' })
  const data = list.data as Page | null
  /** The records themselves: a new submission may push one onto the next page. */
  const [picked, setPicked] = useState<SimilarityCounter[]>([])
  const [busy, setBusy] = useState(false)

  const isPicked = ({ id }: SimilarityCounter) => picked.some((one) => one.id === id)
  const listed = data?.items.filter(isPicked) ?? []
  const members = [...listed, ...picked.filter(({ id }) => !listed.some((one) => one.id === id))]
  function turnTo(next: number) {
    setPage(next)
    setPicked([])
  }
  function pick(record: SimilarityCounter, isChecked: boolean) {
    setPicked(isChecked ? [...picked, record] : picked.filter(({ id }) => id !== record.id))
  }

  return (
    <section aria-label="相似内容计数观察">
      <p className="mod-sum">
        仅观察完全一致的规范化文字与媒体引用，不代表已完成语义相似判断。配额与拦截未启用，不限制发帖。
      </p>
      <ErrorLine text={list.error} />
      <RefreshButton busy={busy} onPress={list.load}>
        刷新计数
      </RefreshButton>
      {!data && !list.error && <Reading what="计数" />}
      {data?.items.length === 0 && <p className="mod-none">暂无计数记录，历史投稿不补造提交时间。</p>}
      {data && data.items.length > 0 && (
        <div className="mod-split is-pick" data-open={members.length > 0 ? '' : undefined}>
          <div>
            <ul className="mod-list">
              {data.items.map((record) => (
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
            </ul>
            <DeskPager
              number={page}
              busy={busy}
              hasMore={data.hasMore}
              back={() => turnTo(page - 1)}
              forth={() => turnTo(page + 1)}
            />
          </div>
          {members.length > 0 && (
            <SimilarityPairReview
              key={picked.map(({ id }) => id).join()}
              members={members}
              onBusyChange={setBusy}
              onConflict={list.load}
              onSaved={() => {
                setPicked([])
                void list.load()
              }}
            />
          )}
        </div>
      )}
    </section>
  )
}
