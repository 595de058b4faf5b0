/*
 * Shows the coffee chat slots under their teachers and the bookings made on them, with the actions
 * that the person's groups and ownership allow. All data comes from the workspace that useConsole
 * returns, and no row keeps state of its own. Actions that need typing open a console form with an
 * action name, fields and fixed input, while one-step actions are Press buttons that carry their
 * whole input. CoffeeTab reads one `now` and hands it down, so slots and bookings are judged
 * against the same moment.
 */
import type { CoffeeBooking, CoffeeSlot } from '../../../contracts/coffee'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { Avatar, entitiesOf, ownEntity, useNow } from '../../core'
import { reason } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { formatConsoleTime } from '../frame/words'
import { Button, Press } from '../rows/buttons'
import { EntityRows, Head, NoRows, Row, Rows, Section, Toolbar } from '../rows/rows'

type Slot = WorkspaceEntity<CoffeeSlot>

/**
 * Shared by the create and update forms. Without a slot each value is undefined, so the form
 * starts blank; `as const` keeps the `type` strings literal instead of widening them to string.
 */
const slotFields = (slot?: CoffeeSlot) =>
  [
    { key: 'startAt', label: '开始时间', type: 'datetime-local', value: slot?.startAt },
    { key: 'endAt', label: '结束时间', type: 'datetime-local', value: slot?.endAt },
    { key: 'location', label: '地点或交流方式', value: slot?.location },
    { key: 'capacity', label: '容量', type: 'number', value: slot?.capacity },
  ] as const

export function CoffeeTab() {
  const { workspace, groups, openConsoleForm } = useConsole()
  const now = useNow()
  const { isTeacher, operates } = groups
  const offered = entitiesOf(workspace, 'coffeeSlot')

  function offer() {
    // A person without a name is listed by id, so the option never has an empty label for want of
    // one.
    const teachers = (workspace.people ?? []).map(({ id, name }) => ({ value: id, label: name ?? id }))
    const teacher = { key: 'teacherId', label: '教师账号', type: 'select', options: teachers } as const
    // Only someone who operates chooses the teacher. For a teacher the field is left out, and the
    // input says nothing about whose slot it is.
    openConsoleForm('开放交流时段', 'coffee.slot.create', [...(operates ? [teacher] : []), ...slotFields()])
  }
  function introduce() {
    const known = ownEntity(workspace, 'teacherProfile')?.data
    // The form is prefilled from the person's own profile, if there is one. `??` replaces only a
    // missing `enabled`, so a first profile starts ticked while a stored false stays false.
    openConsoleForm('维护交流资料', 'coffee.profile', [
      { key: 'nickname', label: '展示名称', value: known?.nickname },
      { key: 'bio', label: '介绍', type: 'textarea', optional: true, value: known?.bio },
      { key: 'topics', label: '交流话题', value: known?.topics },
      { key: 'location', label: '默认地点', value: known?.location },
      { key: 'enabled', label: '接受交流', type: 'checkbox', value: known?.enabled ?? true },
    ])
  }

  return (
    <>
      {(isTeacher || operates) && (
        <Toolbar>
          <Button primary onPress={offer}>
            开放时段
          </Button>
          {isTeacher && <Button onPress={introduce}>交流资料</Button>}
        </Toolbar>
      )}
      <Section title="开放时段">
        {offered.length === 0 && <NoRows />}
        {byTeacher(offered).map((slots) => (
          <div key={slots[0]!.id}>
            <Teacher id={slots[0]!.ownerId!} />
            <Rows>
              {slots.map((slot) => (
                <SlotRow key={slot.id} slot={slot} isAhead={Date.parse(slot.data.startAt) > now} />
              ))}
            </Rows>
          </div>
        ))}
      </Section>
      <Section title="预约与改期">
        <EntityRows of={entitiesOf(workspace, 'coffeeBooking')}>
          {(booking) => <BookingRow key={booking.id} booking={booking} now={now} />}
        </EntityRows>
      </Section>
    </>
  )
}

/** Neighbours of one teacher share a heading; the order stays. */
function byTeacher(slots: Slot[]) {
  // Compares each slot with the one before it, so only adjacent slots merge: owners A, A, B, A
  // give three groups, and A gets two headings. That is why the caller keys a group by its first
  // slot's id and not by the teacher.
  const groups: Slot[][] = []
  for (const [index, slot] of slots.entries()) {
    // At index 0 there is no previous slot and the comparison is with undefined, so a first slot
    // that has an owner opens the first group. `at(-1)!` relies on that group being there.
    if (slot.ownerId === slots[index - 1]?.ownerId) groups.at(-1)!.push(slot)
    else groups.push([slot])
  }
  return groups
}

function Teacher({ id }: { id: string }) {
  const { workspace, consolePersonName } = useConsole()
  const name = consolePersonName(id)
  // A teacher without a profile still gets a heading, with just the name and avatar.
  const profiles = entitiesOf(workspace, 'teacherProfile').filter(({ ownerId }) => ownerId === id)
  return (
    <div className="console-teacher">
      <Avatar
        name={name}
        personId={id}
        avatar={workspace.people?.find((person) => person.id === id)?.avatar}
      />
      <div>
        <h3>{name}</h3>
        {profiles.map(({ id, data: { nickname, topics, bio } }) => (
          <p key={id}>
            {nickname} · {topics}
            <br />
            {bio}
          </p>
        ))}
      </div>
    </div>
  )
}

