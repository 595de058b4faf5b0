/*
 * Picks the content of the personal page from the tab in the address. Timetable, network and plans
 * each have a tab; without one the student's own notes appear, and an unknown tab gets a short
 * notice. The parts fetch their own data through hooks, so only the open one asks for it.
 */
import { useNavigate, useSearchParams } from 'react-router'
import { CommunityHub, CommunityProfileHeader, useCommunitySocial } from '../community'
import {
  AgendaPreview,
  ErrorLine,
  ReferenceHeader,
  RouteBoundary,
  translate,
  useLocalState,
  useUiLanguage,
  useWorkspace,
} from '../core'
import { RelationshipNetworkPanel, StudentCoffeeChanges } from '../people'
import { StudentTimetable } from './timetable'

/**
 * These keys are also the list of known tabs: a new tab needs a title here, or the notice for
 * unknown ones appears with it.
 */
const titles: Record<string, string> = { timetable: '我的课表', network: '校园关系', events: '我的安排' }

/** The personal page: the timetable, or what one has written. */
export function TimetablePage() {
  useUiLanguage()
  const [query] = useSearchParams()
  // Null without a tab and empty for "?tab="; both lead to the notes.
  const tab = query.get('tab')
  return (
    <div className="ref-page">
      <ReferenceHeader title={titles[tab ?? ''] ?? '我的'} brand={!titles[tab ?? '']} />
      {tab === 'timetable' && <StudentTimetable embedded />}
      {tab === 'network' && <OwnNetwork />}
      {tab === 'events' && <OwnPlans />}
      {!tab && <OwnNotes />}
      {tab && !titles[tab] && <p className="ui-soft ui-page">{translate('这个页面还在准备中。')}</p>}
    </div>
  )
}

function OwnNotes() {
  // The profile header waits for this data, but the hub below is drawn at once and stays even if
  // the profile fails.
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

function OwnPlans() {
  // Only the agenda needs the workspace; the coffee changes are shown without waiting for it.
  const { data } = useWorkspace()
  return (
    <section className="ui-page">
      <RouteBoundary>
        <StudentCoffeeChanges />
      </RouteBoundary>
      {data && <AgendaPreview data={data} calendar />}
    </section>
  )
}

function OwnNetwork() {
  const { state } = useLocalState()
  // The panel is drawn even before the workspace has arrived, so it must cope with missing data.
  const { data, error } = useWorkspace()
  return (
    <>
      <ErrorLine text={error} />
      <RelationshipNetworkPanel state={state} workspace={data} />
    </>
  )
}
