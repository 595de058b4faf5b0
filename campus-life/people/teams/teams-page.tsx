/*
 * Lists the viewer's teams in two tabs beside their applications, and opens the drawer, the
 * finishing dialog and the review dialog over them. The room in the drawer is named by `item` in
 * the address, so it survives a reload and can be linked to, while the two dialogs live in
 * component state. Data flows one way: the workspace is read into `teams` on each render, and the
 * rows, badges and dialogs are derived from that. A confirmed finish leads on to the finished tab
 * and to the reviews of that room.
 */
import { useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import {
  EmptyState,
  ErrorLine,
  icons,
  LoadingText,
  NewErrorLine,
  PageHeader,
  personDisplay,
  ROOM_TYPE_LABELS,
  TrappedModal,
  translate,
  translateTemplate,
  useRequestId,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { useAddress } from '../use-address'
import { type RoomEntity, readTeams, type Teams } from './read-teams'
import { ReviewDialog } from './review-dialog'
import { RoomArt } from './room-theme-art'
import { TeamDrawer } from './team-drawer'
import '../tabbed-page.css'
import './rooms.css'

/**
 * The keys do double duty: they name the tabs and are compared with a room's `status`. A room
 * whose status is no key here is shown in neither tab. Their order is the order of the tabs.
 */
const lists = {
  open: { tab: '进行中', title: '正在进行的队伍', none: '暂无进行中的队伍' },
  finished: { tab: '已完成', title: '已完成的队伍', none: '暂无已完成的队伍' },
}

/** The teams one is in, what one applied for, and what is left to say afterwards. */
export function TeamsPage() {
  useUiLanguage()
  const live = useWorkspace()
  // This also runs before the workspace has loaded, when `live.data` is still empty, so the reader
  // has to cope with that.
  const teams = readTeams(live.data)
  const [list, setList] = useState<keyof typeof lists>('open')
  // Holds the room itself, as it was when the dialog was opened, while `reviewing` holds only an
  // id. The dialog needs no more than the title and the id.
  const [finishing, setFinishing] = useState<RoomEntity>()
  // An empty string means that no review is open. Keeping the id lets each render look the room up
  // in the current data, so a room that was just finished appears with its new status.
  const [reviewing, setReviewing] = useState('')
  const [query] = useSearchParams()
  const turnTo = useAddress()
  // An empty value removes the key from the address, which closes the drawer and leaves the other
  // keys alone.
  const close = () => turnTo({ item: '' })
  const requestId = useRequestId()
  // Only the viewer's own teams, narrowed to the tab. The numbers on the tabs are counted from the
  // same `teams.own`, so they agree with the list.
  const shown = teams.own.filter(({ data }) => data.status === list)
  // Searched in all known rooms and not just in the tab shown, so a link opens a team from either
  // tab. An id that isn't known finds nothing, and the drawer stays closed.
  const open = teams.rooms.find(({ id }) => id === query.get('item'))
  // Gone from the data means `undefined` here, and the dialog closes without any reset of
  // `reviewing`.
  const reviewed = teams.rooms.find(({ id }) => id === reviewing)

  // Runs from the confirming button only. Everything after the command depends on its success, so
  // the page never shows a finish that was not accepted.
  async function finish({ id }: RoomEntity) {
    // On failure the dialog stays open with its own error line, and the request id is not renewed,
    // so a second try goes out under the same request as the first.
    if (!(await live.mutate('room.finish', { id }, requestId.of({ id })))) return
    // Only now is the request over; the next finish is another one and needs an id of its own.
    requestId.renew()
    setFinishing(undefined)
    // The room leaves the open list with this command, so the page follows it to the tab where it
    // now stands.
    setList('finished')
    // Opens the review directly, which is what the confirming button announces.
    setReviewing(id)
  }

  // Three states are kept apart: loading shows only with neither data nor error, an error has its
  // line, and the empty notice waits for `live.data`, so nobody reads that they have no teams
  // while the answer is still on its way.
  return (
    <section className="ui-page is-wide people-tabbed teams-page">
      <PageHeader
        back="/v2/partners"
        backLabel="返回找搭子"
        eyebrow="MY TEAMS"
        title="我的组队"
        description="管理队伍、处理申请，并在完成后评价同行的伙伴。"
        action={
          <Link className="ui-btn is-small" to="/v2/partners">
            {translate('发起新队伍')}
          </Link>
        }
      />
      <ErrorLine text={live.error} />
      {!live.data && !live.error && (
        <p role="status">
          <LoadingText value={translate('正在读取本人队伍…')} />
        </p>
      )}
      <div className="ui-tabs">
        {(Object.keys(lists) as (keyof typeof lists)[]).map((name) => (
          <button key={name} type="button" aria-pressed={name === list} onClick={() => setList(name)}>
            {translate(lists[name].tab)} ({teams.own.filter(({ data }) => data.status === name).length})
          </button>
        ))}
      </div>
      <div className="teams-body">
        <section className="teams-list ui-list" aria-label={translate(lists[list].title)}>
          <h2 className="sr-only">{translate(lists[list].title)}</h2>
          {shown.map((room) => (
            <TeamRow key={room.id} room={room} teams={teams} onOpen={() => turnTo({ item: room.id })} />
          ))}
          {live.data && !shown.length && (
            <EmptyState
              icon={icons.group}
              title={lists[list].none}
              description="可以去搭子大厅发现新的计划。"
            />
          )}
        </section>
        <Applications teams={teams} live={live} />
      </div>
      {open && (
        <TeamDrawer
          room={open}
          teams={teams}
          live={live}
          onClose={close}
          onFinish={() => {
            // Closing only asks for a new address. `open` is the constant of this render, so it
            // still holds the room in the next line, although the drawer is about to lose it.
            close()
            setFinishing(open)
          }}
          onReview={() => {
            // The drawer goes first so that it doesn't stand beneath the review dialog. Here the
            // id is enough, as the room is looked up again. The dialog is keyed by that id, so
            // another room starts with fresh inputs.
            close()
            setReviewing(open.id)
          }}
        />
      )}
      {finishing && (
        <TrappedModal title="结束组队" onClose={() => setFinishing(undefined)}>
          <div className="ui-sheet-body">
            <p className="ui-head">{finishing.data.title}</p>
            <p>
              {translate(
                '结束后队伍移入“已完成”，保留申请与成员记录，已加入成员可以互相评价。结束后无法继续发送队伍消息。',
              )}
            </p>
            <NewErrorLine live={live} />
          </div>
          <div className="ui-sheet-foot">
            <button type="button" className="ui-btn" onClick={() => setFinishing(undefined)}>
              {translate('继续组队')}
            </button>
            <button
              type="button"
              className="ui-btn is-primary ui-grow"
              disabled={live.busy}
              onClick={() => finish(finishing)}
            >
              {translate('确认结束并评价')}
            </button>
          </div>
        </TrappedModal>
      )}
      {reviewed && (
        <ReviewDialog
          key={reviewed.id}
          room={reviewed}
          targets={teams.toReview(reviewed)}
          live={live}
          onClose={() => setReviewing('')}
        />
      )}
    </section>
  )
}

/**
 * One team as a single button, which opens the drawer. The badges count what the viewer still has
 * to do, and a count of 0 leaves its badge out.
 */
function TeamRow({ room, teams, onOpen }: { room: RoomEntity; teams: Teams; onOpen(): void }) {
  const { type, title, time, place, members, capacity, details, status } = room.data
  // The same rule as in the drawer: only the owner of an open room has applicants to answer. In
  // all other cases it is 0, without asking for the list.
  const waiting = status === 'open' && teams.isOwner(room) ? teams.applicants(room).length : 0
  // Independent of the tab or the viewer's role; `toReview` alone decides, as it does for the
  // drawer's button.
  const unsaid = teams.toReview(room).length
  return (
    <button type="button" className="ui-row" onClick={onOpen}>
      <span className="room-art">
        <RoomArt type={type} cover={details.cover} />
      </span>
      <span className="ui-grow">
        <span className="team-kind">
          <span>{translate(ROOM_TYPE_LABELS[type])}</span>
          {waiting > 0 && (
            <span className="ui-badge" data-tone="warn">
              {waiting} {translate('待处理')}
            </span>
          )}
          {unsaid > 0 && (
            <span className="ui-badge" data-tone="warn">
              {translateTemplate`待评价 ${unsaid} 人`}
            </span>
          )}
        </span>
        <b>{title}</b>
        <span className="team-facts">
          {time} · {place} · {members.length}/{capacity}&nbsp;{translate('人')}
        </span>
      </span>
    </button>
  )
}

/**
 * The word for an application's status and the tone of its badge. An `undefined` tone makes React
 * leave out `data-tone`, which gives the plain badge. `as const` keeps each entry a pair, so that
 * it can be taken apart by position.
 */
const outcomes = {
  pending: ['待处理', 'info'],
  approved: ['已加入', 'good'],
  rejected: ['未通过', undefined],
} as const

/**
 * An application outlives its room: each row takes what it can from the room itself and otherwise
 * from the summary stored with the application, so the result stays readable after the team is
 * gone.
 */
function Applications({ teams, live }: { teams: Teams; live: ReturnType<typeof useWorkspace> }) {
  return (
    <section className="ui-section teams-asked ui-list">
      <div className="ui-section-head">
        <h2 className="ui-head">{translate('我的申请')}</h2>
        <span className="ui-small ui-soft">{translate('申请状态会保留在这里')}</span>
      </div>
      {teams.applications.map(({ id, data: { roomId, status, roomSummary } }) => {
        // `undefined` when the room is not among those the viewer has at hand; the lines below
        // have an answer for that.
        const room = teams.rooms.find((one) => one.id === roomId)
        // A status without an entry is shown like a rejection, so the row still renders instead of
        // failing on the destructuring.
        const [word, tone] = outcomes[status] ?? outcomes.rejected
        // The order matters. A hidden team is reported as taken down even if it is also finished,
        // and both come before the live room, whose time no longer helps then. Only when neither
        // applies are the owner's name and the time shown, and without a room the last words
        // remain.
        const about =
          roomSummary?.visibility === 'hidden'
            ? translate('队伍已下架 · 原申请结果保留')
            : roomSummary?.status === 'finished'
              ? translate('队伍已结束 · 原申请结果保留')
              : room
                ? `${personDisplay(live.data, room.ownerId).name} · ${room.data.time}`
                : translate('队伍信息暂不可用')
        // The title is chosen apart from the line below it: the current room's first, then the
        // summary's, then a general word. A hidden team can therefore still show its name.
        return (
          <div key={id} className="ui-row">
            <div className="ui-grow">
              <div>{room?.data.title ?? roomSummary?.title ?? translate('队伍记录')}</div>
              <div>
                <span className="ui-badge">{translate('申请')}</span> {about}
              </div>
            </div>
            <span className="ui-badge" data-tone={tone}>
              {translate(word)}
            </span>
          </div>
        )
      })}
      {live.data && !teams.applications.length && <p className="room-note">{translate('还没有申请记录')}</p>}
    </section>
  )
}
