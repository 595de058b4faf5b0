/*
 * Chooses what the campus tab shows from the `service` value in the address, and loads the
 * directory and the service pages through dynamic imports.
 */
import { useSearchParams } from 'react-router'
import { lazyComponent, ReferenceHeader, RouteBoundary } from '../../core'
import { CampusLifePage } from './campus-life-page'

const CampusDirectory = lazyComponent(
  async () => (await import('../offices/campus-directory')).CampusDirectory,
)
const V2Campus = lazyComponent(async () => (await import('./campus-services')).V2Campus)

/** The tab of the campus: the day, the offices, or one of its services. */
export function ReferenceCampus() {
  const service = useSearchParams()[0].get('service')
  // Only a missing parameter leads to the day page. An empty one, as in '?service=', is a string
  // and falls through to V2Campus, like each value other than 'directory'.
  if (service === null) return <CampusLifePage />
  if (service === 'directory') {
    return (
      <div className="ref-page">
        <ReferenceHeader title="校园办事" back="/v2/campus" search={false} />
        <RouteBoundary>
          <CampusDirectory />
        </RouteBoundary>
      </div>
    )
  }
  return (
    <RouteBoundary>
      <V2Campus />
    </RouteBoundary>
  )
}
