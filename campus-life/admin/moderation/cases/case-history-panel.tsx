// stays Chinese: decisions are recorded in these words
import { useCallback, useEffect, useRef, useState } from 'react'
import type { CaseDetail, CaseHistoryEntry } from '../../../../contracts/moderation'
import { apiRequest, ErrorLine, messageOf, pathTo } from '../../../core'
import { campusTime } from '../pieces'

/**
 * Shows the recorded operations on one case and reads them from the server a page at a time. A
 * single reader serves the effect, the refresh button and the button for older entries, and its
 * cursor argument decides whether an answer replaces the list or is added to its end. A shared
 * counter marks the latest read, so an answer that was overtaken changes nothing on screen. An
 * operation without a label in this table is shown with a general wording instead.
 */
const CASE_OPERATION_LABELS: Record<string, string | undefined> = {
  claim: '认领',
  renew: '续期',
  release: '释放',
  assign: '转派',
  decide: '人工裁决',
  access_revoked: '权限变更释放',
  legacy_claim: '历史认领操作（未记录子类型）',
}

/** Who claimed a case, handed it on and decided it; read anew with each version of the case. */
export function CaseHistoryPanel({ id, version }: { id: string; version: number }) {
  const [entries, setEntries] = useState<CaseHistoryEntry[]>([])
  const [next, setNext] = useState<string>()
  const [error, setError] = useState('')
  const [loading, setLoading] = useState(true)
  const latest = useRef(0)

  const read = useCallback(
    async (historyCursor?: string) => {
      latest.current += 1
      const mine = latest.current
      setLoading(true)
      setError('')
      try {
        const query = { id, ...(historyCursor && { historyCursor }) }
        const path = pathTo('GET /api/admin/community/cases', { query })
        const answer = (await apiRequest(path, undefined, { force: true })) as CaseDetail
        // Leaving here also skips `setLoading(false)`: the newer read is still under way and
        // clears the flag itself.
        if (mine !== latest.current) return
        const isThere = answer.items.length > 0
        setError(isThere ? '' : '案件不存在或源资料已过期。')
        setNext(answer.nextHistoryCursor)
        setEntries((before) => {
          // Without a cursor the answer replaces the list. If the case is gone the list is
          // emptied, even when only older entries were asked for.
          if (!historyCursor || !isThere) return isThere ? answer.history : []
          // Pages may overlap, so known ids are dropped: with 9 and 8 on screen and 8 and 7 in the
          // answer, the list becomes 9, 8, 7. Repeated ids would also give two rows the same key.
          const known = new Set(before.map((entry) => entry.id))
          return [...before, ...answer.history.filter((entry) => !known.has(entry.id))]
        })
      } catch (failure) {
        if (mine !== latest.current) return
        setError(messageOf(failure, '历史读取失败，请重试'))
      }
      setLoading(false)
    },
    [id],
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: each version has one entry more
  useEffect(() => {
    void read()
    return () => {
      // Counting up makes a read under way stale, so its answer can't land after a newer version
      // was asked for or the panel has gone.
      latest.current += 1
    }
  }, [read, version])

  return (
    <details className="ui-more is-first" aria-label="案件认领与裁决历史">
      <summary>认领与裁决历史</summary>
      <ErrorLine text={error} />
      {!loading && !error && entries.length === 0 && <p>尚无认领或裁决记录。</p>}
      <ol className="mod-past">
        {entries.map((entry) => (
          <li key={entry.id}>
            <b className="ui-num">
              {[
                campusTime(entry.at),
                entry.actorName,
                CASE_OPERATION_LABELS[entry.operation] ?? '历史操作',
              ].join(' · ')}
            </b>
            {entry.operation === 'assign' && <p>{`转派给：${entry.assigneeName ?? '原工作人员'}`}</p>}
            {entry.outcome && <p>{`裁决：${entry.outcome === 'visible' ? '通过展示' : '人工驳回'}`}</p>}
            {entry.reason && <p className="mod-prose">{entry.reason}</p>}
            {entry.expectedVersion !== null && (
              <small>
                {`案件版本 ${entry.expectedVersion}${entry.resultVersion === null ? '' : ` → ${entry.resultVersion}`}`}
              </small>
            )}
          </li>
        ))}
      </ol>
      {loading && <p role="status">正在读取历史…</p>}
      <div className="mod-end">
        <button type="button" className="ui-btn is-small" disabled={loading} onClick={() => read()}>
          刷新案件历史
        </button>
        {next && (
          <button type="button" className="ui-btn is-small" disabled={loading} onClick={() => read(next)}>
            加载更早案件操作
          </button>
        )}
      </div>
    </details>
  )
}
