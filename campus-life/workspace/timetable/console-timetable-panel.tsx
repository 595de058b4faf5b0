/*
 * Shows one weekday of a student's timetable, lets single lessons be corrected by form, and fills
 * the whole table from a photo. A chosen photo goes to useRecognition, which moves from idle to
 * reading to saving and back to idle, and stores the result through `run`. The panel reads that
 * state to lock the upload, offer cancelling and show progress. One AbortController per attempt,
 * held in a ref, ties together cancelling, the time limit and unmounting.
 */
import { useEffect, useRef, useState } from 'react'
import type { Timetable } from '../../../contracts/timetable'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import {
  ErrorLine,
  type Lesson,
  lessonsOfWeekday,
  messageOf,
  recognizeTimetablePhoto,
  shanghaiWeekday,
  WEEKDAY_LABELS,
} from '../../core'
import type { OpenConsoleForm } from '../forms/console-form'
import type { RunConsoleAction } from '../frame/use-console-actions'
import { Button } from '../rows/buttons'
import { Row, Rows, Section, Toolbar } from '../rows/rows'
import './timetable-card.css'

/**
 * Milliseconds, so one minute. It covers reading the photo, not the saving that follows.
 */
const timeLimit = 60_000

interface Props {
  /**
   * Undefined while the student has no timetable yet; the first save then expects an empty id and
   * version 0.
   */
  table: WorkspaceEntity<Timetable> | undefined
  /** Whether there is a service that reads photos. */
  configured: boolean
  open: OpenConsoleForm
  run: RunConsoleAction
}

/** The student's own timetable, which a photo can fill. */
export function ConsoleTimetablePanel({ table, configured, open, run }: Props) {
  // The initializer runs once, when the panel mounts, so a panel left open past midnight keeps its
  // day. Days count from 1: the first button sets 1, the seventh 7.
  const [weekday, setWeekday] = useState(() => shanghaiWeekday())
  const { state, error, recognize, cancel } = useRecognition(run)
  const lessons = lessonsOfWeekday(table?.data.lessons ?? [], weekday)
  // Closed without a service and during reading or saving, so the input starts no second attempt
  // while one is under way.
  const isClosed = !configured || state !== 'idle'

  return (
    <Section title="我的课表">
      <p className="ui-soft timetable-note">个人安排独立保存，不建立正式选课或体育课程关系。</p>
      <Toolbar>
        <label className="ui-btn is-small timetable-pick" aria-disabled={isClosed || undefined}>
          {configured ? '上传照片识别' : '识别服务未配置'}
          <input
            type="file"
            className="sr-only"
            aria-label="上传课表照片"
            accept="image/jpeg,image/png,image/webp"
            disabled={isClosed}
            onChange={({ target }) => {
              // The file has to be taken out before the input is cleared, because clearing empties
              // its file list. If nothing was chosen, `photo` is undefined and nothing starts.
              const [photo] = target.files ?? []
              target.value = '' // so the same photo can be chosen again
              // The promise is not awaited; recognize catches failures itself and reports them
              // through `error`.
              if (photo) void recognize(photo, table)
            }}
          />
        </label>
        {state === 'reading' && <Button onPress={cancel}>取消识别</Button>}
        {state !== 'idle' && (
          <span className="ui-small ui-soft" role="status">
            {state === 'reading' ? '正在识别照片…' : '识别完成，正在保存…'}
          </span>
        )}
      </Toolbar>
      {!configured && <p className="ui-soft">尚未配置真实识别服务，照片不会上传。</p>}
      <ErrorLine text={error} />
      <div className="timetable-card">
        <div className="ui-segment" role="group" aria-label="星期">
          {WEEKDAY_LABELS.map((label, index) => (
            <button
              key={label}
              type="button"
              aria-pressed={weekday === index + 1}
              onClick={() => setWeekday(index + 1)}
            >
              {label}
            </button>
          ))}
        </div>
        {lessons.length === 0 ? (
          <p className="console-empty">当天暂无已保存课程。</p>
        ) : (
          <Rows>
            {lessons.map((lesson) => (
              <Row key={lesson.id} acts={<Button onPress={() => correct(open, lesson)}>修正</Button>}>
                <h3>{lesson.name}</h3>
                <small className="ui-num">
                  {lesson.startTime || lesson.period || '时间待核对'} — {lesson.endTime} · {lesson.location} ·{' '}
                  {lesson.weeks}
                </small>
              </Row>
            ))}
          </Rows>
        )}
      </div>
    </Section>
  )
}

