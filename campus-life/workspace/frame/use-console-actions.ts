import { useCallback, useEffect, useRef, useState } from 'react'
import type { CampusCommand, CommandInput } from '../../../contracts/campus-commands'
import { CampusApiError, messageOf, runCommand } from '../../core'
import type { ConsoleForm, OpenConsoleForm } from '../forms/console-form'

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

/** One command at a time, and the form that asks for the input of one. */
export function useConsoleActions(loadConsoleWorkspace: (force?: boolean) => Promise<void>) {
  const [busy, setBusy] = useState(false)
  const [done, setDone] = useState('')
  const [refusal, setRefusal] = useState('')
  const [form, setForm] = useState<ConsoleForm | null>(null)
  const [formBusy, setFormBusy] = useState(false)
  const [formError, setFormError] = useState('')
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
    async (action: string, input: object, requestId?: string) => {
      while (running.current) await running.current
      if (!isShown.current) return ''
      setBusy(true)
      setDone('')
      setRefusal('')
      const sent = runCommand(action as CampusCommand, input as CommandInput<CampusCommand>, requestId)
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
      const reason = await send(action, input)
      if (reason !== undefined) {
        setRefusal(reason)
        return false
      }
      await loadConsoleWorkspace()
      return true
    },
    [send, loadConsoleWorkspace],
  )

  const openConsoleForm = useCallback((title: string, action: CampusCommand, fields: [], fixed = {}) => {
    setFormError('')
    setForm({ title, action, fields, fixed })
  }, []) as unknown as OpenConsoleForm

  async function submitForm(input: object, requestId: string) {
    if (!form || formBusy) return
    setFormBusy(true)
    setFormError('')
    const reason = await send(form.action, input, requestId)
    setFormBusy(false)
    if (reason !== undefined) return setFormError(reason)
    setForm(null)
    await loadConsoleWorkspace()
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
