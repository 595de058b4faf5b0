/*
 * Shows one team in full in a detail sheet and offers what the person can do with it. RoomSheet
 * draws the facts and the members; RoomAction goes from the closest tie to the loosest, owner,
 * member, then anybody else, and returns at the first that fits. Applying goes through
 * live.mutate, and a refusal is reported to the parent so that it can read the teams again.
 */
import { Link } from 'react-router'
import { isRoomStarted, type RoomListing } from '../../../contracts/rooms'
import { NoteDetailSheet } from '../../community'
import {
  Avatar,
  Icon,
  icons,
  type LiveWorkspace,
  NewErrorLine,
  personDisplay,
  ROOM_TYPE_LABELS,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import { RoomArt } from './room-theme-art'

interface Props {
  room: RoomListing
  live: LiveWorkspace
  /**
   * Handed in by the page, so the sheet closes recruiting at the same moment as the list drops the
   * team.
   */
  now: number
  pending: boolean
  /** The team isn't what it was when it was read. */
  onRefused(): void
  onClose(): void
}

/** One team, whole, and the one thing that can be done with it now. */
export function RoomSheet({ room, live, now, pending, onRefused, onClose }: Props) {
  useUiLanguage()
  const { id, type, title, body, time, place, capacity, memberCount, owner, members, details } = room
  const host = personDisplay(live.data, owner, '校园同学')
  return (
    <NoteDetailSheet
      className="room-sheet"
      transitionKey={`partner:${id}`}
      title={title}
      identity={
        <span className="room-owner">
          <Avatar {...host} personId={owner} />
          {translateTemplate`${translate(ROOM_TYPE_LABELS[type])} · ${host.name} 发起`}
        </span>
      }
      media={
        <div className="room-art">
          <RoomArt type={type} cover={details.cover} />
        </div>
      }
      actions={<RoomAction room={room} live={live} now={now} pending={pending} onRefused={onRefused} />}
      onClose={onClose}
    >
      <p className="ui-read">{body}</p>
      <ul className="room-facts">
        <li>
          <Icon of={icons.clock} size={20} />
          {time}
        </li>
        <li>
          <Icon of={icons.pin} size={20} />
          {place}
        </li>
        <li>
          <Icon of={icons.group} size={20} />
          {memberCount} / {capacity} {translate('人')}
        </li>
      </ul>
      <h3 className="ui-head">{translate('已加入成员')}</h3>
      <MemberChips members={members} live={live} />
      <NewErrorLine live={live} />
    </NoteDetailSheet>
  )
}

/**
 * Each member's id is the key of the row, so the list must not hold anybody twice.
 */
export const MemberChips = ({ members, live }: { members: string[]; live: LiveWorkspace }) => (
  <ul className="room-chips">
    {members.map((member) => {
      const person = personDisplay(live.data, member, '同学')
      return (
        <li key={member}>
          <Avatar {...person} personId={member} className="is-s" /> {person.name}
        </li>
      )
    })}
  </ul>
)

function RoomAction({ room, live, now, pending, onRefused }: Omit<Props, 'onClose'>) {
  const me = live.data?.account.id ?? ''
  const { id, owner, members, memberCount, capacity, details } = room
  // Asked before membership, because an owner who is also listed as a member should get to the
  // applications and not to the messages.
  if (owner === me) {
    return (
      <Link className="ui-btn is-primary is-wide" to="/v2/partners/teams">
        {translate('管理申请')}
      </Link>
    )
  }
  if (members.includes(me)) {
    return (
      <Link className="ui-btn is-primary is-wide" to={`/v2/messages?conversation=${encodeURIComponent(id)}`}>
        {translate('进入队伍消息')}
      </Link>
    )
  }
  // The first reason wins: a full team with one's own pending application says that it is pending,
  // and once it has started, that goes before both. An empty string means that one can apply.
  const closed = isRoomStarted(details, now)
    ? '已开始，停止招募'
    : pending
      ? '申请待处理'
      : memberCount >= capacity
        ? '队伍已满'
        : ''
  if (closed) {
    return (
      <p className="room-closed" role="status">
        {translate(closed)}
      </p>
    )
  }
  // The button is locked while a mutation runs. When mutate gives back something falsy, onRefused
  // is called; after success nothing more is done here.
  return (
    <button
      type="button"
      className="ui-btn is-primary is-wide"
      disabled={live.busy}
      onClick={async () => (await live.mutate('room.apply', { id })) || onRefused()}
    >
      {translate('申请加入')}
    </button>
  )
}
