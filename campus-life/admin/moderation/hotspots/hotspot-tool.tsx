// stays Chinese: as the tools
import { useState } from 'react'
import { Link } from 'react-router'
import type { Hotspot, HotspotMetric, HotspotPage } from '../../../../contracts/moderation'
import { Drawer, orReadAgain, pathTo, runCommand, TextArea, useAdminAccount } from '../../../core'
import { useOpen, usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { DeskList } from '../desk-list'
import { arrive, Choice, campusTime, RefreshButton } from '../pieces'
import { ContentVersionHistory } from '../records/content-version-history'
import { useTaskAbout } from '../use-task-about'
import { HotspotCurve } from './hotspot-curve'
import './hotspots.css'

/**
 * Lists reminders about spreading notes and lets a person record the result of looking at one.
 * Scope and cursor make up the path of the list, and the curve and the check form are opened
 * beside it by its rows. Both can be open at once, even for different notes, while the current
 * content is shown in a drawer or on another page. Saving sends the version known last, then
 * closes the form and reads the list again.
 */
const scopes = { all: '全部提醒', open: '待人工检查', closed: '已检查' }
const outcomes = { no_violation: '未发现违规', reviewed: '已人工检查并记录' }
/**
 * Derived from the table, so an outcome added there becomes a choice in the form and a permitted
 * value of `onSave` together.
 */
type Outcome = keyof typeof outcomes

/** Notes that spread faster than before: a person looks at them, nothing happens by itself. */
export function HotspotTool() {
  const [status, setStatus] = useState<keyof typeof scopes>('all')
  const pages = usePages()
  const { cursor } = pages
  const path = pathTo('GET /api/admin/community/hotspots', { query: { status, ...(cursor && { cursor }) } })
  const list = useStaffRead<HotspotPage>(path, { scope: 'hotspots' })
  const { data } = list
  const [curve, setCurve] = useOpen<Hotspot>(path)
  const [checked, setChecked] = useOpen<Hotspot>(path)
  const [shown, setShown] = useState<Hotspot | null>(null)
  const { busy, error, run } = useTaskAbout(checked?.id)
  // Decides how a row shows the current content: an account with the `student` role gets a link to
  // the community page, any other account opens the version history in a drawer here.
  const isStudent = useAdminAccount().roles.includes('student')
  // Prefers the row from the list as last read over the copy taken when the form was opened. If
  // the form was opened at version 4 and the list now holds 5, then 5 is sent. If the row has left
  // the page or the scope, the copy keeps the form open.
  const latest = checked && (data?.items.find(({ id }) => id === checked.id) ?? checked)

  // Called only by the form, which is rendered only while `latest` is set; the `!` below relies on
  // that. The list refresh is handed to `orReadAgain` so that a newer version can reach `latest`
  // for another try.
  const save = (outcome: Outcome, reason: string) =>
    run(async () => {
      const { id, version: expectedVersion } = latest!
      const input = { id, expectedVersion, reason, outcome }
      await orReadAgain(() => runCommand('hotspot.resolve', input), list.refresh)
      // Comes after the command: if that rejects, this line isn't reached, and the form stays with
      // what was typed.
      setChecked(null)
      // The record has changed, and under the scope `open` it may no longer belong in the list.
      await list.refresh()
    }, '处理失败')

  return (
    <section aria-label="热点人工检查">
      <p className="mod-sum">
        趋势提醒不改变内容可见性。新增参与者与当前净存量分别统计；取消互动不会自动关闭人工待办。转发数据尚未接入。
      </p>
      <div className="ui-toolbar mod-bar">
        <label>
          热点范围
          <select
            className="ui-input"
            value={status}
            disabled={busy}
            onChange={({ target }) => {
              // The cursor was given out for the former scope, so changing the scope also restarts
              // the pages.
              setStatus(target.value as typeof status)
              pages.restart()
            }}
          >
            {Object.entries(scopes).map(([value, label]) => (
              <option key={value} value={value}>
                {label}
              </option>
            ))}
          </select>
        </label>
        <RefreshButton onPress={list.refresh}>刷新热点</RefreshButton>
      </div>
      {data && (
        <p className="mod-sum">
          {`当前范围共 ${data.total} 条，本页 ${data.items.length} 条；查询于 ${campusTime(data.checkedAt)}。`}
        </p>
      )}
      <DeskList
        of="热点"
        none={data?.total ? '当前页没有提醒，请返回前页查看。' : '暂无热点提醒。'}
        look="is-even is-hot"
        list={list}
        refusal={error}
        pages={pages}
        next={data?.nextCursor}
        busy={busy}
        beside={
          (curve || latest) && (
            <article className="mod-curve">
              {curve && <HotspotCurve key={curve.id} id={curve.id} title={curve.title} />}
              {latest && (
                <CheckForm
                  key={latest.id}
                  title={latest.title}
                  busy={busy}
                  onSave={save}
                  onCancel={() => setChecked(null)}
                />
              )}
            </article>
          )
        }
      >
        {data?.items.map((hotspot) => (
          <li key={hotspot.id} aria-current={[curve?.id, latest?.id].includes(hotspot.id) || undefined}>
            <b>{hotspot.title}</b>
            <Findings hotspot={hotspot} />
            <div className="mod-links">
              {isStudent ? (
                <Link to={`/v2/community?item=${encodeURIComponent(hotspot.targetId)}`}>查看当前内容</Link>
              ) : (
                <button type="button" onClick={() => setShown(hotspot)}>
                  查看当前内容
                </button>
              )}
              <button type="button" aria-pressed={hotspot.id === curve?.id} onClick={() => setCurve(hotspot)}>
                查看传播曲线
              </button>
              {hotspot.status === 'open' && (
                <button type="button" disabled={busy} onClick={() => setChecked(hotspot)}>
                  记录人工检查
                </button>
              )}
            </div>
          </li>
        ))}
      </DeskList>
      {shown && (
        <Drawer title={shown.title} onClose={() => setShown(null)}>
          <ContentVersionHistory targetId={shown.targetId} startsOpen />
        </Drawer>
      )}
    </section>
  )
}

const dimensions = { like: '点赞', save: '收藏' }

/** The windows that are a surge now, and those that were one when the reminder was made. */
function shownMetrics({ metrics, initialMetrics }: Hotspot) {
  // A window is known by its dimension and its length together: likes in 60 minutes and saves in
  // 60 minutes are two windows. The same pair serves as the key of the rows.
  const wasTriggered = (one: HotspotMetric) =>
    initialMetrics.some(
      (before) => before.triggered && before.dimension === one.dimension && before.minutes === one.minutes,
    )
  // If likes in 60 minutes set off the reminder and have calmed down since, they are still listed,
  // with their present figures. A window that was triggered neither then nor now is left out, and
  // so is one that `metrics` no longer contains.
  return metrics.filter((one) => one.triggered || wasTriggered(one))
}

/**
 * Puts the figures of a reminder into sentences. The hint that no window meets the threshold any
 * more is only for open reminders, and it also appears when `metrics` is empty, as `every` is true
 * for an empty list. A `baseline` of null means there was too little history, while a baseline of
 * 0 is shown as a number. Missing counts of cancellations or old events are taken as 0.
 */
function Findings({ hotspot }: { hotspot: Hotspot }) {
  const { status, watermark, netTotals, metrics, notificationStatus, reviewReason } = hotspot
  const isOpen = status === 'open'
  return (
    <>
      <small className="ui-num">{`${isOpen ? '待人工检查' : '已检查'} · ${campusTime(watermark)}`}</small>
      {netTotals && <p>{`当前净存量：点赞 ${netTotals.like}，收藏 ${netTotals.save}。`}</p>}
      {isOpen && metrics.every(({ triggered }) => !triggered) && (
        <p>当前窗口已不满足提醒阈值，仍待人工检查。</p>
      )}
      {shownMetrics(hotspot).map((one) => (
        <p key={`${one.dimension} ${one.minutes}`}>
          <b className="ui-num">{`${one.minutes} 分钟内新增${dimensions[one.dimension]}参与者 ${one.growth} 人`}</b>
          {`；原始正向操作 ${one.raw} 次，重复或未改变状态的操作 ${one.repeatCount} 次；取消 ${one.cancellations ?? 0} 次。`}
          {(one.legacyEvents ?? 0) > 0 && '包含缺少状态变化标记的旧审计事件。'}
          {one.baseline === null ? '历史不足，按冷启动阈值提醒。' : `历史基线 ${one.baseline} 人。`}
        </p>
      ))}
      {notificationStatus === 'no_eligible_recipient' && <p>触发时没有有效审核账号，待办已保留。</p>}
      {reviewReason && <p>{reviewReason}</p>}
    </>
  )
}

/**
 * Holds the outcome and the text until they are submitted; the parent sees neither before. It is
 * keyed by the id of the hotspot, so a reread of the same one keeps the text, while choosing
 * another one starts an empty form. It doesn't close itself: the parent takes it away after saving
 * or cancelling.
 */
function CheckForm({
  title,
  busy,
  onSave,
  onCancel,
}: {
  title: string
  busy: boolean
  onSave(outcome: Outcome, reason: string): void
  onCancel(): void
}) {
  const [outcome, setOutcome] = useState<Outcome>('no_violation')
  const [reason, setReason] = useState('')
  return (
    <form
      ref={arrive}
      tabIndex={-1}
      className="ui-stack mod-checking"
      aria-label={`检查：${title}`}
      onSubmit={(event) => {
        // Keeps the browser from submitting the form itself, which would load the page anew and
        // lose the text before it is saved.
        event.preventDefault()
        // The result isn't awaited here. Progress comes back through `busy`, and a failure is
        // shown above the list, not in the form.
        onSave(outcome, reason)
      }}
    >
      <h3 className="ui-head">{title}</h3>
      <Choice label="检查结论" options={outcomes} value={outcome} disabled={busy} onChange={setOutcome} />
      <TextArea
        label="检查说明"
        required
        maxLength={2000}
        disabled={busy}
        value={reason}
        onChange={({ target }) => setReason(target.value)}
      />
      <div className="mod-end">
        <button type="submit" className="ui-btn is-primary" disabled={busy}>
          保存检查
        </button>
        <button type="button" className="ui-btn is-plain" disabled={busy} onClick={onCancel}>
          取消
        </button>
      </div>
    </form>
  )
}
