/*
 * Shows one room in a drawer: its facts and members, the applications that wait for its owner, and
 * the rating once it is finished. All of it is derived anew on each render from the room and the
 * `teams` reader, and the component holds no state of its own. The viewer's part in the room and
 * the room's status decide which sections and buttons appear. Accepting or declining goes straight
 * to the workspace as a command, while finishing and reviewing are only reported to the parent,
 * which owns those dialogs.
 */
import { Link } from 'react-router'
import {
  Avatar,
  Drawer,
  type LiveWorkspace,
  NewErrorLine,
  personDisplay,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import type { RoomEntity, Teams } from './read-teams'
import { MemberChips } from './room-sheet'

/**
 * `onFinish` and `onReview` change nothing by themselves here: the teams page answers them by
 * closing the drawer and opening its own dialog for the same room.
 */
interface Props {
  room: RoomEntity
  teams: Teams
  live: LiveWorkspace
  onClose(): void
  onFinish(): void
  onReview(): void
}

/**
 * The drawer also works for a viewer who is neither owner nor member: then the eyebrow and the
 * footer are `false`, and the facts and members remain.
 */
export function TeamDrawer({ room, teams, live, onClose, onFinish, onReview }: Props) {
  useUiLanguage()
  const { title, body, time, place, members, capacity, status, isMember } = room.data
  const isOwner = teams.isOwner(room)
  // Either relation is enough for the footer and the eyebrow; the eyebrow then asks for the owner
  // first, so somebody who is both reads as the owner.
  const isOwn = isOwner || isMember
  const isOpen = status === 'open'
  // Applicants are asked for only when the viewer can decide on them: as owner, while the room is
  // open. Otherwise the list is empty, and the whole section below disappears with it.
  const applicants = isOwner && isOpen ? teams.applicants(room) : []
  // The people this viewer has still to review. The list decides whether the review button shows,
  // and its length tells the rating how many are left.
  const targets = teams.toReview(room)
  // The outer condition keeps the footer `false` when there is no button to offer, as in a
  // finished room with nobody left to review. A fragment counts as content even when all its parts
  // are false, so without this test the drawer would receive an empty footer. Within it, finishing
  // is for the owner of an open room, messages are for owner and members of an open room, and
  // reviewing needs at least one target.
  const actions = isOwn && (isOpen || targets.length > 0) && (
    <>
      {isOpen && isOwner && (
        <button type="button" className="ui-btn" onClick={onFinish}>
          {translate('结束组队')}
        </button>
      )}
      {isOpen && (
        <Link
          className="ui-btn is-primary ui-grow"
          to={`/v2/messages?conversation=${encodeURIComponent(room.id)}`}
        >
          {translate('查看队伍消息')}
        </Link>
      )}
      {targets.length > 0 && (
        <button type="button" className="ui-btn is-primary ui-grow" onClick={onReview}>
          {translate('评价搭子')}
        </button>
      )}
    </>
  )
  // The eyebrow and the footer may be `false` rather than text or elements, so `Drawer` has to
  // accept that. The error line stands inside the drawer because a failed decision is made here
  // and leaves the drawer open.
  return (
    <Drawer
      title={title}
      eyebrow={isOwn && translate(isOwner ? '我发起的队伍' : '我加入的队伍')}
      foot={actions}
      onClose={onClose}
    >
      <div className="team-words">
        <p>{body}</p>
        <p className="ui-soft">
          {time}
          <br />
          {place}
          <br />
          {members.length}/{capacity} {translate('人')}
        </p>
        <h3 className="ui-head">{translate('队伍成员')}</h3>
        <MemberChips members={members} live={live} />
        {applicants.length > 0 && (
          <section>
            <div className="ui-section-head">
              <h3 className="ui-head">{translate('待处理申请')}</h3>
              <span className="ui-small ui-soft">{translateTemplate`${applicants.length} 人等待回复`}</span>
            </div>
            <ul className="team-applicants">
              {applicants.map(({ id, ownerId }) => {
                // `ownerId` belongs to the application, so it is the person who applied and not
                // the owner of the room.
                const person = personDisplay(live.data, ownerId, '同学')
                // Returns a handler instead of sending at once; `decide(false)` in the markup
                // would otherwise fire while rendering. The `id` is that of the application, not
                // of the room. Both buttons are disabled while `live` is busy, for every
                // applicant, so a second decision waits for the first.
                const decide = (accept: boolean) => () => live.mutate('room.decide', { id, accept })
                return (
                  <li key={id}>
                    <Avatar {...person} personId={ownerId} />
                    <b className="ui-grow">{person.name}</b>
                    <button
                      type="button"
                      className="ui-btn is-small"
                      disabled={live.busy}
                      onClick={decide(false)}
                    >
                      {translate('婉拒')}
                    </button>
                    <button
                      type="button"
                      className="ui-btn is-small is-primary"
                      disabled={live.busy}
                      onClick={decide(true)}
                    >
                      {translate('同意')}
                    </button>
                  </li>
                )
              })}
            </ul>
          </section>
        )}
        {status === 'finished' && isMember && <Rating room={room} teams={teams} open={targets.length} />}
        <NewErrorLine live={live} />
      </div>
    </Drawer>
  )
}

/**
 * Shown only to members of a finished room. `open` is the number of people the viewer has not yet
 * reviewed, counted by the drawer from the same list that drives its review button.
 */
function Rating({ room, teams, open }: { room: RoomEntity; teams: Teams; open: number }) {
  // `undefined` means that there is no average to show yet. The number three stands here only in
  // the words; the decision is made in `teams.rating`, so the two have to be changed together. A
  // rating of 4.666 is shown as 4.7.
  const rating = teams.rating(room)
  // One is taken off for the viewer, who doesn't review themselves. With four members and one
  // review still open, `others` is 3 and the line counts 3 - 1 = 2 of 3 as done.
  const others = room.data.members.length - 1
  return (
    <section className="team-rating">
      <h3 className="ui-head">{translate('组队体验评价')}</h3>
      <p>
        {rating === undefined
          ? translate('评价不足 · 3 条有效评价后展示平均分')
          : translateTemplate`${rating.toFixed(1)} / 5 分`}
      </p>
      <p className="ui-soft">{translateTemplate`已评价${others - open} / ${others} 位搭子`}</p>
    </section>
  )
}
