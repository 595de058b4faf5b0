/*
 * Lists the requests made for the signed-in alumnus's slots and lets them be confirmed, refused or
 * cancelled. A single note field above the list serves every request: its text goes along with
 * whichever button is pressed. The requests are found by way of the slots, and the status read
 * through `readBooking` decides which buttons a request gets.
 */
import { useState } from 'react'
import {
  alumniState,
  type LiveWorkspace,
  personDisplay,
  SectionHeading,
  TextArea,
  translate,
  useUiLanguage,
} from '../../core'
import { ALUMNUS_LABELS, fullTime, readBooking } from './words'

/** What students ask an alumnus for, with the answers. */
export function AlumniReceivedRequests({ live }: { live: LiveWorkspace }) {
  useUiLanguage()
  const [note, setNote] = useState('')
  const alumni = alumniState(live.data)
  // An account without a profile leaves this undefined. No slot then matches, the set below stays
  // empty, and the page says that no request has come in.
  const own = alumni.profiles.find(({ owner }) => owner === live.data?.account.id)
  // A booking is matched by its slot, not by an alumnus, so the own slots are gathered first and
  // the bookings are tested against them.
  const ownSlots = new Set(alumni.slots.flatMap(({ id, alumniId }) => (alumniId === own?.id ? [id] : [])))
  const requests = alumni.bookings.filter(({ slotId }) => ownSlots.has(slotId))

  /** The note was meant for one student: the next must not read it. */
  async function answer(sent: Promise<boolean>) {
    // `note` is the text as it was when the button was pressed, `now` the text at this moment. If
    // "busy on Friday" was sent and "next week" has been typed meanwhile, the newer text stays.
    // After a failed call nothing is cleared, so the note can be sent again.
    if (await sent) setNote((now) => (now === note ? '' : now))
  }
  // The note is sent with a confirmation too, though only refusing and cancelling demand one.
  const decide = (id: string, accept: boolean) =>
    answer(live.mutate('alumni.decide', { id, accept, reason: note }))
  // True while refusing and cancelling must stay disabled: a call is running, or the note holds
  // nothing but blanks. Confirming looks at `live.busy` alone.
  const needsNote = live.busy || !note.trim()

  return (
    <section className="ui-section">
      <SectionHeading title="收到的交流申请" detail="只有校友本人可以确认" />
      {requests.length === 0 && <p className="ui-soft">{translate('尚未收到交流申请。')}</p>}
      <TextArea
        label="处理说明（拒绝或取消必填）"
        rows={2}
        maxLength={300}
        value={note}
        onChange={({ target }) => setNote(target.value)}
      />
      <ul className="ui-list">
        {requests.map((booking) => {
          const { id, student, question, reason } = booking
          // The buttons go by the status in effect now, which may differ from the stored
          // `booking.status`. `isOver` turns true at the slot's end: a confirmed talk ending at
          // 15:00 has no cancel button in a render at 15:00 or later.
          const { slot, status, isOver, tone } = readBooking(alumni, booking)
          return (
            <li key={id} className="alumni-talk">
              <div className="alumni-talk-head">
                <b>{personDisplay(live.data, student, translate('申请人')).name}</b>
                <span className="ui-badge" data-tone={tone}>
                  {ALUMNUS_LABELS[status]}
                </span>
              </div>
              {slot && (
                <p className="ui-small ui-soft ui-num">
                  {fullTime(slot.startAt)} — {fullTime(slot.endAt)}
                </p>
              )}
              <p>{question}</p>
              {reason && <p className="ui-small ui-soft">{reason}</p>}
              {status === 'pending' && (
                <div className="ui-cluster">
                  <button
                    type="button"
                    className="ui-btn is-small is-primary"
                    disabled={live.busy}
                    onClick={() => decide(id, true)}
                  >
                    {translate('确认预约')}
                  </button>
                  <button
                    type="button"
                    className="ui-btn is-small"
                    disabled={needsNote}
                    onClick={() => decide(id, false)}
                  >
                    {translate('拒绝申请')}
                  </button>
                </div>
              )}
              {status === 'confirmed' && !isOver && (
                <button
                  type="button"
                  className="ui-btn is-small"
                  disabled={needsNote}
                  onClick={() => answer(live.mutate('alumni.cancel', { id, reason: note }))}
                >
                  {translate('取消预约')}
                </button>
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
