import { NotificationCenter } from '../../messages'
import { useConsole } from '../frame/console'

export function StaffTab() {
  const { workspace, loadConsoleWorkspace } = useConsole()
  return <NotificationCenter data={workspace} onRefresh={() => loadConsoleWorkspace()} />
}
