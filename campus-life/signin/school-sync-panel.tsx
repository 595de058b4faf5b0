/*
 * Connects a school account through a form and shows how far its data have been fetched. A
 * confirmed connection makes useLearningStatus read the state again, and as long as that reports
 * syncing, it keeps reading at short intervals. The headline and the rows are derived from the
 * latest state at each render, not stored. The surrounding page hears of a running request through
 * onBusyChange and of a confirmed one through onConnected.
 */
import { type FormEvent, useEffect, useRef, useState } from 'react'
import type { LearningStatus } from '../../contracts/learning'
import {
  apiRequest,
  ErrorLine,
  Field,
  Icon,
  icons,
  mainStore,
  PasswordField,
  pathTo,
  translate,
  useResource,
  useTask,
  useUiLanguage,
} from '../core'
import './school-sync.css'

/**
 * Each key is a field of learning.sync, and the order is that of the rows. "as const" keeps the
 * keys as literal types, so that sync can be indexed by them.
 */
const items = [
  ['courses', '课程'],
  ['deadlines', 'DDL'],
  ['mis', 'MIS课表'],
  ['materials', '课程资料'],
] as const

/**
 * States of a single row. One that isn't listed is shown as not yet checked.
 */
const itemTexts: Record<string, string> = {
  pending: '同步中…',
  success: '已同步',
  partial: '部分同步',
  error: '同步失败',
}
/**
 * States of the whole sync, a different set from the rows'. One that isn't listed falls back to
 * the plain text for a connected account.
 */
const headlines: Record<string, string> = {
  syncing: '已连接，正在同步学校信息…',
  partial: '部分信息同步未完成',
  complete: '学校信息同步已完成',
}

/**
 * The keys come from an answer, so only the table's own entries count: "constructor" gives
 * undefined here, not the function every object inherits. The callers fill that in with ??.
 */
const own = (table: Record<string, string>, key: string | undefined) =>
  key !== undefined && Object.hasOwn(table, key) ? table[key] : undefined

/**
 * The order matters: without data nothing can be said about the connection, and without a
 * connection the sync state is not looked at. A failed read changes the headline only while there
 * are no data at all. Connected with the state "partial" gives the text from the table; connected
 * without a sync gives the fallback.
 */
function headlineOf(learning: LearningStatus | null, failed: boolean) {
  if (!learning) return failed ? '同步状态暂不可用' : '正在读取同步状态…'
  if (!learning.status.connected) return '尚未连接学校账号'
  return own(headlines, learning.sync?.state) ?? '学校账号已连接'
}

/** The state, read every moment while the school's data are on their way: for two minutes, or until a read fails. */
function useLearningStatus() {
  // Kept apart from isSyncing, so that the time limit can stop the reading while the last known
  // state still says syncing.
  const [isWatching, setWatching] = useState(false)
  // Only the change counts, not the number: it makes the effect below run again.
  const [round, setRound] = useState(0)
  const { data, error, refresh } = useResource(pathTo('GET /api/learning'), {
    interval: isWatching ? 1500 : 0,
  })
  // An error ends the watch even if the data still held say syncing.
  const isSyncing = data?.sync?.state === 'syncing' && !error

  // biome-ignore lint/correctness/useExhaustiveDependencies: a press on refresh starts anew
  useEffect(() => {
    // Also switches the watch back on after the limit has passed, when a new round runs the effect
    // with isSyncing still true.
    setWatching(isSyncing)
    if (!isSyncing) return
    // The third argument is handed to setWatching, so the watch goes off after 120 seconds. At one
    // read every 1.5 seconds that makes about 80 reads at most.
    const timer = setTimeout(setWatching, 120_000, false)
    // Without this, the timer of an earlier round would cut the new one short.
    return () => clearTimeout(timer)
  }, [isSyncing, round])

  // Reads at once and renews the limit: pressed 100 seconds into a sync, it gives the watch
  // another full 120 seconds, not the remaining 20.
  function start() {
    setRound((before) => before + 1)
    refresh()
  }
  return { learning: data, error, refresh: start }
}

interface Props {
  accountId: string
  /**
   * Best a function that stays the same between renders: a new one makes the effect report false
   * and then the current state again.
   */
  onBusyChange?(busy: boolean): void
  /**
   * Called only after a confirmed connection, and only if the panel is still there.
   */
  onConnected?(): void
}

