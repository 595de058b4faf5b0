/*
 * Draws the start page of the settings: a card for the person, then links to the sections.
 * Students get titled groups, staff one short list. A link sets only the section in the query, and
 * the settings page answers by showing that section. Each Entry asks the context whether its
 * section is open to this account, so the lists below can name sections without checking.
 */
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { Avatar, Icon, icons, translate } from '../../core'
import { PREFERENCE_SECTIONS, SECTION_ICONS, sectionTitle } from './sections'
import { useSettings } from './view'

/** One line that leads to a section; what lies there is said to students only. */
function Entry({ section, copy }: { section: string; copy: string }) {
  const { role, opens } = useSettings()
  const isStudent = role === 'student'
  // A restricted account simply does not see the line.
  if (!opens(section)) return null
  return (
    <Link className="settings-entry" to={`?section=${section}`}>
      <Icon of={SECTION_ICONS[section]!} />
      <span className="settings-entry-copy">
        <strong>{translate(sectionTitle(section, isStudent)!)}</strong>
        {isStudent && <small>{translate(copy)}</small>}
      </span>
      <Icon of={icons.next} className="is-s" />
    </Link>
  )
}

/**
 * The id ties the heading to the section as its accessible name, so it must be unique on the page.
 */
function Group({ id, title, children }: { id: string; title: string; children: ReactNode }) {
  return (
    <section className="settings-group" aria-labelledby={id}>
      <h3 id={id}>{translate(title)}</h3>
      <div className="settings-list">{children}</div>
    </section>
  )
}

export function Overview({ hasSchool }: { hasSchool: boolean }) {
  const { role, account, profile, isAlumni, opens } = useSettings()
  const isStudent = role === 'student'
  // Where the card leads. A student whose profile is closed goes to the account section instead;
  // teachers leave the settings for a profile page of their own.
  const own = {
    student: `?section=${opens('profile') ? 'profile' : 'account'}`,
    teacher: '/v2/teacher/profile',
    admin: '?section=account',
  }
  // An empty nickname falls through to the account's name. With neither, the card shows the words
  // for personal profile, while the avatar gets the empty name.
  const name = profile.nickname || account?.name || ''

  // Shared by both layouts, so language and appearance stay the same two lines for everybody.
  const general = (
    <>
      <Entry section="language" copy="中文 / English" />
      <Entry section="appearance" copy="主题、文字大小" />
    </>
  )
  return (
    <>
      <Link className="settings-me" to={own[role]}>
        <Avatar name={name} avatar={profile.avatar} personId={account?.id} className="is-l" />
        <span className="ui-grow">
          <b className="ui-head">{name || translate('个人资料')}</b>
          {isStudent && opens('profile') && <small>{translate('头像、对外昵称与个人简介')}</small>}
        </span>
        <Icon of={icons.next} className="is-s" />
      </Link>
      {isStudent ? (
        <>
          <Group id="settings-preferences" title="偏好设置">
            {Object.entries(PREFERENCE_SECTIONS).map(([key, { copy }]) => (
              <Entry key={key} section={key} copy={copy} />
            ))}
          </Group>
          <Group id="settings-general" title="通用">
            {general}
            <Entry section="campus" copy={isAlumni ? '轮播与校园功能入口' : '每日课程、轮播与课表入口'} />
          </Group>
          <Group id="settings-app" title="应用与数据">
            {hasSchool && <Entry section="school" copy="同步课程、DDL与MIS课表" />}
            <Entry section="account" copy="账号信息、密码与登录" />
          </Group>
          <Group id="settings-guide" title="使用说明">
            <Entry section="feedback" copy="提交问题并查看管理端回复" />
            <Entry section="policy" copy="了解数据如何使用" />
            <Entry section="help" copy="查看常见问题" />
            <Entry section="about" copy="版本与平台说明" />
          </Group>
          <p className="settings-foot">{translate('澜汀舍 · 连接校园生活')}</p>
        </>
      ) : (
        <section className="settings-group" aria-label={translate('通用设置')}>
          <div className="settings-list">
            {general}
            <Entry section="account" copy="" />
            <Entry section="policy" copy="" />
            <Entry section="about" copy="" />
          </div>
        </section>
      )}
    </>
  )
}
