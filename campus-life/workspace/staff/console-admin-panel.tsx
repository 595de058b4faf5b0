/*
 * Draws the upkeep of standing records: notices, knowledge and approved clubs for operators, and
 * duties for super admins. The two groups are tested separately, so somebody who is super admin
 * but does not operate sees the duties alone. The rows take their record as a prop and fetch
 * `openConsoleForm` from the console themselves. Pressing a row's button opens a form made of an
 * action name, fields filled from the record, and a fixed input that carries its id.
 */
import { Suspense } from 'react'
import type { Knowledge } from '../../../contracts/assistant'
import type { Organization } from '../../../contracts/organizations'
import type { WorkspaceEntity, WorkspacePerson } from '../../../contracts/workspace'
import { entitiesOf } from '../../core'
import { NotificationCenter } from '../../messages'
import { reason } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { Button } from '../rows/buttons'
import { Later, Row, Rows, Section } from '../rows/rows'
import { knowledgeFields } from './knowledge-fields'

/** Notices, what the assistant knows, clubs and duties. */
export function ConsoleAdminPanel() {
  const { workspace, groups, loadConsoleWorkspace } = useConsole()
  // Clubs still pending are left out, as `Reviews` lists those for a decision.
  const clubs = entitiesOf(workspace, 'organization').filter(({ data }) => data.status === 'approved')
  // The notification centre has a Suspense boundary of its own, so while it loads its place stays
  // empty and the sections below are drawn all the same.
  return (
    <>
      {groups.operates && (
        <>
          <Suspense fallback={null}>
            <NotificationCenter data={workspace} onRefresh={() => loadConsoleWorkspace(true)} />
          </Suspense>
          <Section title="知识维护">
            <Rows>
              {entitiesOf(workspace, 'knowledge').map((knowledge) => (
                <KnowledgeRow key={knowledge.id} knowledge={knowledge} />
              ))}
            </Rows>
          </Section>
          <Section title="已入驻社团维护">
            <Rows>
              {clubs.map((club) => (
                <ClubRow key={club.id} club={club} />
              ))}
            </Rows>
          </Section>
        </>
      )}
      {groups.isSuper && (
        <Later>
          <Section title="职责授权">
            <p className="ui-soft">
              填写授权依据。邮箱注册和普通认证不自动授予管理职责；体育资格由原系统管理。
            </p>
            <Rows>
              {(workspace.people ?? []).map((person) => (
                <DutyRow key={person.id} person={person} />
              ))}
            </Rows>
          </Section>
        </Later>
      )}
    </>
  )
}

/**
 * Shows an entry with its source and opens it for editing. The fields come from `knowledgeFields`,
 * which the form for new entries uses as well, so a change to them reaches both.
 */
function KnowledgeRow({ knowledge: { id, data } }: { knowledge: WorkspaceEntity<Knowledge> }) {
  const { openConsoleForm } = useConsole()
  // `StaffTools` calls the same action without an id when it adds an entry. The id given here is
  // what sets the two calls apart, so it must not be dropped.
  const edit = () =>
    openConsoleForm(
      '编辑知识',
      'knowledge.save',
      [
        ...knowledgeFields('关键词', data),
        {
          key: 'status',
          label: '公开状态',
          type: 'select',
          value: data.status,
          options: [
            { value: 'published', label: '发布' },
            { value: 'draft', label: '停止公开' },
          ],
        },
      ],
      { id },
    )
  return (
    <Row acts={<Button onPress={edit}>编辑</Button>}>
      <h3>{data.title}</h3>
      <p>{data.body}</p>
      <small>来源：{data.source}</small>
    </Row>
  )
}

/**
 * The name is shown but is not among the fields, so it cannot be changed from here. Visibility is
 * a value of its own beside the status: a club taken down with `hidden` still counts as approved
 * in the filter above.
 */
function ClubRow({ club: { id, data } }: { club: WorkspaceEntity<Organization> }) {
  const { openConsoleForm } = useConsole()
  const { name, description, contact, visibility } = data
  const edit = () =>
    openConsoleForm(
      '维护社团资料',
      'organization.update',
      [
        { key: 'description', label: '社团介绍', type: 'textarea', value: description },
        { key: 'contact', label: '官方联系方式', value: contact },
        {
          key: 'visibility',
          label: '公开状态',
          type: 'select',
          value: visibility,
          options: [
            { value: 'visible', label: '公开' },
            { value: 'hidden', label: '下架' },
          ],
        },
        reason,
      ],
      { id },
    )
  return (
    <Row acts={<Button onPress={edit}>维护</Button>}>
      <h3>{name}</h3>
      {contact && <small>{contact}</small>}
    </Row>
  )
}

/**
 * The defaults matter: `duty` calls `includes` on the roles, which would throw if they were
 * missing, and somebody without a status is sent as `active`.
 */
function DutyRow({ person: { id, name, status = 'active', roles = [] } }: { person: WorkspacePerson }) {
  const { openConsoleForm } = useConsole()
  // Makes one checkbox per role, ticked if the person holds it. For roles of `['teacher']`,
  // `duty('teacher', …)` gives the key `role_teacher` with the value true, and `duty('student',
  // …)` gives `role_student` with false. The type parameter and `as const` keep the exact key in
  // the type instead of widening it to string.
  const duty = <Role extends string>(role: Role, label: string) =>
    ({
      key: `role_${role}` as const,
      label,
      type: 'checkbox',
      optional: true,
      value: roles.includes(role),
    }) as const
  // The status goes along unchanged, the mirror of the accounts form, which asks for the status
  // and passes the roles.
  const edit = () =>
    openConsoleForm(
      '调整业务职责',
      'account.update',
      [
        duty('student', '学生'),
        duty('teacher', '教师'),
        duty('reviewer', '审核员'),
        duty('operator', '运营'),
        duty('superadmin', '超级管理员'),
        reason,
      ],
      { id, status, roles }, // the form puts in what is ticked
    )
  return (
    <Row acts={<Button onPress={edit}>设置职责</Button>}>
      <h3>{name}</h3>
    </Row>
  )
}
