/*
 * Shows the signed-in student's own plans as a strip and lets them add, edit or delete one in a
 * dialog. Times are stored as instants but typed as campus time, and toField and fromField convert
 * between the two. Both dialogs write through mutate with the version they know, close when it
 * succeeds, and on a refusal read the workspace again so that the next attempt starts from newer
 * data. The panel holds which dialog is open, while each editor keeps what its writer started
 * from.
 */
import { type FormEvent, useEffect, useRef, useState } from 'react'
import type { PersonalPlan } from '../../../../contracts/schedule'
import type { WorkspaceEntity } from '../../../../contracts/workspace'
import {
  appWorkspaceStore,
  entitiesOf,
  Field,
  Icon,
  icons,
  type LiveWorkspace,
  NewErrorLine,
  TextArea,
  TrappedModal,
  translate,
  translateTemplate,
  useRequestId,
  useUnfinishedFields,
  withLatest,
} from '../../../core'

type Plan = WorkspaceEntity<PersonalPlan>

/**
 * Campus time is eight hours ahead of UTC all year, so a fixed shift is enough.
 */
const campusHours = 8 * 3_600_000
/** The clock on campus, as a field for date and time shows it. */
const toField = (instant = '') => {
  // toISOString writes UTC, so the instant is moved ahead first: 02:36Z becomes 10:36, and the
  // first 16 characters give `2026-10-14T10:36`. A missing or unreadable instant gives an empty
  // field.
  const at = Date.parse(instant)
  return Number.isNaN(at) ? '' : new Date(at + campusHours).toISOString().slice(0, 16)
}
/**
 * The reverse of toField. The offset is written out, so the browser's own time zone plays no part:
 * `2026-10-14T10:36` becomes `2026-10-14T10:36:00+08:00`.
 */
const fromField = (value: string) => `${value}:00+08:00`

/**
 * The keys must match the names of the form fields, because save reads the form into this same
 * shape and compares the two.
 */
const fieldsOf = (plan?: PersonalPlan) => ({
  title: plan?.title ?? '',
  startAt: toField(plan?.startAt),
  endAt: toField(plan?.endAt),
  location: plan?.location ?? '',
  notes: plan?.notes ?? '',
})

const whenOf = ({ startAt }: PersonalPlan) =>
  new Date(startAt).toLocaleString('zh-CN', {
    timeZone: 'Asia/Shanghai',
    dateStyle: 'short',
    timeStyle: 'short',
  })

