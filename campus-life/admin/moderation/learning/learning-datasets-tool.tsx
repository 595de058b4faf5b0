// stays Chinese: as the tools
import { useCallback, useEffect, useRef, useState } from 'react'
import type { DatasetDetail, DatasetItem, LearningSample } from '../../../../contracts/moderation'
import { useGovernancePolling } from '../../../community'
import { apiRequest, ErrorLine, messageOf, pathTo, runCommand, saveFile, useTask } from '../../../core'
import { DeskPager, Reading, RefreshButton } from '../pieces'
import { DatasetView } from './dataset-view'
import { FreezeForm, type Member } from './freeze-form'
import './learning.css'

interface Pages<Item> {
  items: Item[]
  hasMore: boolean
}

const fresh = { force: true }

/** Verified samples in lists that stay as they are, for people to look through. */
export function LearningDatasetsTool() {
  const [page, setPage] = useState(1)
  const [samplePage, setSamplePage] = useState(1)
  const [datasets, setDatasets] = useState<Pages<DatasetItem> | null>(null)
  const [samples, setSamples] = useState<Pages<LearningSample> | null>(null)
  const [open, setOpen] = useState<DatasetDetail | null>(null)
  const [members, setMembers] = useState<Member[]>([])
  const [error, setError] = useState('')
  const { busy, error: refusal, run } = useTask()
  const latest = useRef(0)
  const openId = open?.id

  const load = useCallback(async () => {
    latest.current += 1
    const mine = latest.current
    const detail = openId && pathTo('GET /api/admin/community/datasets', { query: { id: openId } })
    try {
      const [list, sampleList, now] = await Promise.all([
        apiRequest(pathTo('GET /api/admin/community/datasets', { query: { page } }), undefined, fresh),
        apiRequest(
          pathTo('GET /api/admin/community/samples', { query: { page: samplePage } }),
          undefined,
          fresh,
        ),
        detail && apiRequest(detail, undefined, fresh),
      ])
      if (mine !== latest.current) return
      setDatasets(list as Pages<DatasetItem>)
      setSamples({ ...sampleList, items: sampleList.items.filter(({ status }) => status === 'verified') })
      if (now) setOpen((before) => (before?.id === openId ? (now as DatasetDetail) : before))
      setError('')
    } catch (failure) {
      if (mine !== latest.current) return
      setError(messageOf(failure, '读取失败'))
      // What can't be checked can't be handed out.
      setOpen((before) => before && { ...before, exportable: false })
    }
  }, [page, samplePage, openId])
  useEffect(() => {
    void load()
    return () => {
      latest.current += 1
    }
  }, [load])
  useGovernancePolling(load)

  const act = (action: () => Promise<unknown>) => run(action, '操作失败')
  const view = (id: string) =>
    act(async () => {
      const path = pathTo('GET /api/admin/community/datasets', { query: { id } })
      setOpen((await apiRequest(path, undefined, fresh)) as DatasetDetail)
    })
  const freeze = (name: string, policyVersion: string) =>
    act(async () => {
      const chosen = members.map(({ sampleId, sampleRevision, group, split }) => ({
        sampleId,
        sampleRevision,
        group,
        split,
      }))
      const input = { name, policyVersion, groupingConfirmed: true, members: chosen }
      await runCommand('learning.dataset.freeze', input)
      setMembers([])
      await load()
    })
  const withdraw = ({ id, version: expectedVersion }: DatasetDetail, reason: string) =>
    act(async () => {
      await runCommand('learning.dataset.withdraw', { id, expectedVersion, reason })
      setOpen(null)
      await load()
    })
  const download = ({ id }: DatasetDetail) =>
    act(async () => {
      const path = pathTo('GET /api/admin/community/datasets/export', { query: { id } })
      const text = JSON.stringify(await apiRequest(path, undefined, fresh), null, 2)
      saveFile(new Blob([text], { type: 'application/json' }), '内部复核数据集.json')
    })

  return (
    <section aria-label="冻结数据集">
      <p className="mod-sum">
        仅供内部复核。冻结清单不表示训练用途获批，也不会启动训练。下载前重新核验，失效样本不会被静默替换。
      </p>
      <ErrorLine text={refusal || error} />
      <RefreshButton busy={busy} onPress={load}>
        刷新数据集
      </RefreshButton>
      {!datasets && !error && <Reading what="数据集" />}
      {datasets && (
        <div className="mod-split is-even" data-open={open ? '' : undefined}>
          <div>
            {datasets.items.length === 0 && <p className="mod-none">还没有冻结的数据集。</p>}
            <ul className="mod-list">
              {datasets.items.map(({ id, name, status, count }) => (
                <li key={id} aria-current={id === openId || undefined}>
                  <b>{name}</b>
                  <small>{`${status === 'withdrawn' ? '已撤回' : '已冻结'} · ${count} 条`}</small>
                  <button
                    type="button"
                    className="ui-btn is-small is-plain"
                    disabled={busy}
                    onClick={() => view(id)}
                  >
                    查看清单与失效情况
                  </button>
                </li>
              ))}
            </ul>
            <DeskPager
              name="数据集"
              number={page}
              busy={busy}
              hasMore={datasets.hasMore}
              back={() => setPage(page - 1)}
              forth={() => setPage(page + 1)}
            />
          </div>
          {open && (
            <DatasetView
              key={open.id}
              dataset={open}
              busy={busy}
              onDownload={() => download(open)}
              onWithdraw={(reason) => withdraw(open, reason)}
            />
          )}
        </div>
      )}
      {samples && (
        <FreezeForm
          samples={samples.items}
          members={members}
          busy={busy}
          onMembers={setMembers}
          onFreeze={freeze}
        >
          <DeskPager
            name="样本"
            number={samplePage}
            busy={busy}
            hasMore={samples.hasMore}
            back={() => setSamplePage(samplePage - 1)}
            forth={() => setSamplePage(samplePage + 1)}
          />
        </FreezeForm>
      )}
    </section>
  )
}
