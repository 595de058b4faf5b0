/*
 * Gives operators two lists: the school's mails with the activities read from them, and complaints
 * about answers. A mail's card works out from its state which of its three buttons may be pressed,
 * and the buttons open console forms that carry the mail's id. Below the card stands the
 * resolution of the mail, which gets the whole list of mails besides its own and reloads the
 * workspace once it has saved. Feedback has a single step, closing it with a reason.
 */
import { Suspense } from 'react'
import type { SchoolMailRecord } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { MailResolution } from '../../activities'
import { entitiesOf } from '../../core'
import { reason } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { statusLabel } from '../frame/words'
import { Button } from '../rows/buttons'
import { EntityRows, Head, Row, Section } from '../rows/rows'

type Mail = WorkspaceEntity<SchoolMailRecord>

/** What operators look after: the school's mails, and answers that somebody complained about. */
export function Intake() {
  const { workspace, openConsoleForm } = useConsole()
  const mails = entitiesOf(workspace, 'mail')
  return (
    <>
      <Section title="邮件记录">
        <EntityRows of={mails}>
          {(mail) => <ConsoleMailRecordCard key={mail.id} mail={mail} mails={mails} />}
        </EntityRows>
      </Section>
      <Section title="回答反馈">
        <EntityRows of={entitiesOf(workspace, 'feedback')}>
          {(feedback) => (
            <Row
              key={feedback.id}
              acts={
                <Button
                  onPress={() =>
                    openConsoleForm('处理反馈', 'feedback.resolve', [reason], { id: feedback.id })
                  }
                >
                  处理
                </Button>
              }
            >
              <Head of={feedback} otherwise="回答反馈" />
              <p>{feedback.data.reason}</p>
            </Row>
          )}
        </EntityRows>
      </Section>
    </>
  )
}

/**
 * Two levels of data meet here: `data` holds how the mail was resolved and its purpose, while
 * `data.record` holds the source, the status and the fields that were read.
 */
function ConsoleMailRecordCard({ mail, mails }: { mail: Mail; mails: Mail[] }) {
  const { openConsoleForm, loadConsoleWorkspace } = useConsole()
  const { id, data } = mail
  const { source, status, fields } = data.record
  // Any value in `resolvedAs` counts as settled, and that locks the three buttons together.
  const isSettled = Boolean(data.resolvedAs)
  const isShown = status === 'published'
  // A mail may have no extraction, or one without issues. Both end as an empty list, so the length
  // can be read further down without a test.
  const { issues = [] } = data.record.extraction ?? {}

  // `coverName` starts empty and has to be in the input, because it is the place where the form
  // writes the file's name.
  const changeCover = () =>
    openConsoleForm(
      '补充或替换活动封面',
      'mail.cover',
      [{ key: 'cover', label: '活动相关附件', type: 'image' }, reason],
      { id, coverName: '' }, // the form puts in the name of the file
    )
  // The fields start from what was read out of the mail, so an operator corrects values rather
  // than typing them anew. Host and conditions may stay empty; the times are plain text here, not
  // date inputs.
  const correct = () =>
    openConsoleForm(
      '修正邮件活动',
      'mail.correct',
      [
        { key: 'title', label: '标题', value: fields.title },
        { key: 'description', label: '介绍', type: 'textarea', value: fields.description },
        { key: 'startAt', label: '开始时间（北京时间）', value: fields.startAt },
        { key: 'endAt', label: '结束时间（北京时间）', value: fields.endAt },
        { key: 'location', label: '地点', value: fields.location },
        { key: 'host', label: '主办方', optional: true, value: fields.host },
        { key: 'conditions', label: '参与条件', optional: true, value: fields.conditions },
        reason,
      ],
      { id },
    )
  // Asks for the opposite of what is shown: a published mail sends `publish: false`, one with
  // another status sends true.
  const changeDisplay = () =>
    openConsoleForm('变更公开状态', 'mail.visibility', [reason], { id, publish: !isShown })

  // Besides settled mails, a revision cannot be corrected, though its cover can be changed. A
  // pending mail has no visibility to flip yet, so that button waits until the status has moved
  // on.
  return (
    <Row
      acts={
        <>
          <Button disabled={isSettled} onPress={changeCover}>
            维护封面
          </Button>
          <Button disabled={isSettled || data.purpose === 'revision'} onPress={correct}>
            核实修正
          </Button>
          <Button disabled={isSettled || status === 'pending'} onPress={changeDisplay}>
            {isShown ? '下架' : '恢复'}
          </Button>
        </>
      }
      below={
        <Suspense fallback={null}>
          <MailResolution source={mail} mails={mails} onSaved={() => loadConsoleWorkspace()} />
        </Suspense>
      }
    >
      <h3>
        {source.subject} · {statusLabel(status)}
      </h3>
      {issues.length > 0 && <p>{issues.join('；')}</p>}
    </Row>
  )
}
