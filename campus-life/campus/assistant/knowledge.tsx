/*
 * Reads which kinds of campus content the assistant can look up, and shows them in a dialog.
 * useKnowledge holds the status, the error and whether the dialog is open; KnowledgePanel draws
 * what it is handed and keeps nothing. A status gets in through open, which asks the server, or
 * through learn, with which a caller puts in one that it already has.
 */
import { useState } from 'react'
import type { AIKnowledgeStatus } from '../../../contracts/assistant'
import {
  apiRequest,
  ErrorLine,
  Icon,
  icons,
  LoadingText,
  messageOf,
  pathTo,
  TrappedModal,
  translate,
  useUiLanguage,
} from '../../core'
import { endpointMissing } from './talk'

/**
 * A key without an entry here is shown as 校园生活, so a category that the server adds still gets a
 * line.
 */
const AI_KNOWLEDGE_CATEGORIES: Record<string, string> = {
  guide: '办事指南与联系',
  organization: '社团组织',
  activity: '校园活动',
  shop: '校园探店',
  partner: '搭子与组队',
  community: '社区内容',
  course: '课程与课表',
  deadline: '本人待办',
  coffee: '教师与校友交流',
  notification: '本人通知',
  sports: '本人体育资料',
  map: '校园地图',
  navigation: '平台导航',
}

/** What the assistant can look up. What was known stays while it is read again. */
export function useKnowledge() {
  const [status, setStatus] = useState<AIKnowledgeStatus | null>(null)
  const [error, setError] = useState('')
  const [isOpen, setOpen] = useState(false)

  async function open() {
    // Comes before the request, so that the dialog is there to show the loading text or the error.
    setOpen(true)
    setError('')
    try {
      setStatus(await apiRequest(pathTo('POST /api/ai/knowledge'), {}))
    } catch (failure) {
      // endpointMissing has words for a 404 only and gives '' for other failures, which then go to
      // messageOf.
      setError(endpointMissing(failure) || messageOf(failure, '无法读取知识库状态。'))
    }
  }
  // close doesn't cancel a request under way: its result is still kept and shows at the next
  // opening.
  return { status, error, isOpen, open, close: () => setOpen(false), learn: setStatus }
}

export function KnowledgePanel({
  status,
  error,
  onClose,
}: {
  status: AIKnowledgeStatus | null
  error: string
  onClose: () => void
}) {
  useUiLanguage()
  // Drops zeros and counts that aren't numbers: { guide: 3, shop: 0 } leaves guide alone. Without
  // a status the list is empty.
  const offered = Object.entries(status?.categories ?? {}).filter(([, count]) => Number(count) > 0)
  return (
    <TrappedModal title="可查询的校园内容" onClose={onClose}>
      <div className="ui-sheet-body ai-knowledge">
        <ErrorLine text={error} />
        {!status && !error && <LoadingText value="正在查看可用内容…" />}
        {status && (
          <>
            <p>{translate('你可以问我这些校园问题：')}</p>
            <ul>
              {offered.map(([key]) => (
                <li key={key}>
                  <span role="img" aria-label={translate('可查询')}>
                    <Icon of={icons.check} size={18} />
                  </span>
                  {translate(
                    Object.hasOwn(AI_KNOWLEDGE_CATEGORIES, key) ? AI_KNOWLEDGE_CATEGORIES[key] : '校园生活',
                  )}
                </li>
              ))}
            </ul>
            {status.connections?.school !== 'connected' && (
              <p>{translate('连接学校账号后，可以查询最新的课程与待办。')}</p>
            )}
            <p className="ui-soft">
              {translate('我会根据你有权查看的资料回答，并附上可核对的来源。没有查到的信息会直接说明。')}
            </p>
          </>
        )}
      </div>
    </TrappedModal>
  )
}
