/*
 * Covers both sides of the alumni exchange: applying for certification, keeping a profile,
 * offering time slots, asking for one, and deciding on requests. Profiles, slots, follows and
 * bookings come from `workspace.alumni`, and the rows compare its ids with the signed-in account
 * to see which side the reader is on. Steps that need words open a console form, while plain ones
 * such as following or accepting are sent by a press. The usual path runs from an approved profile
 * through an open slot to a booking.
 */
import {
  ALUMNI_DIRECTIONS,
  type AlumniBooking,
  type AlumniProfile,
  type AlumniWords,
} from '../../../contracts/alumni'
import { effectiveAlumniBookingStatus, useNow } from '../../core'
import { choices, reason } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { formatConsoleTime, statusLabel } from '../frame/words'
import { Button, Press } from '../rows/buttons'
import { Row, Rows, Section, Toolbar } from '../rows/rows'

/**
 * Has no label because the forms name this field differently; whoever spreads it must add one. `as
 * const` keeps the type as the literal `select`.
 */
const direction = { key: 'direction', type: 'select', options: choices(ALUMNI_DIRECTIONS) } as const

/**
 * Shared by applying and by editing the profile. Without `known` the values are undefined and the
 * fields start blank.
 */
const aboutFields = (known?: AlumniWords) =>
  [
    { key: 'city', label: '城市', value: known?.city },
    { ...direction, label: '交流方向', value: known?.direction },
    { key: 'experience', label: '经历', value: known?.experience },
    { key: 'topics', label: '交流话题', value: known?.topics },
    { key: 'bio', label: '介绍', type: 'textarea', optional: true, value: known?.bio },
  ] as const

export function AlumniTab() {
  const { workspace, openConsoleForm } = useConsole()
  // The alumni part may be missing from the workspace; the empty lists let the page draw its
  // toolbars even then.
  const { profiles = [], bookings = [] } = workspace.alumni ?? {}

  const apply = () =>
    openConsoleForm('申请校友认证', 'alumni.apply', [
      { key: 'studentNumber', label: '学号' },
      { key: 'major', label: '原专业' },
      { key: 'graduationYear', label: '毕业年份', type: 'number' },
      ...aboutFields(),
      { key: 'evidence', label: '核验说明', type: 'textarea' },
    ])
  const offer = () =>
    openConsoleForm('开放校友交流时段', 'alumni.slot.create', [
      { key: 'startAt', label: '开始时间', type: 'datetime-local' },
      { key: 'endAt', label: '结束时间', type: 'datetime-local' },
      { key: 'location', label: '地点或交流方式' },
    ])
  // The reader's own profile is looked up when the button is pressed, so the form starts from the
  // latest data. Somebody without one gets blank fields. `accepting` falls back to true just when
  // it is missing: a stored false stays false, which `||` would turn into true.
  function introduce() {
    const known = profiles.find(({ owner }) => owner === workspace.account.id)
    openConsoleForm('维护校友资料', 'alumni.profile', [
      ...aboutFields(known),
      { key: 'accepting', label: '接受交流', type: 'checkbox', value: known?.accepting ?? true },
    ])
  }
  // Sends a post about experience, not a change to the profile, which is why it has its own title,
  // body and direction.
  const tell = () =>
    openConsoleForm('分享校友经验', 'alumni.post', [
      { key: 'title', label: '标题' },
      { key: 'body', label: '经验正文', type: 'textarea' },
      { ...direction, label: '方向' },
    ])

  return (
    <>
      <Toolbar>
        <Button primary onPress={apply}>
          申请认证
        </Button>
        <Button onPress={offer}>开放时段</Button>
        <Button onPress={introduce}>维护资料</Button>
      </Toolbar>
      <Rows>
        {profiles.map((profile) => (
          <ProfileRow key={profile.id} profile={profile} />
        ))}
      </Rows>
      <Toolbar note="经验分享沿用社区审核流程，通过后在社区公开。">
        <Button onPress={tell}>分享校友经验</Button>
      </Toolbar>
      <Section title="我的交流申请">
        <Rows>
          {bookings.map((booking) => (
            <BookingRow key={booking.id} booking={booking} />
          ))}
        </Rows>
      </Section>
    </>
  )
}

