/*
 * Shows one teacher with the slots on offer, and books or cancels the chosen one. The chosen slot
 * and the topic belong to the parent and come in as props; the page itself keeps just the outcome
 * message and the slot it was for. One button serves both ways: it cancels where the student holds
 * a confirmed booking for the chosen slot, and books elsewhere. A change is sent through
 * live.mutate and shows here once the parent passes new coffee records.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { isTalkAhead } from '../../../contracts/coffee'
import { ContinuityIcon } from '../../activities'
import {
  dateLocale,
  EmptyState,
  Icon,
  icons,
  type LiveWorkspace,
  NewErrorLine,
  OutcomeLine,
  TextArea,
  translate,
  useNow,
  useOutcome,
  useUiLanguage,
} from '../../core'
import {
  type Coffee,
  type CoffeeTeacher,
  isBookable,
  pillOf,
  type StudentSlot,
  slotState,
} from './coffee-records'

/** By the clock of the device: one meets where one is. */
const dayText = (instant: string) =>
  new Intl.DateTimeFormat(dateLocale(), { month: 'long', day: 'numeric', weekday: 'long' }).format(
    Date.parse(instant),
  )
/**
 * The h23 cycle writes midnight as 00, whatever the locale would prefer.
 */
const clockText = (instant: string) =>
  new Intl.DateTimeFormat(dateLocale(), { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }).format(
    Date.parse(instant),
  )

interface Props {
  live: LiveWorkspace
  coffee: Coffee
  teacher: CoffeeTeacher
  picture: ReactNode
  /**
   * Null while nothing is chosen. An id that is not among this teacher's slots selects nothing
   * either.
   */
  slotId: string | null
  /** Stays when another hour or teacher is chosen. */
  topic: string
  onTopic(topic: string): void
  onSlot(id: string): void
  onBack(): void
}

export function CoffeeTeacherPage(props: Props) {
  useUiLanguage()
  const { live, coffee, teacher, picture, slotId, topic, onTopic, onSlot, onBack } = props
  const now = useNow()
  const [message, setMessage] = useOutcome(live.busy)
  // The slot that the last press was for. If B is chosen while A is still being saved, the success
  // arrives with actedOn at A and is not shown under B.
  const [actedOn, setActedOn] = useState(slotId)
  const heading = useFocusAtOpening()
  const slots = coffee.slots.filter(({ teacherId }) => teacherId === teacher.id)
  const selected = slots.find(({ id }) => id === slotId)
  // Holds confirmed bookings only, so a slot whose booking was called off can be booked again.
  const bookingOf = (id?: string) => coffee.bookings.find(({ data }) => data.slotId === id)
  const own = bookingOf(selected?.id)
  // Once the talk no longer lies ahead the button goes away altogether, rather than being
  // disabled.
  const isOver = own !== undefined && !isTalkAhead(own.data, slots, now)
  // A topic of nothing but spaces does not count. This gates booking alone; cancelling asks for no
  // topic.
  const canBook = selected !== undefined && isBookable(selected, teacher, now) && Boolean(topic.trim())

  async function act() {
    setActedOn(slotId)
    // An existing booking decides first, so a press on a booked slot can't book it a second time.
    if (own) {
      // The message is set only on a truthy result. After a failure live.error takes the place of
      // the outcome line.
      if (await live.mutate('coffee.cancel', { id: own.id, reason: '' })) setMessage('预约已取消。')
      return
    }
    // The button is disabled without a choice, so this mainly tells the type checker that selected
    // is there.
    if (!selected) return
    if (await live.mutate('coffee.book', { slotId: selected.id, topic }))
      setMessage('预约成功，老师已收到通知。')
  }

  return (
    <article className="ui-page coffee-schedule" data-detail-navigation>
      <button type="button" className="coffee-back" onClick={onBack}>
        <Icon of={icons.back} size={20} />
        {translate('返回老师列表')}
      </button>
      <header className="coffee-who">
        <span className="coffee-picture" data-shared-target={`coffee:${teacher.id}`}>
          {picture}
        </span>
        <div>
          <small>COFFEE CHAT · {pillOf(teacher.department)}</small>
          <h1 ref={heading} className="ui-display" tabIndex={-1}>
            {teacher.name}
          </h1>
          {teacher.department && <p>{teacher.department}</p>}
        </div>
      </header>
      <p className="ui-read">{teacher.bio}</p>
      <ul className="coffee-topics">
        {teacher.topics.map((one) => (
          <li key={one}>{one}</li>
        ))}
      </ul>
      <section className="coffee-times">
        <small>AVAILABLE TIMES</small>
        <h2 className="ui-title">{translate('选择预约时间')}</h2>
        <p>{translate('按老师开放的起止时间交流；预约符合条件即成立。')}</p>
        <div className="coffee-slots">
          {slots.map((slot) => (
            <SlotButton
              key={slot.id}
              slot={slot}
              teacher={teacher}
              now={now}
              isOwn={bookingOf(slot.id) !== undefined}
              wasCancelled={coffee.cancelled.has(slot.id)}
              isSelected={slot === selected}
              onSelect={() => {
                // The old outcome is wiped before the choice changes, so coming back to an earlier
                // slot does not bring its message back.
                setMessage('')
                onSlot(slot.id)
              }}
            />
          ))}
        </div>
        {!slots.length && (
          <EmptyState icon={icons.clock} title="暂时没有可查看的时段" description="稍后再来看看。" />
        )}
      </section>
      {!own && (
        <TextArea
          label="想交流的问题"
          maxLength={500}
          placeholder="请填写交流主题或问题"
          value={topic}
          onChange={(event) => onTopic(event.target.value)}
        />
      )}
      <div className="coffee-bar">
        <p>
          <b>{selected?.location || teacher.location}</b>
          <span>
            {selected
              ? `${dayText(selected.startAt)} · ${clockText(selected.startAt)}`
              : translate('请先选择一个时段')}
          </span>
        </p>
        {!isOver && (
          <button
            type="button"
            className={own ? 'ui-btn' : 'ui-btn is-primary'}
            aria-busy={live.busy || undefined}
            disabled={live.busy || !(own || canBook)}
            onClick={act}
          >
            {translate(live.busy ? '保存中…' : own ? '取消预约' : '确认预约')}
          </button>
        )}
      </div>
      <NewErrorLine live={live} />
      {!live.error && (
        <OutcomeLine tone="good" text={actedOn === slotId ? message : ''}>
          <ContinuityIcon icon={icons.check} active enter fill={false} />
        </OutcomeLine>
      )}
      <p className="coffee-note">{translate('预约保存到澜汀舍后台，实际到场情况不由预约状态推定。')}</p>
    </article>
  )
}

