import { useNavigate, useSearchParams } from 'react-router'
import { CommunityHub, CommunityProfileHeader, useCommunitySocial } from '../community'
import { ErrorLine, ReferenceHeader, RouteBoundary, translate, useUiLanguage } from '../core'
import { StudentTimetable } from './timetable'

/** The personal page: the timetable, or what one has written. */
export function TimetablePage() {
  useUiLanguage()
  const [query] = useSearchParams()
  const tab = query.get('tab')
  return (
    <div className="ref-page">
      <ReferenceHeader title={tab === 'timetable' ? '我的课表' : '我的'} brand={tab !== 'timetable'} />
      {tab === 'timetable' && <StudentTimetable embedded />}
      {!tab && <OwnNotes />}
      {tab && tab !== 'timetable' && <p className="ui-soft ui-page">{translate('这个页面还在准备中。')}</p>}
    </div>
  )
}

function OwnNotes() {
  const { data, error } = useCommunitySocial()
  const navigate = useNavigate()
  return (
    <>
      <ErrorLine text={error} />
      {data && (
        <CommunityProfileHeader
          profile={data.profile}
          busy={false}
          onFollow={async () => false}
          onList={(panel) => navigate(`/v2/me?panel=${panel}`)}
        />
      )}
      <RouteBoundary>
        <CommunityHub embedded ownContent />
      </RouteBoundary>
    </>
  )
}