function correct(open: OpenConsoleForm, lesson: Lesson) {
  // Used as a shorthand property in the fields below; the name and the weekday are the ones
  // without it.
  const optional = true
  // The lesson's id and `needsReview: false` are fixed input, so saving a correction also sends
  // that the lesson needs no further review.
  open(
    '修正课程',
    'timetable.correct',
    [
      { key: 'name', label: '课程名', value: lesson.name },
      { key: 'weekday', label: '星期（1–7）', type: 'number', value: lesson.weekday },
      { key: 'startTime', label: '开始时间（HH:MM）', value: lesson.startTime, optional },
      { key: 'endTime', label: '结束时间（HH:MM）', value: lesson.endTime, optional },
      { key: 'period', label: '节次', value: lesson.period, optional },
      { key: 'location', label: '地点', value: lesson.location, optional },
      { key: 'teacher', label: '教师', value: lesson.teacher, optional },
      { key: 'weeks', label: '周次', value: lesson.weeks, optional },
      { key: 'note', label: '备注', value: lesson.note, optional },
    ],
    { lessonId: lesson.id, needsReview: false },
  )
}

/** Reads a photo and stores what is on it. Whatever goes wrong, the timetable stays as it was. */
function useRecognition(run: RunConsoleAction) {
  const [state, setState] = useState<'idle' | 'reading' | 'saving'>('idle')
  const [error, setError] = useState('')
  const current = useRef<AbortController>(null)

  // Leaving the panel aborts a reading in progress, so its result is not saved.
  useEffect(() => () => current.current?.abort(), [])

  async function recognize(photo: File, table: Props['table']) {
    // A new attempt ends the one before it. The ref then points to the new controller, and the
    // older attempt finds through isCurrent that it may no longer touch state or error.
    current.current?.abort()
    const own = new AbortController()
    const isCurrent = () => current.current === own
    current.current = own
    setState('reading')
    setError('')
    // A timeout aborts through the same signal as the cancel button, so both end in the same
    // message.
    const timer = setTimeout(() => own.abort(), timeLimit)
    try {
      const lessons = await recognizeTimetablePhoto(photo, own.signal, () => {}, '/api/timetable/recognize')
      // Reading is done, so the limit must not fire during the save, which may wait for another
      // command.
      clearTimeout(timer)
      // Catches a reading that finished although it was aborted or replaced: its lessons are
      // dropped. The finally block still runs and resets the state if this attempt is the current
      // one.
      if (own.signal.aborted || !isCurrent()) return
      // From here the cancel button is gone. The id and version sent below are those of the table
      // passed in when the photo was chosen: a table at version 3 then is expected to be at 3
      // still.
      setState('saving')
      // Another command may be running: the lessons wait for it. A timetable that has changed meanwhile stays.
      await run(
        'timetable.save',
        {
          lessons,
          fileName: photo.name,
          source: 'photo',
          expectedTableId: table?.id ?? '',
          expectedVersion: table?.version ?? 0,
        },
        { waits: true },
      )
    } catch (failure) {
      if (!isCurrent()) return
      // Tells an abort from a real failure, whose own message is shown where messageOf finds one.
      const isStopped = own.signal.aborted
      setError(isStopped ? '识别已取消或超时，原课表保留。' : messageOf(failure, '识别失败，原课表保留。'))
    } finally {
      clearTimeout(timer)
      // Only the current attempt returns the state to idle; an older one ending late would
      // otherwise unlock the upload while the newer one is still reading.
      if (isCurrent()) {
        current.current = null
        setState('idle')
      }
    }
  }

  return { state, error, recognize, cancel: () => current.current?.abort() }
}
