/*
 * Gathers what reviewers decide on: certifications and pending clubs, alumni, posts and comments,
 * reports, and rooms. Lists are taken from the workspace on each render, and decisions leave
 * through a review pair or a console form. Posts and comments are joined once in `Reviews` and
 * used twice, as rows to moderate and as the place where a report finds its target. Decisions on
 * content and reports carry the version of the record that was on screen.
 */
import type { AlumniProfile } from '../../../contracts/alumni'
import type { Report } from '../../../contracts/community'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { entitiesOf } from '../../core'
import { choices, reason } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { statusLabel } from '../frame/words'
import { Button, ReviewPair } from '../rows/buttons'
import { EntityRows, Head, Later, Row, Rows, Section } from '../rows/rows'

/**
 * Posts and comments differ, but moderating needs no more than a body and a status, so this narrow
 * shape lets one row component serve both.
 */
type Content = WorkspaceEntity<{ body: string; status: string }>

/**
 * The keys have to match the values of `studentNumberSource`. A value missing here would leave the
 * brackets after the student number empty.
 */
const numberSources = { enrollment: '入班填写，待学校名单核对', 'verified-email': '历史邮箱前缀，待重新核对' }

/** What reviewers decide: who somebody is, what may be read, and what was reported. */
export function Reviews() {
  const { workspace, openConsoleForm } = useConsole()
  // Certifications are listed whatever their status, but clubs just while they are pending;
  // approved ones are looked after in `ConsoleAdminPanel`.
  const waiting = entitiesOf(workspace, 'organization').filter(({ data }) => data.status === 'pending')
  const contents: Content[] = [...entitiesOf(workspace, 'post'), ...entitiesOf(workspace, 'comment')]
  // One form serves the four decisions, so the member's id is optional: it has a meaning for
  // `remove` and none for the others.
  const moderate = (id: string) =>
    openConsoleForm(
      '处理队伍',
      'room.moderate',
      [
        {
          key: 'decision',
          label: '处理方式',
          type: 'select',
          options: choices(['hide', 'restore', 'finish', 'remove']),
        },
        { key: 'memberId', label: '移除成员的账号标识', optional: true },
        reason,
      ],
      { id },
    )

  return (
    <>
      <Section title="认证与入驻">
        <EntityRows of={[...entitiesOf(workspace, 'certification'), ...waiting]}>
          {(application) => {
            const { id, data } = application
            // Certifications and clubs share this list, and the presence of `description` tells
            // them apart, for the type checker too. It also picks the review action, so giving
            // certifications a field of that name would send them to `organization.review`.
            const isClub = 'description' in data
            return (
              <Row
                key={id}
                acts={<ReviewPair id={id} action={isClub ? 'organization.review' : 'certification.review'} />}
              >
                <Head of={application} otherwise={isClub ? '' : data.organization} />
                <p>{isClub ? data.description : data.note}</p>
              </Row>
            )
          }}
        </EntityRows>
      </Section>
      <Section title="校友认证">
        <Rows>
          {workspace.alumni?.profiles.map((profile) => (
            <AlumnusRow key={profile.id} profile={profile} />
          ))}
        </Rows>
      </Section>
      <Later>
        <Section title="内容审核">
          <EntityRows of={contents}>
            {(content) => <ContentRow key={content.id} content={content} />}
          </EntityRows>
        </Section>
        <Section title="举报处理">
          <EntityRows of={entitiesOf(workspace, 'report')}>
            {(report) => <ReportRow key={report.id} report={report} contents={contents} />}
          </EntityRows>
        </Section>
        <Section title="队伍异常处置">
          <EntityRows of={entitiesOf(workspace, 'room')}>
            {(room) => (
              <Row key={room.id} acts={<Button onPress={() => moderate(room.id)}>处置</Button>}>
                <Head of={room} />
              </Row>
            )}
          </EntityRows>
        </Section>
      </Later>
    </>
  )
}

/**
 * The student number is shown with where it came from, since a reviewer has to check it. An
 * application without a number gets a fallback text, and one without a recorded source is marked
 * as filled in by the applicant.
 */
function AlumnusRow({ profile }: { profile: AlumniProfile }) {
  const { id, name, status, major, graduationYear, studentNumber, studentNumberSource, evidence } = profile
  return (
    <Row acts={<ReviewPair id={id} action="alumni.review" title="驳回或撤销校友认证" />}>
      <h3>
        {name} · {statusLabel(status)}
      </h3>
      <small>
        {major} · {graduationYear}
      </small>
      <small>
        学号：{studentNumber || '旧申请未提供'}（
        {studentNumberSource ? numberSources[studentNumberSource] : '申请人填写，待核对'}）
      </small>
      {evidence && <p>{evidence}</p>}
    </Row>
  )
}

function ContentRow({ content }: { content: Content }) {
  const { openConsoleForm } = useConsole()
  const { id, kind, version: expectedVersion, data } = content
  // Publishing something that is pending is the normal course, so its reason may be left out. For
  // content with another status, such as hidden, the reason keeps its own setting. The spread
  // makes a copy, so the shared `reason` field is not altered.
  const show = () =>
    openConsoleForm('公开内容', 'content.review', [{ ...reason, optional: data.status === 'pending' }], {
      id,
      status: 'visible',
      expectedVersion,
    })
  // Hiding uses the same action as showing, with another status, and takes the reason field as it
  // is.
  const hide = () =>
    openConsoleForm('隐藏内容', 'content.review', [reason], { id, status: 'hidden', expectedVersion })
  return (
    <Row
      acts={
        <>
          <Button onPress={show}>公开 / 恢复</Button>
          <Button onPress={hide}>隐藏</Button>
        </>
      }
    >
      <Head of={content} otherwise={kind === 'comment' ? '评论' : ''} />
      <p>{data.body}</p>
    </Row>
  )
}

/**
 * Needs the contents as well as the report, because a decision names two versions: that of the
 * report and that of what was reported.
 */
function ReportRow({ report, contents }: { report: WorkspaceEntity<Report>; contents: Content[] }) {
  const { openConsoleForm } = useConsole()
  const { id, version: expectedVersion, data } = report
  // Takes the verdict and returns the handler, so calling it while rendering opens nothing. The
  // target is looked up when the button is pressed.
  const decide = (upheld: boolean) => () => {
    const target = contents.find((content) => content.id === data.targetId)
    // The content's present version comes first, the one noted in the report second. If the report
    // noted 3 and the post is now at 5, 5 is sent; if the post is not in the list, 3 is.
    const expectedTargetVersion = target?.version ?? data.targetVersion
    openConsoleForm('处理举报', 'report.decide', [reason], {
      id,
      upheld,
      expectedVersion,
      expectedTargetVersion,
    })
  }
  return (
    <Row
      acts={
        <>
          <Button onPress={decide(true)}>举报成立</Button>
          <Button onPress={decide(false)}>驳回举报</Button>
        </>
      }
    >
      <Head of={report} otherwise="举报" />
      <p>{data.reason}</p>
    </Row>
  )
}
