/*
 * Lays out the discover page: search, filters, section tabs, hot list and the content of the one
 * open section. The state from `useDiscover` drives it: the section selects the words, the filter
 * controls and the body below, and the single search text is handed to whichever section is open.
 * One community backend is created here and shared by the hot list and the community section. In
 * managing mode the hero, the tabs and the featured strip disappear, and club members get a button
 * that opens the creation dialog.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import { CampusOrganizations } from '../../campus'
import { useCommunityBackend } from '../../community'
import {
  CAMPUS_SERVICES_PHOTO,
  ErrorLine,
  EVENING_CAMPUS_PHOTO,
  HOME_BACKGROUND_PHOTO,
  Icon,
  icons,
  LoadingText,
  RouteBoundary,
  SearchBox,
  translate,
  translateTemplate,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { AllActivities } from './all-activities'
import { AlumniStories } from './alumni-stories'
import { CreateActivityDialog } from './create-activity-dialog'
import { DiscoverCommunitySection } from './discover-community-section'
import { DiscoverFilters, filterCount } from './discover-filters'
import { DiscoverHotList } from './discover-hot-list'
import { FeaturedStrip } from './featured-strip'
import {
  type DiscoverSection,
  isClubMember,
  SECTIONS,
  useDiscover,
  useDiscoverActivities,
} from './use-discover'
import './discover-body.css'

/**
 * Every section needs a full set of these. `tab` goes through translate wherever it is shown,
 * while the title, description and search placeholder are rendered as written.
 */
interface SectionWords {
  tab: string
  photo: string
  title: string
  description: string
  search: string
}

// stays Chinese: the words belong to the photographs; the tabs have their English elsewhere
const words: Record<DiscoverSection, SectionWords> = {
  activities: {
    tab: '活动',
    photo: HOME_BACKGROUND_PHOTO,
    title: '在活动中，遇见新的可能。',
    description: '走进讲座、比赛和校园活动，找到下一次值得参与的相遇。',
    search: '搜索活动、地点或主办方',
  },
  organizations: {
    tab: '社团组织',
    photo: CAMPUS_SERVICES_PHOTO,
    title: '和有共同兴趣的人一起出发。',
    description: '发现社团组织，了解他们正在做的事，加入喜欢的校园生活。',
    search: '搜索组织、类别或关键词',
  },
  community: {
    tab: '校园社区',
    photo: HOME_BACKGROUND_PHOTO,
    title: '听见校园里的真实声音。',
    description: '阅读同学们的故事与提问，分享此刻的想法。',
    search: '搜索帖子',
  },
  alumni: {
    tab: '校友',
    photo: EVENING_CAMPUS_PHOTO,
    title: '从这里，走向更远的地方。',
    description: '看看校友的经历，让未来的方向更清晰。',
    search: '搜索校友、专业或经历',
  },
}

