/*
 * Draws one team of the feed as a card and hands every press back to its parent. It keeps no
 * state: whether the team is saved, whether an application is pending and why saving failed all
 * come in as props. The names and pictures of the people are looked up in the workspace, while the
 * facts come from the room itself.
 */
import type { RoomListing } from '../../../contracts/rooms'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import {
  Avatar,
  ErrorLine,
  Icon,
  icons,
  personDisplay,
  ROOM_TYPE_LABELS,
  translate,
  translateTemplate,
} from '../../core'
import { RoomArt } from './room-theme-art'
import { roomFocusLine, roomTime } from './room-words'

interface Props {
  room: RoomListing
  workspace: WorkspaceSnapshot | null
  /**
   * The page passes an empty string while there is no account, which no real member or owner id
   * equals.
   */
  actorId: string
  /**
   * The button shows this value and asks for the opposite through onSave; the card doesn't flip it
   * by itself.
   */
  saved: boolean
  /** Why it couldn't be saved. */
  failure: string
  /** Waits for an answer of the one who started it. */
  pending: boolean
  /**
   * Called from two places, the upper part of the card and the row at its foot.
   */
  onOpen(): void
  onSave(): void
}

/** A team as one leafs through them: what, when, where, and how many are still missing. */
export function RoomFeedCard({ room, workspace, actorId, saved, failure, pending, onOpen, onSave }: Props) {
  const { id, type, title, body, place, capacity, memberCount, owner, members, details } = room
  const host = personDisplay(workspace, owner, '校园同学')
  // Never below zero: 3 of 5 leaves 2, while 6 of 5 would give -1 and is shown as full.
  const left = Math.max(0, capacity - memberCount)
  // A pending application goes before membership, and an empty string leaves the label out.
  const status = pending ? '申请待处理' : members.includes(actorId) ? '已加入' : ''
  // The save button stands beside the opening one and not inside it, as HTML doesn't allow a
  // button within a button. At most three members get a picture, though memberCount tells the full
  // number. The progress value is cut at capacity, so a team of 6 of 5 draws a full bar.
  return (
    <article className="room-card ui-card">
      <button
        type="button"
        className="room-open"
        aria-label={translateTemplate`查看${title}`}
        onClick={onOpen}
      >
        <span className="room-art" data-shared-media={`partner:${id}`}>
          <RoomArt type={type} cover={details.cover} />
        </span>
        <span className="room-text">
          <small className="ui-clip">
            <b>{translate(ROOM_TYPE_LABELS[type])}</b> {roomFocusLine(room)}
          </small>
          <b className="room-title">{title}</b>
          <span className="room-fact">
            <Icon of={icons.clock} size={16} />
            <span className="ui-clip">{roomTime(room)}</span>
          </span>
          <span className="room-fact">
            <Icon of={icons.pin} size={16} />
            <span className="ui-clip">{place || translate('地点待商定')}</span>
          </span>
        </span>
        {body && <span className="room-body">{body}</span>}
      </button>
      <button
        type="button"
        className="ui-icon-btn room-save"
        aria-pressed={saved}
        aria-label={translate(saved ? '取消收藏' : '收藏队伍')}
        onClick={onSave}
      >
        <Icon of={icons.bookmark} filled={saved} size={22} />
      </button>
      <div className="room-people">
        <span className="room-owner">
          <Avatar {...host} personId={owner} className="is-s" />
          <span className="ui-clip">
            {owner === actorId ? translate('我发起的队伍') : `${host.name} ${translate('发起')}`}
          </span>
        </span>
        <span className="room-members" role="group" aria-label={translate('已加入成员')}>
          {members.slice(0, 3).map((member) => (
            <Avatar
              key={member}
              {...personDisplay(workspace, member, '同学')}
              personId={member}
              className="is-s"
            />
          ))}
        </span>
        <span className="room-count">
          <b>
            {memberCount}/{capacity}
          </b>{' '}
          {translate('人')} <em>{left ? translateTemplate`还差 ${left} 人` : translate('队伍已满')}</em>
        </span>
      </div>
      <progress
        className="room-fill"
        max={capacity}
        value={Math.min(memberCount, capacity)}
        aria-label={translate('组队人数进度')}
      />
      <button type="button" className="room-more" onClick={onOpen}>
        <span>{translate('看看这支队伍')}</span>
        {status && <em>{translate(status)}</em>}
        <Icon of={icons.next} size={16} />
      </button>
      <ErrorLine text={failure} />
    </article>
  )
}
