/*
 * Shows the person's own account and display profile, and for students also the timetable panel
 * and their certification applications. The account supplies the school name, email, organization
 * and roles, which are only displayed here; nickname and avatar come from the separate profile
 * entity and can be changed through `profile.save`. Panel and certifications read the same
 * workspace, so this tab hands the panel its table together with the functions that open forms and
 * run actions.
 */
import { Avatar, entitiesOf, ownEntity } from '../../core'
import { choices } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { ownName, roleLabels } from '../frame/words'
import { Button, Press } from '../rows/buttons'
import { EntityRows, Head, Row, Section, Toolbar } from '../rows/rows'
import { ConsoleTimetablePanel } from '../timetable/console-timetable-panel'

export function ProfileTab() {
  const { workspace, groups, openConsoleForm, runConsoleAction } = useConsole()
  const { account, capabilities } = workspace
  const profile = ownEntity(workspace, 'profile')?.data
  // An empty string stands for the default avatar. It is also what the reset button sends.
  const avatar = profile?.avatar ?? ''
  const name = ownName(workspace)
  // Starts from the name now on display, so saving without edits keeps it.
  const change = () =>
    openConsoleForm('修改展示资料', 'profile.save', [
      { key: 'nickname', label: '昵称', value: name },
      { key: 'avatar', label: '头像', type: 'image', optional: true, value: avatar },
    ])

  // The reset sends the stored nickname along with the empty avatar, and so needs an existing
  // profile; without a profile or a picture the button is hidden. The panel takes the first
  // timetable entity, or undefined when there is none, and a missing capability counts as not
  // configured.
  return (
    <>
      <section className="console-self">
        <Avatar name={name} avatar={avatar} personId={account.id} className="is-l" />
        <div className="ui-grow">
          <h2 className="ui-head">{name}</h2>
          <p>学校姓名：{account.name}</p>
          <p>
            {account.email} · {account.organization || '组织未配置'}
          </p>
          <p>{roleLabels(account.roles) || '未授权角色'}</p>
        </div>
        <div className="console-acts">
          <Button onPress={change}>修改昵称和头像</Button>
          {profile && avatar && (
            <Press action="profile.save" input={{ nickname: profile.nickname, avatar: '' }}>
              恢复默认头像
            </Press>
          )}
        </div>
      </section>
      {groups.isStudent && (
        <>
          <ConsoleTimetablePanel
            table={entitiesOf(workspace, 'timetable')[0]}
            configured={capabilities?.timetableRecognition === 'configured'}
            open={openConsoleForm}
            run={runConsoleAction}
          />
          <Certifications />
          <Section title="原体育服务">
            <p className="ui-soft">课程、凭证、审核与学时沿用原体育系统；需接通原服务后验收。</p>
          </Section>
        </>
      )}
    </>
  )
}

function Certifications() {
  const { workspace, openConsoleForm } = useConsole()
  // Keeps only the person's own applications, whatever others the workspace holds.
  const own = entitiesOf(workspace, 'certification').filter(({ ownerId }) => ownerId === workspace.account.id)
  const apply = () =>
    openConsoleForm('申请身份认证', 'certification.apply', [
      { key: 'kind', label: '认证类型', type: 'select', options: choices(['student', 'club', 'official']) },
      { key: 'organization', label: '学院或组织' },
      { key: 'note', label: '申请说明', type: 'textarea' },
    ])
  return (
    <Section title="我的认证">
      <Toolbar>
        <Button onPress={apply}>提交认证申请</Button>
      </Toolbar>
      <EntityRows of={own}>
        {(certification) => {
          // `reviewNote` gets a line only when it has text.
          const { organization, note, reviewNote } = certification.data
          return (
            <Row key={certification.id}>
              <Head of={certification} otherwise={organization} />
              <p>{note}</p>
              {reviewNote && <small>{reviewNote}</small>}
            </Row>
          )
        }}
      </EntityRows>
    </Section>
  )
}
