/*
 * Lists the people of the workspace with their status and duties, and lets a super admin, for whom
 * the staff tab draws it, change the status through a console form.
 */
import { choices, reason } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { roleLabels, statusLabel } from '../frame/words'
import { Button } from '../rows/buttons'
import { Row, Rows, Section } from '../rows/rows'

const states = choices(['active', 'muted', 'banned'])

/** Who is muted or banned. */
export function Accounts() {
  const { workspace, openConsoleForm } = useConsole()
  return (
    <Section title="账号与职责">
      <Rows>
        {(workspace.people ?? []).map(({ id, name, status, roles = [] }) => {
          // The duties form uses `account.update` too, so the roles go along as they stand while
          // the form asks for the status. Somebody without roles sends an empty list.
          const change = () =>
            openConsoleForm(
              '调整账号',
              'account.update',
              [{ key: 'status', label: '账号状态', type: 'select', options: states }, reason],
              { id, roles },
            )
          return (
            <Row key={id} acts={<Button onPress={change}>调整状态</Button>}>
              <h3>
                {name} · {statusLabel(status)}
              </h3>
              <small>{roleLabels(roles) || '未授权'}</small>
            </Row>
          )
        })}
      </Rows>
    </Section>
  )
}