/** What somebody has planned for themselves. It opens at the first that isn't over. */
export function PersonalSchedulePanel({ live, now }: { live: LiveWorkspace; now: number }) {
  const { data, busy } = live
  const [edited, setEdited] = useState<Plan | 'new'>()
  // A copy from the moment of the click. The dialog is given the plan of the same id from the
  // present list, so a second attempt carries the newer version; the copy serves only when the
  // plan has left the list.
  const [removed, setRemoved] = useState<Plan>()
  const strip = useRef<HTMLUListElement>(null)
  // Other owners' plans and those marked as deleted are dropped. The start times are compared as
  // text, which matches their order in time as long as they share one format and offset.
  const plans = (entitiesOf(data, 'personalSchedule') as Plan[])
    .filter(({ ownerId, data: plan }) => ownerId === data?.account.id && plan.status !== 'deleted')
    .sort((one, other) => (one.data.startAt < other.data.startAt ? -1 : 1))
  // The first plan that hasn't ended, which may be one under way. When all are over this is -1, no
  // child is found below, and the strip stays at its beginning.
  const next = plans.findIndex(({ data: plan }) => Date.parse(plan.endAt) > now)

  // biome-ignore lint/correctness/useExhaustiveDependencies: only when the list first comes; then it stays where it is
  useEffect(() => {
    const list = strip.current
    const first = list?.children[next] as HTMLElement | undefined
    // Both offsets are taken from the same ancestor, so their difference is the item's distance
    // from the strip's left edge.
    if (list && first) list.scrollLeft = first.offsetLeft - list.offsetLeft
  }, [!data])

  return (
    <section className="agenda-own" aria-label={translate('个人日程')}>
      <header>
        <h3 className="ui-head">{translate('个人日程')}</h3>
        <button
          type="button"
          className="ui-btn is-small"
          disabled={!data || busy}
          onClick={() => setEdited('new')}
        >
          <Icon of={icons.plus} size={16} />
          {translate('新增日程')}
        </button>
      </header>
      {plans.length > 0 && (
        <ul ref={strip}>
          {plans.map((plan) => (
            <li key={plan.id}>
              <p>
                <b>{plan.data.title}</b>
                <small>{[whenOf(plan.data), plan.data.location].filter(Boolean).join(' · ')}</small>
              </p>
              <button
                type="button"
                disabled={busy}
                aria-label={translateTemplate`编辑：${plan.data.title}`}
                onClick={() => setEdited(plan)}
              >
                {translate('编辑')}
              </button>
              <button
                type="button"
                disabled={busy}
                aria-label={translateTemplate`删除：${plan.data.title}`}
                onClick={() => setRemoved(plan)}
              >
                {translate('删除')}
              </button>
            </li>
          ))}
        </ul>
      )}
      {edited && (
        <PlanEditor
          live={live}
          plan={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
        />
      )}
      {removed && (
        <Removal
          live={live}
          plan={plans.find(({ id }) => id === removed.id) ?? removed}
          onClose={() => setRemoved(undefined)}
        />
      )}
    </section>
  )
}

/** A refusal may mean that another window was first: what is true now is read, the message stays. */
const readAgain = () => appWorkspaceStore.refresh().catch(() => null)

interface DialogProps {
  live: LiveWorkspace
  onClose(): void
}

function PlanEditor({ live, plan, onClose }: DialogProps & { plan?: Plan }) {
  const { busy, mutate } = live
  // Taken once, when the dialog opens. It fills the fields and remains the basis for telling what
  // the writer changed, even if the plan changes meanwhile.
  const [first] = useState(() => fieldsOf(plan?.data))
  /** As its writer knows it: the page may have heard of a change in another window that nobody was told of. */
  const [known, setKnown] = useState(plan)
  // What was entered at each attempt, refused ones included. A ref is enough, as nothing on the
  // screen depends on it.
  const sent = useRef<(typeof first)[]>([])
  const requestId = useRequestId()
  // The key contains the plan's id, so unfinished text for one plan doesn't mix with another's.
  const fields = useUnfinishedFields(`plan ${plan?.id}`)

  async function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const entered = Object.fromEntries(new FormData(event.currentTarget)) as typeof first
    // Four states go in: what is typed now, what the dialog opened with, what the last known
    // version holds, and what was sent earlier. The order of the last two steps matters, since the
    // present entry joins the earlier ones only after this call.
    const entries = withLatest(entered, first, fieldsOf(known?.data), sent.current)
    sent.current.push(entered)
    // A new plan has neither id nor version. The two converted times come after the spread entries
    // and replace the bare field values.
    const input = {
      ...(known && { id: known.id, expectedVersion: known.version }),
      ...entries,
      startAt: fromField(entries.startAt),
      endAt: fromField(entries.endAt),
    }
    // The dialog closes only on success. Otherwise it stays open with the text as typed, and the
    // code below prepares another attempt.
    if (await mutate('schedule.save', input, requestId.of(input))) return onClose()
    const now = entitiesOf(await readAgain(), 'personalSchedule') as Plan[]
    // A later save then expects the version just read. If the reading failed or the plan is no
    // longer there, the old one is kept, and a new plan has no id to find.
    setKnown(now.find(({ id }) => id === known?.id) ?? known)
  }

  return (
    <TrappedModal title={plan ? '编辑日程' : '新增日程'} onClose={() => busy || onClose()}>
      <form ref={fields} className="ui-sheet-body ui-stack" onSubmit={save}>
        <Field label="标题" name="title" required maxLength={120} defaultValue={first.title} />
        <Field
          label="开始时间（北京时间）"
          name="startAt"
          type="datetime-local"
          required
          defaultValue={first.startAt}
        />
        <Field
          label="结束时间（北京时间）"
          name="endAt"
          type="datetime-local"
          required
          defaultValue={first.endAt}
        />
        <Field label="地点（选填）" name="location" maxLength={240} defaultValue={first.location} />
        <TextArea label="备注（选填）" name="notes" rows={3} maxLength={2000} defaultValue={first.notes} />
        <p className="ui-small ui-soft">{translate('仅本人可见，不发送提醒。')}</p>
        <NewErrorLine live={live} />
        <button type="submit" className="ui-btn is-primary" disabled={busy}>
          {translate(busy ? '正在保存…' : '保存日程')}
        </button>
      </form>
    </TrappedModal>
  )
}

function Removal({ live, plan, onClose }: DialogProps & { plan: Plan }) {
  const { busy, mutate } = live
  async function remove() {
    // The version says which state of the plan was on show when deletion was confirmed. After a
    // refusal the dialog stays, and the reading lets the panel pass in the present plan.
    if (await mutate('schedule.delete', { id: plan.id, expectedVersion: plan.version })) onClose()
    else readAgain()
  }
  return (
    <TrappedModal title="删除个人日程" onClose={() => busy || onClose()}>
      <div className="ui-sheet-body ui-stack">
        <p>{plan.data.title}</p>
        <NewErrorLine live={live} />
        <button type="button" className="ui-btn is-danger" disabled={busy} onClick={remove}>
          {translate('确认删除')}
        </button>
      </div>
    </TrappedModal>
  )
}