/** A page that opens within another one begins at its name, and at its top where it stands in a drawer. */
function useFocusAtOpening() {
  const heading = useRef<HTMLHeadingElement>(null)
  // The empty list runs this at mounting only; choosing a slot later leaves the focus on that
  // slot's button.
  useEffect(() => {
    // The heading has tabIndex -1, which lets code focus it without making it a stop for the Tab
    // key. The focus itself must not scroll, as the next step sets the position.
    heading.current!.focus({ preventScroll: true })
    // Outside a drawer closest finds nothing, and the page keeps its scroll position.
    heading.current!.closest('.ui-sheet-body')?.scrollTo(0, 0)
  }, [])
  return heading
}

interface SlotProps {
  slot: StudentSlot
  teacher: CoffeeTeacher
  now: number
  isOwn: boolean
  wasCancelled: boolean
  isSelected: boolean
  onSelect(): void
}

/**
 * One's own slot stays pressable even when it is full, closed or past, since choosing it is how
 * its booking is reached; other slots must be bookable. For the label an own booking goes before a
 * cancelled one: booked, cancelled and booked again reads 已预约. A slot that was only cancelled also
 * tells whether it can be taken now.
 */
function SlotButton({ slot, teacher, now, isOwn, wasCancelled, isSelected, onSelect }: SlotProps) {
  const state = translate(slotState(slot, teacher, now))
  return (
    <button
      type="button"
      aria-pressed={isSelected}
      data-own={isOwn || undefined}
      disabled={!isOwn && !isBookable(slot, teacher, now)}
      onClick={onSelect}
    >
      <small>{dayText(slot.startAt)}</small>
      <b>
        {clockText(slot.startAt)} – {clockText(slot.endAt)}
      </b>
      <em>
        {isOwn ? (
          <>
            <Icon of={icons.check} size={14} /> {translate('已预约')}
          </>
        ) : wasCancelled ? (
          `${translate('预约已取消')} · ${state}`
        ) : (
          state
        )}
      </em>
    </button>
  )
}
