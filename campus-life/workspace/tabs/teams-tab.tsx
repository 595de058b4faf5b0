/*
 * Lists the teams and lets people start, join, talk in, finish and rate them. A team's row is put
 * together from three kinds of entity: the room itself, and the applications and messages that
 * name it by `roomId`. What a person can do follows from being owner or member and from the room's
 * status, `open` or `finished`. Forms collect text, while one-step decisions are sent directly by
 * Press buttons.
 */
import type { Room } from '../../../contracts/rooms'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { entitiesOf } from '../../core'
import { choices, reason } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { statusLabel } from '../frame/words'
import { Button, Press, Toggle } from '../rows/buttons'
import { EntityRows, Head, Row, Toolbar } from '../rows/rows'

export function TeamsTab() {
  const { workspace, openConsoleForm } = useConsole()
  // `details` and `cover` are not asked for; they go along as empty fixed values.
  const start = () =>
    openConsoleForm(
      '发起队伍',
      'room.create',
      [
        {
          key: 'type',
          label: '队伍类型',
          type: 'select',
          options: choices(['study', 'entertainment', 'carpool']),
        },
        { key: 'title', label: '队伍名称' },
        { key: 'body', label: '说明', type: 'textarea' },
        { key: 'time', label: '约定时间', type: 'datetime-local' },
        { key: 'place', label: '地点' },
        { key: 'capacity', label: '容量（包含队长）', type: 'number' },
      ],
      { details: {}, cover: '' },
    )
  return (
    <>
      <Toolbar>
        <Button primary onPress={start}>
          发起队伍
        </Button>
      </Toolbar>
      <EntityRows of={entitiesOf(workspace, 'room')}>
        {(room) => <Team key={room.id} room={room} />}
      </EntityRows>
    </>
  )
}

/**
 * One team with its actions, its applications and, for members, its messages.
 */
function Team({ room }: { room: WorkspaceEntity<Room> }) {
  const { workspace, openConsoleForm, consolePersonName } = useConsole()
  const { id, ownerId, data } = room
  const { isMember, members, status } = data
  const me = workspace.account.id
  const isOwn = ownerId === me
  const isOpen = status === 'open'
  // Applications and messages are matched to the room by `roomId`; the inner `data` is theirs, not
  // the room's.
  const applications = entitiesOf(workspace, 'roomApplication').filter(({ data }) => data.roomId === id)
  const messages = entitiesOf(workspace, 'message').filter(({ data }) => data.roomId === id)
  // Messages can be read and written only by members and only while the team is open. Once it is
  // finished they disappear from the row, and the review button takes the place of the message
  // button.
  const talks = isMember && isOpen

  const write = () =>
    openConsoleForm('队伍交流', 'message.send', [{ key: 'body', label: '消息', type: 'textarea' }], {
      roomId: id,
    })
  // The choices are the room's members except the person themselves, so nobody is offered a review
  // of their own part. In a team of three, each member sees two names.
  const review = () =>
    openConsoleForm(
      '评价同队成员',
      'room.review',
      [
        {
          key: 'targetId',
          label: '评价对象',
          type: 'select',
          options: members
            .filter((member) => member !== me)
            .map((member) => ({ value: member, label: consolePersonName(member) })),
        },
        { key: 'stars', label: '星级（1–5）', type: 'number' },
        { key: 'comment', label: '评价', type: 'textarea', optional: true },
      ],
      { id },
    )

  // Inside the lists `id`, `ownerId` and `data` belong to the application or message and hide the
  // room's. `room.decide` therefore gets the application's id, while `isOwn` still refers to the
  // room, so only its owner decides, and only on pending applications. Messages are shown in the
  // reverse of their workspace order, and toReversed leaves the filtered array as it was. The list
  // is drawn only if it would have at least one entry.
  return (
    <Row
      acts={
        <>
          {!isMember && (
            <Press action="room.apply" input={{ id }}>
              申请加入
            </Press>
          )}
          <Toggle id={id} kind="save">
            收藏
          </Toggle>
          {isOwn && isOpen && (
            <Press action="room.finish" input={{ id }}>
              结束队伍
            </Press>
          )}
          <Button onPress={() => openConsoleForm('举报队伍', 'report.create', [reason], { id })}>举报</Button>
          {talks && <Button onPress={write}>发送消息</Button>}
          {isMember && status === 'finished' && <Button onPress={review}>队伍互评</Button>}
        </>
      }
      below={
        (applications.length > 0 || (talks && messages.length > 0)) && (
          <ul className="console-below">
            {applications.map(({ id, ownerId, data }) => (
              <li key={id}>
                {consolePersonName(ownerId)} · {statusLabel(data.status)}
                {isOwn && data.status === 'pending' && (
                  <span className="console-acts">
                    <Press action="room.decide" input={{ id, accept: true }}>
                      同意
                    </Press>
                    <Press action="room.decide" input={{ id, accept: false }}>
                      拒绝
                    </Press>
                  </span>
                )}
              </li>
            ))}
            {talks &&
              messages.toReversed().map(({ id, ownerId, data }) => (
                <li key={id}>
                  <b>{consolePersonName(ownerId)}</b>
                  {data.body}
                </li>
              ))}
          </ul>
        )
      }
    >
      <Head of={room} />
      <p>{data.body}</p>
      <small>
        {data.time} · {data.place} · {members.length}/{data.capacity} 人
      </small>
    </Row>
  )
}
