/*
 * Offers the buttons that rows are equipped with. `Button` only calls back, while `Press` sends a
 * command through `runConsoleAction` and is disabled while `BusyContext` says so. `Toggle` and
 * `ReviewPair` are built from these two and add only the input that their commands need.
 */
import { useContext } from 'react'
import type { CampusCommand, CommandInput } from '../../../contracts/campus-commands'
import type { RelationMark } from '../../../contracts/relations'
import { reason } from '../forms/console-form'
import { BusyContext, useConsole } from '../frame/console'

/** Opens something, for instance a form. */
export const Button = ({
  onPress,
  primary,
  disabled,
  children,
}: {
  onPress(): void
  primary?: boolean
  disabled?: boolean
  children: string
}) => (
  <button
    type="button"
    className={`ui-btn ${primary ? 'is-primary' : 'is-small'}`}
    disabled={disabled}
    onClick={onPress}
  >
    {children}
  </button>
)

/** Runs its command at once. */
export function Press<Action extends CampusCommand>({
  action,
  input,
  children,
}: {
  /**
   * Binds `input` to the command, so a wrong pairing of the two fails to compile.
   */
  action: Action
  input: CommandInput<Action>
  children: string
}) {
  const { runConsoleAction } = useConsole()
  // Disabling is what the user sees of the rule of one command at a time. No `waits` is passed
  // below, so a press gives way to a running command instead of queueing.
  const busy = useContext(BusyContext)
  return (
    <button
      type="button"
      className="ui-btn is-small"
      disabled={busy}
      onClick={() => runConsoleAction(action, input)}
    >
      {children}
    </button>
  )
}

/** Sets a mark of the account, or takes it back. */
export function Toggle({ id, kind, children }: Omit<RelationMark, 'enabled'> & { children: string }) {
  const { workspace } = useConsole()
  // The mark's presence in the snapshot is what counts as set, and missing relations count as
  // unset. The label therefore turns only once a newer workspace is drawn.
  const isSet = workspace.relations?.some((mark) => mark.kind === kind && mark.entityId === id) ?? false
  return (
    <Press action="relation.set" input={{ id, kind, enabled: !isSet }}>
      {isSet ? `取消${children}` : children}
    </Press>
  )
}

/** Approves an application, or refuses it with a reason. */
export function ReviewPair({
  id,
  action,
  title = '驳回或撤销',
}: {
  id: string
  action: 'certification.review' | 'organization.review' | 'alumni.review'
  /**
   * More than a heading: `openConsoleForm` brings back overtaken input only when both the title
   * and the record's id are the same.
   */
  title?: string
}) {
  // Approving needs no words and is sent at once. Refusing goes through a form that asks for the
  // reason, with `id` and `approve: false` fixed beforehand.
  const { openConsoleForm } = useConsole()
  return (
    <>
      <Press action={action} input={{ id, approve: true }}>
        通过
      </Press>
      <Button onPress={() => openConsoleForm(title, action, [reason], { id, approve: false })}>
        驳回 / 撤销
      </Button>
    </>
  )
}
