/*
 * Draws the discovery page: a row of section buttons and the panel of the section named in the
 * address. A button changes nothing but the query; the next render reads it and picks the panel.
 * The panel stands in a refresh region, where it registers what a refresh has to do.
 */
import { useNavigate, useSearchParams } from 'react-router'
import { CampusOrganizations } from '../../campus'
import { AlumniDiscovery, CommunityHub, DiscoveryRefreshRegion, useDiscoveryRefresh } from '../../community'
import {
  Icon,
  icons,
  ReferenceHeader,
  RouteBoundary,
  translate,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { ActivityDiscoverySection } from './activity-section'
import './hub.css'

// stays Chinese: both languages stand here
const SECTIONS = [
  { key: 'community', zh: '校园社区', en: 'Community', icon: icons.home },
  { key: 'activities', zh: '活动', en: 'Activities', icon: icons.calendar },
  { key: 'organizations', zh: '社团组织', en: 'Clubs', icon: icons.building },
  { key: 'alumni', zh: '校友交流', en: 'Alumni', icon: icons.chat },
] as const

/**
 * Kept outside the component so that each panel is the same component type in every render; a
 * function made while rendering would mount its panel anew each time.
 */
const panels = {
  community: () => <CommunityHub embedded />,
  activities: ActivityDiscoverySection,
  organizations: Organizations,
  alumni: () => <AlumniDiscovery embedded />,
}

/** What goes on at the campus, and what its people write. */
export function DiscoveryHub() {
  const language = useUiLanguage()
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const asked = query.get('section')
  // A missing or unknown section gives the community, so the lookup in panels can't fail.
  const section = SECTIONS.find(({ key }) => key === asked)?.key ?? 'community'
  const Panel = panels[section]
  // The region has the section as its key, so a change of section mounts region, boundary and
  // panel afresh. The buttons replace the whole query, and the filters of the section left behind
  // go with it.
  return (
    <div className="ref-page discovery-hub">
      <ReferenceHeader title="发现" brand search={false} hideConversations />
      <nav className="ui-tabs discovery-sections" aria-label={translate('发现分类')}>
        {SECTIONS.map(({ key, icon, ...label }) => (
          <button
            key={key}
            type="button"
            aria-pressed={key === section}
            onClick={() => navigate({ search: key === 'community' ? '' : `section=${key}` })}
          >
            <Icon of={icon} size={20} />
            <span>{label[language]}</span>
          </button>
        ))}
      </nav>
      <DiscoveryRefreshRegion key={section}>
        <RouteBoundary>
          <Panel />
        </RouteBoundary>
      </DiscoveryRefreshRegion>
    </div>
  )
}

/** The clubs come with the workspace. */
function Organizations() {
  useDiscoveryRefresh(useWorkspace().refresh)
  return <CampusOrganizations embedded />
}
