/*
 * Lists the audit entries in the order the workspace holds them. An entry names its actor by id,
 * which the console turns into a name; without an audit the list stays empty.
 */
import { useConsole } from '../frame/console'
import { formatConsoleTime } from '../frame/words'
import { Section } from '../rows/rows'

/** What staff did, and why. */
export function Audit() {
  const { workspace, consolePersonName } = useConsole()
  return (
    <Section title="操作审计">
      <ul className="console-log">
        {workspace.audit?.map(({ id, created_at, actor_id, action, reason }) => (
          <li key={id}>
            <span>
              {formatConsoleTime(created_at)} · {consolePersonName(actor_id)} · {action}
            </span>
            <span>{reason}</span>
          </li>
        ))}
      </ul>
    </Section>
  )
}
