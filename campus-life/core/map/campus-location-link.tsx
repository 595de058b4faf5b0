/*
 * Draws a link that opens the campus map at a place and carries the current path and query along
 * as the way back.
 */
import { Link, useLocation } from 'react-router'
import { Icon } from '../looks/icon'
import { pin } from '../looks/paths'
import { useUiLanguage } from '../looks/use-device-preferences'
import { translate } from '../words/language'
import { campusExploreLink } from './campus-map-links'
import './campus-location-link.css'

export function CampusLocationLink({
  place,
  label = '在地图中查看',
  onClick,
}: {
  /**
   * Free text; the link also works when no building is found in it.
   */
  place: string
  label?: string
  onClick?: () => void
}) {
  useUiLanguage()
  const { pathname, search } = useLocation()
  return (
    <Link className="campus-location-link" to={campusExploreLink(place, pathname + search)} onClick={onClick}>
      <Icon of={pin} size={18} />
      {translate(label)}
    </Link>
  )
}