/**
 * Draws one profile with its slots, seen either by its owner, who may close slots, or by somebody
 * else, who may follow and ask.
 */
function ProfileRow({ profile }: { profile: AlumniProfile }) {
  const { workspace, openConsoleForm } = useConsole()
  const { id, owner, name, major, graduationYear, city, status, experience, topics, bio } = profile
  const { slots = [], follows = [] } = workspace.alumni ?? {}
  const isOwn = owner === workspace.account.id
  // The workspace holds the slots of different alumni in one list, so they are picked out by the
  // profile's id. Without slots the part below the row is left out.
  const own = slots.filter(({ alumniId }) => alumniId === id)
  // Takes the id of a slot, not of the alumnus: a request is made for one particular time.
  const ask = (slotId: string) =>
    openConsoleForm(
      '申请校友交流',
      'alumni.request',
      [{ key: 'question', label: '交流问题', type: 'textarea' }],
      {
        slotId,
      },
    )

  // Mind the two ids. Above, `id` is the profile's and is used to follow; inside the list of slots
  // it is shadowed by the slot's, which closing and asking need. Following is offered for approved
  // profiles of others, and asking for slots that are still open.
  return (
    <Row
      acts={
        !isOwn &&
        status === 'approved' && (
          <Press action="alumni.follow" input={{ id }}>
            {follows.some(({ alumniId }) => alumniId === id) ? '取消关注' : '关注校友'}
          </Press>
        )
      }
      below={
        own.length > 0 && (
          <ul className="console-below">
            {own.map(({ id, startAt, location, open }) => (
              <li key={id}>
                {formatConsoleTime(startAt)} · {location} · {open ? '开放' : '关闭'}
                {isOwn ? (
                  <Press action="alumni.slot.close" input={{ id }}>
                    关闭
                  </Press>
                ) : (
                  open && <Button onPress={() => ask(id)}>申请交流</Button>
                )}
              </li>
            ))}
          </ul>
        )
      }
    >
      <h3>
        {name} · {major}
      </h3>
      <small>
        {graduationYear} 届 · {city} · {statusLabel(status)}
      </small>
      <small>
        {experience} · {topics}
      </small>
      {bio && <p>{bio}</p>}
    </Row>
  )
}

/**
 * One row serves the student who asked and the alumnus who answers; comparing `student` with the
 * account tells them apart.
 */
function BookingRow({ booking }: { booking: AlumniBooking }) {
  const { workspace, openConsoleForm } = useConsole()
  // `reason` is renamed so that it does not hide the imported form field of the same name, which
  // `refuse` and `cancel` use.
  const { id, student, question, reason: why } = booking
  // The status is derived from the booking, the alumni data and the present time, not read
  // straight from the booking. Heading and buttons both follow this derived value, so they change
  // together as time passes.
  const status = effectiveAlumniBookingStatus(workspace.alumni, booking, useNow())
  const isPending = status === 'pending'
  // Accepting is a single press, while refusing opens a form for the reason. Both send
  // `alumni.decide` and differ in `accept`.
  const refuse = () => openConsoleForm('拒绝申请', 'alumni.decide', [reason], { id, accept: false })
  // A request that is still pending can be withdrawn without a reason. Once confirmed, the reason
  // field keeps its own setting, as the other side is then counting on the meeting.
  const cancel = () =>
    openConsoleForm('取消交流申请', 'alumni.cancel', [{ ...reason, optional: isPending }], { id })
  return (
    <Row
      acts={
        <>
          {isPending && student !== workspace.account.id && (
            <>
              <Press action="alumni.decide" input={{ id, accept: true }}>
                确认申请
              </Press>
              <Button onPress={refuse}>拒绝</Button>
            </>
          )}
          {(isPending || status === 'confirmed') && <Button onPress={cancel}>撤回 / 取消</Button>}
        </>
      }
    >
      <h3>{statusLabel(status)}</h3>
      <p>{question}</p>
      {why && <small>{why}</small>}
    </Row>
  )
}