/** Everything that goes on at the campus on one page: no address leads here yet. */
export function DiscoverBody() {
  useUiLanguage()
  const live = useWorkspace()
  const discover = useDiscover()
  const { section, filter, managing, filtering } = discover
  // Besides the lists for the activities section, the result carries the `categories` and `hosts`
  // that DiscoverFilters offers, which is why the whole object is spread into both components.
  const activities = useDiscoverActivities(live.data, filter)
  const [creating, setCreating] = useState(false)
  // Kept here rather than in the dialog, because the dialog unmounts when `creating` turns false.
  // Someone who cancels and comes back finds the building still chosen; a successful creation
  // calls the setter without a name and empties it.
  const [building, setBuilding] = useState<string>()
  const inCommunity = section === 'community'
  // The hook runs whatever section is open, since hooks may not be conditional and the hot list
  // needs the backend too. Outside the community section it gets neutral values, so a search typed
  // for alumni, say, does not become a post query.
  const community = useCommunityBackend({
    board: inCommunity ? discover.board : '全部',
    query: inCommunity ? filter.query : '',
    sort: inCommunity ? discover.order : 'recommended',
  })
  const { tab, photo, title, description, search } = words[section]
  // Shown as a badge on the filter button, and only above zero, so that active filters stay
  // noticeable while the panel is closed.
  const active = filterCount(discover)

  // The loading line appears only while there is neither data nor an error, so it never stands
  // beside the error line. The hero numbers sections from their position in SECTIONS: index 0
  // reads "DISCOVER / 01", and the fixed leading zero suits up to nine sections. Reordering
  // SECTIONS therefore changes both the tabs and these numbers.
  return (
    <div className="ui-page is-wide discover-body">
      <header className="discover-heading">
        <p className="ui-small ui-soft">DISCOVER / CAMPUS</p>
        <h1 className="ui-title">{translate(managing ? '活动管理' : '发现')}</h1>
        {managing ? (
          <Link className="ui-way" to="/v2/activities">
            {translate('返回发现')}
          </Link>
        ) : (
          <p className="ui-soft">{translate('活动与校园故事，从这里开始。')}</p>
        )}
      </header>

      <div className="discover-tools">
        {managing && isClubMember(live.data) && (
          <button type="button" className="ui-btn is-primary" onClick={() => setCreating(true)}>
            <Icon of={icons.plus} size={18} />
            {translate('发起校园活动')}
          </button>
        )}
        <SearchBox
          text={filter.query}
          value={filter.query}
          placeholder={search}
          aria-label={search}
          clearLabel={translate('清除搜索')}
          onChange={(event) => discover.change({ query: event.target.value })}
          onClear={() => discover.change({ query: '' })}
        />
        <button
          type="button"
          className="ui-btn"
          aria-expanded={filtering}
          aria-controls="v2-discover-filter-popover"
          onClick={() => discover.setFiltering(!filtering)}
        >
          <Icon of={icons.filter} size={18} />
          {translate('筛选')}
          {active > 0 && <span className="ui-badge">{active}</span>}
        </button>
      </div>
      {filtering && (
        <fieldset
          className="ui-card discover-filters"
          id="v2-discover-filter-popover"
          aria-label={translateTemplate`${translate(tab)}筛选条件`}
        >
          <DiscoverFilters discover={discover} data={live.data} {...activities} />
        </fieldset>
      )}

      <ErrorLine text={live.error} />
      {!live.data && !live.error && (
        <p role="status">
          <LoadingText value={translate('正在读取活动…')} />
        </p>
      )}

      {!managing && (
        <>
          <section className="discover-hero" style={{ backgroundImage: `url(${photo})` }}>
            <p>{`DISCOVER / 0${SECTIONS.indexOf(section) + 1}`}</p>
            <h2>{title}</h2>
            <p>{description}</p>
          </section>
          <nav className="ui-tabs" aria-label={translate('发现分类')}>
            {SECTIONS.map((name) => (
              <button
                key={name}
                type="button"
                aria-current={name === section ? 'page' : undefined}
                onClick={() => discover.open(name)}
              >
                {translate(words[name].tab)}
              </button>
            ))}
          </nav>
        </>
      )}

      <DiscoverHotList community={community} />
      {section === 'activities' && (
        <>
          {!managing && activities.featured.length > 0 && <FeaturedStrip activities={activities.featured} />}
          <AllActivities live={live} discover={discover} {...activities} />
        </>
      )}
      {section === 'organizations' && (
        <RouteBoundary>
          <CampusOrganizations
            embedded
            externalQuery={filter.query}
            externalCategory={discover.organization}
          />
        </RouteBoundary>
      )}
      {inCommunity && <DiscoverCommunitySection community={community} />}
      {section === 'alumni' && <AlumniStories data={live.data} query={filter.query} year={discover.year} />}

      {creating && (
        <CreateActivityDialog
          live={live}
          building={building}
          onBuilding={setBuilding}
          onClose={() => setCreating(false)}
        />
      )}
    </div>
  )
}
