// stays Chinese: as the tools
import type { DatasetDetail, DatasetItem } from '../../../../contracts/moderation'
import { apiRequest, pathTo, runCommand, saveFile } from '../../../core'
import { useOpen, usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { DeskList } from '../desk-list'
import { RefreshButton } from '../pieces'
import { useTaskAbout } from '../use-task-about'
import { DatasetView } from './dataset-view'
import { FreezeForm } from './freeze-form'
import './learning.css'

/**
 * There is no total count; hasMore alone tells the pager whether a next page exists.
 */
interface Page {
  items: DatasetItem[]
  hasMore: boolean
}

/**
 * Shared by the three reads, so list, detail and samples are read with the same scope.
 */
const often = { scope: 'review' } as const

/** Verified samples in lists that stay as they are, for people to look through. */
export function LearningDatasetsTool() {
  // Separate from samplePages, so turning the dataset pages leaves the sample choice below where
  // it is.
  const pages = usePages()
  const path = pathTo('GET /api/admin/community/datasets', { query: { page: pages.number } })
  const list = useStaffRead<Page>(path, often)
  const [openId, setOpen] = useOpen<string>(path)
  // Without an open id the hook receives that empty value instead of a path.
  const detail = useStaffRead<DatasetDetail>(
    openId && pathTo('GET /api/admin/community/datasets', { query: { id: openId } }),
    often,
  )
  const samplePages = usePages()
  const samples = useStaffRead(
    pathTo('GET /api/admin/community/samples', { query: { page: samplePages.number } }),
    often,
  )
  // One busy and one error serve download, withdrawal and freezing, so while one of them runs the
  // buttons of the others are disabled.
  const { busy, error, run } = useTaskAbout(openId ?? undefined)

  // Also handed to FreezeForm, whose freezing thereby reports its failure above the dataset list.
  const act = (action: () => Promise<unknown>) => run(action, '操作失败')
  // Sends the version of the dataset on screen as the expected one. Closing the view and
  // refreshing the list come after the command, so if it rejects, both are skipped and the view
  // stays open with the typed reason.
  const withdraw = ({ id, version: expectedVersion }: DatasetDetail, reason: string) =>
    act(async () => {
      await runCommand('learning.dataset.withdraw', { id, expectedVersion, reason })
      setOpen(null)
      await list.refresh()
    })
  const download = ({ id }: DatasetDetail) =>
    act(async () => {
      // Shadows the list path above; this one names the export of a single dataset.
      const path = pathTo('GET /api/admin/community/datasets/export', { query: { id } })
      // Fetched at the press and not built from the detail on screen, which may have been read
      // some time ago. If the request rejects, no file is saved. The answer is written out again
      // with an indent of two spaces, so people can read it.
      const text = JSON.stringify(await apiRequest(path, undefined, { force: true }), null, 2)
      saveFile(new Blob([text], { type: 'application/json' }), '内部复核数据集.json')
    })
  // What can't be checked can't be handed out.
  const dataset = detail.data && { ...detail.data, exportable: detail.data.exportable && !detail.error }

  return (
    <section aria-label="冻结数据集">
      <p className="mod-sum">
        仅供内部复核。冻结清单不表示训练用途获批，也不会启动训练。下载前重新核验，失效样本不会被静默替换。
      </p>
      <RefreshButton busy={busy} onPress={() => [list, detail, samples].forEach(({ refresh }) => refresh())}>
        刷新数据集
      </RefreshButton>
      <DeskList
        of="数据集"
        none="还没有冻结的数据集。"
        look="is-even"
        list={list}
        refusal={error || detail.error}
        pages={pages}
        next={list.data?.hasMore}
        ways={['上一页数据集', '下一页数据集']}
        here={`数据集第 ${pages.number} 页`}
        label="数据集分页"
        busy={busy}
        beside={
          dataset && (
            <DatasetView
              key={dataset.id}
              dataset={dataset}
              busy={busy}
              onDownload={() => download(dataset)}
              onWithdraw={(reason) => withdraw(dataset, reason)}
            />
          )
        }
      >
        {list.data?.items.map(({ id, name, status, count }) => (
          <li key={id} aria-current={id === openId || undefined}>
            <b>{name}</b>
            <small>{`${status === 'withdrawn' ? '已撤回' : '已冻结'} · ${count} 条`}</small>
            <button
              type="button"
              className="ui-btn is-small is-plain"
              disabled={busy}
              onClick={() => setOpen(id)}
            >
              查看清单与失效情况
            </button>
          </li>
        ))}
      </DeskList>
      <FreezeForm samples={samples} pages={samplePages} busy={busy} act={act} />
    </section>
  )
}
