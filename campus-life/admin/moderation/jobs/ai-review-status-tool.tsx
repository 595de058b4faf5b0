// stays Chinese: as the tools
import { Link } from 'react-router'
import type { GovernanceJobPage } from '../../../../contracts/moderation'
import { ErrorLine, pathTo } from '../../../core'
import { useStaffRead } from '../../use-staff-read'
import { deviceTime, RefreshButton } from '../pieces'
import './jobs.css'

/**
 * The service state comes along with a page of jobs: the query asks for running ones, but only the
 * page's runtime is used here, not its items. Nothing in the path depends on props or state, so it
 * is built once and stays the same string for each render.
 */
const path = pathTo('GET /api/admin/community/jobs', { query: { status: 'running' } })

/** Whether new words are reviewed before they appear, and by which rules. */
export function AIReviewStatusTool() {
  const { data, error, isReading, refresh } = useStaffRead<GovernanceJobPage>(path, { polls: true })
  // Missing until a page has been read, so each use below has to allow for that: the model line
  // and the rules are left out, and statusOf has words of its own for it.
  const runtime = data?.runtime
  return (
    <section aria-label="DeepSeek内容审核">
      <div className="mod-status">
        <p role="status">
          <b>{statusOf(runtime)}</b>
        </p>
        <RefreshButton busy={isReading} onPress={refresh}>
          {isReading ? '读取中…' : '刷新服务状态'}
        </RefreshButton>
      </div>
      <ErrorLine text={error} />
      {runtime && (
        <p className="ui-small ui-soft">
          {`模型：${runtime.model} · 规则：${runtime.policyVersion}`}
          <br />
          {`核对时间：${deviceTime(runtime.checkedAt)}`}
        </p>
      )}
      <p className="mod-prose">
        新帖子、编辑稿和评论通过审核后公开。明确违规的内容阻止发布；争议、证据不足和服务异常交人工处理。图片与视频由人工核对。
      </p>
      <p className="mod-ways">
        <Link to="?tool=jobs">查看模型任务与证据</Link>
        {' · '}
        <Link to="?tool=cases">处理待审案件</Link>
        {' · '}
        <Link to="?tool=appeals">复核作者申诉</Link>
      </p>
      <h3 className="ui-title">社区发布规则</h3>
      {runtime?.rules.map(({ code, label, definition, exclusions }) => (
        <details key={code} className="ui-more">
          <summary>{label}</summary>
          <p className="mod-prose">{definition}</p>
          <p className="ui-small ui-soft">{`正常表达：${exclusions.join('；')}`}</p>
        </details>
      ))}
    </section>
  )
}

/**
 * The order of the cases matters. No runtime means nothing is known yet, and that is not reported
 * as switched off. Then ready decides alone; enabled is looked at only to say why it is not ready:
 * enabled true with ready false reads as a configuration that is not in place.
 */
function statusOf(runtime: GovernanceJobPage['runtime']) {
  if (!runtime) return '正在读取审核服务状态…'
  if (runtime.ready) return 'DeepSeek发布前审核已启用'
  return runtime.enabled ? 'DeepSeek配置未就绪，内容保持待审' : 'DeepSeek自动审核未启用，内容保持待审'
}
