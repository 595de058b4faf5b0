/*
 * Lays out the campus start page: a photo that leads to the map, today's courses, the assistant
 * and links to other parts of the app. One workspace result and one clock value are read at the
 * top and passed down, so the courses and the assistant work with the same moment. Until the
 * workspace has data, the search is absent and the assistant gets no account id. The entries and
 * rows further down are fixed and don't depend on that data.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import {
  CAMPUS_LAKE_PHOTO,
  CAMPUS_LAKE_SIZES,
  CAMPUS_LAKE_SRCSET,
  CampusSearch,
  dayWords,
  Icon,
  icons,
  isAlumniAccount,
  LiveFeedback,
  newId,
  ReferenceHeader,
  rememberScrollForSports,
  shanghaiDateKey,
  translate,
  useNow,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { AskAssistant } from './ask-assistant'
import { TodayCourses } from './today-courses'
import '../campus.css'
import './hub.css'

/**
 * The key is also part of the picture's file name, so a new entry needs its own files in both
 * widths. photo is the alternative text of the picture, not a path. The texts are written in
 * Chinese and go through translate() when they are drawn.
 */
const CAMPUS_EXPLORE_ENTRIES = [
  {
    key: 'partners',
    title: '找搭子',
    description: '一起学习，一起出发',
    route: '/v2/partners',
    photo: '学校2026年报道中结伴户外出行的同学',
    caption: '结伴出发 · 校园生活',
  },
  {
    key: 'clubs',
    title: '社团组织',
    description: '发现兴趣相投的人',
    route: '/v2/organizations',
    photo: '2026年校园开放日的古琴演奏现场',
    caption: '开放日 · 古琴演奏',
  },
  {
    key: 'coffee',
    title: 'Coffee Chat',
    description: '和老师聊一聊，交换新的想法',
    route: '/v2/coffee',
    photo: '学校2026年报道中的师生面对面交流',
    caption: '师生之间 · 面对面交流',
  },
  {
    key: 'shops',
    title: '校园探店',
    description: '收藏身边的好去处',
    route: '/v2/shops',
    photo: '2026年教师节活动中的校园咖啡馆内景',
    caption: '教师节 · 岸边咖啡',
  },
]

/** The student's day on campus, and the ways on from it. */
export function CampusLifePage() {
  // Used here for the order of the day line: weekday before date in English, date before weekday
  // otherwise.
  const language = useUiLanguage()
  const live = useWorkspace(30_000)
  const now = useNow()
  const { date, weekday } = dayWords(now)
  // newId is passed, not called, so React runs it for the first render only. The id then outlasts
  // each refresh of the data, and a new mount of the page begins another conversation.
  const [conversationId] = useState(newId)
  const { data } = live

  // The courses are left out for alumni accounts. Before the workspace is read, isAlumniAccount is
  // asked with undefined, so its answer for that case decides whether they appear at first.
  return (
    <div className="ref-page">
      <ReferenceHeader title="校园" brand actions={data !== null && <CampusSearch />} />
      <div className="campus-page">
        <LiveFeedback live={live} />
        <div className="campus-day">
          <Link className="campus-window" to="/v2/campus/explore" aria-label={translate('在地图里探索校园')}>
            <img
              src={CAMPUS_LAKE_PHOTO.url}
              srcSet={CAMPUS_LAKE_SRCSET}
              sizes={CAMPUS_LAKE_SIZES}
              width={CAMPUS_LAKE_PHOTO.width}
              height={CAMPUS_LAKE_PHOTO.height}
              alt={translate('蓝天下的校园建筑与湖面')}
              fetchPriority="high"
            />
            <span className="ui-glass">
              <Icon of={icons.map} size={18} />
              {translate('探索校园地图')}
              <Icon of={icons.next} size={16} />
            </span>
          </Link>
          <div className="campus-hello">
            <p>
              <span>{translate('你的校园日常')}</span>
              <time dateTime={shanghaiDateKey(now)}>
                {language === 'en' ? `${weekday} ${date}` : `${date} ${weekday}`}
              </time>
            </p>
            <h2>{translate('今天，也有值得期待的事。')}</h2>
          </div>
          {!isAlumniAccount(data?.capabilities) && <TodayCourses live={live} now={now} />}
          <AskAssistant accountId={data?.account.id} conversationId={conversationId} now={now} />
        </div>
        <section>
          <p className="campus-eyebrow" lang="en">
            CAMPUS LIFE
          </p>
          <div className="campus-heading">
            <h2>{translate('探索校园')}</h2>
            <Link to="/v2/activities">{translate('发现更多')}</Link>
          </div>
          <div className="campus-entries">
            {CAMPUS_EXPLORE_ENTRIES.map((entry) => (
              <ExploreEntry key={entry.key} entry={entry} />
            ))}
          </div>
        </section>
        <CampusWays />
      </div>
    </div>
  )
}

/**
 * One tile of the grid, with the picture's caption laid in the same span as the picture. Loading
 * is lazy here, unlike the lake photo at the top, which is fetched with high priority.
 */
function ExploreEntry({ entry }: { entry: (typeof CAMPUS_EXPLORE_ENTRIES)[number] }) {
  const { key, title, description, route, photo, caption } = entry
  // For the key 'coffee' and a width of 640 this gives /campus-life/coffee-2026-640.webp. The
  // smaller file is also the plain src for a browser that doesn't read srcSet.
  const file = (width: number) => `/campus-life/${key}-2026-${width}.webp`
  return (
    <Link className="campus-entry" to={route}>
      <span>
        <img
          src={file(640)}
          srcSet={`${file(640)} 640w, ${file(1280)} 1280w`}
          sizes="(max-width:760px) calc((100vw - 46px) / 2), (max-width:1200px) 42vw, 500px"
          width={1280}
          height={960}
          alt={translate(photo)}
          loading="lazy"
        />
        <i className="ui-clip">{translate(caption)}</i>
      </span>
      <b>{translate(title)}</b>
      <small>{translate(description)}</small>
    </Link>
  )
}

/**
 * The sports row is written out because it needs a click handler and a second label, for which Way
 * has no props. Link runs that handler before it navigates, so the scroll position is noted while
 * this page is still in place.
 */
function CampusWays() {
  return (
    <section className="campus-ways ui-list">
      <Link className="ui-row" to="/v2/sports" onClick={() => rememberScrollForSports('/v2/campus')}>
        <span className="mark">
          <Icon of={icons.run} />
        </span>
        <span className="ui-grow">
          <span>
            {translate('运动')}
            <i lang="en">KOLU SPORTS</i>
          </span>
          <span>{translate('查看体育课程、运动进度与记录')}</span>
        </span>
        <Icon of={icons.next} size={16} />
      </Link>
      <Way to="/v2/campus/faculty" icon={icons.cap} title="探索导师" hint="研究方向 · 官方资料 · 学术成果" />
      <Way
        to="/v2/campus?service=directory"
        icon={icons.desk}
        title="校园办事"
        hint="办事指南 · 常用服务 · 校园联系"
      />
    </section>
  )
}

/**
 * A plain row of the list. Title and hint are handed over in Chinese and translated here, so
 * callers shouldn't translate them first.
 */
function Way({ to, icon, title, hint }: { to: string; icon: string; title: string; hint: string }) {
  return (
    <Link className="ui-row" to={to}>
      <span className="mark">
        <Icon of={icon} />
      </span>
      <span className="ui-grow">
        <span>{translate(title)}</span>
        <span>{translate(hint)}</span>
      </span>
      <Icon of={icons.next} size={16} />
    </Link>
  )
}
