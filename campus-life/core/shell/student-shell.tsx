/*
 * Draws the frame around a student's page: sidebar, top bar, bottom navigation, floating timetable
 * and the dialog that changes the sidebar. Access is worked out first, from the workspace or from
 * pendingAccess, and decides which entries and tools appear. Settings and, for unrestricted
 * accounts, the assistant leave early with a bare main area. The sidebar's choice is read from the
 * preferences entity and saved through live.mutate.
 */
import { type ReactNode, type RefObject, useEffect, useState } from 'react'
import type { HomeAccess } from '../data/home-access'
import { ownEntity } from '../data/own-entity'
import type { LiveWorkspace } from '../data/use-workspace'
import { useUiLanguage } from '../looks/use-device-preferences'
import { BackLink } from '../moving/back-link'
import { usePageLocation, useWantedLocation } from '../moving/navigation-router'
import { accessOf, isAlumniAccount, isBrowseOnlyRoute, isStudyOnlyRoute } from '../people/access'
import { countsAsUnread, countTeamUnread, notificationPreferences } from '../people/conversations'
import { RouteBoundary } from '../start/route-boundary'
import { translate } from '../words/language'
import { StudentBottomNav } from './bottom-nav'
import { CampusSearch } from './campus-search'
import { FloatingTimetable } from './floating-timetable'
import {
  activeBottomEntry,
  COMPACT_ROUTE_HEADINGS,
  DEFAULT_SIDEBAR_IDS,
  SIDEBAR_ITEMS_BY_ID,
  STUDENT_BOTTOM_NAV,
  validSidebarItems,
} from './navigation'
import { preloadOnApproach } from './preload-on-approach'
import { screenOf } from './screens'
import { StudentSidebar } from './student-sidebar'
import { StudentUtilityLinks } from './utility-links'

interface Props {
  live: LiveWorkspace
  pendingAccess?: HomeAccess
  /**
   * Made by the caller and attached to the main element in both layouts.
   */
  main: RefObject<HTMLElement | null>
  reducedMotion: boolean
  children: ReactNode
}

export function StudentShell({ live, pendingAccess, main, reducedMotion, children }: Props) {
  useUiLanguage()
  // Used only to mark the bottom entry; everything else follows the page location.
  const wanted = useWantedLocation()
  const { pathname, search } = usePageLocation()
  const [customizing, setCustomizing] = useState(false)
  const { data } = live
  // Here null stands for a workspace that has not loaded, and {} for a loaded one that lists no
  // capabilities.
  const { restricted } = accessOf(data ? (data.capabilities ?? {}) : null, pendingAccess)
  const chosen = chosenSidebar(live)
  const query = new URLSearchParams(search)

  // Lets code outside this component open the dialog through an event on the window.
  useEffect(() => {
    const open = () => setCustomizing(true)
    window.addEventListener('quelmaris:open-sidebar-settings', open)
    return () => window.removeEventListener('quelmaris:open-sidebar-settings', open)
  }, [])

  const SidebarCustomizer = screenOf('SidebarCustomizer')
  // The screen is undefined until it has been offered, and then no dialog is drawn.
  const customizer = customizing && SidebarCustomizer && (
    <RouteBoundary>
      <SidebarCustomizer
        initial={chosen}
        busy={live.busy}
        error={translate(live.error)}
        onSave={(items: string[]) => live.mutate('preferences.sidebarnav', { items })}
        onClose={() => setCustomizing(false)}
      />
    </RouteBoundary>
  )

  const interactions = ['reactions', 'followers', 'comments']
  // For '/v2/messages?group=comments' the shell draws neither its top bar nor the timetable. A
  // non-empty interaction wins over group.
  const ownHeader =
    pathname === '/v2/messages' && interactions.includes(query.get('interaction') || query.get('group') || '')
  // Stays falsy until the workspace is there, so the timetable does not appear before the kind of
  // account is known.
  const studies = data && !restricted && !isAlumniAccount(data.capabilities)
  const timetable = studies && !ownHeader && <FloatingTimetable pathname={pathname} />

  // The assistant takes the whole page, but not the words that stand there before somebody is certified.
  if (pathname === '/v2/settings' || (pathname === '/v2/ai' && !restricted)) {
    // The leading space keeps it apart from the class name before it.
    const route = pathname === '/v2/settings' ? ' settings-route' : ''
    return (
      <div className={`v2-app v2-app-student${route}`} data-campus-route={pathname}>
        <main ref={main} className="v2-main">
          {children}
        </main>
        {timetable}
        {customizer}
      </div>
    )
  }

  const visible = chosen.filter((id) => {
    // An item's path may carry a query, and the access rules take both halves:
    // '/v2/me?tab=timetable' splits into '/v2/me' and 'tab=timetable'.
    const [path = '', itemSearch = ''] = SIDEBAR_ITEMS_BY_ID[id]!.path.split('?')
    // Restricted accounts keep only what they may browse; the next line takes study pages from
    // alumni. Saved choices stay as they are, since only the drawn list is filtered.
    if (restricted && !isBrowseOnlyRoute(path, itemSearch)) return false
    return !(isAlumniAccount(data?.capabilities) && isStudyOnlyRoute(path, itemSearch))
  })
  // The same list goes to the navigation and to activeBottomEntry, so the index fits the entries
  // drawn.
  const entries = restricted
    ? STUDENT_BOTTOM_NAV.filter(({ path }) => path !== '/v2/messages')
    : STUDENT_BOTTOM_NAV
  // Undefined for an address without a compact heading, which leaves out both the heading and its
  // data attribute.
  const heading = COMPACT_ROUTE_HEADINGS[pathname]

  return (
    <div
      className="v2-app v2-app-student ui-shell has-side"
      data-campus-route={pathname}
      data-campus-tab={query.get('tab') ?? ''}
      data-compact-header={heading ? 'true' : undefined}
      {...preloadOnApproach}
    >
      <StudentSidebar
        items={visible}
        unread={unreadOf(live)}
        state={data ? 'ready' : live.error ? 'failed' : 'connecting'}
        onCustomize={() => setCustomizing(true)}
      />
      <div>
        {!ownHeader && (
          <header className="v2-topbar">
            {heading && <CompactHeading title={heading} />}
            {pathname !== '/v2' && (
              <>
                <StudentUtilityLinks hideConversations={restricted || pathname === '/v2/messages'} />
                {!restricted && <CampusSearch />}
              </>
            )}
          </header>
        )}
        <main ref={main} className="v2-main">
          {children}
        </main>
      </div>
      <StudentBottomNav
        items={entries}
        activeIndex={activeBottomEntry(entries, wanted.pathname, wanted.search)}
        reducedMotion={reducedMotion}
      />
      {timetable}
      {customizer}
    </div>
  )
}

function CompactHeading({ title }: { title: string }) {
  return (
    <div className="v2-compact-heading">
      <BackLink />
      <h1>{translate(title)}</h1>
    </div>
  )
}

/**
 * The default list steps in only when validSidebarItems gives null or undefined.
 */
const chosenSidebar = ({ data }: LiveWorkspace) =>
  validSidebarItems(ownEntity(data, 'preferences')?.data.sidebarItems) ?? DEFAULT_SIDEBAR_IDS

/**
 * Gives 0 before the workspace loads or when message notifications are switched off. Otherwise
 * team messages and notices are added: 2 and 3 show as 5.
 */
function unreadOf({ data }: LiveWorkspace) {
  if (!data || !notificationPreferences(data).messages) return 0
  const notices = (data.notifications ?? []).filter((notice) => countsAsUnread(data, notice))
  return countTeamUnread(data) + notices.length
}
