/*
 * Shows exercise without a class: a clock, a form to start or buttons to pause, resume and finish,
 * and a dialog of past records. The current session found in `known` decides which of these
 * appear. Buttons send commands through `act` and change no session state here, so the screen
 * moves on when a new `known` comes in. While `busy` is set, the buttons outside the records
 * dialog are disabled.
 */
import { type FormEvent, useEffect, useReducer, useRef, useState } from 'react'
import type { PersonalExerciseSession } from '../../../contracts/movement'
import {
  Field,
  formatBeijing,
  Icon,
  icons,
  ShoreDrawing,
  TrappedModal,
  translate,
  useUiLanguage,
} from '../../core'
import { currentSession, elapsedOf, formatElapsed, type KnownExercise } from './exercise'
import type { useExercise } from './use-exercise'

/**
 * 'finished' also stands for having no current session, hence its inviting text.
 */
const states = { paused: '已暂停', active: '正在运动', finished: '给今天留一点运动时间' }

/** Exercise without a class: the clock, and what was done before. */
export function ExerciseTimer({
  known,
  exercise: { act, sport, setSport },
  busy,
  onJoin,
}: {
  known: KnownExercise
  /**
   * The typed sport is held by useExercise, so this component only shows it and passes changes on.
   */
  exercise: ReturnType<typeof useExercise>
  busy: boolean
  onJoin: () => void
}) {
  useUiLanguage()
  const [recordsOpen, setRecordsOpen] = useState(false)
  const session = currentSession(known)
  const status = session?.status ?? 'finished'

  // The submit button sits outside the form, in SessionActions, and is tied to it by the id
  // sport-start. A name of nothing but spaces starts nothing.
  function start(event: FormEvent) {
    event.preventDefault()
    if (sport.trim()) void act('personal.start', { sport })
  }

  return (
    <section className="sport-solo" data-status={status}>
      <header>
        <span>{translate('自己运动，不入班')}</span>
        <button type="button" disabled={busy} onClick={() => setRecordsOpen(true)}>
          {translate('运动记录')}
        </button>
      </header>
      <div className="sport-clock">
        {session ? (
          <h2 className="ui-title">{session.sport}</h2>
        ) : (
          <form id="sport-start" onSubmit={start}>
            <Field
              label="今天想做什么运动"
              maxLength={40}
              value={sport}
              onChange={(event) => setSport(event.target.value)}
            />
          </form>
        )}
        <RunningClock known={known} />
        <p className="state" role="status">
          {translate(states[status])}
        </p>
      </div>
      <div className="sport-water">
        <SessionActions {...{ session, act, busy }} canStart={Boolean(sport.trim())} />
        <p>{translate('个人运动独立保存，不计入课程学时。')}</p>
        <button type="button" className="ui-btn is-plain" disabled={busy} onClick={onJoin}>
          {translate('想加入体育课程？扫码入班')}
        </button>
      </div>
      {recordsOpen && (
        <ExerciseRecords
          records={known.sessions.filter(({ status }) => status === 'finished')}
          onClose={() => setRecordsOpen(false)}
        />
      )}
    </section>
  )
}

/** Drawn anew whenever a second is full. */
function RunningClock({ known }: { known: KnownExercise }) {
  // The count itself is not read; raising it just forces a render.
  const [, tick] = useReducer((count: number) => count + 1, 0)
  // Worked out afresh on each render, so late timers add no drift. performance.now() doesn't jump
  // when the device's clock is set.
  const elapsed = elapsedOf(known, performance.now())
  const runs = currentSession(known)?.status === 'active'
  // Without a dependency list this runs after each render, replacing the timer with one that fits
  // the new elapsed time. A paused session gets no timer.
  useEffect(() => {
    if (!runs) return
    // At 61300 ms it waits 700 ms, until 62000, so the display changes on the full second.
    const timer = setTimeout(tick, 1000 - (elapsed % 1000))
    return () => clearTimeout(timer)
  })
  return (
    <p className="time" role="timer" aria-live="off">
      {formatElapsed(elapsed)}
    </p>
  )
}

function SessionActions({
  session,
  act,
  busy,
  canStart,
}: {
  session: PersonalExerciseSession | undefined
  act: ReturnType<typeof useExercise>['act']
  busy: boolean
  canStart: boolean
}) {
  const actions = useRef<HTMLDivElement>(null)
  // A button loses the keyboard while it can't be pressed, or goes with what it did.
  useEffect(() => {
    // The body has the focus when the focused button was disabled or removed. Only then is it
    // moved, to the first button here, so a user who has gone on to another control isn't pulled
    // back.
    if (!busy && document.activeElement === document.body) actions.current?.querySelector('button')?.focus()
  }, [busy])
  if (!session) {
    return (
      <div ref={actions} className="is-one">
        <button type="submit" form="sport-start" className="ui-btn is-primary" disabled={busy || !canStart}>
          <Icon of={icons.play} />
          {translate(busy ? '正在开始…' : '开始运动')}
        </button>
      </div>
    )
  }
  // The commands carry the version that was on screen when the button was pressed, together with
  // the id.
  const { id, version, status } = session
  // Any status other than 'active' offers to resume.
  const runs = status === 'active'
  return (
    <div ref={actions}>
      <button
        type="button"
        className="ui-btn is-primary"
        disabled={busy}
        onClick={() => act(runs ? 'personal.pause' : 'personal.resume', { id, version })}
      >
        <Icon of={runs ? icons.pause : icons.play} />
        {translate(runs ? '暂停' : '继续')}
      </button>
      <button
        type="button"
        className="ui-btn"
        disabled={busy}
        onClick={() => act('personal.finish', { id, version })}
      >
        {translate('结束并保存')}
      </button>
    </div>
  )
}

/**
 * Expects finished sessions only and keeps their order. Their elapsedMs is shown as it stands,
 * with no clock involved.
 */
function ExerciseRecords({ records, onClose }: { records: PersonalExerciseSession[]; onClose: () => void }) {
  return (
    <TrappedModal title="个人运动记录" onClose={onClose}>
      <div className="ui-sheet-body sport-records">
        {records.length === 0 && (
          <div className="ui-empty">
            <ShoreDrawing />
            <b>{translate('还没有个人运动记录')}</b>
            <p>{translate('完成一次运动后，记录会保存在这里。')}</p>
          </div>
        )}
        <ul className="ui-list">
          {records.map(({ id, sport, startedAt, elapsedMs }) => (
            <li key={id} className="ui-row">
              <span className="ui-grow">
                <b className="ui-head">{sport}</b>
                <small>{formatBeijing(startedAt, { dateStyle: 'medium', timeStyle: 'short' })}</small>
              </span>
              <span className="ui-num">{formatElapsed(elapsedMs)}</span>
            </li>
          ))}
        </ul>
        <p className="ui-small ui-soft">{translate('个人运动与课程打卡分开记录，不产生课程学时。')}</p>
      </div>
    </TrappedModal>
  )
}
