/*
 * The teacher's view of coffee talks: three counts, then the student bookings or the open slots
 * under two tabs. TeacherCoffeePage derives the records from the teacher store on each render and
 * hands them down, so the lists keep no copies. A booking's buttons report an Action upwards,
 * which opens ActionDialog; success closes it and sets the message. Whether cancelled bookings are
 * listed is kept in the address, which HistoryCheck writes and Bookings reads.
 */
import { type FormEvent, useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import { isTalkAhead } from '../../../contracts/coffee'
import {
  Avatar,
  beijingDate,
  EmptyState,
  formatBeijing,
  Icon,
  icons,
  type LiveWorkspace,
  Modal,
  NewErrorLine,
  OutcomeLine,
  Select,
  StaffTabs,
  TextArea,
  teacherWorkspaceStore,
  translate,
  translateTemplate,
  useNow,
  useOutcome,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { clockLabel, dateTimeLabel, dayLabel, endLabel } from './calendar'
import { SlotPublishDialog, TeacherHeading, TeacherLoadState } from './teacher-pieces'
import {
  isOpenSlot,
  moveTargets,
  readTeacherCoffee,
  type TeacherBooking,
  type TeacherCoffee,
  type TeacherSlot,
} from './teacher-records'
import './teacher.css'

/**
 * Holds the booking's id and not the booking, so that an open dialog works with the latest record
 * after a refresh.
 */
type Action = { kind: 'move' | 'cancel'; id: string }

/** Who comes, when, and about what. */
export function TeacherCoffeePage() {
  useUiLanguage()
  const live = useWorkspace(10_000, teacherWorkspaceStore)
  const now = useNow()
  const coffee = readTeacherCoffee(live.data)
  const [tab, setTab] = useState<'bookings' | 'slots'>('bookings')
  const [isPublishing, setPublishing] = useState(false)
  const [message, setMessage] = useOutcome(live.busy)
  const [action, setAction] = useState<Action>()

  // Relies on each booking having its slot among coffee.slots. Without it the counts below would
  // throw while rendering.
  const slotOf = ({ slotId }: TeacherBooking) => coffee.slots.find(({ id }) => id === slotId)!
  // Takes in talks that are already over, so the count on the tab can be higher than 即将交流.
  const confirmed = coffee.bookings.filter(({ status }) => status === 'confirmed')
  const open = coffee.slots.filter((slot) => isOpenSlot(slot, now))
  const today = beijingDate(now)
  // The first count goes by the Beijing date of the start, the second by the end. At noon, a talk
  // from 10:00 to 11:00 today is in the first only, one tomorrow is in the second only, and one
  // from 11:30 to 12:30 today is in both.
  const sums = [
    ['今日预约', confirmed.filter((one) => beijingDate(slotOf(one).startAt) === today).length],
    ['即将交流', confirmed.filter((one) => Date.parse(slotOf(one).endAt) > now).length],
    ['开放时段', open.length],
  ] as const
  const name = coffee.profile?.nickname || live.data?.account.name || ''
  // If a refresh no longer brings the booking, this is undefined and the dialog disappears, even
  // though action is still set.
  const acted = coffee.bookings.find(({ id }) => id === action?.id)

  return (
    <div className="teacher-page" aria-busy={!live.data && !live.error}>
      <header className="teacher-hello">
        <TeacherHeading>
          {live.data ? (
            <>
              {translateTemplate`${translate(greetingFor(now))}，${name}`} <Icon of={icons.leaf} size={24} />
            </>
          ) : (
            translate('预约管理')
          )}
        </TeacherHeading>
        <p>
          {translateTemplate`今天是 ${formatBeijing(now, { month: 'long', day: 'numeric', weekday: 'long' })}，期待与同学们的交流`}
        </p>
        <dl className="teacher-sum">
          {sums.map(([label, value]) => (
            <div key={label}>
              <dt>{translate(label)}</dt>
              <dd>{live.data ? value : '—'}</dd>
            </div>
          ))}
        </dl>
        <button
          type="button"
          className="ui-btn is-primary"
          disabled={!live.data || live.busy}
          onClick={() => setPublishing(true)}
        >
          <Icon of={icons.plus} size={18} />
          {translate('发布新的开放时段')}
        </button>
      </header>
      <div className="teacher-line">
        <StaffTabs
          label={translate('预约管理')}
          value={tab}
          onChange={setTab}
          items={[
            { id: 'bookings', label: '学生预约', count: live.data ? confirmed.length : undefined },
            { id: 'slots', label: '开放时段', count: live.data ? open.length : undefined },
          ]}
        />
        {live.data && tab === 'bookings' && <HistoryCheck />}
      </div>
      <TeacherLoadState live={live} label="正在读取本人预约…" />
      <OutcomeLine tone="good" text={message} />
      {live.data && tab === 'bookings' && (
        <Bookings live={live} coffee={coffee} now={now} onAct={setAction} />
      )}
      {live.data && tab === 'slots' && <OpenSlots live={live} coffee={coffee} slots={open} now={now} />}
      {isPublishing && (
        <SlotPublishDialog
          live={live}
          onClose={() => setPublishing(false)}
          onSaved={() => {
            setPublishing(false)
            // Publishing can start from either tab; this one lists the open slots, where the
            // result belongs.
            setTab('slots')
            setMessage('已保存。')
          }}
        />
      )}
      {action && acted && (
        <ActionDialog
          live={live}
          booking={acted}
          targets={action.kind === 'move' ? moveTargets(coffee, acted, now) : undefined}
          onClose={() => setAction(undefined)}
          onSaved={() => {
            setAction(undefined)
            setMessage('已保存。')
          }}
        />
      )}
    </div>
  )
}

const greetingFor = (now: number) => {
  // A locale may add a word to the hour, so only the first run of digits is read. With h23
  // midnight is 0 and not 24: 00:30 gives 上午好, 12:00 gives 下午好 and 18:00 gives 晚上好.
  const hour = Number(formatBeijing(now, { hour: 'numeric', hourCycle: 'h23' }).match(/\d+/)![0])
  return hour < 12 ? '上午好' : hour < 18 ? '下午好' : '晚上好'
}

/** Cancelled bookings are listed when the address says so, or when it names one booking. */
const isHistoryWanted = (query: URLSearchParams) => query.get('history') === '1' || query.has('booking')

/**
 * Keeps no state of its own: the tick is read from the address and written back to it, so it
 * survives a reload and Bookings follows without a prop.
 */
function HistoryCheck() {
  useUiLanguage()
  const [query, setQuery] = useSearchParams()
  function turn(enabled: boolean) {
    // Working on a copy keeps the other parameters and leaves the router's own object untouched.
    const next = new URLSearchParams(query)
    // A named booking alone makes isHistoryWanted true. Were it left in the address, unticking the
    // box would change nothing: ?booking=7 has to become an empty query.
    next.delete('booking')
    if (enabled) next.set('history', '1')
    else next.delete('history')
    // Replaces the current entry, so the back button leaves the page instead of undoing ticks one
    // by one.
    setQuery(next, { replace: true })
  }
  return (
    <label className="people-check">
      <input
        type="checkbox"
        className="ui-check"
        checked={isHistoryWanted(query)}
        onChange={({ target }) => turn(target.checked)}
      />
      {translate('包含取消记录')}
    </label>
  )
}

interface BookingsProps {
  live: LiveWorkspace
  coffee: TeacherCoffee
  now: number
  onAct(action: Action): void
}

/**
 * Lists the bookings by the start of their slot and brings the one named in the address into view.
 * A cancelled booking can be named too, because naming one also turns the cancelled ones on.
 */
function Bookings({ live, coffee, now, onAct }: BookingsProps) {
  const [query] = useSearchParams()
  const wanted = query.get('booking')
  const withCancelled = isHistoryWanted(query)
  const startOf = ({ slotId }: TeacherBooking) => coffee.slots.find(({ id }) => id === slotId)!.startAt
  // The filter yields a new array, so sorting in place does not disturb the order of
  // coffee.bookings.
  const listed = coffee.bookings
    .filter(({ status }) => withCancelled || status === 'confirmed')
    .sort((one, other) => Date.parse(startOf(one)) - Date.parse(startOf(other)))
  // Reduced to a boolean for the effect below. When the address names no booking, wanted is null
  // and matches no id.
  const isListed = listed.some(({ id }) => id === wanted)

  // Depends on isListed and wanted, not on listed, which is a new array at each render: with that,
  // each refresh would pull the page back to the booking and take the focus. If the booking
  // arrives only with later data, isListed turns true and the effect runs then.
  useEffect(() => {
    // This id and the tabIndex that allows the focus are set in BookingArticle; the two places
    // must agree.
    const article = isListed && document.getElementById(`booking-${wanted}`)
    if (!article) return
    article.scrollIntoView({ block: 'center' })
    // The line above has already centred the article, and a focus that scrolled as well could move
    // it again.
    article.focus({ preventScroll: true })
  }, [isListed, wanted])

  return (
    <section aria-label={translate('学生预约')}>
      {listed.map((booking) => (
        <BookingArticle
          key={booking.id}
          booking={booking}
          coffee={coffee}
          busy={live.busy}
          now={now}
          onAct={onAct}
        />
      ))}
      {!listed.length && <EmptyState icon={icons.coffee} title="还没有同学预约" />}
    </section>
  )
}

/**
 * An action that is missing here is taken for the answer to a proposed move and worded by
 * event.accepted. A new kind of action therefore needs an entry, or it will read as 接受改期 or 保留原时间.
 */
const eventLabels: Record<string, string> = {
  'coffee.book': '预约成立',
  'coffee.move': '提出改期',
  'coffee.cancel': '取消预约',
}

interface ArticleProps {
  booking: TeacherBooking
  coffee: TeacherCoffee
  busy: boolean
  now: number
  onAct(action: Action): void
}

/**
 * Shows one booking with its state, actions and log. Moving and cancelling are offered only while
 * it is confirmed and the talk lies ahead. The log falls back to the booking's own reason, or a
 * standing phrase, when history is empty.
 */
function BookingArticle({ booking, coffee, busy, now, onAct }: ArticleProps) {
  const { id, person, topic, status, slotId, proposedSlotId, createdAt, reason, history } = booking
  const slot = coffee.slots.find((one) => one.id === slotId)!
  // Undefined without a proposal, but also when the proposed slot is not among coffee.slots. The
  // move button therefore checks proposedSlotId itself, so that a pending proposal blocks a second
  // one even where its time can't be shown.
  const proposed = coffee.slots.find((one) => one.id === proposedSlotId)
  // Both dates are taken in Beijing, so the highlight changes at midnight there, wherever the
  // device is.
  const isToday = beijingDate(slot.startAt) === beijingDate(now)
  const name = person?.nickname || person?.name || translate('学生')
  // Cancelled is tested first, so a proposal left on a cancelled booking does not make it look
  // pending. Each branch gives a word; the ! further down only satisfies the type checker.
  const [word, tone] =
    status === 'cancelled'
      ? ['已取消', undefined]
      : proposed
        ? ['改期待学生确认', 'warn']
        : ['已预约', 'good']
  return (
    <article className={isToday ? 'booking is-today' : 'booking'} id={`booking-${id}`} tabIndex={-1}>
      <SlotTime slot={slot} place={slot.location} />
      <div className="booking-who">
        <Avatar name={name} avatar={person?.avatar} personId={person?.id} className="is-m" />
        <h3>{name}</h3>
        {person?.organization && <span>{person.organization}</span>}
        <span className="ui-badge" data-tone={tone}>
          {translate(word!)}
        </span>
      </div>
      <div className="booking-topic">
        <p>{topic}</p>
        {proposed && (
          <p>
            <Icon of={icons.clock} size={16} />
            <span>
              {translate('拟改至：')}
              {dateTimeLabel(proposed.startAt)}
              {translate('；确认前保留原安排。')}
            </span>
          </p>
        )}
      </div>
      {status === 'confirmed' && isTalkAhead(booking, coffee.slots, now) && (
        <div className="booking-acts">
          <button
            type="button"
            className="ui-btn is-small"
            disabled={busy || Boolean(proposedSlotId)}
            onClick={() => onAct({ kind: 'move', id })}
          >
            {translate('提出改期')}
          </button>
          <button
            type="button"
            className="ui-btn is-small"
            disabled={busy}
            onClick={() => onAct({ kind: 'cancel', id })}
          >
            {translate('取消预约')}
          </button>
        </div>
      )}
      <details className="booking-log">
        <summary>{translate('处理记录')}</summary>
        <ul>
          {createdAt && (
            <li>
              {translate('预约于')} {dateTimeLabel(createdAt)}
            </li>
          )}
          {history.map((event) => (
            <li key={event.id}>
              {dateTimeLabel(event.at)} ·{' '}
              {translate(eventLabels[event.action] ?? (event.accepted ? '接受改期' : '保留原时间'))}{' '}
              {event.reason}
            </li>
          ))}
          {!history.length && <li>{reason || translate('暂无处理说明')}</li>}
        </ul>
      </details>
    </article>
  )
}

/**
 * The place is optional because OpenSlots puts the location in a paragraph of its own.
 */
const SlotTime = ({ slot: { startAt, endAt }, place }: { slot: TeacherSlot; place?: string }) => (
  <p className="booking-when">
    <small>{dayLabel(startAt)}</small>{' '}
    <b>
      {clockLabel(startAt)} – {endLabel(startAt, endAt)}
    </b>
    {place && <span>{place}</span>}
  </p>
)

interface SlotsProps {
  live: LiveWorkspace
  coffee: TeacherCoffee
  /**
   * Already filtered to the open ones by the page, which uses the same list for its counts.
   */
  slots: TeacherSlot[]
  now: number
}

/**
 * A slot can be closed only while nobody occupies it. Closing sends the whole slot back with
 * closed set to true, not just the changed field. A slot that has begun but is still listed reads
 * 进行中.
 */
function OpenSlots({ live, coffee, slots, now }: SlotsProps) {
  return (
    <section aria-label={translate('我的时段')}>
      {slots.map((slot) => (
        <div key={slot.id} className="slot">
          <SlotTime slot={slot} />
          <p>{slot.location}</p>
          <p className="ui-num">
            {coffee.occupied(slot.id)} / {slot.capacity} {translate('个名额')}
          </p>
          <span className="ui-badge" data-tone="good">
            {translate(Date.parse(slot.startAt) <= now ? '进行中' : '开放中')}
          </span>
          <button
            type="button"
            className="ui-btn is-small"
            disabled={live.busy || coffee.occupied(slot.id) > 0}
            onClick={() => live.mutate('coffee.slot.update', { ...slot, closed: true })}
          >
            {translate('关闭时段')}
          </button>
        </div>
      ))}
      {!slots.length && <EmptyState icon={icons.clock} title="暂无开放时段" />}
      <p className="slot-note">
        {translate('时间与地点需调整时，关闭空时段后重新开放；已有预约须先与学生改期或取消。')}
      </p>
    </section>
  )
}

interface DialogProps {
  live: LiveWorkspace
  booking: TeacherBooking
  /** The hours it may move to; without them it is cancelled. */
  targets?: TeacherSlot[]
  onClose(): void
  onSaved(): void
}

/**
 * One form serves both actions, and targets decides which. An empty array is truthy and still
 * means a move, with nothing to choose but the blank option; only undefined means cancelling.
 */
function ActionDialog({ live, booking: { id }, targets, onClose, onSaved }: DialogProps) {
  async function send(event: FormEvent<HTMLFormElement>) {
    // Otherwise the browser would submit the form itself and reload the page.
    event.preventDefault()
    // Has to be read before the first await, since React clears currentTarget once the event has
    // been dispatched.
    const entry = new FormData(event.currentTarget)
    // The keys reason and slot must match the name of the fields below. A field that is not found
    // gives null, which String would send on as the word "null".
    const reason = String(entry.get('reason'))
    const isDone = targets
      ? await live.mutate('coffee.move', { id, slotId: String(entry.get('slot')), reason })
      : await live.mutate('coffee.cancel', { id, reason })
    // After a failure the dialog stays open, and the error line inside it has its place next to
    // the fields.
    if (isDone) onSaved()
  }
  return (
    <Modal title={targets ? '提出改期' : '取消预约'} onClose={onClose}>
      <form onSubmit={send}>
        <div className="ui-sheet-body ui-stack">
          {targets && (
            <Select label="新时段" name="slot" required defaultValue="">
              <option value="">{translate('请选择')}</option>
              {targets.map((slot) => (
                <option key={slot.id} value={slot.id}>
                  {dateTimeLabel(slot.startAt)} · {slot.location}
                </option>
              ))}
            </Select>
          )}
          <TextArea label="原因" name="reason" required rows={4} maxLength={500} />
          <NewErrorLine live={live} />
        </div>
        <div className="ui-sheet-foot">
          <button type="submit" className="ui-btn is-primary ui-grow" disabled={live.busy}>
            {translate(live.busy ? '正在提交…' : '确认提交')}
          </button>
        </div>
      </form>
    </Modal>
  )
}