function SlotRow({ slot: { id, ownerId, data }, isAhead }: { slot: Slot; isAhead: boolean }) {
  const { workspace, groups, openConsoleForm } = useConsole()
  // `words` is the slot without its occupancy count. Closing sends all of `words` back with
  // `closed: true` written after the spread, so the new value wins over the stored one.
  const { occupied, ...words } = data
  const { startAt, endAt, location, capacity, closed } = words
  // Either ownership or operating rights is enough to manage a slot.
  const manages = ownerId === workspace.account.id || groups.operates

  // Edits send the slot's id as fixed input, next to the same fields as at creation plus the
  // closed flag.
  const edit = () =>
    openConsoleForm(
      '编辑交流时段',
      'coffee.slot.update',
      [...slotFields(data), { key: 'closed', label: '关闭时段', type: 'checkbox', value: closed }],
      { id },
    )
  const book = () =>
    openConsoleForm(
      '预约 Coffee Chat',
      'coffee.book',
      [{ key: 'topic', label: '交流问题', type: 'textarea' }],
      {
        slotId: id,
      },
    )

  // Editing and booking end once the slot has started, but a manager can still close it
  // afterwards. Booking also needs a student, an open slot and a free place: 2 of 3 taken shows
  // the button, 3 of 3 does not.
  return (
    <Row
      acts={
        <>
          {manages && isAhead && <Button onPress={edit}>编辑时段</Button>}
          {groups.isStudent && !closed && isAhead && Number(occupied) < Number(capacity) && (
            <Button onPress={book}>预约</Button>
          )}
          {manages && !closed && (
            <Press action="coffee.slot.update" input={{ ...words, id, closed: true }}>
              关闭时段
            </Press>
          )}
        </>
      }
    >
      <b className="ui-num">
        {formatConsoleTime(startAt)} 至 {formatConsoleTime(endAt)}
      </b>
      <small>
        {location} · 已占 {occupied}/{capacity} · {closed ? '已关闭' : '开放'}
      </small>
    </Row>
  )
}

/**
 * One booking and the exchange about moving it. The teacher or an operator proposes another slot,
 * which shows up as `proposedSlotId`; the booking's owner then accepts or refuses it. While a
 * proposal stands, the button for a further one is hidden.
 */
function BookingRow({ booking, now }: { booking: WorkspaceEntity<CoffeeBooking>; now: number }) {
  const { workspace, groups, openConsoleForm, consolePersonName } = useConsole()
  const { id, ownerId, data } = booking
  const { slotId, teacherId, topic, proposedSlotId, status } = data
  const slots = entitiesOf(workspace, 'coffeeSlot')
  const me = workspace.account.id
  const isOwn = ownerId === me

  // A slot that is not in the workspace gets a general label, so the row can still be drawn.
  const labelOf = (slot: Slot | undefined) =>
    slot ? `${consolePersonName(slot.ownerId)} · ${formatConsoleTime(slot.data.startAt)}` : '原时段'
  const slotOf = (id?: string | null) => slots.find((slot) => slot.id === id)
  const proposed = slotOf(proposedSlotId)
  // Accepting is offered only until the proposed slot starts, and a start equal to `now` already
  // counts as over. Refusing stays possible after that. A proposal whose slot cannot be found
  // counts as not over.
  const isOver = !!proposed && Date.parse(proposed.data.startAt) <= now
  // Someone cancelling their own booking may leave the reason out; others may not. The spread
  // makes a copy, so the shared `reason` field stays unchanged for the other forms.
  const cancel = () => openConsoleForm('取消预约', 'coffee.cancel', [{ ...reason, optional: isOwn }], { id })
  function move() {
    // Candidates are the same teacher's slots, without the one already booked and without closed
    // ones.
    const others = slots.filter(
      (slot) => slot.ownerId === teacherId && slot.id !== slotId && !slot.data.closed,
    )
    const options = others.map((slot) => ({ value: slot.id, label: labelOf(slot) }))
    openConsoleForm(
      '提出改期',
      'coffee.move',
      [{ key: 'slotId', label: '新的时段', type: 'select', options }, reason],
      { id },
    )
  }

  // `acts` is false unless the booking is confirmed, so a booking in another status has no buttons
  // at all.
  return (
    <Row
      acts={
        status === 'confirmed' && (
          <>
            <Button onPress={cancel}>取消预约</Button>
            {(teacherId === me || groups.operates) && !proposedSlotId && (
              <Button onPress={move}>提出改期</Button>
            )}
            {isOwn && proposedSlotId && (
              <>
                {!isOver && (
                  <Press action="coffee.answer" input={{ id, accept: true }}>
                    接受改期
                  </Press>
                )}
                <Press action="coffee.answer" input={{ id, accept: false }}>
                  拒绝改期
                </Press>
              </>
            )}
          </>
        )
      }
    >
      <Head of={booking} otherwise="交流预约" />
      <small className="ui-num">{labelOf(slotOf(slotId))}</small>
      <p>{topic}</p>
      {proposedSlotId && <p>拟改为 {labelOf(proposed)}，等待学生确认。</p>}
    </Row>
  )
}
