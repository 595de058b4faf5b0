/*
 * Lets a student put a question to one alumnus and send it for one of the open slots. What appears
 * depends on who looks: the owner gets a link to manage slots, others get either a notice that no
 * requests are accepted or the form. One question field serves the whole list, and `stateOf`
 * decides for each slot whether it can still be asked for.
 */
import { Link } from 'react-router'
import {
  alumniState,
  effectiveAlumniBookingStatus,
  type LiveWorkspace,
  TextArea,
  translate,
  useUiLanguage,
  useUnfinished,
} from '../../core'
import { fullTime } from './words'

/** The open hours of an alumnus, and the question with which a student asks for one. */
export function AlumniRequestPanel({ personId, live }: { personId: string; live: LiveWorkspace }) {
  useUiLanguage()
  // The draft's key contains the person's id, so a question begun for one alumnus does not turn up
  // with another.
  const [question, setQuestion] = useUnfinished(`question to ${personId}`, '')
  const alumni = alumniState(live.data)
  const profile = alumni.profiles.find(({ id }) => id === personId)
  const me = live.data?.account.id
  // Read once, so the slot filter and the booking status in this render are judged by the same
  // instant.
  const now = Date.now()
  // A slot drops out once its start is reached. Occupied slots stay in the list and are labelled
  // as taken.
  const slots = alumni.slots.filter(
    ({ alumniId, open, startAt }) => alumniId === personId && open && Date.parse(startAt) > now,
  )
  // Must stay below the hooks above: React needs them called in the same order whether or not the
  // profile is found.
  if (!profile) return null

  // A taken slot outranks a waiting request. Confirmed bookings count whoever made them, pending
  // ones just for this account: two students waiting for the same slot don't stop a third from
  // asking.
  function stateOf(slotId: string, occupied?: boolean) {
    const bookings = alumni.bookings.filter((one) => one.slotId === slotId)
    if (occupied || bookings.some(({ status }) => status === 'confirmed')) return '已被预约'
    const waits = bookings.some(
      (one) => one.student === me && effectiveAlumniBookingStatus(alumni, one, now) === 'pending',
    )
    return waits ? '等待校友确认' : ''
  }

  return (
    <div className="alumni-request">
      {profile.owner === me ? (
        <Link className="ui-way" to="/v2/alumni?view=manage">
          {translate('管理我的时段和申请')}
        </Link>
      ) : !profile.accepting ? (
        <p className="ui-soft">{translate('该校友暂不接受新申请。')}</p>
      ) : (
        <>
          <TextArea
            label="交流主题与问题"
            rows={3}
            maxLength={500}
            placeholder="介绍你的背景，以及希望请教的具体问题"
            value={question}
            onChange={({ target }) => setQuestion(target.value)}
          />
          <ul className="ui-list">
            {slots.map(({ id, startAt, endAt, location, occupied }) => {
              // The state does two jobs: it replaces the button's label and it disables the
              // button. A new state returned by `stateOf` therefore blocks the request as well.
              const state = stateOf(id, occupied)
              return (
                <li key={id} className="alumni-slot">
                  <span>
                    <b className="ui-num">
                      {fullTime(startAt)} — {fullTime(endAt)}
                    </b>
                    <small>{location}</small>
                  </span>
                  <button
                    type="button"
                    className="ui-btn is-small"
                    disabled={live.busy || state !== '' || !question.trim()}
                    onClick={() => live.mutate('alumni.request', { slotId: id, question })}
                  >
                    {translate(state || '申请交流')}
                  </button>
                </li>
              )
            })}
          </ul>
          {slots.length === 0 && <p className="ui-soft">{translate('暂未开放新的交流时段。')}</p>}
          <p className="ui-small ui-soft">{translate('同一时段可能有多名申请人，校友确认后预约才成立。')}</p>
        </>
      )}
    </div>
  )
}
