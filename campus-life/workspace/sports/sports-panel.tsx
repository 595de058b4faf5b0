import { useRef, useState } from 'react'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { useUiLanguage } from '../../core'
import { SportsDashboard } from './sports-dashboard'
import { SportsUnavailableNotice } from './sports-unavailable-notice'

interface Props {
  workspace: WorkspaceSnapshot
  /** Without it nothing can be read again from here. */
  onRefresh?(): Promise<unknown>
  loading?: boolean
  error?: string
  role?: string
  /** A few words in place of empty figures. */
  compactUnavailable?: boolean
}

/** Courses and exercise as the sports platform passes them on. */
export function SportsPanel({
  workspace,
  onRefresh,
  loading = false,
  error = '',
  role = 'student',
  compactUnavailable = false,
}: Props) {
  useUiLanguage()
  const [refreshing, setRefreshing] = useState(false)
  const isRefreshing = useRef(false)
  const { sports, sportsStatus, sportsDashboard } = workspace
  if (!error && sportsStatus === 'not-enrolled') return null

  async function refresh() {
    if (isRefreshing.current) return
    isRefreshing.current = true
    setRefreshing(true)
    try {
      await onRefresh?.()
    } finally {
      isRefreshing.current = false
      setRefreshing(false)
    }
  }

  const isAvailable = !error && sportsStatus === 'available' && sports !== undefined
  const data = isAvailable ? sportsDashboard : undefined
  const isReading = loading || refreshing
  const absent = isAvailable ? '体育课程明细暂未提供。' : '体育数据源暂未接通，当前无法确认课程情况。'
  const notice = isReading && !data ? '正在读取体育数据…' : error || (data ? '' : absent)
  const common = {
    role: sports?.role || role,
    loading: isReading,
    notice,
    onRefresh: onRefresh && (() => void refresh()),
  }
  return compactUnavailable && !data ? (
    <SportsUnavailableNotice {...common} />
  ) : (
    <SportsDashboard {...common} data={data} sourceLabel={data ? '体育平台只读数据' : '体育数据暂不可用'} />
  )
}
