import { useConsole } from '../frame/console'
import { SportsPanel } from './sports-panel'

export function SportsTab() {
  const { workspace } = useConsole()
  return <SportsPanel workspace={workspace} />
}
