/*
 * Shows the signed-in account its alumni notices and its own booking requests, with buttons to
 * mark a notice read and to withdraw or cancel a booking. Everything drawn comes from the live
 * workspace data, and every change goes out through the act function handed in by the page. The
 * list, not the row, remembers which booking has its reason form open, so at most one form is open
 * at a time.
 */
import { useState } from 'react'
import type { AlumniBooking } from '../../../contracts/alumni'
import {
  Avatar,
  alumniState,
  EmptyState,
  icons,
  personDisplay,
  SectionHeading,
  TextArea,
  translate,
  translateTemplate,
} from '../../core'
import type { AlumniViewProps } from './alumni-page'
import { readBooking, STUDENT_LABELS, shortTime } from './words'

/** What a student has asked for, and what was said about it. */
export function AlumniBookings({ live, act }: AlumniViewProps) {
  const { bookings } = alumniState(live.data)
  // Bookings are matched on the account id, so requests that other students made are left out
  // here.
  const own = bookings.filter(({ student }) => student === live.data?.account.id)
  // Notices are picked by the prefix of their event name. The list below shows the first ten in
  // the order received, and read ones still count: with twelve matches, the last two stay hidden
  // even after the first ten are read.
  const notices = (live.data?.notifications ?? []).filter(({ event }) => event.startsWith('alumni.'))
  // Holds the id of the booking being cancelled. Opening the form on another booking replaces the
  // id, which closes the first form and drops the reason typed there.
  const [cancelling, setCancelling] = useState('')
  return (
    <div className="alumni-column">
      <section className="ui-section">
        <SectionHeading title="交流通知" />
        {notices.length === 0 && <p className="ui-soft">{translate('暂无交流通知。')}</p>}
        <ul className="ui-list">
          {notices.slice(0, 10).map(({ id, body, createdAt, readAt }) => (
            <li key={id} className="alumni-slot">
              <span>
                {body}
                <small className="ui-num">{shortTime(createdAt)}</small>
              </span>
              {!readAt && (
                <button
                  type="button"
                  className="ui-btn is-small"
                  disabled={live.busy}
                  onClick={() => act('notification.read', { id })}
                >
                  {translate('标为已读')}
                </button>
              )}
            </li>
          ))}
        </ul>
      </section>
      <section className="ui-section">
        <SectionHeading title="我的申请与预约" />
        {own.length === 0 && (
          <EmptyState
            icon={icons.coffee}
            title="还没有交流申请"
            description="找到合适的校友后，可以申请开放的时段。"
          />
        )}
        <ul className="ui-list">
          {own.map((booking) => (
            <OwnBooking
              key={booking.id}
              booking={booking}
              live={live}
              act={act}
              isCancelling={cancelling === booking.id}
              onCancelling={(wanted) => setCancelling(wanted ? booking.id : '')}
            />
          ))}
        </ul>
      </section>
    </div>
  )
}

/**
 * Draws one request and offers the step its status permits. A pending one is withdrawn at once
 * with an empty reason, while a confirmed one first opens a form that requires a reason. Once the
 * booking is over neither is offered, whatever the status.
 */
function OwnBooking({
  booking,
  live,
  act,
  isCancelling,
  onCancelling,
}: AlumniViewProps & {
  booking: AlumniBooking
  isCancelling: boolean
  onCancelling(wanted: boolean): void
}) {
  const alumni = alumniState(live.data)
  // The slot may be missing, and then the line with time and place is left out.
  const { slot, status, isOver, tone } = readBooking(alumni, booking)
  // A booking does not name the alumnus directly: its slot gives the alumnus id, and that id finds
  // the profile. Without a slot or a matching profile, the general word for an alumnus is handed
  // on as the name.
  const profile = alumni.profiles.find(({ id }) => id === slot?.alumniId)
  const { name, avatar } = personDisplay(live.data, profile?.owner, profile?.name ?? translate('校友'))
  const { id, question, reason } = booking
  // stays Chinese: shown as it stands
  const cancel = (why: string) => act('alumni.cancel', { id, reason: why }, '预约记录已更新。')

  return (
    <li className="alumni-talk">
      <div className="alumni-talk-head">
        <Avatar name={name} avatar={avatar} personId={profile?.owner} />
        <span className="ui-grow">
          <small className="ui-soft">Coffee Chat</small>
          <b>{translateTemplate`与${name}交流`}</b>
        </span>
        <span className="ui-badge" data-tone={tone}>
          {translate(STUDENT_LABELS[status])}
        </span>
      </div>
      {slot && (
        <p className="ui-small ui-soft ui-num">
          {shortTime(slot.startAt)} — {shortTime(slot.endAt)} · {slot.location}
        </p>
      )}
      <p>
        <small className="ui-soft">{translate('交流问题')}</small>
        <br />
        {question}
      </p>
      {reason && <p className="ui-small ui-soft">{reason}</p>}
      {!isOver && status === 'pending' && (
        <button type="button" className="ui-btn is-small" disabled={live.busy} onClick={() => cancel('')}>
          {translate('撤回申请')}
        </button>
      )}
      {!isOver && status === 'confirmed' && !isCancelling && (
        <button
          type="button"
          className="ui-btn is-small"
          disabled={live.busy}
          onClick={() => onCancelling(true)}
        >
          {translate('取消预约')}
        </button>
      )}
      {!isOver && status === 'confirmed' && isCancelling && (
        <form
          onSubmit={async (event) => {
            event.preventDefault()
            // The form has to be read before the await below, because React clears currentTarget
            // once the event has been dispatched.
            const why = String(new FormData(event.currentTarget).get('reason'))
            // The form closes only when the command succeeds, so after a failure the typed reason
            // is still there for another try.
            if (await cancel(why)) onCancelling(false)
          }}
        >
          <TextArea
            label="取消原因（已确认预约必填）"
            name="reason"
            required
            autoFocus
            rows={2}
            maxLength={300}
            placeholder="说明取消原因"
          />
          <div className="ui-cluster">
            <button type="button" className="ui-btn is-small" onClick={() => onCancelling(false)}>
              {translate('保留预约')}
            </button>
            <button type="submit" className="ui-btn is-small is-danger" disabled={live.busy}>
              {translate('确认取消')}
            </button>
          </div>
        </form>
      )}
    </li>
  )
}
