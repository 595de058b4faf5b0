/*
 * Lets operators write a notification to chosen recipients and retry failed deliveries, through a
 * dialog with three steps. `preview` checks the draft and `retry` takes a record; both leave a
 * `pending` job, which `confirm` sends through `deliver`. The answer must pass checkedResult
 * before the draft is cleared and the workspace refreshed. A failed delivery keeps the job for
 * another try, except a 409, which drops it. Center holds the state, and `mode` picks the step
 * from `faces`.
 */
import {
  type ReactNode,
  type SubmitEvent,
  useDeferredValue,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import type { NotificationSendResult } from '../../../contracts/messages'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import {
  CampusApiError,
  ErrorLine,
  Field,
  Modal,
  messageOf,
  runCommand,
  TextArea,
  translate,
  translateTemplate,
  useRequestId,
  useUiLanguage,
} from '../../core'
import { audienceOf, checkedResult, type DeliveryRecord, filterRecipients } from './deliveries'
import { DeliveryRecords } from './delivery-records'
import { RecipientList } from './recipient-list'
import './operators.css'

const most = 1000
/**
 * The keys are the dialog's steps. Mode and `faces` derive from them, so a new step needs a title
 * and a face to compile.
 */
const titles = { overview: '通知投递', compose: '发送业务通知', confirm: '核对通知投递' }
type Mode = 'closed' | keyof typeof titles

/** What is about to be sent. Its request id was drawn with it, so that confirming again sends nothing twice. */
type Pending =
  { ids: string[]; body: string; requestId: string } | { record: DeliveryRecord; requestId: string }

interface Props {
  data: WorkspaceSnapshot
  onRefresh(): Promise<unknown>
  /** Only a button that opens the records. */
  compact?: boolean
}

/** Operators write to chosen students, and see whom it reached. */
export function NotificationCenter(props: Props) {
  const isOperator = props.data.account.roles.some((role) => role === 'operator' || role === 'superadmin')
  return isOperator ? <Center {...props} /> : null
}

function Center({ data, onRefresh, compact = false }: Props) {
  useUiLanguage()
  const [mode, setMode] = useState<Mode>('closed')
  const [search, setSearch] = useState('')
  // Independent of the search: people picked earlier stay selected while the filter hides them.
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set())
  const [body, setBody] = useState('')
  const [pending, setPending] = useState<Pending | null>(null)
  const [result, setResult] = useState<NotificationSendResult | null>(null)
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState('')
  // A ref changes at once, whereas `busy` waits for the next render; a second click in between
  // would otherwise deliver again.
  const isRunning = useRef(false)
  const requestIds = useRequestId()
  const dialog = useRef<HTMLDivElement>(null)
  useFocusOf(dialog, mode, busy)

  const audience = useMemo(() => audienceOf(data), [data])
  // Later pairs win in a Map, so the audience's name replaces the one from `people`. An empty name
  // is kept here and turned into 接收账号 by nameOf.
  const names = useMemo(() => {
    const people = (data.people ?? []).map(({ id, name }) => [id, name ?? ''] as const)
    return new Map([...people, ...audience.map(({ id, name }) => [id, name] as const)])
  }, [data, audience])
  const nameOf = (id: string) => translate(id ? names.get(id) || '接收账号' : '已注销或不可用账号')
  // Lets typing go ahead of the filtering. The list and 全选当前筛选 both use `filtered`, so the button
  // picks what the list was given.
  const wanted = useDeferredValue(search)
  const filtered = useMemo(() => filterRecipients(audience, wanted), [audience, wanted])

  // Clears the error, so code that has just set one must call setMode directly.
  function show(next: Mode) {
    setError('')
    setMode(next)
  }
  // Does nothing during a delivery, so the outcome still has a dialog to appear in.
  function close() {
    if (!isRunning.current) setMode('closed')
  }
  function select(ids: Iterable<string>) {
    setError('')
    setSelected(new Set(ids))
  }
  // The ref object stays the same across renders while its content is renewed, so RecipientList
  // gets a stable prop and a click still sees the latest selection.
  const toggle = useRef((_: string) => {})
  toggle.current = (id) =>
    select(selected.has(id) ? [...selected].filter((one) => one !== id) : [...selected, id])

  function preview(event: SubmitEvent) {
    event.preventDefault()
    setError('')
    const text = body.trim()
    if (!text) return setError('请填写通知正文。')
    // 1 and 1000 pass, 0 and 1001 don't.
    if (selected.size === 0 || selected.size > most) return setError('请选择 1–1000 位接收人。')
    // The audience may have been refreshed since the choice was made. If 3 were picked and 1 has
    // left, the selection shrinks to 2 and the operator stays on this step to look again.
    const current = new Set(audience.map(({ id }) => id))
    const left = [...selected].filter((id) => current.has(id))
    if (left.length < selected.size) {
      setSelected(new Set(left))
      return setError('接收人状态已变化，请重新核对名单。')
    }
    // `filter` made a new array, so sorting in place leaves the selection as it is. A fixed order
    // makes the input the same however the people were picked.
    const input = { ids: left.sort(), body: text }
    setPending({ ...input, requestId: requestIds.of(input) })
    setMode('confirm')
  }

  function retry(record: DeliveryRecord) {
    // The version is part of the input, and `deliver` sends it as expectedVersion, so a retry
    // refers to the batch as it was shown.
    setPending({ record, requestId: requestIds.of([record.id, record.version]) })
    show('confirm')
  }

  function deliver(what: Pending) {
    if ('record' in what) {
      const { id, version } = what.record
      return runCommand('notification.retry', { id, expectedVersion: version }, what.requestId)
    }
    return runCommand('notification.send', { recipients: what.ids, body: what.body }, what.requestId)
  }

  async function confirm() {
    if (isRunning.current || !pending) return
    isRunning.current = true
    setBusy(true)
    setError('')
    try {
      // An answer whose numbers don't agree throws here, before anything is cleared, so `pending`
      // keeps its request id for the next confirmation.
      setResult(checkedResult((await deliver(pending)).data))
      requestIds.renew()
      // A retry leaves a draft in the compose step untouched.
      if ('ids' in pending) {
        setBody('')
        setSelected(new Set())
        setSearch('')
      }
      setPending(null)
      setMode('overview')
      // Awaited after the job is dropped: if the refresh fails, the error shows beside the result
      // and nothing is left to confirm.
      await onRefresh()
    } catch (failure) {
      setError(messageOf(failure, '通知操作失败，请重试。'))
      // After a conflict the job is dropped and the workspace refreshed, but the draft remains.
      // The refresh swallows its own failure so that the first error stays and the lines below
      // still run.
      if (failure instanceof CampusApiError && failure.status === 409) {
        await onRefresh().catch(() => {})
        setPending(null)
        // Not `show`, which would wipe the error set above.
        setMode('overview')
      }
    }
    // Success and failure both end here, after any refresh, so the lock spans that as well.
    isRunning.current = false
    setBusy(false)
  }

  const records = <DeliveryRecords data={data} nameOf={nameOf} busy={busy} onRetry={retry} />
  const faces: Record<keyof typeof titles, () => ReactNode> = {
    overview: () => (
      <div className="ui-sheet-body ui-stack">
        {result && (
          <p role="status">
            {translateTemplate`本次已投递 ${result.sent} 人，失败 ${result.failed} 人，已排除 ${result.excluded} 人。`}
          </p>
        )}
        <ErrorLine text={error} />
        {Array.isArray(data.notificationDeliveries) && data.notificationDeliveries.length > 0 && (
          <p className="ui-help">{translate('发送与重试均使用固定受众，成功投递不会重复发送。')}</p>
        )}
        <div className="ui-cluster">
          <button type="button" className="ui-btn is-primary" onClick={() => show('compose')}>
            {translate('新建通知')}
          </button>
          <button type="button" className="ui-btn" onClick={() => void onRefresh()}>
            {translate('刷新投递状态')}
          </button>
        </div>
        {records}
      </div>
    ),
    // noValidate turns off the browser's own checks, so submitting reaches `preview` and its
    // messages. Both select-all buttons add to the selection rather than replace it.
    compose: () => (
      <form onSubmit={preview} noValidate>
        <div className="ui-sheet-body ui-stack">
          <Field
            label="搜索接收人姓名"
            type="search"
            autoComplete="off"
            maxLength={100}
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
          <div className="ui-cluster">
            <button
              type="button"
              className="ui-btn is-small"
              disabled={audience.length === 0}
              onClick={() => select([...selected, ...audience.map(({ id }) => id)])}
            >
              {translate('全选当前有效学生')}
            </button>
            <button
              type="button"
              className="ui-btn is-small"
              disabled={filtered.length === 0}
              onClick={() => select([...selected, ...filtered.map(({ id }) => id)])}
            >
              {translate('全选当前筛选')}
            </button>
            <button type="button" className="ui-btn is-small" onClick={() => select([])}>
              {translate('清空选择')}
            </button>
          </div>
          <p className="ui-help" role="status">
            {translateTemplate`已选择 ${selected.size} 人；当前筛选 ${filtered.length} 人。每批最多 1000 人。`}
          </p>
          <RecipientList recipients={filtered} selected={selected} onToggle={toggle} />
          <TextArea
            label="通知正文"
            rows={4}
            maxLength={2000}
            required
            value={body}
            onChange={({ target }) => setBody(target.value)}
          />
        </div>
        <footer className="ui-sheet-foot">
          <ErrorLine text={error} />
          <button type="button" className="ui-btn" onClick={() => show('overview')}>
            {translate('返回投递记录')}
          </button>
          <button type="submit" className="ui-btn is-primary">
            {translate('预览发送')}
          </button>
        </footer>
      </form>
    ),
    confirm: () =>
      pending && <Confirmation {...{ pending, nameOf, busy, error, show }} onConfirm={confirm} />,
  }

  return (
    <>
      {compact ? (
        <button type="button" className="ui-btn" onClick={() => show('overview')}>
          {translate('通知投递')}
        </button>
      ) : (
        <section className="notification-center">
          <div className="ui-section-head">
            <h2>{translate('通知投递')}</h2>
            <button type="button" className="ui-btn is-primary" onClick={() => show('compose')}>
              {translate('发送通知')}
            </button>
          </div>
          {records}
        </section>
      )}
      {mode !== 'closed' && (
        <Modal title={titles[mode]} onClose={close} gesture={!busy} dialogRef={dialog}>
          {faces[mode]()}
        </Modal>
      )}
    </>
  )
}

