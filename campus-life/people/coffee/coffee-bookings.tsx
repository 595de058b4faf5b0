/*
 * Lists the student's coffee chat bookings, newest first, each row linking to the teacher and slot
 * it concerns. The page receives the workspace and the coffee records already read from it, and
 * holds no state of its own. `BookingRow` joins a booking with its slot and teacher, and has a
 * fallback text for either when it can't be found.
 */
import { Link } from 'react-router'
import {
  EmptyState,
  ErrorLine,
  formatBeijing,
  Icon,
  icons,
  type LiveWorkspace,
  LoadingText,
  translate,
  useUiLanguage,
} from '../../core'
import type { Coffee, StudentBooking } from './coffee-records'

export function CoffeeBookings({ live, coffee }: { live: LiveWorkspace; coffee: Coffee }) {
  useUiLanguage()
  // `toSorted` returns a copy, so the array shared through `coffee` keeps its order. The arguments
  // are compared in reverse to put the latest `createdAt` first.
  const bookings = coffee.bookings.toSorted((one, other) => other.createdAt.localeCompare(one.createdAt))
  return (
    <section className="ui-page coffee-page" aria-label={translate('我的 Coffee Chat 预约')}>
      <div className="ui-section-head">
        <h1 className="ui-title">{translate('我的预约')}</h1>
        <Link className="ui-way" to="/v2/coffee">
          {translate('预约交流')}
          <Icon of={icons.next} size={16} />
        </Link>
      </div>
      <p className="ui-small ui-soft">{translate('已确认的预约，包含历史记录；预约不代表实际到场。')}</p>
      <ErrorLine text={live.error} />
      {!live.data && !live.error && (
        <p role="status">
          <LoadingText value={translate('正在读取预约记录…')} />
        </p>
      )}
      <div className="ui-list">
        {bookings.map((booking) => (
          <BookingRow key={booking.id} booking={booking} coffee={coffee} live={live} />
        ))}
      </div>
      {live.data && !bookings.length && (
        <EmptyState
          icon={icons.coffee}
          title="还没有已确认的交流预约"
          description="预约老师后，记录会显示在这里。"
        />
      )}
    </section>
  )
}

interface RowProps {
  booking: StudentBooking
  coffee: Coffee
  live: LiveWorkspace
}

function BookingRow({ booking: { data }, coffee, live }: RowProps) {
  // The row shows the time of `slotId` even while another slot is proposed; a proposal changes
  // just the badge, to 改期待确认.
  const { teacherId, slotId, proposedSlotId } = data
  const slot = coffee.slots.find(({ id }) => id === slotId)
  const teacher = coffee.teachers.find(({ id }) => id === teacherId)?.name
  // The name is sought among the coffee teachers, then among the workspace's people, and ends as
  // the general word 老师. This is why the row needs `live`.
  const name = teacher ?? live.data?.people?.find(({ id }) => id === teacherId)?.name ?? translate('老师')
  // `as const` keeps the literal types; without it 'numeric' would widen to string, which date
  // format options don't accept.
  const time = {
    year: 'numeric',
    month: 'short',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  } as const
  // Both ids are encoded because they go into a query string. `CoffeePage` reads the same two
  // parameters, and shows the directory when the teacher is not among its records.
  return (
    <Link
      className="ui-row"
      to={`/v2/coffee?teacher=${encodeURIComponent(teacherId)}&slot=${encodeURIComponent(slotId)}`}
    >
      <span className="ui-grow">
        <span>{name} · Coffee Chat</span>
        <span>
          {slot ? `${formatBeijing(slot.startAt, time)} · ${slot.location}` : translate('时段信息暂不可用')}
        </span>
      </span>
      <span className="ui-badge" data-tone={proposedSlotId ? 'warn' : 'good'}>
        {translate(proposedSlotId ? '改期待确认' : '已确认预约')}
      </span>
    </Link>
  )
}
