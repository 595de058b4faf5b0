// stays Chinese: what isn't translated here staff know by these words
import { type FormEvent, useState } from 'react'
import type { SystemModeRecord } from '../../../contracts/console'
import {
  Drawer,
  ErrorLine,
  Field,
  Icon,
  icons,
  LoadingText,
  TextArea,
  translate,
  useUiLanguage,
  withLatest,
} from '../../core'
import { CONSOLE_STATUS_LABELS, formatConsoleTime } from './labels'
import { ConsoleBadge, ConsoleCheck, ConsoleRefreshButton, ConsoleStatus, ConsoleSurface } from './pieces'
import { readConsole, useConsoleResource } from './use-console-resource'
import { WriteButton } from './write-button'

/**
 * The cards below are drawn from this list, in this order. The constant types keep each mode a
 * literal, from which Mode is derived.
 */
const modes = [
  { mode: 'NORMAL', title: '正常模式', text: '恢复学生与教师业务访问。', look: 'is-primary' },
  {
    mode: 'MAINTENANCE',
    title: '维护模式',
    text: '暂停普通业务，展示维护通知；管理员恢复入口和账号安全服务继续可用。',
    look: '',
  },
] as const

type Mode = (typeof modes)[number]

/**
 * Relies on every mode having an entry among the status labels: NORMAL gives 正常运行. A mode added
 * without one would throw here while rendering.
 */
const labelOf = (mode: SystemModeRecord['mode']) => translate(CONSOLE_STATUS_LABELS[mode]![0])

/**
 * The field names are those of the write's input, as submit spreads the whole object into it.
 */
interface Notice {
  title: string
  message: string
  reason: string
  confirmed: boolean
}

/**
 * Empty texts fall back to the standard ones, not only missing ones. The reason and the tick start
 * blank, since they belong to one change and not to the record. The result also serves as the
 * baseline when somebody's words are merged with a newer record.
 */
const noticeOf = ({ title, message }: SystemModeRecord): Notice => ({
  title: title || '系统维护通知',
  message: message || '系统正在维护，请稍后再试。',
  reason: '',
  confirmed: false,
})

export function AdminSystemMode() {
  useUiLanguage()
  /** The mode to go to, and the record as it was when that was decided. */
  const [change, setChange] = useState<{ to: Mode; from: SystemModeRecord } | null>(null)
  const [notice, setNotice] = useState<Notice>()
  /** Somebody else was quicker: the form says how things stand now. */
  const [isOvertaken, setOvertaken] = useState(false)
  // Brings an open form up to date after somebody else has changed the record. Without a form, or
  // when the read gives nothing, all stays as it is.
  const resource = useConsoleResource('system', {}, async () => {
    const from = await readConsole('system', {})
    if (!change || !from) return
    // Only from is replaced; the mode that was picked stays. The change held by this function is
    // still the old one, so change.from below remains the record the form began with.
    setChange({ ...change, from })
    // Works on the latest words, so typing during the read isn't lost. They are passed with the
    // form's old starting point and its new one, which is what tells edits apart from untouched
    // text. The tick is cleared because it was given for an earlier state of the system.
    setNotice(
      (words) => words && { ...withLatest(words, noticeOf(change.from), noticeOf(from)), confirmed: false },
    )
    setOvertaken(true)
  })
  const { data, loading, error, saving, saveError } = resource
  // A switch has to start from a record that was read successfully and isn't being replaced,
  // because its version goes out with the write.
  const isReady = !!data && !loading && !error && !saving

  function open(to: Mode) {
    // Also narrows data, so that the lines below can use it as a record and not as null.
    if (!isReady) return
    // Each opening starts from the record again; words left from a cancelled change aren't carried
    // over.
    setNotice(noticeOf(data))
    setOvertaken(false)
    setChange({ to, from: data })
  }

  async function submit(event: FormEvent) {
    event.preventDefault()
    // The checkbox isn't marked required, so the browser's own validation wouldn't stop an
    // unconfirmed form.
    if (!change || !notice?.confirmed) return
    // Taken from the record the decision was based on and not from data. If the form was opened at
    // version 4 and a refresh has since brought 5, the write still says 4 and so names what the
    // person had seen.
    const { id, version: expectedVersion } = change.from
    const input = { id, expectedVersion, mode: change.to.mode, ...notice }
    // Clearing change takes the drawer away. After a failure it stays open with everything typed,
    // and saveError is shown in its foot.
    if (await resource.write('console.system.set', input)) setChange(null)
  }

  // The drawer needs both change and notice. Its close button does nothing while a save is
  // running, so the form can't disappear before the outcome is known.
  return (
    <>
      <ConsoleStatus resource={resource} />
      <ConsoleSurface title="当前系统模式" actions={<ConsoleRefreshButton resource={resource} />}>
        <div className="admin-mode" data-mode={data?.mode}>
          <span className="glyph">
            <Icon of={data?.mode === 'MAINTENANCE' ? icons.tool : icons.sun} className="is-l" />
          </span>
          <div className="ui-grow">
            <h3>{data ? labelOf(data.mode) : loading ? <LoadingText value="正在读取…" /> : '—'}</h3>
            {data && <p>{data.mode === 'MAINTENANCE' ? data.message : '学生与教师业务正常开放。'}</p>}
            <small className="ui-num">最近变更：{formatConsoleTime(data?.updatedAt)}</small>
          </div>
          {data && <ConsoleBadge value={data.mode} />}
        </div>
      </ConsoleSurface>
      <div className="admin-modes">
        {modes.map((one) => {
          // Until data has arrived neither card counts as current, and isReady keeps both buttons
          // disabled. Afterwards the mode in force can't be chosen again.
          const isCurrent = data?.mode === one.mode
          return (
            <section key={one.mode}>
              <h2 className="ui-head">{translate(one.title)}</h2>
              <p>{one.text}</p>
              <button
                type="button"
                className={`ui-btn ${one.look}`}
                disabled={!isReady || isCurrent}
                onClick={() => open(one)}
              >
                {isCurrent ? '当前模式' : `切换到${one.title}`}
              </button>
            </section>
          )
        })}
      </div>
      {change && notice && (
        <Drawer
          title={`确认切换到${change.to.title}`}
          onClose={() => saving || setChange(null)}
          foot={
            <>
              <ErrorLine text={saveError} />
              <WriteButton form="system-mode" busy={saving} waiting="切换中…" disabled={!notice.confirmed}>
                确认切换
              </WriteButton>
            </>
          }
        >
          <form className="admin-form" id="system-mode" onSubmit={submit}>
            {isOvertaken && (
              <p className="ui-small ui-soft">
                {`现在是${labelOf(change.from.mode)}，最近变更：${formatConsoleTime(change.from.updatedAt)}`}
              </p>
            )}
            <Field
              label="通知标题"
              required
              maxLength={100}
              value={notice.title}
              onChange={({ target }) => setNotice({ ...notice, title: target.value })}
            />
            <TextArea
              label="通知内容"
              required
              maxLength={1000}
              rows={5}
              value={notice.message}
              onChange={({ target }) => setNotice({ ...notice, message: target.value })}
            />
            <TextArea
              label="变更原因"
              required
              maxLength={1000}
              rows={3}
              value={notice.reason}
              onChange={({ target }) => setNotice({ ...notice, reason: target.value })}
            />
            <ConsoleCheck
              checked={notice.confirmed}
              disabled={saving}
              onChange={(confirmed) => setNotice({ ...notice, confirmed })}
            >
              已确认本次变更对访问和业务操作的影响
            </ConsoleCheck>
          </form>
        </Drawer>
      )}
    </>
  )
}
