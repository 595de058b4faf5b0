/*
 * Draws the brand link and a line on the service's state. The state type is taken from the keys of
 * `texts`, so a new state needs its wording there first.
 */
import { Link } from 'react-router'
import { BRAND_ICON_URL } from '../../../contracts/pictures'
import { translate } from '../words/language'

const texts = { ready: '校园生活，随时相伴', failed: '服务暂不可用', connecting: '正在连接服务' }

export type ServiceStatus = keyof typeof texts

export function Brand({ to }: { to: string }) {
  return (
    <Link className="v2-brand" to={to}>
      <img src={BRAND_ICON_URL} width="32" height="32" alt="" />
      <span>
        <b>{translate('澜汀舍')}</b>
        <small>KOLU CAMPUS</small>
      </span>
    </Link>
  )
}

export const ServiceState = ({ state }: { state: ServiceStatus }) => (
  <p className="v2-service" role="status" data-state={state}>
    {translate(texts[state])}
  </p>
)
