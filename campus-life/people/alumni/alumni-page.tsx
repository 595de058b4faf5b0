/*
 * Picks the alumni view to draw from the address and gives the views one shared workspace and one
 * way to send commands. The query string decides the view and the person, so links and the back
 * button move between them without extra state. Commands run from a view through act to the
 * workspace, and a success text comes back as the banner above the views. Only that text and the
 * people search are kept in the page itself.
 */
import { useEffect, useState } from 'react'
import { Link, useLocation, useSearchParams } from 'react-router'
import type { CampusCommand, CommandInput } from '../../../contracts/campus-commands'
import { AlumniDiscovery } from '../../community'
import {
  alumniState,
  Banner,
  ErrorLine,
  type LiveWorkspace,
  LoadingText,
  NewErrorLine,
  PageHeader,
  translate,
  useNow,
  useOutcome,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { AlumniBookings } from './alumni-bookings'
import { AlumniManage } from './alumni-manage'
import { AlumniPeople, EVERYBODY } from './alumni-people'
import { AlumniPerson } from './alumni-person'
import { ShareExperienceForm } from './share-experience-form'
import '../tabbed-page.css'
import './alumni.css'

/** Sends a command of the page, and says `done` once it is. */
export type Act = <Action extends CampusCommand>(
  action: Action,
  input: CommandInput<Action>,
  done?: string,
  requestId?: string,
) => Promise<boolean>

/**
 * What the page hands to its views: the workspace it reads itself, and the act built on top of it,
 * so that their success texts end up in its banner.
 */
export interface AlumniViewProps {
  live: LiveWorkspace
  act: Act
}

/** Alumni tell what came after, and take time for who asks. */
export function AlumniPage() {
  useUiLanguage()
  useNow(30_000)
  const live = useWorkspace(10_000)
  const [query] = useSearchParams()
  const { search } = useLocation()
  const [message, setMessage] = useOutcome(live.busy)
  // Kept here because the people list is unmounted when a person or another tab is opened; held
  // inside the list, the search would be lost on the way back.
  const [searchedPeople, setSearchedPeople] = useState(EVERYBODY)
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was said belongs to the view that is left
  useEffect(() => setMessage(''), [search])

  if (!live.data) {
    return (
      <section className="ui-page is-wide alumni-page">
        {live.error ? (
          <ErrorLine text={live.error} />
        ) : (
          <p role="status">
            <LoadingText value={translate('正在读取校友信息…')} />
          </p>
        )}
      </section>
    )
  }

  // The text is set only on success, and a command sent without one clears the earlier text. The
  // boolean is passed on so that forms can keep their input after a failure.
  const act: Act = async (action, input, done = '', requestId) => {
    const isDone = await live.mutate(action, input, requestId)
    if (isDone) setMessage(done)
    return isDone
  }

  const { profiles } = alumniState(live.data)
  // The own profile may have any status, but only an approved one makes the account an alumnus.
  // With a pending one, the manage view gets no profile and shows the certification alone.
  const own = profiles.find(({ owner }) => owner === live.data?.account.id)
  const isAlumnus = own?.status === 'approved'
  const view = query.get('view') ?? 'discover'
  // Only approved profiles can be opened. An id that is unknown or still pending gives undefined,
  // and the page then behaves as if no person had been asked for.
  const person = profiles.find(({ id, status }) => id === query.get('person') && status === 'approved')
  const isDetail = view === 'discover' && person !== undefined
  // Each entry holds a label, a query and whether it is current. An open person moves the mark
  // from the first tab to the second, although the view is still "discover".
  const tabs = [
    ['经验发现', '', (view === 'discover' || view === 'stories') && !person],
    ['寻找校友', '?view=people', view === 'people' || person !== undefined],
    ['我的交流', '?view=bookings', view === 'bookings'],
  ] as const

  // The keys reset local state on purpose: another person gets fresh detail and story components,
  // and a change of the query string gets a fresh error line.
  return (
    <section
      className="ui-page is-wide people-tabbed alumni-page"
      data-detail-navigation={isDetail ? '' : undefined}
    >
      <PageHeader
        back="/v2"
        backLabel="返回首页"
        eyebrow="ALUMNI CONNECTIONS"
        title="校友同行"
        description="向走过这段路的人请教，让校园里的连接延续。"
        action={
          view !== 'manage' && (
            <Link className="ui-btn is-small" to="/v2/alumni?view=manage">
              {translate(isAlumnus ? '我的校友资料' : '校友认证')}
            </Link>
          )
        }
      />
      <nav className="ui-tabs" aria-label={translate('校友板块')}>
        {tabs.map(([label, address, isHere]) => (
          <Link key={label} to={`/v2/alumni${address}`} aria-current={isHere ? 'page' : undefined}>
            {translate(label)}
          </Link>
        ))}
      </nav>
      <NewErrorLine key={search} live={live} />
      <Banner text={message} tone="good" />
      {view === 'people' && !person && (
        <AlumniPeople live={live} act={act} search={searchedPeople} onSearch={setSearchedPeople} />
      )}
      {isDetail && <AlumniPerson key={`person ${person.id}`} profile={person} live={live} act={act} />}
      {(view === 'discover' || view === 'stories' || person) && (
        <AlumniDiscovery key={`stories ${person?.id}`} personId={person?.id} />
      )}
      {(view === 'discover' || view === 'stories' || person) && isAlumnus && (
        <ShareExperienceForm act={act} busy={live.busy} />
      )}
      {view === 'bookings' && <AlumniBookings live={live} act={act} />}
      {view === 'manage' && <AlumniManage live={live} act={act} profile={isAlumnus ? own : undefined} />}
    </section>
  )
}