/** The last look before it goes: to whom, and what. */
function Confirmation({
  pending,
  nameOf,
  busy,
  error,
  show,
  onConfirm,
}: {
  pending: Pending
  nameOf(id: string): string
  busy: boolean
  error: string
  show(mode: Mode): void
  onConfirm(): void
}) {
  const isRetry = 'record' in pending
  const count = isRetry ? pending.record.failed : pending.ids.length
  // The heading has tabIndex -1 because useFocusOf moves the focus there, and a heading can't take
  // it otherwise. Going back leads a send to its draft, which is still held, and a retry to the
  // records.
  return (
    <>
      <div className="ui-sheet-body ui-stack">
        <h3 tabIndex={-1}>{translate(isRetry ? '确认仅重试失败投递' : '确认发送给所选学生')}</h3>
        <p>{translate('受众条件：当前有效学生，排除封禁、已注销及无学生身份账号。')}</p>
        <b>{translateTemplate`预计接收人数：${count} 人`}</b>
        {!isRetry && (
          <details>
            <summary>{translate('查看本次所选名单')}</summary>
            <p className="recipient-names">{pending.ids.map(nameOf).join('、')}</p>
          </details>
        )}
        <blockquote className="notice-body">{isRetry ? pending.record.body : pending.body}</blockquote>
        <p className="ui-help">{translate('发送时再次核对资格。固定名单中的成功投递不会因重试重复发送。')}</p>
      </div>
      <footer className="ui-sheet-foot">
        <ErrorLine text={error} />
        <button
          type="button"
          className="ui-btn"
          disabled={busy}
          onClick={() => show(isRetry ? 'overview' : 'compose')}
        >
          {translate('返回修改')}
        </button>
        <button type="button" className="ui-btn is-primary" disabled={busy} onClick={onConfirm}>
          {translate(busy ? '正在投递…' : isRetry ? '确认重试失败项' : '确认发送')}
        </button>
      </footer>
    </>
  )
}

/** The focus follows the step: the search, what is to be confirmed, or the title. */
function useFocusOf(dialog: React.RefObject<HTMLDivElement | null>, mode: Mode, busy: boolean) {
  useEffect(() => {
    // querySelector takes the first match, so the compose step must keep the search as its first
    // input. The empty string is skipped because it isn't a valid selector.
    const places = { closed: '', overview: 'h2', compose: 'input', confirm: 'h3' }
    if (places[mode]) dialog.current?.querySelector<HTMLElement>(places[mode])?.focus()
  }, [dialog, mode])
  // Separate from the focus effect, so a change of `busy` alone doesn't move the focus.
  useEffect(() => {
    dialog.current?.setAttribute('aria-busy', String(busy))
  }, [dialog, busy])
}
