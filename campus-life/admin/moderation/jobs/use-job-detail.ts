// stays Chinese: as the tools
import { useEffect, useRef, useState } from 'react'
import type { GovernanceJobDetail } from '../../../../contracts/moderation'
import { apiRequest, messageOf, orReadAgain, pathTo, runCommand } from '../../../core'
import type { AnalysisFilter } from './governance-jobs-tool'

/**
 * For a read that succeeds but brings no items, in open and loadOlder alike; a read that fails
 * gets its own message.
 */
const gone = '该任务已不在当前可查询范围，请刷新列表。'

/**
 * Appends older entries but skips ids already known, keeping the known copy. Known a, b and older
 * b, c give a, b, c, so overlapping pages don't produce duplicate React keys.
 */
const joined = <Item extends { id: string }>(known: Item[], older: Item[]) => {
  const ids = new Set(known.map(({ id }) => id))
  return [...known, ...older.filter(({ id }) => !ids.has(id))]
}

/** The history of one analysis. Another list closes it; only the newest answer counts. */
export function useJobDetail(filter: AnalysisFilter, list: string) {
  const [data, setData] = useState<GovernanceJobDetail | null>(null)
  const [error, setError] = useState('')
  const [busy, setBusy] = useState(false)
  // A ref, because it must block a second call at once; busy only changes with the next render.
  const isActing = useRef(false)
  // Number of the newest read. Raising it makes answers still under way stale.
  const latest = useRef(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another list shows no open job
  useEffect(() => {
    setData(null)
    setError('')
    // Runs when the list changes and on unmount, so a late answer for the old list is dropped.
    return () => {
      latest.current += 1
    }
  }, [list])

  const read = (query: { id: string; eventCursor?: string; assessmentCursor?: string }) =>
    apiRequest(pathTo('GET /api/admin/community/jobs', { query: { ...query, ...filter } }), undefined, {
      force: true,
    }) as Promise<GovernanceJobDetail>

  /** Says whether this read is still the newest. */
  function begin() {
    latest.current += 1
    const mine = latest.current
    return () => mine === latest.current
  }
  // Does not go through alone, so another job can be opened while one is still loading. With
  // quietly the current detail stays in view during the read, and also if that read fails.
  async function open(id: string, { quietly = false } = {}) {
    const isNewest = begin()
    if (!quietly) setData(null)
    try {
      const answer = await read({ id })
      if (!isNewest()) return
      const isThere = answer.items.length > 0
      setData(isThere ? answer : null)
      setError(isThere ? '' : gone)
    } catch (failure) {
      if (isNewest()) setError(messageOf(failure, '读取详情失败'))
    }
  }
  // Calls made during an action are dropped, not queued. The flag is released after the await
  // without a finally, so an action has to catch its own failures, as loadOlder and retry do.
  async function alone(action: () => Promise<void>) {
    if (isActing.current) return
    isActing.current = true
    setBusy(true)
    await action()
    isActing.current = false
    setBusy(false)
  }

  const loadOlder = (kind: 'events' | 'assessments') =>
    alone(async () => {
      const id = data?.items[0]?.id
      const isEvents = kind === 'events'
      const cursor = isEvents ? data?.nextEventCursor : data?.nextAssessmentCursor
      if (!id || !cursor) return
      const isNewest = begin()
      try {
        // Sends the cursor of one history only: for events the query holds id and eventCursor.
        const older = await read({ id, [isEvents ? 'eventCursor' : 'assessmentCursor']: cursor })
        if (!isNewest()) return
        if (older.items.length === 0) {
          setData(null)
          return setError(gone)
        }
        // Merges into the data present at this moment. Only the chosen history and its cursor
        // change; the other keeps the pages already loaded.
        setData(
          (known) =>
            known && {
              ...known,
              items: older.items,
              ...(isEvents
                ? { events: joined(known.events, older.events), nextEventCursor: older.nextEventCursor }
                : {
                    assessments: joined(known.assessments, older.assessments),
                    nextAssessmentCursor: older.nextAssessmentCursor,
                  }),
            },
        )
        setError('')
      } catch (failure) {
        if (isNewest()) setError(messageOf(failure, '读取历史失败，请重试'))
      }
    })

  const retry = (reason: string) =>
    alone(async () => {
      const job = data?.items[0]
      if (!job) return
      try {
        const input = { id: job.id, expectedVersion: job.version, reason }
        const readAgain = () => open(job.id, { quietly: true })
        await orReadAgain(() => runCommand('governance.job.retry', input), readAgain)
        // Brings the job's new version and status. The answer is read without cursors and replaces
        // the histories joined so far.
        await readAgain()
      } catch (failure) {
        setError(messageOf(failure, '重试失败'))
      }
    })

  return { data, error, busy, open, loadOlder, retry }
}
