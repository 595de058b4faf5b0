/*
 * Picks the view for the personal address from its `tab` query. Without one the profile page
 * shows; most other values go under a shared header with a way back, and whatever has no view here
 * falls to `V2Me`, which reads the same query again.
 */
import { useSearchParams } from 'react-router'
import { lazyComponent, ReferenceHeader, RouteBoundary, useUiLanguage } from '../../core'
import { StudentTimetable } from '../timetable'
import { OwnProfilePage } from './own-profile-page'
import './own.css'

const StudentArrangements = lazyComponent(
  async () => (await import('./agenda/arrangements')).StudentArrangements,
)
const StudentProfile = lazyComponent(async () => (await import('./profile-editor')).StudentProfile)
const V2Me = lazyComponent(async () => (await import('./tabs')).V2Me)

/**
 * A tab without an entry here gets the general title.
 */
const titles: Record<string, string> = {
  events: '我的安排',
  timetable: '我的课表',
  teams: '我的组队',
  saved: '我的收藏',
  network: '校园关系',
  verification: '社团成员认证',
}

/** The student's own place: the profile with what belongs to it, and the pages behind it. */
export function ReferenceMe() {
  useUiLanguage()
  const [query] = useSearchParams()
  const tab = query.get('tab') ?? 'overview'
  if (tab === 'overview') return <OwnProfilePage />
  // These go without the shared header: the editor draws its own, and `V2Me` answers notifications
  // with a redirect.
  if (tab === 'profile' || tab === 'notifications') {
    return <RouteBoundary>{tab === 'profile' ? <StudentProfile /> : <V2Me embedded />}</RouteBoundary>
  }
  // `key={tab}` mounts the boundary anew for each tab, so nothing it holds from one tab carries
  // over to the next.
  return (
    <div className="ref-page">
      <ReferenceHeader title={titles[tab] ?? '我的'} back="/v2/me" />
      <RouteBoundary key={tab}>
        {tab === 'events' && <StudentArrangements />}
        {tab === 'timetable' && <StudentTimetable embedded />}
        {tab !== 'events' && tab !== 'timetable' && <V2Me embedded />}
      </RouteBoundary>
    </div>
  )
}