/** Connects the school's own account, and says how far its data have come. */
export function SchoolSyncPanel({ onBusyChange, onConnected }: Props) {
  useUiLanguage()
  const { learning, error: readError, refresh } = useLearningStatus()
  const [name, setName] = useState('')
  const [password, setPassword] = useState('')
  const { busy: connecting, error, setError, run } = useTask()
  const mounted = useRef(true)
  // False as well while nothing has been read yet, so the button then offers a first connection.
  const connected = learning?.status.connected ?? false

  useEffect(() => {
    // Set again here and not only in useRef: in development, StrictMode runs the cleanup and then
    // the effect once more, and the ref would otherwise stay false.
    mounted.current = true
    return () => {
      mounted.current = false
    }
  }, [])
  useEffect(() => {
    onBusyChange?.(connecting)
    // Reports false when the panel goes away in the middle of a request, so that the page around
    // it isn't left busy.
    return () => onBusyChange?.(false)
  }, [connecting, onBusyChange])

  function connect(event: FormEvent) {
    event.preventDefault()
    // The form has noValidate, so this is the check for empty fields, and no request is sent. The
    // name is judged without its outer spaces, the password as typed.
    if (!name.trim() || !password) return setError('请填写学校账号和密码。')
    run(async () => {
      const answer = await apiRequest(pathTo('POST /api/auth/school-connect'), {
        identifier: name.trim(),
        password,
      })
      // Throwing skips the steps below, so the password stays in the field for another try.
      if (answer.connected !== true) throw new Error('学校连接尚未确认，请重试。')
      // The panel may have been closed while the request ran; its state and its owner are then
      // left alone.
      if (!mounted.current) return
      // Dropped as soon as the connection is confirmed, so it doesn't stay in the page's state
      // longer than needed.
      setPassword('')
      refresh()
      mainStore.changed()
      // Not awaited, and a failure is swallowed: the connection is confirmed already, so a failed
      // read of the session must neither delay onConnected nor show up as a failed connection.
      mainStore.session.read({ force: true }).catch(() => {})
      onConnected?.()
    }, '学校连接失败，请重试。')
  }

  return (
    <section className="school-sync" aria-label={translate('学校账号与同步')}>
      <p className="ui-soft">{translate('连接本人学校账号，自动同步课程、DDL、MIS课表和课程资料目录。')}</p>
      <form noValidate aria-busy={connecting} onSubmit={connect}>
        <Field
          label="学校账号"
          placeholder="输入学校账号"
          autoComplete="username"
          autoCapitalize="none"
          maxLength={254}
          value={name}
          disabled={connecting}
          onChange={(event) => {
            setName(event.target.value)
            // A message belongs to the last attempt, so typing in either field removes it.
            setError('')
          }}
        />
        <PasswordField
          label="学校密码"
          placeholder="输入学校密码"
          maxLength={256}
          value={password}
          disabled={connecting}
          onChange={(event) => {
            setPassword(event.target.value)
            setError('')
          }}
        />
        <p className="ui-help">{translate('密码仅用于本次学校认证与同步，不保存。')}</p>
        <ErrorLine text={error} />
        <button type="submit" className="ui-btn is-primary is-wide" disabled={connecting}>
          <Icon of={icons.refresh} size={18} />
          {translate(connecting ? '正在连接…' : connected ? '重新连接并同步' : '连接并同步')}
        </button>
      </form>
      <div className="school-sync-state" aria-live="polite">
        <b>{translate(headlineOf(learning, !!readError))}</b>
        {learning && (
          <dl>
            {items.map(([key, label]) => {
              // Without a connection, anything sync may still hold is ignored and every row says
              // so. Connected with courses at "success", the first row shows the text for a
              // finished sync.
              const state = connected ? learning.sync?.[key] : undefined
              return (
                <div key={key}>
                  <dt>{translate(label)}</dt>
                  <dd data-state={state ?? 'disconnected'}>
                    {translate(connected ? (own(itemTexts, state) ?? '尚未核对') : '未连接')}
                  </dd>
                </div>
              )
            })}
          </dl>
        )}
        {learning?.warnings?.map((warning) => (
          <p key={warning} className="ui-help">
            {translate(warning)}
          </p>
        ))}
      </div>
      <ErrorLine text={readError} />
      <button type="button" className="ui-way" disabled={connecting} onClick={refresh}>
        {translate('刷新同步状态')}
      </button>
    </section>
  )
}
