/*
 * Lists the teacher's coffee notices, newest first, and lets unread ones be marked as read. The
 * notices come from the teacher store at each render, and the chosen filter is the only state kept
 * here. Both counts are taken before the filter applies, so switching tabs does not change them.
 * Marking goes through live.mutate, and a row stops being unread when the data brings its readAt.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import {
  EmptyState,
  formatBeijing,
  Icon,
  icons,
  StaffTabs,
  teacherWorkspaceStore,
  translate,
  useNow,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { TeacherHeading, TeacherLoadState } from './teacher-pieces'
import { coffeeNoticeTitle } from './teacher-records'
import './teacher.css'

/**
 * Events without an entry get the clock.
 */
const noticeIcons: Record<string, string> = { 'coffee.book': icons.bell, 'coffee.cancel': icons.close }

/**
 * Gives a relative age within the first day and a date after that.
 */
function age(createdAt: string, now: number) {
  // A createdAt slightly ahead of the device's clock would give negative minutes; it counts as 0
  // and reads 刚刚.
  const minutes = Math.max(0, Math.floor((now - Date.parse(createdAt)) / 60_000))
  if (minutes < 1) return translate('刚刚')
  if (minutes < 60) return `${minutes} ${translate('分钟前')}`
  // Hours are rounded down: 119 minutes read as 1 hour. At 1440 minutes, a full day, the date
  // takes over.
  if (minutes < 1440) return `${Math.floor(minutes / 60)} ${translate('小时前')}`
  return formatBeijing(createdAt, { month: 'numeric', day: 'numeric' })
}

export function TeacherMessagesPage() {
  useUiLanguage()
  const live = useWorkspace(10_000, teacherWorkspaceStore)
  const now = useNow()
  const [filter, setFilter] = useState<'all' | 'unread'>('all')
  // Before the data is there this is an empty list. The counts and the empty state check live.data
  // themselves, so loading is not taken for having no notices.
  const notices = (live.data?.notifications ?? []).filter(({ event }) => event.startsWith('coffee.'))
  const unread = notices.filter(({ readAt }) => !readAt)
  // Sorting into a new array leaves notices and unread in the order they came. Comparing the times
  // as text is the same as comparing instants only while createdAt keeps one ISO form and one time
  // zone.
  const shown = (filter === 'all' ? notices : unread).toSorted((one, other) =>
    other.createdAt.localeCompare(one.createdAt),
  )
  return (
    <div className="teacher-page" aria-busy={!live.data && !live.error}>
      <TeacherHeading>{translate('通知')}</TeacherHeading>
      <StaffTabs
        label={translate('通知筛选')}
        value={filter}
        onChange={setFilter}
        items={[
          { id: 'all', label: '全部通知', count: live.data ? notices.length : undefined },
          { id: 'unread', label: '未读', count: live.data ? unread.length : undefined },
        ]}
      />
      <TeacherLoadState live={live} label="正在读取本人通知…" />
      <ul className="ui-list teacher-notices">
        {shown.map(({ id, event, body, createdAt, readAt }) => (
          <li
            key={id}
            data-unread={!readAt || undefined}
            data-cancel={event === 'coffee.cancel' || undefined}
          >
            <Icon of={noticeIcons[event] ?? icons.clock} size={20} />
            <div className="ui-grow">
              <h2>
                {translate(coffeeNoticeTitle(event))}
                {!readAt && <i role="img" aria-label={translate('未读')} />}
                <small>{age(createdAt, now)}</small>
              </h2>
              <p>{body}</p>
              <p>
                <Link className="ui-way" to="/v2/teacher/coffee">
                  {translate('查看预约')}
                </Link>
                {!readAt && (
                  <button
                    type="button"
                    className="ui-way"
                    disabled={live.busy}
                    onClick={() => live.mutate('notification.read', { id })}
                  >
                    {translate('标为已读')}
                  </button>
                )}
              </p>
            </div>
          </li>
        ))}
      </ul>
      {live.data && !shown.length && <EmptyState icon={icons.bell} title="暂无消息" />}
    </div>
  )
}
