/*
 * Answers the campus address according to its service parameter: some values redirect to another
 * page, 'teaching' shows the timetable, and the rest get the page of services. That page adapts to
 * the account's capabilities, which choose the tiles and decide whether previews and the service
 * grid appear. The previews read clubs and teams from the workspace and link each one to its own
 * search or item.
 */
import { Link, Navigate, useSearchParams } from 'react-router'
import { PROMO_EDITORIAL_PHOTOS } from '../../../contracts/editorial-photos'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import {
  EVENING_CAMPUS_PHOTO,
  Icon,
  icons,
  lazyComponent,
  PageHeader,
  RouteBoundary,
  translate,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { categoryIcon } from '../clubs/organization-icons'
import { campusTiles, isBrowsing } from './campus-tiles'
import { CampusAssistantBanner, CampusServiceGrid } from './service-grid'
import '../campus.css'
import './services.css'

/**
 * The module has this component as a named export, so it is picked out after the import. It is
 * needed for the 'teaching' view alone.
 */
const StudentTimetable = lazyComponent(async () => (await import('../../home')).StudentTimetable)

/**
 * Services that have a page of their own, by the value of the parameter.
 */
const elsewhere: Record<string, string> = {
  coffee: '/v2/coffee',
  academic: '/v2/community?board=学习', // stays Chinese: the board's own name
  alumni: '/v2/alumni',
  organizations: '/v2/organizations',
}

/**
 * The fields of an entity's data have no certain type. Anything but a string becomes '', which
 * lets the || fallbacks below take over.
 */
const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** What a `service` of the campus means; one that nobody knows shows them all. */
export function V2Campus() {
  useUiLanguage()
  // A missing parameter becomes '' and so ends at the page of services, as does a value like
  // 'directory' that neither case below knows.
  const service = useSearchParams()[0].get('service') ?? ''
  // hasOwn keeps a value such as 'constructor' from matching an inherited key. With replace, Back
  // doesn't return to this address only to be sent on again.
  if (Object.hasOwn(elsewhere, service)) return <Navigate to={elsewhere[service]!} replace />
  if (service !== 'teaching') return <CampusServices />
  return (
    <div className="campus-page is-services is-teaching">
      <PageHeader eyebrow="MY CLASSES" title="我的课表" description="查看、导入和核对本人的课程安排。" />
      <RouteBoundary>
        <StudentTimetable />
      </RouteBoundary>
    </div>
  )
}

function CampusServices() {
  // Undefined until the workspace is read, so campusTiles and isBrowsing both have to cope with
  // that.
  const capabilities = useWorkspace().data?.capabilities
  // When this holds, the tiles and the map link remain, while the previews and the service section
  // are left out.
  const browsing = isBrowsing(capabilities)
  // The picture must exist and have at least one webp size, as the ! here and after at(-1) assert.
  // The last size serves as the plain src, and srcSet offers them all.
  const guide = PROMO_EDITORIAL_PHOTOS.aerial!

  return (
    <div className="campus-page is-services">
      <PageHeader eyebrow="CAMPUS LIFE" title="校园" description="让每一种兴趣，都找到归属。" />
      <p className="campus-photo">
        <img src={EVENING_CAMPUS_PHOTO} alt="" />
        <small>{translate('校园 · 社群 · 连接')}</small>
        <b>{translate('让相遇从这里开始。')}</b>
      </p>
      <nav className="campus-tiles" aria-label={translate('校园')}>
        {campusTiles(capabilities).map(({ title, copy, path, icon }) => (
          <Link key={path} to={path}>
            <Icon of={icon} size={22} />
            <span>
              <b>
                {translate(title)}
                <Icon of={icons.next} size={14} />
              </b>
              <small>{translate(copy)}</small>
            </span>
          </Link>
        ))}
      </nav>
      {!browsing && <CampusHubPreviews />}
      <Link className="campus-photo is-guide" to="/v2/campus/explore">
        <img
          src={guide.webp.at(-1)!.url}
          srcSet={guide.webp.map(({ url, width }) => `${url} ${width}w`).join(', ')}
          sizes="(max-width: 760px) 100vw, 1056px"
          width={guide.width}
          height={guide.height}
          alt=""
          loading="lazy"
        />
        <small>{translate('校园地图')}</small>
        <b>{translate('探索校园')}</b>
        <small>{translate('查看楼栋与附近活动')}</small>
        <span>
          {translate('打开地图')}
          <Icon of={icons.next} size={16} />
        </span>
      </Link>
      {!browsing && (
        <section>
          <div className="campus-heading">
            <h2>
              {translate('校园服务')}
              <small>{translate('常用功能')}</small>
            </h2>
          </div>
          <CampusServiceGrid />
          <CampusAssistantBanner />
        </section>
      )}
    </div>
  )
}

/** A few clubs and open teams, when there are any. */
function CampusHubPreviews() {
  const entities = useWorkspace().data?.entities ?? []
  // Filters before it cuts, so hidden or unapproved entries don't use up places: with five
  // approved and visible clubs, the first three in workspace order are shown.
  const first = (count: number, kind: string, status: string) =>
    entities
      .filter((one) => one.kind === kind && one.data.status === status && one.data.visibility === 'visible')
      .slice(0, count)
  const organizations = first(3, 'organization', 'approved')
  const rooms = first(2, 'room', 'open')

  // A section without entries is left out together with its heading. Clubs are linked by a search
  // for their name, encoded because a name may hold '&' or spaces.
  return (
    <div className="campus-near">
      {organizations.length > 0 && (
        <section>
          <Heading title="发现组织" more="/v2/organizations" />
          <div className="campus-clubs">
            {organizations.map(({ id, data }) => (
              <Link key={id} to={`/v2/organizations?q=${encodeURIComponent(text(data.name))}`}>
                <i>
                  <Icon of={categoryIcon(text(data.category))} size={26} />
                </i>
                <b className="ui-clip">{text(data.name) || translate('校园组织')}</b>
                <small>{text(data.category) || translate('社团组织')}</small>
              </Link>
            ))}
          </div>
        </section>
      )}
      {rooms.length > 0 && (
        <section>
          <Heading title="找搭子" more="/v2/partners" />
          {rooms.map((room) => (
            <Room key={room.id} room={room} />
          ))}
        </section>
      )}
    </div>
  )
}

/**
 * An open team, linked by its id where a club is linked by name. Place and time have words for a
 * missing value; a missing title stays blank.
 */
function Room({ room: { id, data } }: { room: WorkspaceEntity }) {
  return (
    <Link className="campus-team" to={`/v2/partners?item=${encodeURIComponent(id)}`}>
      <span>
        <b>{text(data.title)}</b>
        <small className="bits">
          <span>{text(data.place) || translate('地点待商定')}</span>
          <span>{text(data.time) || translate('时间待商定')}</span>
        </small>
      </span>
      <i>{translate('一起出发')}</i>
      <Icon of={icons.next} size={16} />
    </Link>
  )
}

/**
 * Takes the title in Chinese and translates it here; more is the address of the full list.
 */
const Heading = ({ title, more }: { title: string; more: string }) => (
  <div className="campus-heading">
    <h2>{translate(title)}</h2>
    <Link to={more}>{translate('更多')}</Link>
  </div>
)
