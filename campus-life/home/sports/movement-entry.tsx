/*
 * Decides which face of the sports page a student sees. Connecting reads the movement state from
 * the backend: 'existing' leads to the platform's frame, anything else to the entry view, from
 * where a class or solo exercise can be chosen. The view, the loading flag and the last good state
 * live here, while one shared task gives joining and exercise the same busy flag and error line. A
 * counter marks the newest connect call, so that late answers change nothing.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { Link, useNavigate } from 'react-router'
import type { MovementState } from '../../../contracts/movement'
import {
  apiRequest,
  Banner,
  EXPLICIT_NAVIGATION_KEY,
  Icon,
  icons,
  messageOf,
  pathTo,
  ReferenceHeader,
  translate,
  useTask,
  useUiLanguage,
} from '../../core'
import { ExerciseTimer } from './exercise-timer'
import { JoinClass, useJoining } from './join-class'
import { SportsChoice } from './sports-choice'
import { SportsPlatformFrame } from './sports-platform-frame'
import { useExercise } from './use-exercise'
import './sports.css'

type View = 'entry' | 'sports' | 'join' | 'solo'

const titles: Record<View, string> = {
  entry: '运动',
  sports: 'KOLU Sports',
  join: '扫码入班',
  solo: '个人运动',
}

// stays Chinese: what the backend says while there is no platform
const notSetUp = '体育平台连接尚未配置'

/** The way to the sports platform for those whom it knows; for all others a class, or a clock of their own. */
export function MovementEntry() {
  useUiLanguage()
  const navigate = useNavigate()
  const task = useTask()
  const { busy, error, setError, run } = task
  const [movement, setMovement] = useState<MovementState>()
  const [view, setView] = useState<View>('entry')
  const [loading, setLoading] = useState(true)
  // Number of the latest connect call. A call that finds another number after its await has been
  // overtaken.
  const newest = useRef(0)
  const joining = useJoining(task, movement)
  // The exercise is read again and again only while the solo view is open and no connect is under
  // way.
  const exercise = useExercise(task, view === 'solo' && !loading)

  async function connect() {
    newest.current += 1
    const mine = newest.current
    setLoading(true)
    setError('')
    try {
      const state = await apiRequest(pathTo('GET /api/movement'))
      if (mine !== newest.current) return
      setMovement(state)
      // Connecting again also resets the view: a refresh in 'join' or 'solo' ends in 'sports' or
      // 'entry'.
      setView(state.state === 'existing' ? 'sports' : 'entry')
    } catch (failure) {
      if (mine === newest.current) setError(messageOf(failure, '暂时无法连接体育平台，请重试。'))
    }
    // An overtaken call leaves the flag alone, since the newer one is still loading.
    if (mine === newest.current) setLoading(false)
  }
  const connectAtFirst = useEffectEvent(connect)
  useEffect(() => {
    void connectAtFirst()
    return () => {
      // Counting up on unmount makes a running call look overtaken, so it sets no more state.
      newest.current += 1
    }
  }, [])

  function show(next: View) {
    // A message belongs to the view where it arose and is not carried into the next.
    setError('')
    setView(next)
  }
  const exerciseAlone = () =>
    run(async () => {
      // Read before the view changes, so a failed read throws and the student stays where they
      // were, with the error shown.
      await exercise.read()
      setView('solo')
    }, '暂时无法读取个人运动。')

  const isInside = view === 'solo' || view === 'join'
  function goBack() {
    // From 'join' and 'solo' the way back is the entry view; from the other two it leaves for the
    // campus page, replacing this history entry.
    if (isInside) return show('entry')
    navigate('/v2/campus', { replace: true, state: { [EXPLICIT_NAVIGATION_KEY]: true } })
  }
  // The banner's button repeats what the open view depends on: connecting, opening the join
  // window, or reading the exercise.
  const retry = { entry: connect, sports: connect, join: joining.join, solo: exerciseAlone }[view]

  function content() {
    if (loading) {
      return (
        <div className="sport-waiting" role="status">
          <span className="ui-wait" aria-hidden="true" />
          <b>{translate('正在连接 KOLU Sports')}</b>
          <p>{translate('读取你的体育账号与运动记录')}</p>
        </div>
      )
    }
    // Empty after a first connect that failed, when the banner alone speaks. A later failure keeps
    // the former state, so its content stays on the page.
    if (!movement) return null
    const { state, sportsOrigin } = movement
    if (view === 'sports') return <SportsPlatformFrame sportsOrigin={sportsOrigin} />
    if (view === 'join') return <JoinClass {...{ sportsOrigin, joining, busy }} />
    if (view === 'solo' && exercise.known) {
      return (
        <ExerciseTimer known={exercise.known} exercise={exercise} busy={busy} onJoin={() => show('join')} />
      )
    }
    if (state === 'new') {
      return <SportsChoice busy={busy} onJoin={() => show('join')} onSolo={exerciseAlone} />
    }
    // Reached when the state isn't 'new' and no view above applied. Pressing connects again, and
    // an 'existing' answer opens the frame.
    return (
      <div className="sport-waiting">
        <button type="button" className="ui-btn is-primary" disabled={busy} onClick={connect}>
          {translate('打开 KOLU Sports')}
        </button>
      </div>
    )
  }

  return (
    <div className="sport-page">
      <ReferenceHeader
        title={titles[view]}
        titleIcon={
          <img className="sport-mark" src="/brand/kolu-sports-electric.svg" width={26} height={26} alt="" />
        }
        onBack={goBack}
        backDisabled={busy}
        backLabel={isInside ? '返回运动选择' : '返回校园'}
        actions={
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('重新检测体育账号')}
            disabled={loading || busy}
            onClick={connect}
          >
            <Icon of={icons.refresh} className={loading ? 'sport-turning' : undefined} />
          </button>
        }
      />
      {movement?.localAcceptance && (
        <p className="sport-note">
          {translate('本地联动验收 · 体育账号目录为模拟数据，个人运动写入独立测试库。')}
        </p>
      )}
      <div className="sport-error">
        <Banner text={error} tone="bad">
          {error.includes(notSetUp) ? (
            <Link to="/v2/campus">{translate('返回校园')}</Link>
          ) : (
            <button type="button" disabled={loading || busy} onClick={retry}>
              {translate('重试')}
            </button>
          )}
        </Banner>
      </div>
      {!loading && movement?.state === 'existing' && isInside && (
        <button type="button" className="ui-btn is-plain" onClick={() => show('sports')}>
          {translate('返回运动概览')}
        </button>
      )}
      {content()}
    </div>
  )
}
