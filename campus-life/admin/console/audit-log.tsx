// stays Chinese: what isn't translated here staff know by these words
import { useState } from 'react'
import type { AuditEvent, AuditFilters } from '../../../contracts/console'
import { Drawer, downloadFile, ErrorLine, Icon, icons, useTask, useUiLanguage } from '../../core'
import { AUDIT_ACTION_LABELS, formatConsoleTime, rolesInWords } from './labels'
import {
  ConsoleFacts,
  ConsoleFilterField,
  ConsoleRefreshButton,
  ConsoleStatus,
  ConsoleSurface,
  ConsoleTable,
} from './pieces'
import { useConsoleFilters } from './use-console-filters'
import { useConsoleResource } from './use-console-resource'

/**
 * Empty strings and 'all' ask for no restriction; resetting the filter starts from these values
 * too.
 */
const initial: AuditFilters = {
  requestId: '',
  from: '',
  to: '',
  actor: '',
  resource: '',
  action: '',
  result: 'all',
}

/**
 * The result offers nothing for failures, since the log holds only operations that were committed.
 * For the same reason each row below carries a fixed '成功' badge.
 */
const fields: Omit<Parameters<typeof ConsoleFilterField<AuditFilters>>[0], 'values' | 'set'>[] = [
  {
    label: '结果',
    name: 'result',
    options: [
      ['all', '全部已提交操作'],
      ['success', '成功'],
    ],
  },
  { label: '请求 ID', name: 'requestId' },
  { label: '开始日期', name: 'from', type: 'date' },
  { label: '结束日期', name: 'to', type: 'date' },
  { label: '操作类型', name: 'action', placeholder: '例如 content.review' },
  { label: '资源 ID', name: 'resource' },
  { label: '操作人 ID', name: 'actor' },
]

/**
 * Same order as the cells of a row below.
 */
const head = ['创建时间', '操作类型', '操作人', '资源', '请求 ID', '结果']
/**
 * Falls back to the roles when no name was recorded. The roles come as one comma-separated string;
 * splitting an empty one gives a single empty piece, which filter removes, as it does the gap in
 * 'reviewer,,operator'.
 */
const actorOf = ({ actorName, role }: AuditEvent) =>
  actorName || rolesInWords(role.split(',').filter(Boolean), '、')

export function AdminAuditLog() {
  useUiLanguage()
  const filters = useConsoleFilters(initial)
  // Holds the event itself, not its id, so the drawer has all its details without another request
  // and keeps them when the table moves to another page.
  const [open, setOpen] = useState<AuditEvent | null>(null)
  // The export has its own busy flag and error, apart from those of the table: a failed download
  // leaves the list usable, and a reload doesn't block the button.
  const { busy: isExporting, error: exportError, run } = useTask()
  const resource = useConsoleResource('audit', filters.applied)
  const { data } = resource

  // Two messages for two kinds of failure: run is given the one about the connection, downloadFile
  // the one for a download that is refused or fails otherwise.
  const download = () =>
    run(async () => {
      // Uses the applied filters and not the draft, so the export follows the last submitted
      // query, whatever has been typed since. URLSearchParams escapes the values. An unused field
      // goes along as an empty parameter, such as requestId=, rather than being left out.
      const path = `/api/admin/console/audit/export?${new URLSearchParams({ ...filters.applied })}`
      const otherwise = '审计导出失败，请检查权限后重试。'
      await downloadFile(path, 'quelmaris-audit.zip', { otherwise })
    }, '网络连接中断，请检查网络后重试。')

  // The click handler sits on the row. The button inside has none of its own: its click bubbles up
  // to the row, and it is there so that the keyboard can open an event too. An action without a
  // label is shown by its raw name, which is also what the drawer shows and what the action
  // filter's placeholder looks like. Until data arrives the total reads '—', so that it isn't
  // taken for zero.
  return (
    <>
      <ConsoleStatus resource={resource} />
      <ErrorLine text={exportError} />
      <ConsoleSurface
        title="审计事件"
        description="追踪谁在什么时间对哪个对象执行了操作；事件只读。"
        actions={
          <>
            <ConsoleRefreshButton resource={resource} />
            <button type="button" className="ui-btn" disabled={isExporting} onClick={download}>
              <Icon of={icons.download} className="is-s" />
              {isExporting ? '正在导出…' : '下载审计日志 ZIP'}
            </button>
          </>
        }
      >
        <p className="admin-zip">
          <b>ZIP</b>
          <span>
            <strong>业务操作审计压缩包</strong>
            按当前筛选条件导出最多 5,000 条脱敏事件，包含请求编号和操作依据。
          </span>
        </p>
        <div className="admin-filter-head">
          <h3>筛选审计事件</h3>
          <span className="ui-num">{data?.total ?? '—'} 条结果</span>
        </div>
        <form className="admin-filter is-audit" onSubmit={filters.submit}>
          {fields.map((field) => (
            <ConsoleFilterField key={field.name} {...field} values={filters.draft} set={filters.setDraft} />
          ))}
          <div className="admin-filter-end">
            <button type="submit" className="ui-btn">
              查询审计日志
            </button>
            <button type="button" className="ui-btn is-plain" onClick={filters.reset}>
              重置
            </button>
          </div>
        </form>
        <ConsoleTable resource={resource} pages={filters.pages} head={head} isLog isOpen={open !== null}>
          {data?.items.map((event) => (
            <tr key={event.id} aria-selected={open === event || undefined} onClick={() => setOpen(event)}>
              <td className="ui-num admin-when">{formatConsoleTime(event.createdAt)}</td>
              <td className="is-main">
                <button type="button" className="admin-link">
                  {AUDIT_ACTION_LABELS[event.action] ?? event.action}
                </button>
              </td>
              <td>
                {actorOf(event)}
                <code>{event.actorId || '系统'}</code>
              </td>
              <td>{event.entityId ? <code>{event.entityId}</code> : '—'}</td>
              <td>
                {event.requestId ? (
                  <code>{event.requestId}</code>
                ) : (
                  <span className="ui-faint">历史记录未提供</span>
                )}
              </td>
              <td>
                <span className="ui-badge" data-tone="good">
                  成功
                </span>
              </td>
            </tr>
          ))}
        </ConsoleTable>
        <p className="ui-small ui-faint">此日志记录已成功提交的业务操作；未提交的失败请求不在此事件表中。</p>
      </ConsoleSurface>
      {open && (
        <Drawer title="审计事件详情" onClose={() => setOpen(null)}>
          <ConsoleFacts
            facts={[
              ['时间', formatConsoleTime(open.createdAt)],
              ['操作', open.action],
              ['操作人', open.actorId],
              ['职责', open.role],
              ['资源', open.entityId],
              ['请求 ID', open.requestId || '历史记录未提供'],
              ['原因', open.reason || '未填写'],
            ]}
          />
        </Drawer>
      )}
    </>
  )
}
