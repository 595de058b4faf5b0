/*
 * Shows up to four organizations, each with a link to a search for its name and a button to follow
 * it. The strip picks them from the live workspace data with one random number, and each entry
 * then looks up its own follow state in the same data. With nothing to pick, a placeholder takes
 * the place of the list.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { useRelation } from '../data/use-mark'
import type { LiveWorkspace } from '../data/use-workspace'
import { translate } from '../words/language'
import { LoadingText } from '../words/loading-text'
import { ErrorLine } from './feedback'
import { Icon } from './icon'
import { organizationsToMeet } from './organization-order'
import { users } from './paths'
import { ReferenceEmpty } from './small-pieces'
import { useUiLanguage } from './use-device-preferences'
import './organization-strip.css'

/**
 * Entity data is not typed per field. Anything but a string becomes empty, which lets the `||`
 * fallbacks below step in.
 */
const text = (value: unknown) => (typeof value === 'string' ? value : '')

export function OrganizationStrip({ live }: { live: LiveWorkspace }) {
  useUiLanguage()
  // React calls `Math.random` itself, for the first state only. A new number on each render could
  // reshuffle the entries under the reader's finger.
  const [random] = useState(Math.random)
  const organizations = organizationsToMeet(live.data, random)

  if (organizations.length === 0) {
    return (
      <ReferenceEmpty to="/v2/organizations">
        {live.data ? translate('公开组织将在这里与你相遇。') : <LoadingText value="正在读取校园组织…" />}
      </ReferenceEmpty>
    )
  }
  return (
    <ul className="organization-strip">
      {organizations.map((organization) => (
        <Organization key={organization.id} organization={organization} live={live} />
      ))}
    </ul>
  )
}

/**
 * A component of its own because every entry needs its own hooks, and hooks cannot run in a loop
 * whose length changes.
 */
function Organization({
  organization: { id, data },
  live,
}: {
  organization: WorkspaceEntity
  live: LiveWorkspace
}) {
  const name = text(data.name)
  const image = text(data.image)
  // Holds the address that failed, not a flag, so a later, different image is tried again without
  // any reset.
  const [failedImage, setFailedImage] = useState('')
  const followed = useRelation(live.data, 'follow', id)

  return (
    <li>
      <Link to={`/v2/organizations?q=${encodeURIComponent(name)}`}>
        {image && image !== failedImage ? (
          <img
            src={image}
            alt={`${name || translate('社团')} ${translate('历史活动照片')}`}
            loading="lazy"
            onError={() => setFailedImage(image)}
          />
        ) : (
          <span className="organization-fallback">
            <Icon of={users} />
          </span>
        )}
        <span className="ui-grow">
          <b className="ui-clip">{name || translate('校园组织')}</b>
          <small>{text(data.category) || translate('社团组织')}</small>
        </span>
      </Link>
      <button
        type="button"
        className="ui-btn is-small"
        aria-pressed={followed.on}
        onClick={() => followed.set(!followed.on)}
      >
        {translate(followed.on ? '已关注' : '关注')}
      </button>
      <ErrorLine text={followed.error} />
    </li>
  )
}
