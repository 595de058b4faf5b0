import { useCallback, useEffect, useRef, useState } from 'react'
import type { CampusCommand, CommandInput } from '../../../contracts/campus-commands'
import { RECORD_CHANGED, recordState, refuseIfChanged } from '../../community'
import { CampusApiError, mainStore, messageOf, refreshWorkspace, runCommand } from '../../core'
import type { OpenConsoleForm, OpenedForm } from '../forms/console-form'

interface Options {
  /** Waits for the command that is running, instead of giving way to it. */
  waits?: boolean
}

/** Runs one command and says what came of it. True once it is done. */
export type RunConsoleAction = <Action extends CampusCommand>(
  action: Action,
  input: CommandInput<Action>,
  options?: Options,
) => Promise<boolean>

/** How the record stands that an input is about. */
const stateOf = (input: { id?: string }) => recordState(mainStore.workspace.getSnapshot().data, input.id)

/**
 * One command at a time, and the form that asks for the input of one. Where staff share their records, a decision waits
 * until it is sure that nobody was quicker.
 */
export function useConsoleActions(
  loadConsoleWorkspace: (force?: boolean) => Promise<void>,
  isShared: boolean,
) {
  const [busy, setBusy] = useState(false)
  const [done, setDone] = useState('')
  const [refusal, setRefusal] = useState('')
  const [form, setForm] = useState<OpenedForm | null>(null)
  const [formBusy, setFormBusy] = useState(false)
  const [formError, setFormError] = useState('')
  /** The last form whose record had changed before it was sent. */
  const overtaken = useRef<OpenedForm>(null)
  const running = useRef<Promise<unknown>>(null)
  const isShown = useRef(false)

  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])

  /** Gives the reason of a refusal, or nothing once it is done. */
  const send = useCallback(
    async (action: string, input: object, shown: string, requestId?: string) => {
      while (running.current) await running.current
      if (!isShown.current) return ''
      setBusy(true)
      setDone('')
      setRefusal('')
      async function command() {
        if (shown) await refuseIfChanged(shown, () => refreshWorkspace().then(() => stateOf(input)))
        await runCommand(action as CampusCommand, input as CommandInput<CampusCommand>, requestId)
      }
      const sent = command()
      running.current = sent.catch(() => {})
      try {
        await sent
        setDone('已保存到本地服务。')
        return
      } catch (error) {
        // Somebody else was faster, or the session is over: what is shown has to follow.
        if (error instanceof CampusApiError && [401, 409].includes(error.status)) loadConsoleWorkspace(true)
        return messageOf(error, '保存失败。')
      } finally {
        running.current = null
        setBusy(false)
      }
    },
    [loadConsoleWorkspace],
  )

  const runConsoleAction: RunConsoleAction = useCallback(
    async (action, input, { waits = false } = {}) => {
      if (running.current && !waits) return false
      const reason = await send(action, input, isShared ? stateOf(input as object) : '')
      if (reason !== undefined) {
        setRefusal(reason)
        return false
      }
      await loadConsoleWorkspace()
      return true
    },
    [send, isShared, loadConsoleWorkspace],
  )

  const openConsoleForm = useCallback(
    (title: string, action: CampusCommand, fields: [], fixed: { id?: string } = {}) => {
      const last = overtaken.current
      const entered = last?.title === title && last.fixed.id === fixed.id ? last.entered : {}
      setFormError('')
      setForm({ title, action, fields, fixed, entered, shown: isShared ? stateOf(fixed) : '' })
    },
    [isShared],
  ) as unknown as OpenConsoleForm

  async function submitForm(input: object, requestId: string) {
    if (!form || formBusy) return
    setFormBusy(true)
    setFormError('')
    const reason = await send(form.action, input, form.shown, requestId)
    setFormBusy(false)
    if (reason !== undefined && reason !== RECORD_CHANGED) return setFormError(reason)
    setForm(null)
    if (!reason) return loadConsoleWorkspace()
    // The form makes room for the record as it is now. Opened again, it knows what was entered.
    overtaken.current = { ...form, entered: input as OpenedForm['entered'] }
    setRefusal(reason)
  }

  return {
    busy,
    done,
    refusal,
    runConsoleAction,
    openConsoleForm,
    form,
    formBusy,
    formError,
    submitForm,
    closeForm: () => formBusy || setForm(null),
  }
}
