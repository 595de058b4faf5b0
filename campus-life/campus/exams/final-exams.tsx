/*
 * Shows which final exams the student has to sit, by matching the imported exam table against the
 * timetable saved in their workspace. The matching is done once per timetable, and its result
 * feeds each part below: the student's exams, the courses without one, and the courses that could
 * not be read. The status section explains why those parts may be empty: still loading, failed to
 * load, no timetable, or another semester. Nothing here changes data; the page only reads, retries
 * and links to the draft.
 */
import { useMemo } from 'react'
import { Link, useNavigate } from 'react-router'
import { type ExamScheduleRow, FINAL_EXAM_EDITION, FINAL_EXAM_TABLE } from '../../../contracts/final-exams'
import {
  dateLocale,
  describeSchoolSync,
  ErrorLine,
  Icon,
  icons,
  LoadingText,
  ownEntity,
  ReferenceHeader,
  translate,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { matchFinalExams } from './match-exams'
import '../campus.css'
import './exams.css'

/**
 * The document address is renamed because `document` would hide the browser global in this module.
 * Both the head of the page and every exam row link to it.
 */
const { title, note, semester, document: draft } = FINAL_EXAM_EDITION

/** The final exams of the student's own courses. */
export function FinalExams() {
  useUiLanguage()
  const navigate = useNavigate()
  // An error and a workspace can be present together, so a failed read shows the retry button
  // while the matches from the earlier timetable stay on the page.
  const { data: workspace, error, refresh } = useWorkspace(30_000)
  // Undefined while the workspace is loading as well as when no timetable is saved. That is why
  // the "no timetable" line below also asks for `workspace`; without it the line would show during
  // loading.
  const table = ownEntity(workspace, 'timetable')?.data
  // The exam table and semester are module constants, so the timetable is the only dependency.
  const match = useMemo(() => matchFinalExams(FINAL_EXAM_TABLE, table, semester), [table])
  const sync = workspace && describeSchoolSync(workspace.capabilities, 'timetable').message

  return (
    <div className="ref-page">
      <ReferenceHeader title="期末考试" backLabel="返回首页" onBack={() => navigate('/v2')} />
      <div className="campus-page">
        <div className="exam-head">
          <Icon of={icons.calendar} />
          <div>
            <h2>{translate(title)}</h2>
            <p className="campus-source">
              {translate(note)}
              {'　'}
              <a className="ui-way" href={draft} target="_blank" rel="noopener noreferrer">
                {translate('查看原表')}
                <Icon of={icons.external} />
              </a>
            </p>
          </div>
        </div>
        <section className="exam-status" aria-label={translate('课表匹配情况')}>
          {!workspace && !error && (
            <p role="status">
              <LoadingText value={translate('正在读取本人课表…')} />
            </p>
          )}
          {error && (
            <div>
              <ErrorLine text="课表读取失败，请重试；已有匹配沿用已保存课表。" />
              <button type="button" className="ui-way" onClick={() => refresh()}>
                {translate('重试')}
              </button>
            </div>
          )}
          {sync && <p role="status">{translate(sync)}</p>}
          {workspace && !match.hasTable && <p>{translate('尚无本人课表，请先同步或导入课表。')}</p>}
          {match.wrongSemester && <p>{translate('已保存课表与考试草案学期不一致，请先同步本学期课表。')}</p>}
        </section>
        <div className="exam-board">
          {match.hasTable && !match.wrongSemester && <OwnExams {...match} />}
          <aside>
            {match.noFinals.length > 0 && <WithoutExam courses={match.noFinals} />}
            {match.hasTable && !match.wrongSemester && match.unresolved.length > 0 && (
              <details className="ui-more exam-unread">
                <summary>
                  {translate('课程信息待核对')} · {match.unresolved.length}
                </summary>
                <p>{translate('课程代码、班号缺失或信息待核对：')}</p>
                <ul>
                  {match.unresolved.map((name) => (
                    <li key={name}>{name}</li>
                  ))}
                </ul>
              </details>
            )}
            <footer className="campus-foot">
              <Link className="ui-way" to="/v2/me?tab=timetable">
                {translate('查看我的课表')}
                <Icon of={icons.next} />
              </Link>
              <p>{translate('考试安排以学校最终通知为准。')}</p>
            </footer>
          </aside>
        </div>
      </div>
    </div>
  )
}

/**
 * Derived from the matcher, so a change to its result shows up here as a type error.
 */
type Match = ReturnType<typeof matchFinalExams>

/**
 * Rendered only when a timetable of the right semester exists. Rows have no id, so the key joins
 * all their values; the same course and section may appear twice with different venues or times.
 */
function OwnExams({ exams, unresolved }: Pick<Match, 'exams' | 'unresolved'>) {
  // "No finals" is said only when every course could be read. With one unresolved course and no
  // exams, the text asks for a check instead, since that course might still have one.
  const nothing = unresolved.length > 0 ? '核对课程信息后即可查看考试安排。' : '本学期无期末考试'
  return (
    <section className="ui-section">
      <div className="ui-section-head">
        <h3 className="ui-head">
          {translate('考试安排')}
          <span>{exams.length}</span>
        </h3>
        <span className="ui-small ui-soft">{translate('北京时间')}</span>
      </div>
      {exams.length > 0 ? (
        <ol className="exam-list">
          {exams.map((exam) => (
            <Exam key={Object.values(exam).join()} exam={exam} />
          ))}
        </ol>
      ) : (
        <p className="ui-soft">{translate(nothing)}</p>
      )}
    </section>
  )
}

/**
 * Noon with an explicit +08:00, formatted in the Shanghai zone, gives the same weekday on a device
 * in any time zone: 2026-12-16 is a Wednesday everywhere.
 */
const weekdayOf = (date: string) =>
  new Intl.DateTimeFormat(dateLocale(), { weekday: 'short', timeZone: 'Asia/Shanghai' }).format(
    new Date(`${date}T12:00:00+08:00`),
  )

/**
 * Date, time and venue may be empty strings, and each has its own fallback. With "2026-12-16" and
 * "09:30-11:30" the day reads 12/16 and the machine-readable time is 2026-12-16T09:30:00+08:00,
 * the start only. A time without a date stays plain text, as no full instant can be built from it.
 */
function Exam({ exam }: { exam: ExamScheduleRow }) {
  const { date, time, page, section, code, venue } = exam
  return (
    <li>
      <div className="exam-day">
        {date ? (
          <>
            <b>{date.slice(-5).replace('-', '/')}</b>
            {weekdayOf(date)}
          </>
        ) : (
          <Icon of={icons.clock} />
        )}
      </div>
      <div>
        <p className="exam-time">
          <span>
            {date && time ? (
              <time dateTime={`${date}T${time.slice(0, 5)}:00+08:00`}>{time}</time>
            ) : (
              time || translate('时间待定')
            )}
          </span>
          <a
            href={`${draft}#page=${page}`}
            target="_blank"
            rel="noopener noreferrer"
            aria-label={`${translate('原表页码')} ${page}`}
          >
            <Icon of={icons.file} />
            {page}
          </a>
        </p>
        <h4>{section}</h4>
        <p>{code}</p>
        <p className={`exam-place${venue ? '' : ' is-open'}`}>
          <Icon of={icons.pin} />
          {venue || translate('待学院通知')}
        </p>
      </div>
    </li>
  )
}

/**
 * Code and section together make a unique key, because the matcher keeps one course for each such
 * pair.
 */
function WithoutExam({ courses }: { courses: Match['noFinals'] }) {
  return (
    <section className="exam-none ui-section">
      <h3 className="ui-head">
        <Icon of={icons.done} />
        {translate('无期末考试')}
        <span>{courses.length}</span>
      </h3>
      <ul>
        {courses.map(({ code, section, name }) => (
          <li key={code + section}>
            {name}
            <small>
              {code} · {section}
            </small>
          </li>
        ))}
      </ul>
    </section>
  )
}
