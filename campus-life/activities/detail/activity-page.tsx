/*
 * Serves the activity routes: an id in the path opens that activity, and no id shows the discover
 * body. The detail looks its record up in the workspace data and hands it to the sheet. If there
 * is no such record, a fallback tells an error, an absent activity and a running load apart, and
 * draws itself as a sheet over the page behind or as a page of its own.
 */
import { useMemo } from 'react'
import { useLocation, useParams } from 'react-router'
import { NoteDetailSheet } from '../../community'
import {
  EmptyState,
  ErrorLine,
  icons,
  LoadingText,
  lazyComponent,
  PageHeader,
  RouteBoundary,
  readLiveActivities,
  translate,
  useBackTarget,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { useActivityViewBeacon } from '../files/view-beacon'
import { ActivitySheet } from './activity-sheet'
import './detail.css'

const DiscoverBody = lazyComponent(async () => (await import('../featured/discover-body')).DiscoverBody)

export function ActivityPage() {
  const { id } = useParams()
  if (id) return <ActivityDetail id={id} />
  return (
    <RouteBoundary>
      <DiscoverBody />
    </RouteBoundary>
  )
}

function ActivityDetail({ id }: { id: string }) {
  useUiLanguage()
  const live = useWorkspace()
  const { data, error } = live
  const accountId = data?.account.id ?? ''
  const { back, background } = useBackTarget('/v2/activities?section=activities')
  const records = useMemo(() => readLiveActivities(data), [data])
  // A record that isn't published is found only by its owner; for others it ends as unavailable.
  const item = records.find(
    (one) => one.id === id && (one.local.status === 'published' || one.local.ownerId === accountId),
  )
  // A hook can't be skipped, so an activity that is absent or unpublished passes an empty id
  // instead.
  useActivityViewBeacon(item?.local.status === 'published' ? id : '', accountId)

  // A record wins over an error, which the sheet then shows among its actions.
  if (item) return <ActivitySheet item={item} live={live} onClose={back} />
  return <Unavailable error={error} isRead={!!data} isOver={!!background} onClose={back} />
}

/** Over another page it covers that page: whoever followed a link has to see that something happened. */
function Unavailable({
  error,
  isRead,
  isOver,
  onClose,
}: {
  error: string
  isRead: boolean
  isOver: boolean
  onClose(): void
}) {
  const { state } = useLocation()
  // Navigation state can have any shape, so it is used as the way back only if it is a string.
  const from = (state as { from?: unknown } | null)?.from
  // An error comes first. The empty state needs data that has been read, or a slow load would look
  // like a withdrawn activity.
  const content = error ? (
    <ErrorLine text={error} />
  ) : isRead ? (
    <EmptyState
      icon={icons.calendar}
      title="活动已停止公开或暂不可用"
      description="请返回查看其他校园活动。"
    />
  ) : (
    <p role="status">
      <LoadingText value={translate('正在读取活动…')} />
    </p>
  )
  if (isOver) {
    return (
      <NoteDetailSheet
        title={translate('活动详情')}
        identity={<span className="ui-grow" />}
        onClose={onClose}
      >
        {content}
      </NoteDetailSheet>
    )
  }
  return (
    <div className="ui-page">
      <PageHeader
        back={typeof from === 'string' ? from : '/v2/activities'}
        backLabel="返回活动"
        eyebrow="ACTIVITY"
        title="活动详情"
      />
      {content}
    </div>
  )
}
