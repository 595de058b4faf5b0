import { useCallback, useEffect, useRef, useState } from 'react'
import type { CampusCommand } from '../../../contracts/campus-commands'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { RECORD_CHANGED } from '../../community'
import { ownEntity, refreshWorkspace, useLeaveGuard, withLatest } from '../../core'
import type { ConsoleForm, OpenConsoleForm, OpenedForm } from '../forms/console-form'
import { stateOf, type useConsoleActions } from './use-console-actions'
import { calledOf } from './words'

const openedValues = ({ fields }: ConsoleForm): OpenedForm['entered'] =>
  Object.fromEntries(fields.map(({ key, value }) => [key, value]))

/** What somebody has changed in a form. All else comes from the record, where a colleague may have changed it. */
function changesIn(form: ConsoleForm, input: object): OpenedForm['entered'] {
  const before = openedValues(form)
  return Object.fromEntries(
    Object.entries(input).filter(([key, value]) => String(value) !== String(before[key] ?? '')),
  )
}

/** One's own record that a command sets as a whole, under the names of the command's fields. */
function ownRecord(workspace: WorkspaceSnapshot | null, { action, fixed }: ConsoleForm): object | undefined {
  if (action === 'profile.save') return ownEntity(workspace, 'profile')?.data
  if (action !== 'timetable.correct') return
  return ownEntity(workspace, 'timetable')?.data.lessons.find(({ id }) => id === fixed.lessonId)
}

/** The input with what another window has changed meanwhile in the fields that weren't touched. */
async function latestInput(form: ConsoleForm, input: object, sent: object[]) {
  const stored = ownRecord(await refreshWorkspace().catch(() => null), form)
  return withLatest(input, openedValues(form), stored, sent)
}

/** The form that asks for the input of a command. It belongs to one tab, and closes unasked only while it is empty. */
export function useConsoleForm(
  workspace: WorkspaceSnapshot,
  { send, setRefusal }: ReturnType<typeof useConsoleActions>,
  loadConsoleWorkspace: () => Promise<void>,
  tab: string,
) {
  const [form, setForm] = useState<OpenedForm | null>(null)
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const isTyped = useRef(false)
  const sent = useRef<object[]>([])
  /** The last one whose record had changed before it was sent. */
  const overtaken = useRef<OpenedForm>(null)

  function close() {
    isTyped.current = false
    setForm(null)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: another tab has forms of its own
  useEffect(close, [tab])

  function ask() {
    isTyped.current = false
    setError('内容还没有提交，再关闭一次就会放弃。')
  }
  useLeaveGuard(() => !isTyped.current, ask)

  const openConsoleForm = useCallback(
    (title: string, action: CampusCommand, fields: [], fixed: { id?: string } = {}) => {
      const last = overtaken.current
      const isSame = last?.title === title && last.fixed.id === fixed.id
      if (isSame) overtaken.current = null // from now on the form alone has them
      isTyped.current = isSame
      sent.current = []
      setError('')
      // Its values are those of the rows, which are drawn a moment after the newest have come.
      const shown = stateOf(workspace, fixed)
      const about = calledOf(workspace, fixed.id)
      setForm({ title, action, fields, fixed, about, shown, entered: isSame ? last.entered : {} })
    },
    [workspace],
  ) as unknown as OpenConsoleForm

  async function submit(input: object, requestId: string) {
    if (!form || busy) return
    setBusy(true)
    setError('')
    const reason = ownRecord(workspace, form)
      ? await send(form.action, await latestInput(form, input, sent.current), '')
      : await send(form.action, input, form.shown, requestId)
    sent.current.push(input)
    setBusy(false)
    if (reason !== undefined && reason !== RECORD_CHANGED) return setError(reason)
    close()
    // The form makes room for the record as it is now. Opened again, it knows what was entered.
    overtaken.current = reason ? { ...form, entered: changesIn(form, input) } : null
    if (reason) setRefusal(reason)
    else await loadConsoleWorkspace()
  }

  return {
    openConsoleForm,
    form,
    busy,
    error,
    submit,
    noteTyping() {
      isTyped.current = true
    },
    askToClose: () => busy || (isTyped.current ? ask() : close()),
  }
}
