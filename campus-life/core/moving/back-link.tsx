import { Link } from 'react-router'
import { Icon } from '../looks/icon'
import { back as backIcon } from '../looks/paths'
import { translate } from '../words/language'
import { useBackTarget } from './navigation-router'
import { opensElsewhere } from './opens-elsewhere'

/** Back to where the page was opened from, else to the page above it. */
export function BackLink({ to, label = '返回' }: { to?: string; label?: string }) {
  const { target, back } = useBackTarget(to)
  return (
    <Link
      className="ui-icon-btn"
      to={target}
      aria-label={translate(label)}
      onClick={(event) => {
        if (opensElsewhere(event)) return
        event.preventDefault()
        back()
      }}
    >
      <Icon of={backIcon} />
    </Link>
  )
}
