/*
 * Shows today's courses from the live workspace: the next one openly, the others in a folding
 * list, and a pressed one in the timetable's detail view. `TodayCourses` owns the chosen lesson
 * and decides between loading, error and content. `Courses` splits the day by the clock it is
 * given and owns the fold. A press in `Course` travels up through `onOpen`, and closing the
 * details clears the choice again.
 */
import { useId, useState } from 'react'
import { Link } from 'react-router'
import {
  type AgendaItem,
  agendaItemProgress,
  describeSchoolSync,
  Icon,
  icons,
  type LiveWorkspace,
  LoadingText,
  lazyComponent,
  RouteBoundary,
  splitTodayAgenda,
  timeOfDay,
  translate,
  translateTemplate,
} from '../../core'

/**
 * Imported inside a function and rendered only once a lesson is chosen, so the timetable is not
 * needed to show the list.
 */
const StudentTimetable = lazyComponent(async () => (await import('../../home')).StudentTimetable)

/**
 * `origin` is where the pressed button stood on the screen at that moment, measured in the
 * viewport.
 */
type OpenCourse = (lessonId: string, origin: DOMRect) => void

/** The next course of the day, with the others behind a press. */
export function TodayCourses({ live, now }: { live: LiveWorkspace; now: number }) {
  // Null means that no details are open. The id is also the key of the detail view, so another
  // lesson mounts a fresh one instead of reusing the old state.
  const [lesson, setLesson] = useState<{ id: string; origin: DOMRect } | null>(null)
  const { data, error } = live

  return (
    <section className="campus-courses">
      <div className="campus-heading">
        <h2>{translate('今日课程')}</h2>
        <Link to="/v2/me?tab=timetable">{translate('完整课表')}</Link>
      </div>
      {data ? (
        <Courses live={live} now={now} onOpen={(id, origin) => setLesson({ id, origin })} />
      ) : (
        <p className="campus-note">
          {error ? (
            translate('课程暂时无法读取，请重试。')
          ) : (
            <LoadingText value={translate('正在读取本人课程…')} />
          )}
        </p>
      )}
      {data && lesson && (
        <RouteBoundary fallback={null}>
          <StudentTimetable
            key={lesson.id}
            embedded
            detailOnly
            initialWorkspace={data}
            initialLessonId={lesson.id}
            origin={lesson.origin}
            onCloseDetails={() => setLesson(null)}
          />
        </RouteBoundary>
      )}
    </section>
  )
}

function Courses({ live: { data }, now, onOpen }: { live: LiveWorkspace; now: number; onOpen: OpenCourse }) {
  const [open, setOpen] = useState(false)
  // Ties the toggle to the list it opens; a generated id stays unique if the section appears twice
  // on a page.
  const listId = useId()
  const { courses, remainingCourses } = splitTodayAgenda(data, now)
  const { message } = describeSchoolSync(data?.capabilities, 'timetable')
  // Undefined when nothing is left today, whether all courses are over or there were none.
  const next = remainingCourses[0]
  // Compares by identity, so both lists must hold the same objects. With three courses of which
  // the first is over, the second stands on top and the first and third go into the fold. Without
  // a next course, all of them go there.
  const others = courses.filter((course) => course !== next)
  // Tells a day that is over from a day without courses.
  const nothing = courses.length > 0 ? '今天的课程已结束，去探索校园吧。' : '今天没有课噢'

  // A message about the school sync takes the place of the closing words and is shown even beside
  // a next course. The folded list stays in the page but is inert, so neither the keyboard nor a
  // screen reader enters it.
  return (
    <>
      {next && (
        <ol className="campus-plan">
          <Course course={next} now={now} onOpen={onOpen} />
        </ol>
      )}
      {(message || !next) && (
        <p className="campus-note" role={message ? 'status' : undefined}>
          {translate(message || nothing)}
        </p>
      )}
      {courses.length > 0 && (
        <>
          <button
            type="button"
            className="campus-toggle"
            aria-expanded={open}
            aria-controls={listId}
            onClick={() => setOpen(!open)}
          >
            <span>
              {translateTemplate`今日共 ${courses.length} 节课`} ·{' '}
              <b>{translate(open ? '收起今日课程' : '展开查看全部')}</b>
            </span>
            <Icon of={icons.down} size={16} />
          </button>
          <div className="campus-others" id={listId} data-open={open || undefined} inert={!open}>
            <div>
              {others.length > 0 ? (
                <ol className="campus-plan">
                  {others.map((course) => (
                    <Course key={course.id} course={course} now={now} onOpen={onOpen} />
                  ))}
                </ol>
              ) : (
                <p className="campus-note">{translate('今天只有这一节课。')}</p>
              )}
            </div>
          </div>
        </>
      )}
    </>
  )
}

function Course({ course, now, onOpen }: { course: AgendaItem; now: number; onOpen: OpenCourse }) {
  // Start and lesson id fall back to empty strings to suit the calls below. A missing end is named
  // as unconfirmed instead.
  const { title, startAt = '', endAt, location, lessonId = '' } = course
  const { active, ended } = agendaItemProgress(course, now)
  // Active is asked before ended, here and for the class of the row, so the words and the look
  // agree.
  const state = translate(active ? '正在上课' : ended ? '已结束' : '待上课')
  return (
    <li className={active ? 'is-current' : ended ? 'is-past' : undefined}>
      <button
        type="button"
        aria-label={`${translate('查看课程')} ${title}`}
        onClick={({ currentTarget }) => onOpen(lessonId, currentTarget.getBoundingClientRect())}
      >
        <time dateTime={startAt}>
          {timeOfDay(startAt)}
          <small>{endAt ? timeOfDay(endAt) : translate('结束待核对')}</small>
        </time>
        <span>
          <b>{title}</b>
          <small>
            {location || translate('教室待确认')} · {state}
          </small>
        </span>
      </button>
    </li>
  )
}
