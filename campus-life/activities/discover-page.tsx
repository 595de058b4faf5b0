/*
 * Renders the discovery page, whose four sections are chosen by the `section` query parameter, so
 * each has an address of its own and works with the browser's history. The chosen panel sits in a
 * refresh region and a route boundary; as the region is keyed by section, another section mounts
 * it anew.
 */
import { Link, useSearchParams } from 'react-router'
import { CampusOrganizations } from '../campus'
import { AlumniDiscovery, CommunityHub, DiscoveryRefreshRegion, useDiscoveryRefresh } from '../community'
import { ReferenceHeader, RouteBoundary, translate, useUiLanguage, useWorkspace } from '../core'
import './discover-page.css'

const sections = [
  ['community', '社区'],
  ['activities', '活动'],
  ['organizations', '组织'],
  ['alumni', '校友'],
] as const

/** What goes on at the campus; so far what its people write. */
export function DiscoverPage() {
  useUiLanguage()
  const [query] = useSearchParams()
  // Checked against the list, so the rest can rely on a known name: `?section=foo` finds no pair,
  // `?.[0]` gives undefined and 'community' is taken, as it is without the parameter.
  const section = sections.find(([name]) => name === query.get('section'))?.[0] ?? 'community'
  return (
    <div className="ref-page">
      <ReferenceHeader title="发现" brand />
      <nav className="ui-tabs discover-tabs" aria-label={translate('发现')}>
        {sections.map(([name, label]) => (
          <Link
            key={name}
            to={`/v2/activities?section=${name}`}
            aria-current={name === section ? 'page' : undefined}
          >
            {translate(label)}
          </Link>
        ))}
      </nav>
      <DiscoveryRefreshRegion key={section}>
        <RouteBoundary>{panelOf(section)}</RouteBoundary>
      </DiscoveryRefreshRegion>
    </div>
  )
}

function panelOf(section: string) {
  if (section === 'community') return <CommunityHub embedded />
  if (section === 'alumni') return <AlumniDiscovery embedded />
  if (section === 'organizations') return <Organizations />
  return <p className="ui-soft ui-page">{translate('这个页面还在准备中。')}</p>
}

/** The clubs come with the workspace. */
function Organizations() {
  useDiscoveryRefresh(useWorkspace().refresh)
  return <CampusOrganizations embedded />
}
