/*
 * Draws the first tab of the console: a greeting with one suggested next step, then the agenda
 * from `consoleAgenda`. Everything is derived from the workspace and the groups that `useConsole`
 * gives, and no state is kept here. Which greeting, link and counters appear depends on the
 * groups, with review and operating work going before teaching, and teaching before the rest.
 */
import { Link } from 'react-router'
import { entitiesOf, Icon, icons, useNow } from '../../core'
import { useConsole } from '../frame/console'
import { formatConsoleTime, ownName } from '../frame/words'
import { SportsProgressCard } from '../sports/sports-progress-card'
import { confirmedTalks, consoleAgenda } from './agenda'
import './home.css'

/**
 * Keyed by the item's `path`, so a new kind of agenda item needs an icon here too.
 */
const agendaIcons = {
  activities: icons.calendar,
  coffee: icons.coffee,
  teams: icons.users,
  alumni: icons.medal,
}

export function HomeTab() {
  const { workspace, groups } = useConsole()
  const { account } = workspace
  const { isStudent, isTeacher, reviews, operates } = groups
  // The agenda is worked out anew at each render, against the time from `useNow`.
  const agenda = consoleAgenda(workspace, useNow())
  const worksHere = reviews || operates
  // The order decides for people in several groups: a teacher who also reviews is led to `admin`,
  // not to `coffee`. Whoever is in none of these groups is led to `activities`.
  const next = worksHere
    ? { says: '查看需要处理的审核与运营事项。', leads: '查看工作台', to: 'admin' }
    : isTeacher
      ? { says: '查看交流预约与日程。', leads: '查看预约', to: 'coffee' }
      : { says: '查看接下来的活动、组队与交流。', leads: '发现活动', to: 'activities' }

  return (
    <>
      <div className="console-home">
        {isStudent && <SportsProgressCard sports={workspace.sports} />}
        <section className="console-hello">
          <p>你好，{isStudent ? ownName(workspace) : account.name}</p>
          <h2>{worksHere ? '待处理工作' : '我的近期安排'}</h2>
          <p>{next.says}</p>
          <Link className="ui-btn is-primary" to={`/workspace/${next.to}`}>
            {next.leads}
          </Link>
        </section>
        {isStudent && !worksHere && <Counters />}
      </div>
      {account.roles.length === 0 && (
        <p className="ui-banner" data-tone="info">
          邮箱账号已建立。学校身份和业务职责须经授权后才能开展校园操作。
        </p>
      )}
      <section className="console-section">
        <h2 className="ui-head">近期安排</h2>
        {agenda.length === 0 && <p className="ui-soft">暂无即将开始的安排。</p>}
        <div className="console-agenda">
          {agenda.map(({ id, title, start, detail, path }) => (
            <Link key={id} to={`/workspace/${path}`}>
              <Icon of={agendaIcons[path]} />
              <b>{title}</b>
              <time className="ui-num" dateTime={start}>
                {formatConsoleTime(start)}
              </time>
              <small>{detail}</small>
            </Link>
          ))}
        </div>
      </section>
    </>
  )
}

/**
 * Takes no time into account, unlike the agenda beside it: a confirmed talk that is long over
 * still counts, so these numbers can be higher than the rows listed.
 */
function Counters() {
  const { workspace } = useConsole()
  const { id } = workspace.account
  // Other people's posts can be in the workspace as well, so the owner is checked along with the
  // status.
  const waiting = entitiesOf(workspace, 'post').filter(
    ({ ownerId, data }) => ownerId === id && data.status === 'pending',
  )
  // Counts each team the account is a member of, whatever its status or visibility, while the
  // agenda asks for open and visible ones.
  const teams = entitiesOf(workspace, 'room').filter(({ data }) => data.isMember)
  return (
    <dl className="console-counts">
      <div>
        <dt>我的交流</dt>
        <dd>{confirmedTalks(workspace).length}</dd>
      </div>
      <div>
        <dt>待审内容</dt>
        <dd>{waiting.length}</dd>
      </div>
      <div>
        <dt>我的队伍</dt>
        <dd>{teams.length}</dd>
      </div>
    </dl>
  )
}
