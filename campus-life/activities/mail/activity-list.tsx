/*
 * Lists activities in a shown and a hidden tab, and publishes or hides them singly or publishes
 * several at once. The entities become display rows, which tab and search narrow and the page size
 * cuts. A single switch goes through toggle and onSave; a batch goes from the selection to a
 * confirmation, then through publish, which fills the results. These two paths share isLocked, so
 * neither starts while the other runs. The rows change when the owner hands in new entities, not
 * by anything set here.
 */
import { useMemo, useRef, useState } from 'react'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import {
  Banner,
  EmptyState,
  icons,
  SearchBox,
  StaffTabs,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import { useActivityViewCounts } from '../files/view-counts'
import { ActivityRow } from './activity-row'
import { BatchConfirmation, BatchResults } from './batch-panel'
import { type ActivityDisplayRow, buildActivityDisplayRows } from './display-rows'
import { type BatchPublishResult, publishActivitiesInBatch, type VisibilityInput } from './publish-batch'

/**
 * Both the size at the start and the step of 加载更多: 20, then 40, then 60.
 */
const PAGE = 20

type Tab = 'shown' | 'hidden'

export interface ActivityListProps {
  entities: WorkspaceEntity[]
  /** Another command is running. */
  busy: boolean
  /**
   * Without it the switches are disabled and the hidden tab offers no selection.
   */
  canOperate: boolean
  /** Says whether it was done; its owner tells what went wrong. */
  onSave(input: VisibilityInput): Promise<boolean>
  onOpen(recordId: string, index?: number): void
  /** Answers the entities as they are afterwards. */
  onBatchSave(input: VisibilityInput): Promise<WorkspaceEntity[]>
}

/** Everything that can be shown to students or taken off, each with its switch. */
export function IntakeActivityList({
  entities,
  busy,
  canOperate,
  onSave,
  onOpen,
  onBatchSave,
}: ActivityListProps) {
  useUiLanguage()
  const [tab, setTab] = useState<Tab>('hidden')
  const [search, setSearch] = useState('')
  const [size, setSize] = useState(PAGE)
  const [selected, setSelected] = useState<readonly string[]>([])
  // The rows as they were when the confirmation was opened. Exactly these are published, even if
  // the entities change meanwhile.
  const [confirming, setConfirming] = useState<ActivityDisplayRow[] | null>(null)
  const [results, setResults] = useState<BatchPublishResult[]>([])
  const [isPublishing, setPublishing] = useState(false)
  // The key of the row whose switch is being saved, empty when there is none.
  const [saving, setSaving] = useState('')
  // Set at once, unlike isPublishing, which takes a render: a second click before that render
  // finds it already true.
  const running = useRef(false)

  const rows = useMemo(() => buildActivityDisplayRows(entities), [entities])
  const isLocked = busy || isPublishing || saving !== ''

  const words = search.trim().toLowerCase()
  // Title and location are searched as one text, so words may run from the end of one into the
  // other. An empty search matches everything in the tab.
  const matching = rows.filter(
    ({ shown, title, location }) =>
      shown === (tab === 'shown') && `${title} ${location}`.toLowerCase().includes(words),
  )
  const page = matching.slice(0, size)
  // Rows with an index are left out, so ActivityRow gets no count for them.
  const views = useActivityViewCounts(page.filter(({ index }) => index === undefined).map(({ key }) => key))
  const selects = tab === 'hidden' && canOperate
  // Taken from all matches, not from the page: with 45 changeable matches and 20 in sight, 选择全部
  // takes 45.
  const selectable = matching.filter(canBeShown).map(({ key }) => key)
  // Checked against the current rows, so a selected activity that has been shown in the meantime
  // drops out by itself.
  const chosen = rows.filter((row) => canBeShown(row) && selected.includes(row.key))

  // Runs when the tab or the search changes. Clearing the selection keeps rows that have gone out
  // of sight from being published with the others.
  function startAnew() {
    setSize(PAGE)
    setSelected([])
    setConfirming(null)
  }

  // Taking the keys out before adding them avoids duplicates: [a, b] with [b, c] switched on gives
  // [a, b, c]. An open confirmation is closed because its rows would no longer match the
  // selection.
  function select(keys: string[], on: boolean) {
    setConfirming(null)
    setSelected((current) => [...current.filter((key) => !keys.includes(key)), ...(on ? keys : [])])
  }

  async function toggle({ key, input, shown }: ActivityDisplayRow) {
    if (isLocked) return
    setSaving(key)
    try {
      // stays Chinese: the history keeps it
      const reason = shown ? '管理员关闭展示' : '管理员开启展示'
      // The answer isn't needed here, since its owner reports a failure and the switch follows the
      // entities.
      await onSave({ ...input, publish: !shown, reason })
    } finally {
      setSaving('')
    }
  }

  async function publish() {
    if (running.current || busy || !canOperate || !confirming) return
    running.current = true
    setPublishing(true)
    setResults([])
    try {
      // setResults goes along as the callback for results. If this call throws, the next two lines
      // are skipped, and selection and confirmation remain for another try.
      await publishActivitiesInBatch(confirming, onBatchSave, setResults)
      setSelected([])
      setConfirming(null)
    } finally {
      running.current = false
      setPublishing(false)
    }
  }

  // Counts the whole tab, whatever the search says.
  const count = (isShown: boolean) => rows.filter(({ shown }) => shown === isShown).length
  return (
    <div className="intake-desk">
      <section className="intake-list" aria-label={translate('活动展示')}>
        <div className="ui-toolbar">
          <StaffTabs
            label={translate('展示分类')}
            value={tab}
            items={[
              { id: 'shown', label: '已展示', count: count(true) },
              { id: 'hidden', label: '未展示', count: count(false) },
            ]}
            onChange={(next) => {
              // startAnew would clear the selection and the confirmation of a batch that is still
              // running.
              if (isLocked) return
              setTab(next)
              startAnew()
            }}
          />
          <SearchBox
            text={search}
            value={search}
            aria-label={translate('搜索活动')}
            placeholder={translate('搜索活动')}
            clearLabel={translate('清空')}
            disabled={isLocked}
            onChange={({ target }) => {
              setSearch(target.value)
              startAnew()
            }}
            onClear={() => {
              setSearch('')
              startAnew()
            }}
          />
          <p className="intake-views">
            {translate('浏览量自功能启用后累计')}
            <button type="button" className="ui-btn is-small is-plain" onClick={views.refresh}>
              {translate('刷新浏览量')}
            </button>
          </p>
        </div>
        {views.error && (
          <Banner text={views.error} tone="bad">
            <button type="button" className="ui-btn is-small" onClick={views.refresh}>
              {translate('重试')}
            </button>
          </Banner>
        )}
        <div className="intake-select">
          {selects && (
            <>
              <label>
                <input
                  type="checkbox"
                  className="ui-check"
                  aria-label={translate('选择全部可展示活动')}
                  disabled={isLocked || selectable.length === 0}
                  checked={selectable.length > 0 && selectable.every((key) => selected.includes(key))}
                  onChange={({ target }) => select(selectable, target.checked)}
                />
                {translate('选择全部')}
              </label>
              <span className="ui-num">{translateTemplate`已选 ${chosen.length} 项`}</span>
              <button
                type="button"
                className="ui-btn is-small"
                disabled={isLocked || chosen.length === 0}
                onClick={() => {
                  // Results of the batch before would otherwise stand beside the new confirmation.
                  setResults([])
                  setConfirming(chosen)
                }}
              >
                {translate('批量开放展示')}
              </button>
            </>
          )}
          {page.length > 0 && <span aria-hidden="true">{translate('是否展示')}</span>}
        </div>
        {page.length === 0 && <EmptyState icon={icons.calendar} title={emptyTitle(tab, search)} />}
        <ul className="intake-rows">
          {page.map((row) => (
            <ActivityRow
              key={row.key}
              row={row}
              views={views.counts[row.key]}
              isLocked={isLocked}
              isSaving={row.key === saving}
              canOperate={canOperate}
              selected={selects ? selected.includes(row.key) : undefined}
              onSelect={(on) => select([row.key], on)}
              onOpen={onOpen}
              onToggle={() => toggle(row)}
            />
          ))}
        </ul>
        {matching.length > size && (
          <button type="button" className="ui-btn is-wide" onClick={() => setSize(size + PAGE)}>
            {translate('加载更多')}
          </button>
        )}
      </section>
      {(confirming || results.length > 0) && (
        <aside className="intake-batch">
          {confirming && (
            <BatchConfirmation
              rows={confirming}
              isLocked={isLocked || !canOperate}
              isPublishing={isPublishing}
              onCancel={() => setConfirming(null)}
              onConfirm={publish}
            />
          )}
          <BatchResults results={results} isPublishing={isPublishing} />
        </aside>
      )}
    </div>
  )
}

const canBeShown = ({ shown, changeable }: ActivityDisplayRow) => !shown && changeable

function emptyTitle(tab: Tab, search: string) {
  // With a search, the words may be why nothing is left, so the tab's own message would mislead.
  if (search) return '没有符合条件的活动'
  return tab === 'shown' ? '暂无展示中的活动' : '暂无未展示活动'
}
